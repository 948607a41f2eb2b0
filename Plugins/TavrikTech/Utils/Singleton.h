#pragma once
#include "Engine/Core/PerWorld.h"
#include "Engine/Scene/Component.h"

/// How a manager comes to be when nobody placed one in the scene:
///     static constexpr SingletonOptionsAttribute SingletonOptions{"GAME", true};
struct SingletonOptionsAttribute {
    std::string_view Name;      // empty: the name of the class, in capitals
    bool IsTemplate = false;    // made from Content/Moulds/[NAME], instead of an empty object
};

class SingletonBase : public Component {
protected:
    /// Looks in the scene, then at the templates, and makes one if there is none. Throws while the game shuts down.
    static Component& FindOrCreate(const ClassInfo& type, const SingletonOptionsAttribute& options);
    /// Lets the template itself be the manager, without a copy.
    virtual bool DontInstantiate() const { return false; }
};

/// A manager: there is one, and `Pool::Instance()` reaches it from anywhere.
///
///     class Pool : public Singleton<Pool> { … FIELDS(Singleton<Pool>) };
///
/// A second one destroys its object as soon as it is created.
template <class T>
class Singleton : public SingletonBase {
public:
    static constexpr SingletonOptionsAttribute SingletonOptions{};

    static T& Instance() {
        if (!_instance->IsSet()) {
            T& found = static_cast<T&>(FindOrCreate(T::Class(), T::SingletonOptions));
            *_instance = found;
        }
        return **_instance;
    }
    /// Never creates one: ask this first when something is being switched off or destroyed.
    static bool HasInstance() { return _instance->IsSet(); }

protected:
    /// Managers do here what others do in OnCreated.
    virtual void OnAwake() {}

    void OnCreated() final {
        if (*_instance) {
            if (IsNotTheSingletonInstance()) DestroyNow(sceneObject());
            return;    // called already, by the first who asked for it
        }
        *_instance = static_cast<T&>(*this);
        OnAwake();
    }
    void OnDestroyed() override {
        if (!IsNotTheSingletonInstance()) *_instance = nullptr;
    }
    bool IsNotTheSingletonInstance() const { return *_instance && _instance->Get() != this; }

private:
    static inline PerWorld<Ref<T>> _instance;
};
