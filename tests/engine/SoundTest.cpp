/*
 * Checks when sounds start, end, fade and repeat, how loud they are mixed, and how playback
 * outlives a lost device. The earlier tests never open a device and follow times on the world's
 * clock alone, with clips that have a length and no samples. The later ones choose an SDL audio
 * driver through environment variables before they call open, write recordings into the package
 * and then ask SDL_mixer which channels play and how loudly. The limiter is tested last, by
 * itself, on plain arrays of samples.
 */
#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/objects/Node.h"
#include "engine/sound/Sound.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

struct SoundTest : testing::Test {
    support::World world;
    Sound& sound = engine::sound();

    static Shared<AudioClip> clip(double seconds) {
        // The length is all that the tests without a device need, because the end of a sound is
        // reckoned from it.
        const auto made = std::make_shared<AudioClip>();
        made->seconds = seconds;
        return made;
    }
    // of the package, and a second long
    Shared<AudioClip> recording(const std::string& name) const {
        // The length of 44 is passed along because the header contains zero bytes; without it the
        // string would end at the first of them.
        std::string wave(
            "RIFF\x24\x58\x01\0WAVEfmt \x10\0\0\0\x01\0\x01\0\x44\xAC\0\0\x88\x58\x01\0\x02\0\x10\0data\x88\x58\x01\0",
            44);
        wave.append(88200, '\0');  // a second
        std::filesystem::create_directories(world.folder + "/package/sounds");
        // The stream is a temporary, so the file is closed at the end of this statement and
        // complete when clipNamed looks for it.
        std::ofstream(world.folder + "/package/sounds/" + name + ".wav", std::ios::binary) << wave;
        return clipNamed(name);
    }
};

TEST_F(SoundTest, KeepsItsTimesWithoutADevice) {
    const Ref<Node> node = Node::make("horn");
    sound.addGroup("horn", {clip(0.5)});
    // The last argument puts the sound off: 0.2 s of waiting and 0.5 s of clip make 0.7 s. It
    // therefore still counts as playing after 0.65 s and is over after 0.75 s.
    sound.playGroup("horn", node, 1, 0.2f);
    sound.playGroup("unknown", node);
    EXPECT_TRUE(sound.playingGroup("horn", node));
    // Asked without a node, the group doesn't report a sound that was started for one.
    EXPECT_FALSE(sound.playingGroup("horn"));
    world.run(0.65, 0.05);
    EXPECT_TRUE(sound.playingGroup("horn", node));
    world.run(0.1, 0.05);
    EXPECT_FALSE(sound.playingGroup("horn", node));

    sound.playGroup("horn", node);
    // Stopping over 0.2 s leaves the sound playing for now. After 0.25 s it is gone, though the
    // clip itself would have lasted 0.5 s.
    sound.stopGroup("horn", node, 0.2f);
    EXPECT_TRUE(sound.playingGroup("horn", node));
    world.run(0.25, 0.05);
    EXPECT_FALSE(sound.playingGroup("horn", node));
}

TEST_F(SoundTest, SourcesEndWithTheirNode) {
    const auto source = Node::make("drum")->add<AudioSource>();
    source->clip = clip(0.2);
    source->loop = true;
    // Empty references, of a source as of a clip, have to be accepted without effect.
    playSound(Ref<AudioSource>());
    playSound(Shared<AudioClip>());
    playSound(source);
    world.run(1);
    EXPECT_TRUE(source->playing());
    source->node()->setActive(false);
    EXPECT_FALSE(source->playing());
}

TEST_F(SoundTest, OneClipIsHeardSoOftenOnly) {
    const auto arrow = clip(0.3);
    // A call that is allowed takes one of the two places itself, since nothing is played here.
    // Places are counted for each clip object, so another clip of equal length is free, and they
    // come back once the 0.3 s of the clip have passed.
    EXPECT_TRUE(sound.allow(arrow, 2));
    EXPECT_TRUE(sound.allow(arrow, 2));
    EXPECT_FALSE(sound.allow(arrow, 2));
    EXPECT_TRUE(sound.allow(clip(0.3), 2));
    world.run(0.4);
    EXPECT_TRUE(sound.allow(arrow, 2));
}

TEST_F(SoundTest, SongsTakeTurns) {
    const auto first = clip(0.5), second = clip(0.5);
    sound.addPlaylist("lobby", {first, second});
    sound.playList("lobby");
    world.run(0.2);
    EXPECT_EQ(first.use_count(), 3);  // ours, the list's and the one that plays
    sound.playList("lobby");          // it goes on
    // At 0.6 s the second song must have followed the first, which ended at 0.5 s. Had the
    // repeated playList begun anew at 0.2 s, the first would last until 0.7 s. At 1.3 s the list
    // has come round to its start.
    world.run(0.4);
    EXPECT_EQ(second.use_count(), 3);
    world.run(0.7);
    EXPECT_EQ(first.use_count(), 3);
    sound.playList("none");
    EXPECT_EQ(sound.playingList(), "");
}

