/*
 * Steps a TestWorld frame by frame and judges sounds by whether a source still plays, by the
 * voices that are heard, or by the troubles that the world has noted. Sources come from AddSource
 * or from small JSON assets that a test writes before it loads them. Several waits rest on how
 * long the build sound lasts. The last tests turn to the sound files themselves, their samples and
 * lengths.
 */
#include "Engine/Audio/AudioClip.h"
#include "Engine/Audio/AudioMixer.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Audio/SoundFile.h"
#include "Engine/Audio/Voices.h"
#include "Tests/TestWorld.h"

namespace {

AudioSource& AddSource(const std::string& clip = "Sounds/Build") {
    auto& source = SceneObject::Create("Radio").Add<AudioSource>();
    source.SetClip(&Content::Load<AudioClip>(clip));
    return source;
}

/// Steps frames until the source is silent.
double SecondsOfSound(TestWorld& world, const AudioSource& source) {
    // Real time is measured because one test sets the time scale to 0. The limit of ten seconds
    // ends the loop for a source that never falls silent.
    const double start = Time::RealNow();
    while (source.IsPlaying() && Time::RealNow() - start < 10) world.Frame();
    return Time::RealNow() - start;
}

}    // namespace

TEST(Audio, ASoundEndsAfterItsLengthWithoutALoudspeaker) {
    TestWorld world;
    AudioSource& source = AddSource();
    const double length = source.Clip()->Length();
    ASSERT_GT(length, 0.5);

    source.Play();
    EXPECT_NEAR(SecondsOfSound(world, source), length, 0.02);

    // Pitch 2 halves the sound but not the delay: a clip of 1 second would give 0.5 + 0.5.
    // IsPlaying has to be true during the delay as well, or the count would end at once.
    source.SetPitch(2);
    source.PlayDelayed(0.5f);
    EXPECT_NEAR(SecondsOfSound(world, source), 0.5 + length / 2, 0.02);

    Time::SetScale(0);    // menus sound while the game stands still
    source.Play();
    world.Run(length / 4);
    // Pitch is still 2, so half of the sound is over after a quarter of the clip's length.
    // Starting anew gives the full length / 2 again, while going on would leave length / 4.
    source.Play();    // starts anew
    EXPECT_NEAR(SecondsOfSound(world, source), length / 2, 0.02);

    source.SetLoops(true);
    source.Play();
    EXPECT_GT(SecondsOfSound(world, source), 5);
    source.sceneObject().SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
}

TEST(Audio, OneShotsOverlapAndRingOut) {
    TestWorld world;
    AudioSource& source = AddSource();
    source.PlayOneShot(source.Clip());
    source.PlayOneShot(source.Clip(), 0.5f);
    world.Frame();
    ASSERT_EQ(Voices::Playing().size(), 2u);
    EXPECT_FLOAT_EQ(Voices::Playing()[1].Loudness(), Voices::Playing()[0].Loudness() / 2);
    DestroyNow(&source.sceneObject());
    world.Run(0.2);
    EXPECT_EQ(Voices::Playing().size(), 2u);
    world.Run(2);
    EXPECT_TRUE(Voices::Playing().empty());
}

TEST(Audio, AGroupWithAGapLeavesOutWhatBeginsTooSoon) {
    TestWorld world;
    world.Write("Feet", R"({ "AudioMixerGroup": { "gap": 0.05 } })");
    AudioSource &feet = AddSource(), &drum = AddSource();
    feet.SetOutput(&Content::Load<AudioMixerGroup>("Feet"));
    const auto isHeard = [](AudioSource& source, float volume) {
        const std::size_t before = Voices::Playing().size();
        source.PlayOneShot(source.Clip(), volume);
        return Voices::Playing().size() > before;
    };
    EXPECT_TRUE(isHeard(feet, 0.5f));
    EXPECT_FALSE(isHeard(feet, 0.5f));
    EXPECT_TRUE(isHeard(drum, 0.5f));
    EXPECT_TRUE(isHeard(feet, 0.8f)) << "as it is nearer";
    world.Run(0.03);
    EXPECT_FALSE(isHeard(feet, 0.5f));
    // 0.06 seconds have passed since the last sound that was heard. The one refused at 0.03 did
    // not restart the gap, or this one would be refused too.
    world.Run(0.03);
    EXPECT_TRUE(isHeard(feet, 0.5f));

    world.Run(2);
    feet.SetLoops(true);
    feet.Play();
    // The loop went round 0.01 seconds ago, well within the gap of 0.05, and must not count as a
    // beginning.
    world.Run(feet.Clip()->Length() + 0.01);
    EXPECT_TRUE(isHeard(feet, 0.5f)) << "the other one has only started over";
}

