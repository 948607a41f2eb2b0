/*
 * Keeps an object's place, family and components in step with each other. Place is stored as local
 * values; World combines them with the parent's matrix when asked and caches the result, and
 * PlaceChanged drops that cache down the tree, so a change to anything the place depends on must
 * end in PlaceChanged. Attach and Detach change the links alone, which is why Create and SetParent
 * call SceneLife::Refresh afterwards to bring activity up to date and run the callbacks.
 */
#include "Engine/Scene/SceneObject.h"

#include <algorithm>

#include "Engine/Scene/Component.h"
#include "Engine/Scene/SceneLife.h"

const ClassInfo& SceneObject::Class() {
    static const ClassInfo info = [] {
        ClassInfo described = DescribeClass<SceneObject, Object>("SceneObject");
        described.create = [] { return static_cast<Object*>(new SceneObject); };
        return described;
    }();
    return info;
}
REGISTER_CLASS(SceneObject, __LINE__)

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
    RequireParent(parent);
    auto& object = static_cast<SceneObject&>(*Class().Make());
    object._name = std::move(name);
    object.Attach(parent);
    SceneLife::Refresh(object);
    return object;
}

std::string SceneObject::Path() const { return (_parent ? _parent->Path() : "") + "/" + _name; }

void SceneObject::SetActive(bool isActive) {
    if (_isActiveSelf == isActive || _isDying) return;
    _isActiveSelf = isActive;
    SceneLife::Refresh(*this);
}

void SceneObject::SetLayer(int layer) {
    if (_layer == layer) return;
    _layer = layer;
    PlaceChanged();    // it touches others now
}

// Place

Vector3 SceneObject::LocalPosition() const { return _placer ? _placer->PlaceLocally(*this) : _position; }

Vector3 SceneObject::LocalScale() const {
    const float onScreen = _placer ? _placer->ScreenScale(*this) : 0;
    return onScreen > 0 ? Vector3(onScreen) : _scale;
}

const Matrix4& SceneObject::World() const {
    if (!_isWorldKnown) {
        _isWorldKnown = true;
        const Vector3 scale = LocalScale();
        const SceneObject* base = Base();
        Matrix4 local = glm::mat4_cast(_rotation);
        local[0] *= scale.x;
        local[1] *= scale.y;
        local[2] *= scale.z;
        local[3] = Vector4(LocalPosition(), 1);
        _world = base ? base->World() * local : local;
        // Turns are carried as quaternions because the matrix also holds the scale. The base's
        // _worldRotation is current only because its World was called just before.
        _worldRotation = base ? glm::normalize(base->_worldRotation * _rotation) : _rotation;
    }
    return _world;
}

Quaternion SceneObject::Rotation() const {
    World();    // both are known together
    return _worldRotation;
}

// Takes the lengths of the matrix columns, so the sign is lost: a scale of -2 comes out as 2.
Vector3 SceneObject::WorldScale() const {
    const Matrix4& world = World();
    return {glm::length(Vector3(world[0])), glm::length(Vector3(world[1])), glm::length(Vector3(world[2]))};
}

// Children are reached only if a world value was asked for since the last change, so two moves of
// a parent without that give a child's components one OnMoved.
void SceneObject::PlaceChanged() {
    if (_tellsMoves) {
        for (Component* component : _components) {
            if (component->GetClass().callbacks & Moment::Moved) component->OnMoved();
        }
    }
    if (!_isWorldKnown) return;    // then nothing below it is known either
    _isWorldKnown = false;
    for (SceneObject* child : _children) child->PlaceChanged();
}

void SceneObject::SetLocalPosition(Vector3 position) {
    if (_placer) return _placer->AcceptPlace(*this, position);
    if (_position == position) return;
    _position = position;
    PlaceChanged();
}

void SceneObject::SetLocalRotation(const Quaternion& rotation) {
    if (_rotation == rotation) return;
    _rotation = rotation;
    PlaceChanged();
}

void SceneObject::SetLocalScale(Vector3 scale) {
    if (_scale == scale) return;
    _scale = scale;
    PlaceChanged();
}

void SceneObject::SetPosition(Vector3 position) {
    const SceneObject* base = Base();
    SetLocalPosition(base ? base->ToLocal(position) : position);
}

void SceneObject::SetRotation(const Quaternion& rotation) {
    const SceneObject* base = Base();
    // Takes the base's turn off: 120 degrees wanted below a base turned by 90 about the same axis
    // leaves 30.
    SetLocalRotation(base ? glm::normalize(glm::inverse(base->Rotation()) * rotation) : rotation);
}

void SceneObject::SetPlace(Vector3 position, const Quaternion& rotation) {
    SetPosition(position);
    SetRotation(rotation);
}

void SceneObject::LookAt(Vector3 point) { SetRotation(Math::LookRotation(point - Position(), Rotation())); }

