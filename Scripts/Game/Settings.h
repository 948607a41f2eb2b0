#pragma once
#include "Engine/Scene/Component.h"

class AudioMixer;

/// What the player sets for this machine: sounds, vibrations and how fine the picture is. Kept in the preferences,
/// apart from the saved game.
class Settings : public Component {
public:
    enum class GraphicsTypes { Low, Medium, High };

    static constexpr const char* SoundSaveString = "UseSounds";
    static constexpr const char* HapticSaveString = "UseHaptics";
    static constexpr const char* GraphicSaveString = "GraphicType";

    bool UseSounds() const;
    bool UseHaptics() const;
    GraphicsTypes UseHdGraphics() const;

    // These put it into force.
    void SetSounds(bool useSounds, bool save);
    void SetHaptic(bool useHaptics);
    void SetGraphics(GraphicsTypes type);

    FIELDS(Component, _audioMixer)

protected:
    void OnStarted() override;

private:
    Ref<AudioMixer> _audioMixer;
};
