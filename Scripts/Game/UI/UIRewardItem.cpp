/*
 * Fills the popup for one reward and later reveals it with a sound and a light pulse. Initialize
 * comes first, as it sets the scale of 0 from which Display grows.
 */
#include "Scripts/Game/UI/UIRewardItem.h"

#include "Engine/Audio/AudioSource.h"
#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"
#include "Engine/Scene/SceneTweens.h"
#include "Engine/System/Haptics.h"
#include "Plugins/TavrikTech/Extenders/Int32Extender.h"
#include "Scripts/Game/Items/ItemData.h"

COMPONENT(UIRewardItem)

namespace {
constexpr float AnimationTime = 0.3f, DisplayTime = 0.7f;
}

void UIRewardItem::Initialize(const ItemData& data, int count) {
    sceneObject().SetLocalScale(0);
    _nameText->SetText(data.DisplayedName());
    _countText->SetText(Int32Extender::ToShortString(count));
    _icon->SetSprite(data.Icon());
    _iconShadow->SetSprite(data.Icon());
}

Sequence UIRewardItem::Display() {
    Get<AudioSource>()->Play();
    Haptics::Pulse(HapticType::LightImpact);
    // OutBack goes a little past full size before it settles. With the pause, Display takes 0.3 +
    // 0.7 = 1 second.
    co_await ScaleTo(sceneObject(), 1, AnimationTime).SetEase(Ease::OutBack);
    co_await Seconds(DisplayTime);
}
