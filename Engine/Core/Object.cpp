/*
 * Ties each object to a Life record that can outlast it: whichever goes last, the object or the
 * last reference to it, frees the record.
 */
#include "Engine/Core/Object.h"

#include "Engine/Core/Fields.h"
#include "Engine/Core/PerWorld.h"

namespace {
PerWorld<std::int32_t> lastId;
}

Object::Object() : _life(new Life{this, ++*lastId}) {}

Object::~Object() {
    _life->alive = false;
    _life->object = nullptr;
    if (_life->references == 0) delete _life;
}

void LifeAccess::Release(Life* life) {
    if (!life->object) delete life;
}

void ThrowNullReference(const std::type_info& wanted, bool wasDestroyed) {
    throw NullReferenceError((wasDestroyed ? "a destroyed " : "no ") + TypeName(wanted) + " here");
}
