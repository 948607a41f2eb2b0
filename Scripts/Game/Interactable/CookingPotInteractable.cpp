/*
 * Cooks the player's items into meals on a tray, and feeds them to the crew. The minigame methods
 * ask GetCurrentRecipe afresh each time, so the choice follows what the player still carries.
 * Eating runs from Tick, which marks nearby crewmates as hungry, to Feed, which takes a dish from
 * _stack and raises the crew's energy. Initialize and LoadProfile have to come before the first
 * SetUpgradeRank, which shows a model, gives the stack its tray and loads the saved meals;
 * PotTransform and the effects need that model.
 */
#include "Scripts/Game/Interactable/CookingPotInteractable.h"

#include "Engine/Core/Random.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Scene/SceneTweens.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Plugins/TavrikTech/Utils/AnimationUtils.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/CookingPotRankModel.h"
#include "Scripts/Game/Interactable/Looks.h"
#include "Scripts/Game/Items/ItemFlight.h"
#include "Scripts/Game/Items/MealData.h"
#include "Scripts/Game/Items/PoolableObject.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/UICookingMinigame.h"
#include "Scripts/Game/UI/WorldSpace/UICookingPotPopup.h"

COMPONENT(CookingPotInteractable)

namespace {

constexpr float TimeBetweenIngredients = 0.1f;
const Vector3 Squeeze{0.07f, -0.1f, 0.07f};    // of the pot, when something falls in
constexpr float SqueezeTime = 0.35f;

constexpr float CalledPart = 0.4f;    // of the crew at a time
const Vector3 BeforeMouth{0, -0.25f, 0.25f};
constexpr float ServingHeight = 1.5f, ServingTime = 1, EatingTime = 0.45f;
constexpr float EnergyAboveStage = 0.01f;    // by which a meal can bring the crew into the next one

/// For so many meals it is enough.
int MealsIn(const DataCountTable<ItemData>& food, const MealData& recipe) {
    int count = INT_MAX;
    for (const auto& line : recipe.Ingredients()) {
        // The scarcest ingredient decides: 2 fish and 3 roots per meal, with 7 and 8 carried, give
        // min(3, 2) = 2. The count of a line must be above 0, as it divides.
        count = std::min(count, food.GetDataCount(line.Data()) / line.Count());
    }
    return count;
}

bool IsCalled(CrewmateAI& crewmate) {
    // Whoever is already eating counts too, so Tick calls nobody new until the last one is done.
    return crewmate.NeedToEat() || crewmate.State() == CrewmateAI::StateType::Eating;
}

}    // namespace

// Its life.

void CookingPotInteractable::Initialize() {
    _orderedRecipes = GameResources::Instance().MealDatas();
    std::stable_sort(_orderedRecipes.begin(), _orderedRecipes.end(), [](const auto& a, const auto& b) {
        // Rank weighs before energy: a meal of rank 2 with 10 comes before one of rank 1 with 50.
        // Equal ones keep the order of the resources.
        return std::pair(a->Rank(), a->EnergyValue()) > std::pair(b->Rank(), b->EnergyValue());
    });
    for (UICookingPotPopup* popup : AllInChildren<UICookingPotPopup>(true)) {
        popup->Initialize(*this);
        _popups.emplace_back(*popup);
    }
    _minigame = GetInChildren<UICookingMinigame>(true);
}

void CookingPotInteractable::SaveProfile() {
    // The last save of a game that ends comes after the pause: it knows no better than the one before.
    if (!_shownModel || !Game::HasInstance() || !Game::IsPlaying()) return;
    _profile->MealsDataPos.clear();
    if (GameLevel::Current()->IsCompleted()) return;
    _stack.Save(*_profile);
    // Their dishes have left the tray, but their energy has not been given yet; saved as meals
    // without a place, they are not lost if the game ends now.
    for (const Ref<MealData>& meal : _mealsBeingEaten) _profile->MealsDataPos.push_back({meal, {}});
}

void CookingPotInteractable::SetUpgradeRank(const Ref<CardData>&, int rank) {
    // With 3 models a rank of 5 shows the third. As _upgradeRank starts at -1, a first call with
    // rank 0 still gets through.
    rank = std::min(rank, int(_upgradeRankModels.size()));
    if (rank == _upgradeRank) return;
    _upgradeRank = rank;
    const bool isFirst = !_shownModel;
    _shownModel = Looks::ShowRank(_upgradeRankModels, rank);
    _stack.SetTray(*_shownModel);
    // Only the first time: later ranks change the tray for the meals that the stack already holds.
    if (isFirst) _stack.Load(*_profile);
    Refresh();
}

void CookingPotInteractable::OnActivated() {
    Interactable::OnActivated();
    _interactions->SetActive(true);
}

