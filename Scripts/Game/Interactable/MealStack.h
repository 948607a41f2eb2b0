#pragma once
#include "Scripts/Game/GameProfile.h"

class CookingPotRankModel;
class PoolableObject;

/// The meals on a pot's tray: how many there are of each, and where each of them stands. New ones fill the tray row by
/// row, and of each kind the last one is eaten first.
class MealStack {
public:
    const DataCountTable<MealData>& Meals() const { return _meals; }
    int Count() const;
    bool IsFull() const { return Count() >= int(_spots.size()); }
    /// The highest there is to eat; 0 without a meal.
    int MaxStage() const;

    /// Meals keep their places as far as the new tray has them.
    void SetTray(const CookingPotRankModel& tray);
    /// It jumps from there to the first free place. False if there is none.
    bool Add(const Ref<MealData>& meal, Vector3 from);
    /// It counts no more, and its place is free; what shows it is the caller's. Empty if there is none of this kind.
    Ref<PoolableObject> Take(const Ref<MealData>& meal);

    void Load(const CookingPotProfile& profile);
    void Save(CookingPotProfile& profile) const;

private:
    struct Spot {
        Ref<MealData> Meal;    // empty if nothing is here
        Ref<PoolableObject> Object;
    };

    /// Here, or else in the first free place; null if the tray is full.
    Spot* FreeSpot(int length, int width);
    Vector3 PlaceOf(const Spot& spot) const;
    Ref<PoolableObject> Show(const Ref<MealData>& meal, Vector3 position) const;

    DataCountTable<MealData> _meals;
    std::vector<Spot> _spots;    // one row of the tray's length after the other
    Ref<const CookingPotRankModel> _tray;
};
