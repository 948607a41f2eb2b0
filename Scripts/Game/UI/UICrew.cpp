/*
 * Lets the player choose the party and its leader by tapping and dragging tiles. There are two
 * sets of tiles: one for each slot of the party, and one for each crewmate, of which those outside
 * the party are shown. A tap changes the crewmate's InParty, and Refresh then brings both sets in
 * line with it. A drag changes just the order of the slots. The result reaches the crew when the
 * menu closes during play: ApplyParty makes whoever is in the first taken slot the leader.
 */
#include "Scripts/Game/UI/UICrew.h"

#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Engine/Scene/SceneTweens.h"
#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Plugins/TavrikTech/Extenders/RectTransformExtender.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICrewCrewmate.h"
#include "Scripts/Game/UI/UITutorialInteractive.h"

COMPONENT(UICrew)

namespace {

constexpr float SettleTime = 0.1f;
constexpr int DisplacedOrder = 999;    // just below the one that was dragged

constexpr float PopStrength = 0.12f, PopTime = 0.25f;

/// Here it is now.
void Pop(const UICrewCrewmate& tile) { PunchScale(tile.sceneObject(), Vector3(PopStrength), PopTime, 1); }

}    // namespace

void UICrew::OnCreated() {
    UIMenu::OnCreated();
    for (const Ref<SceneObject>& slot : _partySlots) {
        UICrewCrewmate& tile = Instantiate(*_crewmateTemplate, slot.Get());
        tile.SetIsDraggable(true);
        tile.Initialize(*this);
        RectTransformExtender::FitToParent(*tile.Get<Rect>());
        // A hidden tile means an empty slot. TileOf and GetPartySlotIndex go by this, not by the
        // tile's data, which stays after its crewmate has left.
        tile.sceneObject().SetActive(false);
        tile.Toggle()->changed.Add(this, [this, &tile](bool) { OnPartyTapped(tile); });
        tile.DetailButton()->clicked.Add(this, [this, &tile] { ShowDetails(tile.Data()); });
        _partyCrewmates.emplace_back(tile);
    }
}

void UICrew::OnActivated() {
    UIMenu::OnActivated();
    GameUI::Instance().CrewButton()->sceneObject().SetActive(true);
    // Must come before Refresh, which goes through these tiles and reads their crewmates.
    ListCrewmates();
    const Ref<CrewmateData> controlled = TheCrew().ControlledCrewmate();
    // The controlled crewmate needs a slot and takes the first. Whoever was there is still in the
    // party but has no tile now, so Refresh finds another place for them.
    if (!TileOf(controlled)) {
        _partyCrewmates[0]->sceneObject().SetActive(false);    // its crewmate moves to another slot
        AddPartyCrewmate(controlled, 0);
    }
    Refresh();
    ShowDetails(controlled);
    if (!_tutorialInteractive->IsDone()) _tutorialInteractive->sceneObject().SetActive(true);
}

void UICrew::OnDeactivated() {
    UIMenu::OnDeactivated();
    _tutorialInteractive->sceneObject().SetActive(false);    // it holds the joystick
    if (Game::HasInstance() && Game::IsPlaying()) ApplyParty();
    // ShowDetails skips a crewmate who is shown already. Forgetting the last one makes the next
    // visit fill in the details again, with a rank that may have changed.
    _previewedCrewmateData = nullptr;
}

/// Whoever has joined since the last time gets a tile. The template is the first one.
void UICrew::ListCrewmates() {
    const auto& crewmates = TheCrew().Crewmates();
    for (std::size_t i = 0; i < crewmates.size(); ++i) {
        // Tiles are added and never removed, and the tile at an index shows the crewmate at the
        // same index. The data is set on each visit, so a change of order in the crew does no
        // harm.
        if (i == _allCrewmates.size()) {
            UICrewCrewmate& tile =
                i == 0 ? *_crewmateTemplate
                       : Instantiate(*_crewmateTemplate, _crewmateTemplate->sceneObject().Parent().Get());
            tile.Initialize(*this);
            tile.Toggle()->changed.Add(this, [this, &tile](bool isOn) { OnOtherTapped(tile, isOn); });
            tile.DetailButton()->clicked.Add(this, [this, &tile] { ShowDetails(tile.Data()); });
            _allCrewmates.emplace_back(tile);
        }
        _allCrewmates[i]->SetData(crewmates[i]);
    }
}

