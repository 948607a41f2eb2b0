/*
 * Catches up in one go on a span of seconds for the whole crew. FastForwardDataAll makes a
 * TimeAway for the current level and has it pass the time. Pass limits the seconds by the energy
 * at hand, gives them to Build first, and what is left over to Gather. Eat comes last and takes
 * meals out of the pot for the build seconds. Build and Gather add their lines to _report, which
 * is logged once at the end.
 */
#include "Engine/Core/Log.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Items/MealData.h"
#include "Scripts/Game/Map/GameLevel.h"

namespace {

// The crew as a whole uses up one unit of energy in TimeToEmptyEnergyStage seconds.
constexpr float EnergyPerSecond = 1 / Crew::TimeToEmptyEnergyStage;

std::string Text(double value, int decimals = 0) { return Numbers::ToText(value, decimals); }

/// What the crew has done since somebody last looked: built first, then gathered; and what it ate.
class TimeAway {
public:
    TimeAway(Crew& crew, CookingPotInteractable& pot)
        : _crew(crew), _pot(pot), _crewmates(float(crew.CrewmateAIs().size())) {}

    void Pass(float elapsedSeconds) {
        // Meals still in the pot count as energy too. With 3 units in all and 100 seconds to a
        // unit, the work lasts 300 seconds at most, or the elapsed time if that is shorter.
        float energy = _crew.Energy();
        for (const auto& meals : _pot.MealsData()) energy += float(meals.Count()) * EnergyOf(*meals.Data());
        const float workTime = std::min(energy / EnergyPerSecond, elapsedSeconds);
        if (workTime <= 0) return;
        _report = "Crewmate Idle: " + Text(energy, 2) + " energy max, " + Text(workTime) + "/" + Text(elapsedSeconds) +
                  " sec";

        const float buildTime = Build(workTime);
        if (workTime > buildTime) Gather(workTime - buildTime);
        const float eaten = Eat(buildTime * EnergyPerSecond);
        if (eaten > 0) _crew.SetEnergy(_crew.Energy() + eaten);
        Log::Info(_report + "\nEnergy: +" + Text(eaten, 2));
    }

private:
    struct Supply {
        Ref<ItemData> item;
        // Items a second at first; Gather then turns it into a part of the whole, so that the
        // shares add up to 1.
        float share = 0;
        int count = 0;
    };
    using Supplies = std::vector<Supply>;

    /// That each of them gets from a meal.
    float EnergyOf(const MealData& meal) const { return meal.EnergyValue() / _crewmates; }

    /// One after the other, however many they are. Returns the seconds that it took.
    float Build(float workTime) {
        std::vector<Ref<BuildingInteractable>> sites = GameLevel::Current()->Pieces<BuildingInteractable>();
        std::erase_if(sites, [](const auto& site) { return !site->CanBuild(); });
        float needed = 0;
        for (const auto& site : sites) needed += site->BuildTimeLeft();
        // Sites with 30 and 50 seconds left need 80. With 60 to work, the first gets its 30 and
        // the second the other 30, which leaves it unfinished.
        const float buildTime = std::min(needed, workTime);
        float left = buildTime;
        for (const auto& site : sites) {
            if (left > 0) left -= site->AddBuildTime(left);
        }
        const std::string part = Text(buildTime) + "/" + Text(needed);
        _report += "\nBuild: +" + part + " points, " + Text(double(sites.size())) + " to build, " + part + " sec";
        return buildTime;
    }