TEST(Audio, ALocalSoundFallsOffBeyondTheEdgeOfThePicture) {
    TestWorld world;
    world.Write("Eye", R"({ "at": [0, 0, -10], "Camera": { "isMain": true, "fieldOfView": 90 } })");    // sees 10 up and down
    world.Write("Bird", R"({ "AudioSource": { "clip": "Sounds/Build", "volume": 0.8, "local": true } })");
    Instantiate(Content::Load<SceneObject>("Eye"));
    auto& bird = Instantiate(Content::Load<AudioSource>("Bird"));
    // The frame carries the new place into the voice's volume. A voice at volume 0 must stay in
    // the list, as at(0) throws when there is none.
    const auto volumeAt = [&](Vector3 place) {
        bird.sceneObject().SetPosition(place);
        world.Frame();
        return Voices::Playing().at(0).volume;
    };
    EXPECT_FLOAT_EQ(volumeAt({0, 9, 0}), 0.8f);
    // With 90 degrees at a distance of 10 the edge lies at 10 * tan(45°) = 10. Halfway from there
    // to 20, half of 0.8 is left, and at 21 nothing.
    EXPECT_NEAR(volumeAt({0, 15, 0}), 0.4f, 0.01);
    EXPECT_EQ(volumeAt({0, -21, 0}), 0);
    EXPECT_EQ(volumeAt({0, 0, -11}), 0) << "behind one's back";
}

TEST(Audio, ASourcePlaysWhenItsObjectAppears) {
    TestWorld world;
    world.Write("Bell", R"({ "AudioSource": { "clip": "Sounds/Build" } })");
    world.Write("Quiet", R"({ "is": "Bell", "AudioSource": { "playWhenCreated": false } })");
    EXPECT_TRUE(Instantiate(Content::Load<AudioSource>("Bell")).IsPlaying());
    EXPECT_FALSE(Instantiate(Content::Load<AudioSource>("Quiet")).IsPlaying());
}

TEST(Audio, TheMasterLevelSilencesEverythingUntilCleared) {
    TestWorld world;
    world.Write("Mixer", R"({ "AudioMixer": { "master": -6 } })");
    world.Write("Drums", R"({ "AudioMixerGroup": { "mixer": "Mixer", "level": -14 } })");
    auto& mixer = Content::Load<AudioMixer>("Mixer");
    AudioSource &plain = AddSource(), &drums = AddSource();
    drums.SetOutput(&Content::Load<AudioMixerGroup>("Drums"));
    plain.Play();
    drums.Play();
    const auto loudness = [](int voice) { return Voices::Playing()[std::size_t(voice)].Loudness(); };
    // Levels are in decibels: 10^(-6/20) is about 0.5. The drums add their own -14 to the -6, and
    // 10^(-20/20) is 0.1.
    EXPECT_NEAR(loudness(0), 0.5, 0.01);
    EXPECT_NEAR(loudness(1), 0.1, 0.001);

    // By the formula -80 would leave 0.0001, but it must give exactly 0. Clearing goes back to the
    // -6 of the asset.
    EXPECT_TRUE(mixer.SetParameter("Master", -80));
    EXPECT_EQ(loudness(0), 0);
    EXPECT_EQ(loudness(1), 0);
    EXPECT_TRUE(mixer.ClearParameter("Master"));
    EXPECT_NEAR(loudness(1), 0.1, 0.001);

    EXPECT_FALSE(mixer.SetParameter("Bass", 3));
    EXPECT_EQ(world.TakeTroubles().size(), 1u);
}

TEST(Audio, AMissingOrDamagedSoundIsNamedOnceAndSilent) {
    TestWorld world;
    world.Write("Lost", R"({ "AudioClip": {} })");
    world.Write("Torn", R"({ "AudioClip": {} })");
    std::ofstream(world.DataFolder() + "/content/Torn.ogg") << "OggS and then nothing of use";
    for (const std::string name : {"Lost", "Torn"}) {
        AudioSource& source = AddSource(name);
        source.SetLoops(true);
        source.Play();
        source.PlayOneShot(source.Clip());
        world.Frames(2);
        EXPECT_FALSE(source.IsPlaying());
        const auto troubles = world.TakeTroubles();
        ASSERT_EQ(troubles.size(), 1u) << name;
        EXPECT_NE(troubles[0].find(name + ".ogg"), std::string::npos) << troubles[0];
    }
}

TEST(Audio, ALongSoundIsReadInPiecesThatFitAndGoesRound) {
    TestWorld world;
    const auto& clip = Content::Load<AudioClip>("Sounds/Waves");
    ASSERT_TRUE(clip.IsReadWhilePlaying());
    SoundFile file = clip.Open();
    const std::vector<std::int16_t> whole = file.Read(file.Length());
    ASSERT_EQ(whole.size(), std::lround(file.Length() * file.Rate()));
    EXPECT_TRUE(file.Read(1).empty());

    file.Seek(2);
    // From two seconds in to the end, then the whole sound once more: the comparison runs across
    // the seam where ReadRound starts over. Pieces of 0.25 seconds may overshoot, hence the cut to
    // size below.
    std::vector<std::int16_t> expected(whole.begin() + 2 * file.Rate(), whole.end()), pieces;
    expected.insert(expected.end(), whole.begin(), whole.end());
    while (pieces.size() < expected.size()) {
        const std::vector<std::int16_t> piece = file.ReadRound(0.25);
        pieces.insert(pieces.end(), piece.begin(), piece.end());
    }
    pieces.resize(expected.size());
    EXPECT_TRUE(pieces == expected);
}

TEST(Audio, EverySoundOfTheGameCanBePlayed) {
    TestWorld world;
    for (const std::string& path : Content::FilesIn("Sounds")) {
        EXPECT_GT(Content::Load<AudioClip>(path).Length(), 0) << path;
    }
}
