#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/Fields.h"
#include "Engine/Core/Math.h"
#include "Engine/Core/Object.h"
#include "Engine/Core/Operations.h"

class Component;
class SceneObject;

/// Works out an object's place when it is asked for: rectangles of the interface do, from their parents' sizes.
class Placer {
public:
    virtual Vector3 PlaceLocally(const SceneObject& object) = 0;
    /// Somebody sets the local position: what it is worked out from must change.
    virtual void AcceptPlace(SceneObject& object, Vector3 localPosition) = 0;
    /// Above 0 for what stands on the screen by itself, whatever its parents do: its scale there.
    virtual float ScreenScale(const SceneObject&) const { return 0; }

protected:
    ~Placer() = default;
};

/// A thing in the world or on the screen: a name, a place, parts that make it what it is, and children that move along.
class SceneObject final : public Object {
public:
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    /// "/Island/Spawn", for messages.
    std::string Path() const;

    // Active.

    /// The object's own switch.
    bool IsActiveSelf() const { return _isActiveSelf; }
    /// Its own and that of all its parents. Templates are never active.
    bool IsActive() const { return _isActive; }
    bool IsActiveInScene() const override { return _isActive; }
    /// Runs creations, activations or deactivations before it returns.
    void SetActive(bool isActive);
    /// How often it came to life. Tells a disabled part that its object was off meanwhile.
    int TimesActivated() const { return _timesActivated; }
    bool IsTemplate() const { return _isTemplate; }
    /// Destroyed, but there until the end of the frame: code finds it, and nobody sees it any more.
    bool IsLeaving() const { return _isMarked || _isDying; }

    /// Of this object only, not of its children.
    int Layer() const { return _layer; }
    void SetLayer(int layer);

    // Place. Setters without "Local" take world values.

    Vector3 Position() const { return World()[3]; }
    Quaternion Rotation() const;
    Vector3 Forward() const { return Rotation() * Math::Forward; }
    Vector3 LocalPosition() const;
    const Quaternion& LocalRotation() const { return _rotation; }
    Vector3 LocalEuler() const { return Math::ToEuler(_rotation); }
    Vector3 LocalScale() const;
    /// How much larger it is than made, by all parents together.
    Vector3 WorldScale() const;
    const Matrix4& World() const;

    void SetPosition(Vector3 position);
    void SetRotation(const Quaternion& rotation);
    void SetPlace(Vector3 position, const Quaternion& rotation);
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalEuler(Vector3 degrees) { SetLocalRotation(Math::FromEuler(degrees)); }
    void SetLocalScale(Vector3 scale);
    void SetLocalScale(float scale) { SetLocalScale(Vector3(scale)); }
    void LookAt(Vector3 point);

    Vector3 ToWorld(Vector3 localPoint) const { return World() * Vector4(localPoint, 1); }
    Vector3 ToLocal(Vector3 worldPoint) const;

    void SetPlacer(Placer* placer);
    /// What the place depends on has changed.
    void PlaceChanged();

    // Family.

    Ref<SceneObject> Parent() const { return _parent; }
    /// Null makes it a root. Keeps its place in the world, or else its local one. It becomes the last child.
    void SetParent(SceneObject* parent, bool keepsWorldPlace = true);
    const std::vector<SceneObject*>& Children() const { return _children; }
    /// Goes through names from child to child: "Lines/Line". Inactive ones count.
    Ref<SceneObject> Find(std::string_view path) const;
    SceneObject& Root();
    /// True for itself, too.
    bool IsIn(const SceneObject& ancestor) const;
    int SiblingIndex() const;
    /// Clamped to the last place.
    void SetSiblingIndex(int index);

    // Parts. T may be an interface. Searches look at the object itself first, then depth first.

    const std::vector<Component*>& Components() const { return _components; }
    Object* FindPart(bool (*fits)(Object&)) override;
    template <class T>
    T& Add() { return static_cast<T&>(Add(T::Class())); }
    Component& Add(const ClassInfo& type);
    template <class T>
    Ref<T> Get() const;
    template <class T>
    Ref<T> GetInChildren(bool withInactive = false) const;
    template <class T>
    Ref<T> GetInParents(bool withInactive = false) const;
    template <class T>
    std::vector<T*> AllInChildren(bool withInactive = false) const;

    FIELDS(Object)
    OPERATIONS(SetActive, SetName, SetLayer)

private:
    friend class SceneLife;
    SceneObject() = default;

    /// The parent that its place counts from.
    const SceneObject* Base() const { return _placer && _placer->ScreenScale(*this) > 0 ? nullptr : _parent; }
    void Detach();
    void Attach(SceneObject* parent);
    static void RequireParent(const SceneObject* parent);
    template <class T>
    void Collect(std::vector<T*>& found, bool withInactive) const;
    /// Does a search look at this child?
    bool IsSearched() const { return _isTemplate ? _isActiveSelf : _isActive; }

    std::string _name;
    int _layer = 0, _timesActivated = 0;
    bool _isActiveSelf = true, _isActive = false, _isTemplate = false;
    bool _isMarked = false, _isDying = false;    // Destroy was called, and is being carried out

    Vector3 _position{0}, _scale{1};
    Quaternion _rotation = Math::Unturned;
    mutable Matrix4 _world{1};
    mutable Quaternion _worldRotation = Math::Unturned;
    mutable bool _isWorldKnown = false;
    bool _tellsMoves = false;    // a component wants OnMoved
    Placer* _placer = nullptr;

    SceneObject* _parent = nullptr;
    std::vector<SceneObject*> _children;
    std::vector<Component*> _components;
};

/// Ends the object or component at the end of the frame. Nothing happens to what is destroyed already.
void Destroy(const Ref<Object>& object);
/// Runs every deactivation, then every OnDestroyed of the tree, before it returns.
void DestroyNow(const Ref<Object>& object);

/// Copies the whole tree. The copy is called "Name(Clone)"; inner references lead to its own parts. If it is active,
/// its creations and activations run inside the call. It stands at the original's place,
/// under the parent at its local one.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);
/// At this place in the world.
SceneObject& Instantiate(const SceneObject& original, Vector3 position, const Quaternion& rotation,
                         SceneObject* parent = nullptr);
// Copying a component copies its object, and gives the component of the copy: see Component.h.
