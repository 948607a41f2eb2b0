/*
 * Keeps the meals on a tray in two records that must agree: a table with the number of each meal,
 * and a list of spots that says which meal stands where and which object shows it. Add, Take and
 * Load change both together. A spot's index gives its column and row through the tray's row
 * length, so SetTray has to come before any call that looks for a spot. Save writes those columns
 * and rows, and Load puts the meals back by them.
 */
#include "Scripts/Game/Interactable/MealStack.h"

#include "Plugins/TavrikTech/Utils/AnimationUtils.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/CookingPotRankModel.h"
#include "Scripts/Game/Items/MealData.h"
#include "Scripts/Game/Items/PoolableObject.h"

namespace {

constexpr float JumpHeight = 1.5f, JumpTime = 1;

}    // namespace

int MealStack::Count() const { return _meals.TotalDataCount(); }

int MealStack::MaxStage() const {
    int stage = 0;
    for (const DataCount<MealData>& meal : _meals) stage = std::max(stage, meal.Data()->Rank());
    return stage;
}

void MealStack::SetTray(const CookingPotRankModel& tray) {
    // The old row length is read before _tray changes, because the old indices only make sense
    // with it. Index 4 in rows of 3 is column 1, row 1; in rows of 4 the same place is index 5.
    const int length = _tray ? _tray->MealStackLength() : 1;
    const std::vector<Spot> old =
        std::exchange(_spots, std::vector<Spot>(std::size_t(tray.MealStackLength() * tray.MealStackWidth())));
    _tray = tray;
    for (int i = 0; i < int(old.size()); ++i) {
        const Spot& meal = old[std::size_t(i)];
        if (!meal.Meal) continue;
        if (Spot* spot = FreeSpot(i % length, i / length)) {
            *spot = meal;
            meal.Object->sceneObject().SetParent(&tray.MealStackTransform());
            meal.Object->sceneObject().SetPosition(tray.MealStackTransform().ToWorld(PlaceOf(*spot)));
        } else {
            _meals.Remove(meal.Meal, 1);
            meal.Object->Unspawn();
        }
    }
}

bool MealStack::Add(const Ref<MealData>& meal, Vector3 from) {
    Spot* spot = FreeSpot(0, 0);
    if (!spot) return false;
    *spot = {meal, Show(meal, from)};
    _meals.Add(meal, 1);
    AnimationUtils::JumpTo(spot->Object->sceneObject(), _tray->MealStackTransform(), PlaceOf(*spot), {}, {}, JumpHeight,
                           JumpTime);
    return true;
}

Ref<PoolableObject> MealStack::Take(const Ref<MealData>& meal) {
    // Searching from the back finds the meal that stands last. An empty kind must match nothing,
    // or it would find the free spots, whose Meal is empty too.
    const auto last =
        std::find_if(_spots.rbegin(), _spots.rend(), [&](const Spot& spot) { return meal && spot.Meal == meal; });
    if (last == _spots.rend()) return {};
    _meals.Remove(meal, 1);
    return std::exchange(*last, {}).Object;
}

void MealStack::Load(const CookingPotProfile& profile) {
    for (const MealDataPos& saved : profile.MealsDataPos) {
        const Ref<MealData>& meal = saved.DataReference.Data();
        // A saved place that is off the tray or already taken leads to the first free spot
        // instead. Looking does not occupy it, so an entry without a meal can still be skipped
        // below.
        Spot* spot = FreeSpot(Numbers::ToInt(saved.MealStackPosition.x), Numbers::ToInt(saved.MealStackPosition.y));
        if (!meal || !spot) continue;
        *spot = {meal, Show(meal, _tray->MealStackTransform().ToWorld(PlaceOf(*spot)))};
        _meals.Add(meal, 1);
    }
}

void MealStack::Save(CookingPotProfile& profile) const {
    for (int i = 0; i < int(_spots.size()); ++i) {
        const int length = _tray->MealStackLength();
        if (const auto& meal = _spots[std::size_t(i)].Meal) {
            profile.MealsDataPos.push_back({meal, {i % length, i / length}});
        }
    }
}

MealStack::Spot* MealStack::FreeSpot(int length, int width) {
    const int rowLength = _tray->MealStackLength();
    if (length >= 0 && length < rowLength && width >= 0 && width < _tray->MealStackWidth()) {
        Spot& spot = _spots[std::size_t(width * rowLength + length)];
        if (!spot.Meal) return &spot;
    }
    const auto free = std::find_if(_spots.begin(), _spots.end(), [](const Spot& spot) { return !spot.Meal; });
    return free == _spots.end() ? nullptr : &*free;
}

Vector3 MealStack::PlaceOf(const Spot& spot) const {
    // The index comes from the address, so the spot must be an element of _spots, not a copy.
    const int index = int(&spot - _spots.data()), length = _tray->MealStackLength();
    return _tray->MealPosition(index % length, index / length);
}

Ref<PoolableObject> MealStack::Show(const Ref<MealData>& meal, Vector3 position) const {
    SceneObject& tray = _tray->MealStackTransform();
    return GameResources::Instance().PoolableObject()->Spawn(meal->Model(), position, tray.Rotation(), &tray);
}
