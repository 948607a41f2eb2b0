#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Time/Tween.h"
#include "Plugins/TavrikTech/Utils/Singleton.h"

class CanvasGroup;
class Graphic;
class UIAppRatingRequestPopup;
class UICanvas;
class UISurveyPopup;

/// All that lies over the world: the way to every screen, and what concerns the whole picture.
class GameUI : public Singleton<GameUI> {
public:
    const Ref<UIAppRatingRequestPopup>& AppRatingRequestPopup() const { return _appRatingRequestPopup; }
    const Ref<UISurveyPopup>& SurveyPopup() const { return _surveyPopup; }

    /// What the player sees while playing: buttons, counters, the joystick. Screens take its place.
    bool IsHUDHidden() const;
    void SetIsHUDHidden(bool isHidden);

    bool IsTimePaused() const;
    void SetIsTimePaused(bool isPaused);

    /// Covers the whole screen (1 is opaque) or uncovers it. Whoever waits for a fade goes on when the next one begins.
    Tween FadeScreen(bool isIn, float duration);
    Tween FadeScreen(float alpha, float duration);
    float FadeScreenAlpha() const;
    void SetFadeScreenAlpha(float alpha);

    /// For scenes: no HUD, no joystick, black bars.
    bool InCinematicMode() const { return _inCinematicMode; }
    void SetCinematicMode(bool isOn, bool isInstant);
    static inline PerWorld<Event<GameUI&>> InCinematicModeChanged;

    FIELDS(Singleton<GameUI>, _fade, _hudCanvas, _cinematicCanvasGroup, _appRatingRequestPopup, _surveyPopup)
    OPERATIONS(SetIsHUDHidden, SetIsTimePaused, SetCinematicMode)

protected:
    void OnAwake() override;

private:
    Ref<Graphic> _fade;
    Ref<UICanvas> _hudCanvas;
    Ref<CanvasGroup> _cinematicCanvasGroup;
    Ref<UIAppRatingRequestPopup> _appRatingRequestPopup;
    Ref<UISurveyPopup> _surveyPopup;

    Tween _fading;
    float _originalTimeScale = 1;
    bool _inCinematicMode = false;
};