void CookingPotInteractable::OnDeactivated() {
    Interactable::OnDeactivated();
    _interactions->SetActive(false);
}

void CookingPotInteractable::Refresh() {
    for (const Ref<UICookingPotPopup>& popup : _popups) popup->Refresh();
    NotifyCanInteractChanged();
}

SceneObject& CookingPotInteractable::PotTransform() const { return _shownModel->PotTransform(); }

// The meals.

void CookingPotInteractable::RemoveMeals(const Ref<MealData>& meal, int count) {
    while (count-- > 0) {
        const Ref<PoolableObject> dish = _stack.Take(meal);
        // None of this kind are left, so the count may be too high: AddAllMeals passes the number
        // of all meals for each kind.
        if (!dish) return;
        dish->Unspawn();
        Refresh();
    }
}

void CookingPotInteractable::AddAllMeals() {
    const auto& meals = GameResources::Instance().MealDatas();
    for (const Ref<MealData>& meal : meals) RemoveMeals(meal, MealsCount());
    for (const Ref<MealData>& meal : meals) {
        for (int i = 0; i < 4; ++i) _stack.Add(meal, PotTransform().Position());
    }
    Refresh();
}

// Cooking.

std::vector<CookingPotInteractable::RecipeCount> CookingPotInteractable::GetRecipeQueue() const {
    std::vector<RecipeCount> queue;
    // A copy, from which each recipe takes its share without touching what the player owns: with 5
    // fish, a best recipe of 2 fish counts twice and leaves 1 for the rest.
    DataCountTable<ItemData> food = Belongings().Items();
    for (const Ref<MealData>& recipe : _orderedRecipes) {
        const int count = MealsIn(food, *recipe);
        if (count < 1) continue;
        for (const auto& line : recipe->Ingredients()) food.Remove(line.Data(), line.Count() * count);
        queue.emplace_back(recipe, count);
    }
    return queue;
}

Ref<MealData> CookingPotInteractable::GetCurrentRecipe() const {
    if (IsFull()) return {};
    return ListExtender::FirstWhere(_orderedRecipes,
                                    [](const MealData& recipe) { return MealsIn(Belongings().Items(), recipe) > 0; });
}

void CookingPotInteractable::MinigameBeginAnimation() {
    const Ref<MealData> recipe = GetCurrentRecipe();
    if (!recipe) return;
    _minigame->SetEnabled(true);
    // Keeps Tick from calling the crew to eat; without a recipe the flag stays as it was.
    IsPlaying = true;
    Run(BeginItemAnimationSequence(recipe), this);
}

/// One of each kind, whatever the recipe needs.
Sequence CookingPotInteractable::BeginItemAnimationSequence(Ref<MealData> recipe) {
    SequenceHandle last;
    for (const auto& line : recipe->Ingredients()) {
        if (last.IsRunning()) co_await Seconds(TimeBetweenIngredients);
        const Vector3 from = Game::Instance().Player()->Character()->sceneObject().Position();
        last = ItemFlight{.from = from, .rotation = Random::Rotation()}.Start(line.Data(), PotTransform());
    }
    co_await last;
    PunchScale(PotTransform(), Squeeze, SqueezeTime);
}

void CookingPotInteractable::TakeIngredients(const MealData& recipe) {
    for (const auto& line : recipe.Ingredients()) Belongings().RemoveItems(line.Data(), line.Count());
}

void CookingPotInteractable::MinigameSuccessAnimation() {
    const Ref<MealData> recipe = GetCurrentRecipe();
    if (!recipe) return;
    if (TheCrew().EnergyMaxStage() < recipe->Rank()) TheCrew().UpgradeEnergyStage(recipe->Rank());
    TakeIngredients(*recipe);
    MinigameBeginAnimation();
    _stack.Add(recipe, PotTransform().Position());
    Refresh();
}

void CookingPotInteractable::MinigameFailAnimation() {
    const Ref<MealData> recipe = GetCurrentRecipe();
    if (!recipe) return;
    // Costs the ingredients as a success does, but gives no meal. They go first, so that
    // MinigameBeginAnimation chooses from what is left.
    TakeIngredients(*recipe);
    MinigameBeginAnimation();
    _shownModel->FailFX()->Play();
}

void CookingPotInteractable::EnableFireFX(bool isOn) {
    if (isOn) {
        _shownModel->FireFX()->Play();
        _shownModel->FireEndFX()->Stop();
    } else {
        _shownModel->FireFX()->Stop();
        _shownModel->FireEndFX()->Play();
    }
}

void CookingPotInteractable::DisplayNoFoodText() {
    _notice.Show(IsFull() ? "Full" : "Not enough food", PotTransform().Position() + Math::Up);
}

