#pragma once
#include <string>

#include "Engine/Scene/Component.h"

/// Brings scene objects through their lives. The frame loop and the rooms beside this one call it; the game does not.
class SceneLife {
public:
    // The steps of a frame.
    static void Start();
    static void PhysicsTick();
    static void Tick();
    static void LateTick();
    static void DestroyMarked();
    /// Frees what was destroyed in this frame.
    static void Bury();

    // What other rooms report. The components of an active object hear it, disabled ones too.
    static void ZoneEnter(SceneObject& receiver, Collider& other);
    static void ZoneExit(SceneObject& receiver, Collider& other);
    static void ControllerHit(SceneObject& receiver, const ::ControllerHit& hit);
    static void SetVisible(SceneObject& receiver, bool isVisible);
    static void Pause(bool isPaused);
    static void Quit();

    /// A template: dormant, but readable. It gets no callbacks, and lives as long as the world.
    static SceneObject& CreateTemplate(std::string name);
    static void FieldsSet(Component& component) { component.OnFieldsSet(); }
    struct WorldPlace {
        Vector3 position;
        Quaternion rotation;
    };
    static SceneObject& Copy(const SceneObject& original, SceneObject* parent, const WorldPlace* place);
    static const std::vector<SceneObject*>& Roots();
    /// Destroys everything, as at the end of the game.
    static void Close();

private:
    friend class Component;
    friend class SceneObject;
    friend void Destroy(const Ref<Object>&);
    friend void DestroyNow(const Ref<Object>&);
    struct TickList;
    struct State;
    static State& Now();

    /// Brings the active flags of a tree up to date after a change, with all callbacks.
    static void Refresh(SceneObject& object);
    static void SetTreeActive(SceneObject& object, std::vector<Component*>& changed);
    static void CreateAndActivate(std::vector<Component*> components);
    static void Activate(Component& component);
    static void Deactivate(Component& component);
    static void List(Component& component);

    static void Mark(const Ref<Object>& object);
    static void DestroyTree(SceneObject& object);
    static void DestroyPart(Component& component);
    static void End(Object& object);
    static SceneObject& CopyWithFields(const SceneObject& original);
    static SceneObject& CopyTree(const SceneObject& original, Copies& copies);

    template <class Call>
    static void Run(TickList& list, const char* moment, Call call);
    template <class Call>
    static void Tell(SceneObject& receiver, unsigned moment, const char* name, Call call, bool alsoInactive = false);
    template <class Call>
    static void TellAll(unsigned moment, const char* name, Call call);
};
