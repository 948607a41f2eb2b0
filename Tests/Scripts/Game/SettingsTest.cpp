/*
 * Checks that the player's choices for sound, haptics and graphics take effect at once, come back
 * at the next start, and give way to a default when the stored value is nonsense. Start builds the
 * Settings of a world from a small content file and runs a frame; after a restart it has to be
 * called again. The effects are read where they land: in the mixer, in Screen and in the haptic
 * pulses.
 */
#include "Scripts/Game/Settings.h"

#include "Engine/Audio/AudioMixer.h"
#include "Engine/System/Preferences.h"
#include "Engine/System/Screen.h"
#include "Scripts/Game/Utils/VibrationHaptic.h"
#include "Tests/TestWorld.h"

namespace {

using Graphics = Settings::GraphicsTypes;

Settings& Start(TestWorld& world) {
    world.Write("Settings", R"({ "Settings": { "_audioMixer": "Mixer/Main" } })");
    Settings& settings = Instantiate(Content::Load<Settings>("Settings"));
    world.Frame();
    return settings;
}

}    // namespace

TEST(Settings, AreInForceAgainAtTheNextStart) {
    TestWorld world;
    Settings* settings = &Start(world);
    EXPECT_TRUE(settings->UseSounds());
    EXPECT_TRUE(settings->UseHaptics());
    EXPECT_EQ(settings->UseHdGraphics(), Graphics::Medium);
    settings->SetSounds(false, true);
    settings->SetHaptic(false);
    settings->SetGraphics(Graphics::Low);

    world.Restart();
    settings = &Start(world);
    EXPECT_FALSE(settings->UseHaptics());
    EXPECT_EQ(Screen::PictureDetail().shadowSize, 0);
    EXPECT_EQ(AudioMixer::Main()->Parameter("Master"), -80);
    // With false as the second argument the mixer opens from -80 to 0, while UseSounds() goes on
    // giving the stored false.
    settings->SetSounds(true, false);    // for now only
    EXPECT_EQ(AudioMixer::Main()->Parameter("Master"), 0);
    EXPECT_FALSE(settings->UseSounds());
}

TEST(Settings, LetTheGameBeFeltOrNot) {
    TestWorld world;
    Settings& settings = Start(world);
    std::vector<HapticType> felt;
    Haptics::Pulsed().Add(&settings, [&](HapticType type) { felt.push_back(type); });
    world.Write("Button", R"({ "VibrationHaptic": { "_type": "HeavyImpact" } })");
    VibrationHaptic& button = Instantiate(Content::Load<VibrationHaptic>("Button"));
    // A pulse needs both the setting and a true argument, so off with true and on with false leave
    // the list empty.
    settings.SetHaptic(false);
    button.Haptic(true);
    settings.SetHaptic(true);
    button.Haptic(false);
    EXPECT_TRUE(felt.empty());
    button.Haptic(true);
    EXPECT_EQ(felt, std::vector{HapticType::HeavyImpact});
}

TEST(Settings, SpareSlowMachinesPixels) {
    const struct {
        // 1440 x 3200 is halved to 720 x 1600 at Medium and becomes 1080 x 2400 at High; 540 x 960
        // is small enough to stay as it is.
        int width, height;
        Vector2 plain, fine;
    } screens[] = {{1080, 1920, {750, 1334}, {1080, 1920}},
                   {1440, 3200, {720, 1600}, {1080, 2400}},
                   {540, 960, {540, 960}, {540, 960}}};
    TestWorld world;
    Settings& settings = Start(world);
    for (const auto& screen : screens) {
        settings.SetGraphics(Graphics::Medium);
        Screen::SetSize(screen.width, screen.height);    // the window has been resized
        // One pixel of tolerance allows for rounding: 1920 * 750 / 1080 is 1333.3, where the table
        // says 1334.
        EXPECT_NEAR(glm::distance(Screen::PictureSize(), screen.plain), 0, 1) << screen.width;
        settings.SetGraphics(Graphics::High);
        EXPECT_NEAR(glm::distance(Screen::PictureSize(), screen.fine), 0, 1) << screen.width;
    }
}

TEST(Settings, SurviveNonsenseInThePreferences) {
    TestWorld world;
    // This has to be written before Start, which is when the stored choice is read.
    Preferences::SetInt(Settings::GraphicSaveString, 77);
    EXPECT_EQ(Start(world).UseHdGraphics(), Graphics::Medium);
}
