/*
 * Decides anew in each LateTick which of the two arrows to show, by the distance on the ground
 * between the player and the target. Far away, the player's arrow turns towards the target; near
 * it, the tile arrow stands above and shrinks while the target is in use. Without a target
 * LateTick touches nothing, and EnableTutorialArrow builds on that. The cinematic mode switches
 * the whole object off and on.
 */
#include "Scripts/Game/AidArrow.h"

#include "Engine/Graphics/Models/Model.h"
#include "Engine/Scene/SceneTweens.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Extenders/Vector3Extender.h"
#include "Plugins/TavrikTech/Interaction/IInteractable.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/UI/GameUI.h"

COMPONENT(AidArrow)

namespace {

// Squared, to be compared with SqrDistanceXZ without a root: the arrows change over at 7 units.
constexpr float SqrNear = 7 * 7;
constexpr float PlayerArrowHeight = 0.5f;
constexpr float Bob = 0.5f, BobTime = 0.5f;
constexpr float ShrinkTime = 0.2f;
constexpr double Pause = 1.2;    // after the work, until there is a new goal: it is looked for each second

}    // namespace

void AidArrow::OnCreated() {
    _playerArrow->Get<Model>()->SetShinesThrough(true);    // like the player, behind a cliff
    GameUI::InCinematicModeChanged->Add(this, &AidArrow::GameUIInCinematicModeChanged);
}

void AidArrow::OnDestroyed() { GameUI::InCinematicModeChanged->Remove(this, &AidArrow::GameUIInCinematicModeChanged); }

/// It hears of the end of a scene although it is switched off.
void AidArrow::GameUIInCinematicModeChanged(GameUI& sender) { sceneObject().SetActive(!sender.InCinematicMode()); }

void AidArrow::OnStarted() {
    HideArrows();
    // This tween runs without end and owns the height of the arrow, so whatever else moves the
    // arrow has to keep its y.
    MoveAxisTo(_tileArrow, 1, _tileArrow->Position().y + Bob, BobTime).SetLoops(-1, LoopType::Yoyo);
}

void AidArrow::SetCurrentTarget(const Ref<SceneObject>& target) {
    _currentTarget = target;
    if (!_currentTarget) HideArrows();
}

void AidArrow::EnableTutorialArrow(bool enable, const Ref<SceneObject>& target) {
    // Clearing the target first stops LateTick from choosing an arrow again, and hides both, so a
    // null target leaves none.
    SetCurrentTarget(nullptr);
    if (!target) return;
    _tileArrow->SetActive(enable);
    // ShrinkWhileGoalIsUsed may have left it at size 0.
    _tileArrow->SetLocalScale(1);
    PlaceTileArrow(*target);
}

void AidArrow::HideArrows() {
    _tileArrow->SetActive(false);
    _playerArrow->SetActive(false);
}

void AidArrow::ShowPlayerArrow(bool show) {
    _playerArrow->SetActive(show);
    _tileArrow->SetActive(!show);
}

/// Its height is that of its own up and down.
void AidArrow::PlaceTileArrow(const SceneObject& target) {
    _tileArrow->SetPosition(Vector3Extender::Y(target.Position(), _tileArrow->Position().y));
}

void AidArrow::ShrinkWhileGoalIsUsed() {
    const Ref<IInteractable>& used = Game::Instance().Player()->Character()->CurrentInteractable();
    // Either one may be the parent of the other.
    const bool isUsed =
        used && (used->sceneObject().IsIn(*_currentTarget) || _currentTarget->IsIn(used->sceneObject()));
    // While the player cooks, too: the pot is nobody's interactable.
    if (isUsed || GameUI::Instance().IsHUDHidden()) _lastUse = Time::Now();
    const float size = _tileArrow->LocalScale().x, step = Time::Delta() / ShrinkTime;
    // A use that ends at 10.0 keeps the arrow small until 11.2, and it has grown back by about
    // 11.4. Before the first use _lastUse is minus infinity, so the arrow has its full size.
    _tileArrow->SetLocalScale(Math::MoveTowards(size, Time::Now() < _lastUse + Pause ? 0.0f : 1.0f, step));
}

void AidArrow::LateTick() {
    if (!_currentTarget) return;
    const Vector3 player = Game::Instance().Player()->Character()->sceneObject().Position();
    const Vector3 target = _currentTarget->Position();
    const bool isFar = Vector3Utils::SqrDistanceXZ(player, target) > SqrNear;
    ShowPlayerArrow(isFar);
    if (isFar) {
        // The flat way is longer than 7 here, so normalizing it cannot divide by zero.
        const Vector3 way = glm::normalize(Math::Flat(target - player));
        // The model points backwards.
        _playerArrow->SetPlace(player + way * _playerArrowPivot + Math::Up * PlayerArrowHeight,
                               Math::LookRotation(-way));
    } else {
        PlaceTileArrow(*_currentTarget);
        ShrinkWhileGoalIsUsed();
    }
}