Vector3 SceneObject::ToLocal(Vector3 worldPoint) const {
    // Step by step: a parent squashed flat to 0 loses one direction, not all of them.
    if (const SceneObject* base = Base()) worldPoint = base->ToLocal(worldPoint);
    const Vector3 scale = LocalScale();
    // Undoes World in reverse order: for an unturned root at (5, 0, 0) with scale 2, the point (9,
    // 0, 0) becomes (4, 0, 0) and then (2, 0, 0).
    const Vector3 turned = glm::inverse(_rotation) * (worldPoint - LocalPosition());
    const auto unscaled = [](float value, float scale) { return scale == 0 ? 0 : value / scale; };
    return {unscaled(turned.x, scale.x), unscaled(turned.y, scale.y), unscaled(turned.z, scale.z)};
}

// The placer is not owned: it must outlive its use here or be taken out with null first.
void SceneObject::SetPlacer(Placer* placer) {
    _placer = placer;
    PlaceChanged();
}

// Family

namespace {
/// Those of the scene itself for null. Only this file changes the lists.
std::vector<SceneObject*>& ChildrenOf(const SceneObject* parent) {
    return const_cast<std::vector<SceneObject*>&>(parent ? parent->Children() : SceneLife::Roots());
}
}    // namespace

void SceneObject::Detach() {
    auto& siblings = ChildrenOf(_parent);
    std::erase(siblings, this);
    _parent = nullptr;
}

// Does not leave the old list, so Detach must go first unless the object is new.
void SceneObject::Attach(SceneObject* parent) {
    _parent = parent;
    if (parent) _isTemplate = parent->_isTemplate;
    auto& siblings = ChildrenOf(parent);
    siblings.push_back(this);
}

/// A new child would not be on the list of what goes.
void SceneObject::RequireParent(const SceneObject* parent) {
    if (parent && parent->_isDying) throw std::logic_error(parent->_name + " is being destroyed and takes no children");
}

void SceneObject::SetParent(SceneObject* parent, bool keepsWorldPlace) {
    if (parent == _parent || _isDying) return;
    if (parent && parent->IsIn(*this)) throw std::logic_error(_name + " cannot stand below itself");
    RequireParent(parent);
    const Vector3 position = Position(), scale = WorldScale();
    const Quaternion rotation = Rotation();
    Detach();
    Attach(parent);
    if (keepsWorldPlace) {
        const Vector3 above = parent ? parent->WorldScale() : Vector3(1);
        for (int axis = 0; axis < 3; ++axis) {
            // The world scale has no sign, so the old local one lends it: local -1 below 2, moved
            // below 4, gives 2 / 4 = 0.5 and so -0.5. Where the new parent's scale is 0, the local
            // one stays.
            if (above[axis] != 0) _scale[axis] = std::copysign(scale[axis] / above[axis], _scale[axis]);
        }
        _isWorldKnown = true;
        SetPlace(position, rotation);
    }
    _isWorldKnown = true;    // make the change reach the children
    PlaceChanged();
    SceneLife::Refresh(*this);
}

Ref<SceneObject> SceneObject::Find(std::string_view path) const {
    const std::size_t slash = path.find('/');
    for (SceneObject* child : _children) {
        if (child->_name != path.substr(0, slash)) continue;
        if (slash == path.npos) return child;
        // If the rest of the path is not found below this child, the search goes on, since a later
        // sibling may have the same name.
        if (const Ref<SceneObject> found = child->Find(path.substr(slash + 1))) return found;
    }
    return {};
}

SceneObject& SceneObject::Root() { return _parent ? _parent->Root() : *this; }

bool SceneObject::IsIn(const SceneObject& ancestor) const {
    for (const SceneObject* object = this; object; object = object->_parent) {
        if (object == &ancestor) return true;
    }
    return false;
}

int SceneObject::SiblingIndex() const {
    const auto& siblings = ChildrenOf(_parent);
    return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = ChildrenOf(_parent);
    std::erase(siblings, this);
    // The index counts without the object itself: A of A, B, C moved to 1 gives B, A, C, and 9 is
    // clamped to 2, the end.
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
}

// Parts

Object* SceneObject::FindPart(bool (*fits)(Object&)) {
    if (fits(*this)) return this;
    for (Component* component : _components) {
        if (fits(*component)) return component;
    }
    return nullptr;
}

Component& SceneObject::Add(const ClassInfo& type) {
    // Needed types are added first, so they stand before this one in _components. Two types must
    // not need each other, or this would never end.
    for (const ClassInfo* needed : type.needs) {
        const bool isThere = std::any_of(_components.begin(), _components.end(),
                                         [&](const Component* c) { return c->GetClass().Is(*needed); });
        if (!isThere) Add(*needed);
    }
    auto& component = dynamic_cast<Component&>(*type.Make());
    component._sceneObject = this;
    _components.push_back(&component);
    if (type.callbacks & Moment::Moved) _tellsMoves = true;
    const Vector3 place = LocalPosition();
    SceneLife::FieldsSet(component);    // to their defaults
    // If OnFieldsSet installs a placer, that now decides LocalPosition. The place read before, say
    // (30, 10, 0), is then handed to AcceptPlace; (0, 0, 0) counts as not set.
    if (_placer && place != LocalPosition() && place != Vector3(0)) SetLocalPosition(place);
    // In an inactive object the component waits for the Refresh that switches the object on.
    if (_isActive) SceneLife::CreateAndActivate({&component});
    return component;
}
