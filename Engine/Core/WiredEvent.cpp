/*
 * Reads wires from content, copies them along with their owners and calls them when an event is
 * raised. Reading resolves target and operation at once, so a wrong name shows on loading and a
 * call needs no lookup. Arguments may be left out there, because CallWires fills them in.
 */
#include "Engine/Core/WiredEvent.h"

#include "Engine/Core/ClassInfo.h"
#include "Engine/Core/Guard.h"

void CallWires(const std::vector<Wire>& wires, const Argument& sent) {
    if (wires.empty()) return;
    const std::vector<Wire> snapshot = wires;    // a call may destroy the object that owns them
    for (const Wire& wire : snapshot) {
        // Asked anew for each wire, as an earlier call may have destroyed this target.
        Object* target = wire.target.Get();
        if (!target) continue;
        Guarded(wire.operation->name, target, [&] {
            // Wired values come first and `sent` fills the rest: an operation with two parameters
            // and one wired value gets that value, then `sent`.
            std::vector<Argument> arguments = wire.arguments;
            while (int(arguments.size()) < wire.operation->arguments) arguments.push_back(sent);
            wire.operation->call(*target, arguments);
        });
    }
}

void FieldOf<std::vector<Wire>>::Read(std::vector<Wire>& field, const Data& data, References& references) {
    field.clear();
    for (const Data& item : data.Items()) {
        const Data::List& parts = item.Items();
        if (parts.size() < 2) throw DataError::Expected("[target, \"Component.Operation\", argument…]", item);
        const std::string& call = parts[1].Text();
        const std::size_t dot = call.find('.');
        Wire wire;
        // Without a dot the part's name is empty and the whole text names the operation.
        wire.target = &references.FindPart(parts[0].Text(), dot == call.npos ? "" : call.substr(0, dot));
        const std::string name = call.substr(dot == call.npos ? 0 : dot + 1);
        wire.operation = wire.target->GetClass().FindOperation(name);
        if (!wire.operation) {
            throw DataError(std::string(wire.target->GetClass().name) + " has no operation \"" + name + "\"");
        }
        for (std::size_t i = 2; i < parts.size(); ++i) {
            if (const bool* truth = parts[i].AsBool()) {
                wire.arguments.emplace_back(*truth);
            } else if (const std::string* text = parts[i].AsText()) {
                // Such a text is a path and becomes a reference to an object, so a plain text
                // argument cannot begin this way.
                if (text->starts_with("/") || text->starts_with("./") || *text == ".") {
                    wire.arguments.emplace_back(
                        Ref<Object>(references.Find(*text, [](Object&) { return true; }, "object")));
                } else {
                    wire.arguments.emplace_back(*text);
                }
            } else {
                wire.arguments.emplace_back(parts[i].Number());
            }
        }
        // Too few are fine, since `sent` fills the gap; too many have no parameter to go to.
        if (int(wire.arguments.size()) > wire.operation->arguments) {
            throw DataError("\"" + call + "\" takes " + std::to_string(wire.operation->arguments) +
                            " arguments, found " + std::to_string(wire.arguments.size()));
        }
        field.push_back(std::move(wire));
    }
}

void FieldOf<std::vector<Wire>>::Copy(std::vector<Wire>& to, const std::vector<Wire>& from, const Copies& copies) {
    to = from;
    for (Wire& wire : to) {
        // The source is passed as a Ref of its own, because `object` is overwritten. References
        // among the arguments need the same treatment as the target, or they would keep pointing
        // at what the original wire names.
        const auto remap = [&copies](Ref<Object>& object) { FieldOf<Ref<Object>>::Copy(object, Ref(object), copies); };
        remap(wire.target);
        for (Argument& argument : wire.arguments) {
            if (auto* object = std::get_if<Ref<Object>>(&argument)) remap(*object);
        }
    }
}
