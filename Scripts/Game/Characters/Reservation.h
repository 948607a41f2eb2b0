#pragma once
#include "Engine/Core/Object.h"

class CrewmateAI;
class Factory;
class NavigationPositionGroup;

/// What one of the crew keeps free for itself: a factory, or a place where one builds, rests or eats. It keeps one of
/// them at a time, and gives it back when it takes the next.
class Reservation {
public:
    explicit Reservation(CrewmateAI& owner) : _owner(owner) {}
    Reservation(const Reservation&) = delete;

    void Take(::Factory& factory);
    /// The same place again if it has one there. False if there is none left.
    bool Take(NavigationPositionGroup& group);
    void Release();

    /// Empty if it is something else, or nothing.
    const Ref<::Factory>& Factory() const { return _factory; }

private:
    CrewmateAI& _owner;
    Ref<::Factory> _factory;
    Ref<NavigationPositionGroup> _group;
};
