/*
 * Shows one item's icon and count. SetCount chooses between a jump and a timed count and punches
 * the icon when something was gained; SetCountInstant does neither of the latter two. The number
 * itself lives in _count, which draws through Show.
 */
#include "Scripts/Game/UI/UIItem.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"
#include "Engine/Scene/SceneTweens.h"
#include "Plugins/TavrikTech/Extenders/Int32Extender.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Items/ItemData.h"

COMPONENT(UIItem)

namespace {

constexpr float PunchTime = 0.3f, PunchSize = 0.35f;

}    // namespace

SceneObject& UIItem::IconTransform() const { return _icon->sceneObject(); }

void UIItem::SetData(const Ref<ItemData>& data) {
    if (data == _data) return;
    _data = data;
    if (data) _icon->SetSprite(data->Icon());
}

void UIItem::SetCountInstant(int count) { _count.JumpTo(std::max(count, 0)); }

void UIItem::SetCount(int count) {
    count = std::max(count, 0);
    // Measured from the value being counted towards, not from the one on screen.
    const int difference = std::abs(count - Count());
    if (difference == 0) return;
    if (count > Count() && Game::Instance().IsInitialized()) Welcome();
    if (difference == 1 || !Game::Instance().IsInitialized()) {
        SetCountInstant(count);
        return;
    }
    // One that is counting keeps its time.
    const float duration = std::min(float(difference - 1) * TimePerItem, MaxAnimationDuration);
    // From 10 to 15 the difference is 5, which takes 4 * 0.07 = 0.28 seconds. The cap of 1.5
    // applies from a difference of 23.
    _count.CountTo(count, _count.IsCounting() ? -1 : duration);
}

void UIItem::Welcome() {
    _punch.Complete();    // each begins at the icon's own size
    _punch = PunchScale(IconTransform(), Vector3(PunchSize), PunchTime);
}

void UIItem::Show(int count) { _countText->SetText(Int32Extender::ToShortString(count)); }
