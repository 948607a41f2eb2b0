#pragma once
#include "Engine/Time/Sequence.h"
#include "Plugins/TavrikTech/Interaction/Interactable.h"
#include "Scripts/Game/Interactable/IUpgradable.h"
#include "Scripts/Game/Interactable/MealStack.h"
#include "Scripts/Game/Items/Saved.h"
#include "Scripts/Game/UI/WorldSpace/UITextPopup.h"

class BuildingInteractable;
class CookingPotRankModel;
class CrewmateAI;
class NavigationPositionGroup;
class UICookingMinigame;
class UICookingPotPopup;

/// The fire where raw food becomes meals, and where the crew rests and eats. Nobody uses the pot itself: the player
/// cooks in its UICookingMinigame, and hungry crewmates are called.
class CookingPotInteractable : public Interactable, public IUpgradable {
public:
    using GameProfile = CookingPotProfile;
    /// A recipe, and how often it is cooked.
    using RecipeCount = DataCount<MealData>;

    /// Once, when its island is made: it may be built only later.
    void Initialize();
    /// The meals come with the first rank.
    void LoadProfile(std::shared_ptr<GameProfile> profile) { _profile = std::move(profile); }
    /// Writes down the meals.
    void SaveProfile();

    /// The first one's rank gives it a larger tray.
    const std::vector<Ref<CardData>>& CardsData() const override { return _cardsData; }
    void SetUpgradeRank(const Ref<CardData>& card, int rank) override;

    bool CanInteract(IInteractor&) override { return false; }
    void OnBeginInteract(IInteractor&) override {}
    void OnEndInteract(IInteractor&) override {}

    /// The site that it is built on; may be empty.
    const Ref<BuildingInteractable>& LinkedBuildingInteractable() const { return _linkedBuildingInteractable; }
    const Ref<NavigationPositionGroup>& RestingNavPositionGroup() const { return _restingNavPositionGroup; }
    const Ref<NavigationPositionGroup>& EatingNavPositionGroup() const { return _eatingNavPositionGroup; }
    /// The mouth of the pot.
    SceneObject& PotTransform() const;

    // The meals.

    const DataCountTable<MealData>& MealsData() const { return _stack.Meals(); }
    int MealsCount() const { return _stack.Count(); }
    bool IsFull() const { return _stack.IsFull(); }
    /// The highest stage that eating can bring the crew to; 0 without a meal.
    int MaxCookedItemStage() const { return _stack.MaxStage(); }
    /// Without a show.
    void RemoveMeals(const Ref<MealData>& meal, int count);
    /// Four of each, as far as there is room.
    void AddAllMeals();
    void Refresh();

    // Cooking, by what the player carries.

    /// All that can be cooked, the best first: each takes what it can before the next.
    std::vector<RecipeCount> GetRecipeQueue() const;
    /// The next one; empty if there is no food or no room.
    Ref<MealData> GetCurrentRecipe() const;
    bool IsPlaying = false;    // the minigame
    /// What comes next flies into the pot. It still belongs to the player.
    void MinigameBeginAnimation();
    void MinigameSuccessAnimation();
    void MinigameFailAnimation();
    void EnableFireFX(bool isOn);
    void DisplayNoFoodText();

    // Eating.

    /// Is there a meal that would do the crew good?
    bool HasFood() const;
    /// One meal for a crewmate who has come. It gives all of the crew energy when it has been eaten.
    SequenceHandle Feed(CrewmateAI& crewmate);

    FIELDS(Interactable, _cardsData, _interactions, _linkedBuildingInteractable, _restingNavPositionGroup,
           _eatingNavPositionGroup, _upgradeRankModels)
    OPERATIONS(AddAllMeals)

protected:
    void OnActivated() override;
    void OnDeactivated() override;
    void Tick() override;

private:
    void TakeIngredients(const MealData& recipe);
    Sequence BeginItemAnimationSequence(Ref<MealData> recipe);
    Ref<MealData> MealToEat() const;
    Sequence FeedCrewmateSequence(Ref<CrewmateAI> crewmate);

    std::vector<Ref<CardData>> _cardsData;
    Ref<SceneObject> _interactions;
    Ref<BuildingInteractable> _linkedBuildingInteractable;
    Ref<NavigationPositionGroup> _restingNavPositionGroup, _eatingNavPositionGroup;
    std::vector<Ref<CookingPotRankModel>> _upgradeRankModels;    // for rank 1 and without a card, for rank 2, and so on

    Saved<GameProfile> _profile;
    int _upgradeRank = -1;
    Ref<CookingPotRankModel> _shownModel;
    std::vector<Ref<MealData>> _orderedRecipes;
    std::vector<Ref<UICookingPotPopup>> _popups;
    Ref<UICookingMinigame> _minigame;
    TextNotice _notice;
    MealStack _stack;
    std::vector<Ref<MealData>> _mealsBeingEaten;    // they are no more on the tray, and nobody has their energy yet
};
