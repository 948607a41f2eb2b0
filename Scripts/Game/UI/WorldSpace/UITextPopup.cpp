/*
 * Hands out short texts that are hidden while they wait in the pool. A caller spawns one, sets its
 * text, colour and animation, and then calls Display, which switches the parts on and starts the
 * animation. TextNotice runs through that whole order for a notice in the world, and drops notices
 * that follow too soon.
 */
#include "Scripts/Game/UI/WorldSpace/UITextPopup.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Text.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/FX/Billboard.h"
#include "Plugins/TavrikTech/Pooling/Pool.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/Utils/AnimatorHash.h"

COMPONENT(UITextPopup)

namespace {

struct NextOrder {
    int value = 12;
};
PerWorld<NextOrder> nextOrder;    // later ones lie in front

// Display picks from these by the value of AnimationType, so both must keep the same order.
constexpr std::int32_t States[] = {NameId("Damage"), NameId("Soft"), NameId("Block")};

constexpr float NoticePause = 1.5f;

}    // namespace

void UITextPopup::OnCreated() {
    _canvasGroup = GetInChildren<CanvasGroup>();
    _billboard = Get<Billboard>();
}

const std::string& UITextPopup::Text() const { return _text->Written(); }
void UITextPopup::SetText(const std::string& text) { _text->SetText(text); }
float UITextPopup::FontSize() const { return _text->Size(); }
void UITextPopup::SetFontSize(float size) { _text->SetSize(size); }
const Color& UITextPopup::TextColor() const { return _text->Color(); }
void UITextPopup::SetTextColor(const Color& color) { _text->SetColor(color); }
float UITextPopup::Size() const { return _animator->Speed(); }
void UITextPopup::SetSize(float size) { _animator->SetSpeed(size); }

void UITextPopup::Display(float speed) {
    // Only a popup with a Billboard takes a number from the counter; one on the screen keeps its
    // own order.
    if (_billboard) _canvas->SetSortingOrder(nextOrder->value++);
    SetIsShown(true);
    _animator->SetFloat(AnimatorHash::Speed, speed);
    _animator->Play(States[int(_animation)]);
}

void UITextPopup::SetIsShown(bool isShown) {
    if (_billboard) _billboard->SetEnabled(isShown);
    _animator->SetEnabled(isShown);
    // A disabled animator no longer changes the alpha, so hiding clears it here. Showing leaves it
    // alone.
    if (!isShown) _canvasGroup->SetAlpha(0);
}

void TextNotice::Show(const std::string& text, Vector3 place) {
    // A notice that comes too early is dropped, not queued, and does not prolong the pause: after
    // one at 10.0, one at 11.4 is lost and one at 11.5 appears.
    if (Time::Now() - _latest < NoticePause) return;
    GameUI& ui = GameUI::Instance();
    UITextPopup& popup = Pool::Instance().Spawn(*ui.TextPopupWorldspaceTemplate(), place, Math::Unturned,
                                                ui.WorldSpaceTransform().Get());
    popup.SetText(text);
    popup.SetTextColor(Color());
    popup.SetAnimation(UITextPopup::AnimationType::Soft);
    popup.Display();
    _latest = Time::Now();
}