// Eating.

bool CookingPotInteractable::HasFood() const {
    // The count is needed as well: without a meal the highest stage is 0, which would pass for a
    // crew at stage 0.
    return MealsCount() > 0 && MaxCookedItemStage() >= TheCrew().EnergyStage();
}

/// Calls the nearest of the crew, and nobody else before they have eaten.
void CookingPotInteractable::Tick() {
    if (IsPlaying || !HasFood()) return;
    const std::vector<Ref<CrewmateAI>>& crew = TheCrew().CrewmateAIs();
    if (crew.empty() || !TheCrew().NeedToEat()) return;
    if (std::any_of(crew.begin(), crew.end(), [](const auto& crewmate) { return IsCalled(*crewmate); })) return;

    const auto distance = [this](const Ref<CrewmateAI>& crewmate) {
        return Vector3Utils::SqrDistanceXZ(crewmate->sceneObject().Position(), sceneObject().Position());
    };
    std::vector<Ref<CrewmateAI>> nearest = crew;
    std::stable_sort(nearest.begin(), nearest.end(),
                     [&](const auto& a, const auto& b) { return distance(a) < distance(b); });
    // A crew of 8 gives 3.2, so 3 are called; a crew of 1 gives 0.4, raised to 1. The places to
    // eat limit it further. The result never exceeds the crew, so resize only shortens.
    const int called = std::min(std::max(Numbers::RoundToInt(CalledPart * float(crew.size())), 1),
                                int(_eatingNavPositionGroup->Positions().size()));
    nearest.resize(std::size_t(called));
    for (const Ref<CrewmateAI>& crewmate : nearest) crewmate->SetNeedToEat(true);
    NotifyCanInteractChanged();
}

/// As little above the crew's stage as possible, and of those the most nourishing.
Ref<MealData> CookingPotInteractable::MealToEat() const {
    Ref<MealData> best;
    for (const RecipeCount& entry : MealsData()) {
        const Ref<MealData>& meal = entry.Data();
        if (meal->Rank() < TheCrew().EnergyStage()) continue;
        // The minus puts the higher energy first within a rank: at stage 2, with meals of rank 2
        // giving 10 and 30 and one of rank 3 giving 50, the 30 wins.
        if (!best || std::pair(meal->Rank(), -meal->EnergyValue()) < std::pair(best->Rank(), -best->EnergyValue())) {
            best = meal;
        }
    }
    return best;
}

SequenceHandle CookingPotInteractable::Feed(CrewmateAI& crewmate) { return Run(FeedCrewmateSequence(crewmate), this); }

Sequence CookingPotInteractable::FeedCrewmateSequence(Ref<CrewmateAI> crewmate) {
    const Ref<MealData> meal = MealToEat();
    if (!meal) {
        Log::Error("Didn't find a meal to eat");
        co_return;
    }
    const Ref<PoolableObject> dish = _stack.Take(meal);
    // Noted before the first wait, so that a save during the flight still finds the meal.
    _mealsBeingEaten.push_back(meal);
    Refresh();
    co_await AnimationUtils::JumpTo(dish->sceneObject(), crewmate->HeadTransform(), BeforeMouth, {}, {}, ServingHeight,
                                    ServingTime);
    dish->Unspawn();
    if (crewmate) {
        using Layer = CharacterAnimation::ActionLayer;
        crewmate->Character()->CharacterAnimation()->Play(CharacterActionAnimation::Spin, EatingTime, 0,
                                                          Layer::UpperBody);
    }
    co_await Seconds(EatingTime);

    const float rank = float(Belongings().GetCardRank(meal->Card())) / float(_cardsData[0]->RankMax());
    // At least 1, so that a crew that has emptied meanwhile does not lead to a division by zero.
    const float eaters = float(std::max<std::size_t>(TheCrew().CrewmateAIs().size(), 1));
    // The bonus ends at 1, so a meal gives at most twice its energy, shared by the crew: 4 with a
    // bonus of 0.5 among 6 gives 4 * 1.5 / 6 = 1.
    const float gain = meal->EnergyValue() * (1 + std::min(rank, 1.0f)) / eaters;
    // The cap lets a meal lift the crew just past its own rank: from 1.8 with a gain of 0.5, a
    // meal of rank 2 stops at 2.01 instead of 2.3.
    TheCrew().SetEnergy(std::min(TheCrew().Energy() + gain, float(meal->Rank()) + EnergyAboveStage));
    // Takes out one entry, as others may be eating the same kind. Nothing waits between SetEnergy
    // and here, so a save finds either the meal or its energy.
    _mealsBeingEaten.erase(std::find(_mealsBeingEaten.begin(), _mealsBeingEaten.end(), meal));
}
