#include "Scripts/Game/UI/UIItem.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"
#include "Plugins/TavrikTech/Extenders/Int32Extender.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Items/ItemData.h"

COMPONENT(UIItem)

SceneObject& UIItem::IconTransform() const { return _icon->sceneObject(); }

void UIItem::SetData(const Ref<ItemData>& data) {
    if (data == _data) return;
    _data = data;
    if (data) _icon->SetSprite(data->Icon());
}

void UIItem::SetCountInstant(int count) {
    _counting.Kill();
    _count = std::max(count, 0);
    Show(_count);
}

void UIItem::SetCount(int count) {
    count = std::max(count, 0);
    const int difference = std::abs(count - _count);
    if (difference == 0) return;
    if (difference == 1 || !Game::Instance().IsInitialized()) {
        SetCountInstant(count);
        return;
    }
    _count = count;
    if (_counting.IsRunning()) {
        _counting.ChangeValues(_displayedCount, count);
        return;
    }
    const float duration = std::min(float(difference - 1) * TimePerItem, MaxAnimationDuration);
    _counting = TweenTo<int>(this, [this] { return _displayedCount; }, [this](int shown) { Show(shown); }, count, duration)
                    .SetEase(Ease::OutSine);
}

void UIItem::Show(int count) {
    _displayedCount = count;
    _countText->SetText(Int32Extender::ToShortString(count));
}