TEST_F(SoundTest, FilesOfThePackageHaveTheirLength) {
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", "/dev/null/none", 1);  // a device that can't be opened
    ASSERT_TRUE(sound.open());
    const auto bell = recording("bell");
    EXPECT_NEAR(bell->seconds, 1, 0.01);
    EXPECT_NEAR(clipNamed("silent")->seconds, 0.3, 0.01);
    const int number = sound.play(bell);
    world.run(0.9);
    EXPECT_TRUE(sound.playing(number));
    world.run(0.2);
    EXPECT_FALSE(sound.playing(number));

    Mix_HaltChannel(-1);  // it still fades
    // Twenty starts of one clip within a frame share a channel. The start after the next frames
    // gets a channel of its own, which makes two.
    for (int i = 0; i < 20; ++i) sound.play(bell);
    world.run(0.1);
    EXPECT_EQ(Mix_Playing(-1), 1) << "as many as strike at once are heard once";
    sound.play(bell);
    EXPECT_EQ(Mix_Playing(-1), 2);

    Mix_HaltChannel(-1);
    sound.setEffectVolume(0);
    sound.stop(sound.play(bell, 1, true));
    EXPECT_EQ(Mix_Playing(-1), 0) << "a loop that nobody hears gives its channel back";
}

TEST_F(SoundTest, OneIsHeardOverACrowd) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(sound.open());
    for (int i = 0; i < 9; ++i) {
        const std::string name = "blow" + std::to_string(i);
        // Each blow is a recording of its own, because equal clips that start together would share
        // one channel. The nine then fill channels 0 to 8, and the horn, which belongs to no
        // group, gets channel 9.
        sound.addGroup(name, {recording(name)}, true);
        sound.playGroup(name);
    }
    sound.play(recording("horn"));
    EXPECT_EQ(Mix_Volume(0, -1), MIX_MAX_VOLUME);
    // A volume of -1 only asks. The first blow keeps the full 128, the ninth is down to 128 / 3 =
    // 42.
    EXPECT_NEAR(Mix_Volume(8, -1), MIX_MAX_VOLUME / 3, 1);
    EXPECT_EQ(Mix_Volume(9, -1), MIX_MAX_VOLUME);
}

TEST_F(SoundTest, IsHeardAgainWhenTheSoundServerComesBackLate) {
    const auto playsOn = [](const char* file) { setenv("SDL_DISKAUDIOFILE", file, 1); };
    // A hint left by an earlier test could outrank the environment variable that is set next.
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    setenv("SDL_AUDIODRIVER", "disk", 1);
    playsOn("/dev/full");  // a device that ends at once
    ASSERT_TRUE(sound.open());
    const auto bell = recording("bell");
    sound.play(bell, 1, true);
    while (SDL_GetAudioDeviceStatus(2) != SDL_AUDIO_STOPPED) SDL_Delay(1);
    // SDL numbers the devices it opens from 2, so the loop above has waited until the full device
    // was given up. From here on the driver can't open its file either, which leads to the dummy
    // driver.
    playsOn("/dev/null/none");
    world.run(10);
    EXPECT_STREQ(SDL_GetCurrentAudioDriver(), "dummy");
    // Now the file can be opened again. The disk driver has to return within 3 s, with the looping
    // bell still on its channel.
    playsOn("/dev/null");
    world.run(3);
    EXPECT_STREQ(SDL_GetCurrentAudioDriver(), "disk");
    EXPECT_EQ(Mix_Playing(-1), 1);
}

TEST(Limiter, TurnsDownWhatIsTooLoudAndComesBack) {
    Limiter limiter;
    const auto aSecondOf = [&](float left, float right) {
        std::vector<float> samples(88200);
        // Left and right samples alternate, so 88200 values are 44100 for each side.
        for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = i % 2 == 0 ? left : right;
        limiter.apply(samples, 2);
        return samples;
    };
    // The limiter remembers its gain, so the loud second has to come first. A peak of 4 is brought
    // to 0.95 by a factor of 0.2375, which turns the right side's -1 into -0.2375. The quiet
    // second begins with that factor, 0.5 * 0.2375 = 0.12, and has recovered to 0.5 by its last
    // left sample, the one before the end.
    const auto loud = aSecondOf(4, -1), quiet = aSecondOf(0.5f, 0);
    EXPECT_NEAR(loud.front(), 0.95f, 0.001);
    EXPECT_NEAR(loud.back(), -0.95f / 4, 0.001) << "both sides give way alike";
    EXPECT_LT(quiet.front(), 0.2f);
    EXPECT_NEAR(quiet[quiet.size() - 2], 0.5f, 0.01);
}

}  // namespace
}  // namespace tarnhold::engine
