/*
 * Unpacks the arguments of operations that are called by name. A converter takes only its own
 * alternative of the variant and throws a DataError for another, so the text "5" does not pass as
 * a number.
 */
#include "Engine/Core/Operations.h"

namespace {

[[noreturn]] void Refuse(const char* wanted, const Argument& argument) {
    // In the order of the alternatives of Argument, since index() picks the word.
    static constexpr const char* Kinds[] = {"nothing", "true or false", "a number", "a text", "an object"};
    throw DataError(std::string("the operation takes ") + wanted + ", not " + Kinds[argument.index()]);
}

}    // namespace

bool ToBool(const Argument& argument) {
    if (const bool* value = std::get_if<bool>(&argument)) return *value;
    Refuse("true or false", argument);
}

double ToNumber(const Argument& argument) {
    if (const double* value = std::get_if<double>(&argument)) return *value;
    Refuse("a number", argument);
}

std::string ToText(const Argument& argument) {
    if (const std::string* value = std::get_if<std::string>(&argument)) return *value;
    Refuse("a text", argument);
}

Object* ToObject(const Argument& argument, bool (*fits)(Object&)) {
    if (argument.index() == 0) return nullptr;
    const auto* reference = std::get_if<Ref<Object>>(&argument);
    if (!reference) Refuse("an object", argument);
    Object* object = reference->Get();
    if (!object) return nullptr;
    // The part may be the object itself; a live object without a fitting part is an error, not
    // null.
    if (Object* part = object->FindPart(fits)) return part;
    throw DataError("the operation takes another kind of object");
}
