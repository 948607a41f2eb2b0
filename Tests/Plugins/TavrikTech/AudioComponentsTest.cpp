/*
 * Checks which sounds start, how loud, how high and in which mixer group, by looking at the list
 * of playing voices instead of listening. A component is asked to play, and a new entry in
 * Voices::Playing() means that it did. Time passes only when the world runs, so the pauses between
 * two sounds can be tested to the frame.
 */
#include "Engine/Audio/AudioClip.h"
#include "Engine/Audio/AudioMixer.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Audio/Voices.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Plugins/TavrikTech/Audio/Audio.h"
#include "Plugins/TavrikTech/Audio/AudioPlayer.h"
#include "Plugins/TavrikTech/Audio/AudioSourcePlus.h"
#include "Tests/TestWorld.h"

namespace {

// The extra fields are set directly behind the list of clips, so a text that is not empty must
// begin with a comma.
AudioSourcePlus& Make(TestWorld& world, const std::string& fields) {
    world.Write("Prop",
                "{ \"AudioSourcePlus\": { \"AudioClips\": [\"Sounds/Knock1\", \"Sounds/Knock2\"]" + fields + " } }");
    return Instantiate(Content::Load<AudioSourcePlus>("Prop"));
}

}    // namespace

TEST(AudioSourcePlus, HoldsItsBreathBetweenTwoSounds) {
    TestWorld world;
    AudioSourcePlus& prop = Make(world, R"(, "PlayOneShot": true)");
    // A voice is listed as soon as it starts, so the count before and after tells whether this
    // call was heard.
    const auto play = [&] {
        const std::size_t before = Voices::Playing().size();
        prop.PlayRandomized();
        return Voices::Playing().size() > before;
    };
    EXPECT_TRUE(play());
    // Six frames are 0.1 s, too early. Three more make 9 / 60 = 0.15 s, which is just enough; the
    // refused call in between does not start the pause anew.
    world.Frames(6);
    EXPECT_FALSE(play());
    world.Frames(3);
    EXPECT_TRUE(play()) << "exactly 0.15 s after the last";
    prop.ResetCooldown();
    EXPECT_TRUE(play());
}

TEST(AudioSourcePlus, SoundsALittleDifferentEachTime) {
    TestWorld world;
    // Without a cooldown all twenty calls can sound within the same frame.
    AudioSourcePlus& prop = Make(world, R"(, "Pitch": [0.8, 1.2], "StereoPan": [-1, 1], "Cooldown": 0)");
    std::set<float> pitches;
    std::set<std::int32_t> clips;
    for (int i = 0; i < 20; ++i) {
        prop.PlayRandomized();
        pitches.insert(prop.Source()->Pitch());
        clips.insert(prop.Source()->Clip().InstanceId());
    }
    EXPECT_GT(pitches.size(), 10u);
    EXPECT_GE(*pitches.begin(), 0.8f);
    EXPECT_LE(*pitches.rbegin(), 1.2f);
    EXPECT_EQ(clips.size(), 2u);
    // A pitch given by the caller replaces the random one and may lie outside the range of 0.8 to
    // 1.2.
    prop.PlayRandomized(1, 1.3f);
    EXPECT_EQ(prop.Source()->Pitch(), 1.3f);
}

TEST(Audio, PlaysClicksToTheGroupsThatItKnows) {
    TestWorld world;
    world.Write("Stranger", R"({ "AudioMixerGroup": { "mixer": "Mixer/Main" } })");
    auto& player = SceneObject::Create("Button").Add<AudioPlayer>();
    player.AudioClip = Content::Load<AudioClip>("Sounds/Button");
    player.OutputAudioMixerGroup = Content::Load<AudioMixerGroup>("Mixer/Interface");
    player.PlayOneShot();
    ASSERT_EQ(Voices::Playing().size(), 1u);
    EXPECT_EQ(Voices::Playing()[0].group, player.OutputAudioMixerGroup);

    // This group names the same mixer but is not one that Audio knows. The click is dropped with
    // one logged trouble, and the count stays at the one voice from before.
    player.OutputAudioMixerGroup = Content::Load<AudioMixerGroup>("Stranger");
    player.PlayOneShot();
    EXPECT_EQ(Voices::Playing().size(), 1u);
    EXPECT_EQ(world.TakeTroubles().size(), 1u);
}

TEST(AudioFromParticleCollision, SoundsLouderForHarderHitsAndOnlyAtFirst) {
    TestWorld world;
    world.Write("Chips", R"({
        "AudioSourcePlus": { "AudioClips": ["Sounds/Knock1"], "PlayOneShot": true },
        "ParticleSystem": {}, "AudioFromParticleCollision": {}
    })");
    auto& chips = Instantiate(Content::Load<ParticleSystem>("Chips"));
    const auto volumeAt = [&](float speed) {
        // Longer than the pause of 0.15 s between two sounds, so silence below is due to the speed
        // or the age of the particles and not to the hit before.
        world.Run(0.2);
        const std::size_t before = Voices::Playing().size();
        // Raises the event by hand, so no particle has to hit anything.
        chips.Collided.Raise(speed);
        return Voices::Playing().size() > before ? Voices::Playing().back().volume : 0;
    };
    EXPECT_EQ(volumeAt(0.9f), 0);
    // A hit at 0.9 makes no sound at all, while one at 5 sounds at a quarter of the full volume.
    EXPECT_FLOAT_EQ(volumeAt(5), 0.25f);
    world.Run(2);
    // The same speed as before, but about 2.6 s after the start, when hits are no longer heard.
    EXPECT_EQ(volumeAt(5), 0);
}