void UICrew::OnPartyTapped(const UICrewCrewmate& tile) {
    ShowDetails(tile.Data());
    // Guests can't be sent away by a tap; it just shows their details.
    if (tile.Data()->IsGuest()) return;
    tile.Data()->SetInParty(false);
    Refresh();
    // Refresh has hidden the slot's tile but not cleared it, so its data still tells whom to look
    // for among the others.
    for (const Ref<UICrewCrewmate>& other : _allCrewmates) {
        if (other->Data() == tile.Data()) Pop(*other);
    }
}

void UICrew::OnOtherTapped(const UICrewCrewmate& tile, bool isOn) {
    ShowDetails(tile.Data());
    // With no empty slot nobody can join. Refresh would otherwise put the newcomer in place of the
    // one in the last slot.
    if (GetPartySlotIndex(true) < 0) return;
    tile.Data()->SetInParty(isOn);
    Refresh();
    if (const auto member = TileOf(tile.Data())) Pop(*member);
}

/// Shows everybody where they belong.
void UICrew::Refresh() {
    // Those who join are collected first and placed after the loop, because a slot may be freed by
    // somebody further down the list.
    std::vector<Ref<CrewmateData>> joining;
    bool isAnybodyElse = false;
    for (const Ref<UICrewCrewmate>& tile : _allCrewmates) {
        const Ref<CrewmateData>& crewmate = tile->Data();
        const bool inParty = crewmate->InParty();
        // A change that raised the toggle's event would call OnOtherTapped, and through it Refresh
        // again.
        tile->Toggle()->SetOnQuietly(inParty);
        const bool isListed = !inParty && !crewmate->IsGuest();
        tile->sceneObject().SetActive(isListed);
        isAnybodyElse |= isListed;
        if (!inParty) RemovePartyCrewmate(crewmate);
        if (inParty && !TileOf(crewmate)) joining.push_back(crewmate);
    }
    _nobodyElseUI->SetActive(!isAnybodyElse);
    for (const Ref<CrewmateData>& crewmate : joining) {
        const int slot = GetPartySlotIndex(true);
        if (slot >= 0) {
            AddPartyCrewmate(crewmate, slot);
            continue;
        }
        // All slots are taken, so the newcomer gets the last one. The loop ends here, as the next
        // would only push this one out again.
        _partyCrewmates.back()->sceneObject().SetActive(false);
        AddPartyCrewmate(crewmate, int(_partyCrewmates.size()) - 1);
        break;
    }
    for (const Ref<UICrewCrewmate>& tile : _partyCrewmates) {
        if (tile->Data()) tile->SetShowGuestLabel(tile->Data()->IsGuest());
    }
}

void UICrew::ShowDetails(const Ref<CrewmateData>& crewmate) {
    if (crewmate == _previewedCrewmateData) return;
    _previewedCrewmateData = crewmate;
    _detailsPreview->SetSprite(crewmate->Preview());
    _detailsName->SetText(crewmate->DisplayName());
    _detailsNameLabel->SetColor(crewmate->UIColor());

    // A rank below 1 counts as 1, so there are stats to show even then. The list starts at 0: rank
    // 3 reads entry 2, and a rank beyond the list makes at() throw.
    const int rank = std::max(Belongings().GetCardRank(crewmate->Card()), 1);
    const CrewmateData::Stats& stats = crewmate->StatsPerRank().at(std::size_t(rank) - 1);
    const auto show = [](Text& text, CrewmateStatRating rating) {
        text.SetText(std::string(EnumName(rating)));
        text.SetColor(GameResources::Instance().GetCrewmateStatRatingColor(rating));
    };
    show(*_statMiningText, stats.MiningPower);
    show(*_statWoodCuttingText, stats.WoodCuttingPower);
    show(*_statGatheringText, stats.GatheringPower);
    show(*_statBuildText, stats.BuildPower);
    show(*_statFactoryText, stats.FactoryPower);
}

void UICrew::ApplyParty() {
    int leader = GetPartySlotIndex(false);
    // The party can't be left without a leader: if all slots are empty, the controlled crewmate
    // gets the first.
    if (leader < 0) {
        AddPartyCrewmate(TheCrew().ControlledCrewmate(), 0);
        leader = 0;
    }
    // The leader belongs in slot 0. If slots 0 and 1 are empty and 2 is taken, the tiles of 0 and
    // 2 swap what they show.
    if (leader > 0) SwapPartyCrewmates(*_partyCrewmates[0], *_partyCrewmates[std::size_t(leader)]);
    TheCrew().SetControlledCrewmate(_partyCrewmates[0]->Data());
    TheCrew().ApplyParty();
}

