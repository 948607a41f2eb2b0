/*
 * Slides a sheet up into its place while it fades in, both in real time.
 */
#include "Scripts/Game/UI/UISheet.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Interface/Rect.h"

COMPONENT(UISheet, {.needs = {&CanvasGroup::Class()}})

namespace {

constexpr float RiseTime = 0.22f, RiseWay = 80;

}    // namespace

void UISheet::Rise() {
    // During a rise the sheet is still below its place, so reading it then would let it sink with
    // each restart.
    if (!_rising.IsRunning()) _place = Get<Rect>()->AnchoredPosition().y;
    _rising = MoveAnchoredAxisTo(Get<Rect>(), 1, _place, RiseTime);
    _rising.SetEase(Ease::OutCubic).SetRealTime().From(_place - RiseWay);
    FadeTo(Get<CanvasGroup>(), 1, RiseTime).SetRealTime().From(0.0f);
}
