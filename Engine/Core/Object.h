#pragma once
#include <concepts>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <type_traits>
#include <utility>

class ClassInfo;
class Object;
struct RunningSequence;

/// What is known of an object, also after it has gone.
struct Life {
    Object* object;
    std::int32_t id;    // a running number, so that every run is alike
    bool alive = true;
    std::int32_t references = 0;
    std::int32_t pins = 0;       // sequences that run in it: its memory stays
    Object* copy = nullptr;      // while a tree is being copied
    RunningSequence* sequences = nullptr;    // the first of those it owns
};

/// Everything that can be referred to, described and destroyed: scene objects, components, data assets.
/// Objects belong to the engine: make them with SceneObject::Create, AddComponent, Instantiate or a content file.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    /// Unique in this run, never used again.
    std::int32_t InstanceId() const { return _life->id; }
    bool IsAlive() const { return _life->alive; }
    /// False where the object's own sequences have to end.
    virtual bool IsActiveInScene() const { return true; }
    const ClassInfo& GetClass() const { return *_class; }
    /// Itself or the first of its parts that fits; null if none does.
    virtual Object* FindPart(bool (*fits)(Object&)) { return fits(*this) ? this : nullptr; }

protected:
    Object();

private:
    friend class ClassInfo;
    friend struct LifeAccess;
    Life* _life;
    const ClassInfo* _class = nullptr;
};

struct LifeAccess {
    static Life& Of(const Object& object) { return *object._life; }
    static void Release(Life* life);
};

struct NullReferenceError : std::runtime_error {
    using std::runtime_error::runtime_error;
};
[[noreturn]] void ThrowNullReference(const std::type_info& wanted, bool wasDestroyed);

/// Whether the object is a T, which may be an interface.
template <class T>
bool IsA(Object& object) {
    if constexpr (std::is_base_of_v<T, Object>) {
        return true;
    } else {
        return dynamic_cast<T*>(&object);
    }
}

/// A reference that never dangles: empty, live or destroyed. T may be a component, an asset or an interface of one.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : _target(target), _life(target ? LifeOf(*target) : nullptr) { Hold(); }
    Ref(T& target) : Ref(&target) {}
    Ref(const Ref& other) : _target(other._target), _life(other._life) { Hold(); }
    Ref(Ref&& other) noexcept
        : _target(std::exchange(other._target, nullptr)), _life(std::exchange(other._life, nullptr)) {}
    template <class U>
        requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
    Ref(const Ref<U>& other) : _target(other._target), _life(other._life) { Hold(); }
    Ref& operator=(Ref other) noexcept {
        std::swap(_target, other._target);
        std::swap(_life, other._life);
        return *this;
    }
    ~Ref() {
        if (_life && --_life->references == 0) LifeAccess::Release(_life);
    }

    /// Is it there? False for empty and for destroyed.
    explicit operator bool() const { return _life && _life->alive; }
    /// Was something assigned, live or not?
    bool IsSet() const { return _life; }
    std::int32_t InstanceId() const { return _life ? _life->id : 0; }

    /// Null unless live.
    T* Get() const { return *this ? _target : nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!*this) ThrowNullReference(typeid(T), IsSet());
        return *_target;
    }
    /// Also after destruction, for those who only read what the object still remembers.
    T* Remains() const { return _life && _life->object ? _target : nullptr; }

    /// The same object, or both empty; also after the object has gone.
    friend bool operator==(const Ref& a, const Ref& b) { return a._life == b._life; }

private:
    template <class>
    friend class Ref;

    static Life* LifeOf(T& target) {
        if constexpr (std::is_base_of_v<Object, T>) {
            return &LifeAccess::Of(target);
        } else {
            return &LifeAccess::Of(dynamic_cast<const Object&>(target));
        }
    }
    void Hold() {
        if (_life) ++_life->references;
    }

    T* _target = nullptr;
    Life* _life = nullptr;
};

template <class T>
struct std::hash<Ref<T>> {
    std::size_t operator()(const Ref<T>& reference) const { return std::hash<std::int32_t>{}(reference.InstanceId()); }
};