// The slots.

Ref<UICrewCrewmate> UICrew::TileOf(const Ref<CrewmateData>& crewmate) const {
    return ListExtender::FirstWhere(_partyCrewmates, [&](const UICrewCrewmate& tile) {
        return tile.sceneObject().IsActiveSelf() && tile.Data() == crewmate;
    });
}

int UICrew::GetPartySlotIndex(bool isEmpty) const {
    // A slot is empty when its tile is inactive, so the two values differ exactly where the slot
    // is of the kind asked for. The first such slot wins, and -1 means none.
    const auto found = std::find_if(_partyCrewmates.begin(), _partyCrewmates.end(),
                                    [&](const auto& tile) { return tile->sceneObject().IsActiveSelf() != isEmpty; });
    return found == _partyCrewmates.end() ? -1 : int(found - _partyCrewmates.begin());
}

void UICrew::AddPartyCrewmate(const Ref<CrewmateData>& crewmate, int index) {
    UICrewCrewmate& tile = *_partyCrewmates[std::size_t(index)];
    tile.SetData(crewmate);
    tile.sceneObject().SetActive(true);
}

void UICrew::RemovePartyCrewmate(const Ref<CrewmateData>& crewmate) {
    if (const auto tile = TileOf(crewmate)) tile->sceneObject().SetActive(false);
}

/// The tiles stay in their slots.
void UICrew::SwapPartyCrewmates(UICrewCrewmate& tile, UICrewCrewmate& other) {
    // A copy of the reference, as the next lines overwrite what the tile holds.
    const Ref<CrewmateData> crewmate = tile.Data();
    const bool isShown = tile.sceneObject().IsActiveSelf();
    tile.SetData(other.Data());
    tile.sceneObject().SetActive(other.sceneObject().IsActiveSelf());
    other.SetData(crewmate);
    other.sceneObject().SetActive(isShown);
}

// Dragging.

void UICrew::OnEndDrag(UICrewCrewmate& tile) { ::Run(OnEndDragSequence(tile, NearestSlot(tile)), this); }

/// Its own if no other is within a tile's width.
int UICrew::NearestSlot(const UICrewCrewmate& tile) const {
    // Starting from the width makes it the limit: of slots 30 and 80 away from a tile 100 wide,
    // the first wins, and one 100 away doesn't count.
    float nearest = tile.Get<Rect>()->Width();
    int slot = -1;
    for (std::size_t i = 0; i < _partySlots.size(); ++i) {
        const float distance =
            glm::distance(Vector2(_partySlots[i]->Position()), Vector2(tile.sceneObject().Position()));
        if (distance >= nearest) continue;
        nearest = distance;
        slot = int(i);
    }
    if (slot >= 0) return slot;
    // Tiles were created in the order of the slots, so a tile's index is also that of its own
    // slot.
    return int(std::find(_partyCrewmates.begin(), _partyCrewmates.end(), Ref(tile)) - _partyCrewmates.begin());
}

Sequence UICrew::OnEndDragSequence(Ref<UICrewCrewmate> tile, int target) {
    // The tile of the target slot, hidden if that slot is empty; dropping there works the same
    // way, as the swap also exchanges which of the two is shown.
    const Ref<UICrewCrewmate> other = _partyCrewmates[std::size_t(target)];
    const Ref<SceneObject> source = tile->sceneObject().Parent();
    if (other != tile) {
        MoveTo(other->sceneObject(), source->Position(), SettleTime);
        other->SetSortingOrder(DisplacedOrder);
    }
    co_await MoveTo(tile->sceneObject(), _partySlots[std::size_t(target)]->Position(), SettleTime);
    // Both tiles go back to the middle of their own slots, and the swap then exchanges their
    // crewmates. There is no wait in between, so to the player the tiles seem to have stayed where
    // they were moved.
    for (const auto& moved : {tile, other}) {
        moved->SetSortingOrder(0);
        moved->sceneObject().SetLocalPosition(Vector3(0));
    }
    if (other != tile) SwapPartyCrewmates(*tile, *other);
    Refresh();
}
