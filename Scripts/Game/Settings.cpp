/*
 * Reads the player's choices from the preferences and puts them into force on the mixer, the
 * haptics and the screen. The getters keep no copy: each reads the stored value or a default, and
 * OnStarted passes the results through the setters so that they take effect. The picture is worked
 * out again whenever the screen reports a change, because its size derives from the screen's.
 */
#include "Scripts/Game/Settings.h"

#include "Engine/Audio/AudioMixer.h"
#include "Engine/System/Haptics.h"
#include "Engine/System/Preferences.h"
#include "Engine/System/Screen.h"

COMPONENT(Settings)

namespace {

constexpr float Silence = -80;
constexpr int WidestPicture = 1080;
// Of each level.
constexpr int ShadowSizes[] = {0, 1536, 2048};
constexpr float GrassDistances[] = {38, 48, 999};    // past the player, to the upper edge while walking, everywhere
constexpr int LowestPicture = 1334;    // below this, faces blur

/// No wider than 1080, in the proportions of the screen.
Screen::Detail FinePicture() {
    const int width = Screen::Width(), height = Screen::Height();
    if (width <= WidestPicture) return {width, height};
    // A screen of 2160 by 4320 gives 1080 by 2160.
    return {WidestPicture, int(float(WidestPicture) / (float(width) / float(height)))};
}

/// Two thirds of that, but never so low that faces blur.
Screen::Detail PlainPicture() {
    const Screen::Detail fine = FinePicture();
    // From 1080 by 2400 this makes 720 by 1600. From 1080 by 1920 two thirds would be 1280, so
    // 1334 applies and the width becomes 750.
    const int height = std::max(fine.height * 2 / 3, LowestPicture);
    return {int(float(fine.width) / (float(fine.height) / float(height))), height};
}

}    // namespace

bool Settings::UseSounds() const { return Preferences::GetInt(SoundSaveString, 1) != 0; }
bool Settings::UseHaptics() const { return Preferences::GetInt(HapticSaveString, 1) != 0; }

Settings::GraphicsTypes Settings::UseHdGraphics() const {
    const int type = Preferences::GetInt(GraphicSaveString, int(GraphicsTypes::Medium));
    // A stored number outside the enum would index past the tables of the levels, so it counts as
    // Medium.
    return type < 0 || type > int(GraphicsTypes::High) ? GraphicsTypes::Medium : GraphicsTypes(type);
}

void Settings::OnStarted() {
    SetSounds(UseSounds(), true);
    SetHaptic(UseHaptics());
    SetGraphics(UseHdGraphics());
    Screen::Changed().Add(this, [this] { SetGraphics(UseHdGraphics()); });
}

void Settings::SetSounds(bool useSounds, bool save) {
    // Without `save` only the mixer changes, and UseSounds still returns the stored choice.
    if (save) Preferences::SetInt(SoundSaveString, useSounds);
    if (useSounds) {
        _audioMixer->ClearParameter("Master");
    } else {
        _audioMixer->SetParameter("Master", Silence);
    }
}

void Settings::SetHaptic(bool useHaptics) {
    Preferences::SetInt(HapticSaveString, useHaptics);
    Haptics::SetEnabled(useHaptics);
}

void Settings::SetGraphics(GraphicsTypes type) {
    Preferences::SetInt(GraphicSaveString, int(type));
    Screen::Detail detail = type == GraphicsTypes::High ? FinePicture() : PlainPicture();
    // The level is the index into both tables, so their order must follow the enum.
    detail.shadowSize = ShadowSizes[int(type)];
    detail.grassDistance = GrassDistances[int(type)];
    Screen::SetPictureDetail(detail);
}