    /// Each source gives all it has once in its refill time, if there is somebody for it.
    void Gather(float workTime) {
        int room = 0, storages = 0;
        for (const Ref<Storage>& storage : GameLevel::Current()->Pieces<Storage>()) {
            if (!HasRoom(*storage)) continue;
            room += RoomIn(*storage);
            ++storages;
        }
        _report += "\nStorage: " + Text(room) + " items left, " + Text(storages) + " storages free";
        if (room < 1) return;

        Supplies supplies;
        float rate = 0, sources = 0;
        for (const auto& source : GameLevel::Current()->Pieces<ItemDropOnHitInteractable>()) {
            if (!source->IsAccessible()) continue;
            const float part = source->MaxDrop() / float(source->RefillTime());
            Find(supplies, source->ItemData()).share += part;
            rate += part;
            ++sources;
        }
        if (sources < 1) return;
        // 2 crewmates at 4 sources reach half the rate; more crewmates than sources gain nothing
        // over 1. allRate keeps the full rate for the report.
        const float efficiency = std::min(_crewmates / sources, 1.0f), allRate = rate;
        rate *= efficiency;
        const float most = rate * workTime;
        const int supplied = Numbers::ToInt(std::min(most, float(room)));
        for (Supply& supply : supplies) {
            // rate already holds the efficiency, so this divides by the full rate. Shares of 1.5
            // and 0.5 at half efficiency give a rate of 1 and become 0.75 and 0.25; 8 items
            // supplied are then split into 6 and 2.
            supply.share *= efficiency / rate;
            supply.count = Numbers::ToInt(supply.share * float(supplied));
        }
        _report += "\nSupply: " + Text(supplied) + "/" + Text(std::floor(most)) + " added, " + Text(rate, 2) + "/" +
                   Numbers::ToText(allRate) + " item/sec, " + Text(_crewmates) + " crewmates / " + Text(sources) +
                   " interactables = " + Text(efficiency * 100) + "% efficient, " + Text(workTime) + " sec";
        for (const Ref<Storage>& storage : GameLevel::Current()->Pieces<Storage>()) {
            if (HasRoom(*storage)) Fill(*storage, supplies);
        }
    }

    static bool HasRoom(const Storage& storage) {
        return storage.IsActive() && storage.IsAccessible() && !storage.IsCompletelyFull();
    }
    /// As if there were room for one type only.
    static int RoomIn(const Storage& storage) {
        return storage.ActualMaxResourcesCount() - storage.Items().TotalDataCount();
    }
    static Supply& Find(Supplies& supplies, const Ref<ItemData>& item) {
        const auto found =
            std::find_if(supplies.begin(), supplies.end(), [&](const auto& each) { return each.item == item; });
        // The reference holds until the next call that adds an entry, since the vector may then
        // move its contents.
        return found != supplies.end() ? *found : supplies.emplace_back(Supply{item});
    }

    /// With some of each, as much as there is of it beside the others.
    static void Fill(Storage& storage, Supplies& supplies) {
        const float room = float(RoomIn(storage));
        float accepted = 0;
        // An accepted item that no source gives gets an entry with share 0 here and is skipped
        // below, which also keeps the division from a sum of 0.
        for (const Ref<ItemData>& item : storage.AcceptedItems()) accepted += Find(supplies, item).share;
        for (const Ref<ItemData>& item : storage.AcceptedItems()) {
            Supply& supply = Find(supplies, item);
            if (supply.share <= 0) continue;
            // With shares of 0.75 and 0.25 accepted and room for 4, it takes 3 and 1. If the
            // storage accepts the first alone, that one may fill all 4, as far as there are so
            // many left.
            const int count = std::min(Numbers::RoundToInt(supply.share / accepted * room), supply.count);
            supply.count -= count;
            storage.AddItem(item, count);
        }
    }

    /// Whole meals, to make up for the energy. Returns what they gave.
    float Eat(float energy) {
        // A copy, so that taking meals out of the pot cannot disturb the loop below.
        std::vector<DataCount<MealData>> tray;
        for (const auto& meals : _pot.MealsData()) tray.push_back(meals);
        float eaten = 0;
        for (const auto& meals : tray) {
            if (eaten >= energy) break;
            const float each = EnergyOf(*meals.Data());
            // A meal once begun is eaten whole: with 2.5 asked for and 1 from each, 3 of 4 meals
            // go.
            const int count = int(std::ceil(std::min(energy / each, float(meals.Count()))));
            _pot.RemoveMeals(meals.Data(), count);
            eaten += each * float(count);
        }
        _pot.Refresh();
        return eaten;
    }

    Crew& _crew;
    CookingPotInteractable& _pot;
    // A float for the divisions; it must not be 0, which FastForwardDataAll sees to.
    float _crewmates;
    std::string _report;
};

}    // namespace

void CrewmateAI::FastForwardDataAll(int elapsedSeconds) {
    Crew& crew = TheCrew();
    const auto& pot = GameLevel::Current()->CookingPotInteractable();
    if (pot && !crew.CrewmateAIs().empty()) TimeAway(crew, *pot).Pass(float(elapsedSeconds));
}
