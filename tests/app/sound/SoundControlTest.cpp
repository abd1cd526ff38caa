/*
 * Checks how SoundControl chooses, plays, limits and stops sounds, and that the actors of the
 * shipped tables have the sounds they need. Each test gets a world and an installed game of its
 * own from the fixture. Where a result depends on time, the test moves it on with world.run before
 * it looks. Two tests open the sound engine on SDL's dummy driver, and the last one looks up
 * voices in a container on a node.
 */
#include <gtest/gtest.h>

#include "app/sound/SoundControl.h"
#include "app/sound/VoiceClipContainer.h"
#include "core/constants/ActorConst.h"
#include "core/constants/PrefKeys.h"
#include "core/constants/PresentationConst.h"
#include "core/services/LocalPref.h"
#include "refdata/battle/RefActor.h"
#include "support/InstalledGame.h"
#include "support/ShippedTables.h"
#include "support/World.h"

namespace tarnhold {
namespace {

struct SoundControlTest : testing::Test {
    support::World world;
    support::InstalledGame game;
};

TEST_F(SoundControlTest, AUnitsFlagsTellItsGroups) {
    using namespace GameConst::SoundSetType;
    RefActor actor;
    std::uint64_t sounds = 0, voices = 0;
    actor.snd_data = "Sounds/oakshield";
    SoundControl::PrepareUnitSound(actor, sounds, voices);
    // An exact match: a flag too many fails it as much as a missing one.
    EXPECT_EQ(sounds, Attack01 | Hit01 | Appear01 | Die);
    EXPECT_EQ(voices, 0u);

    actor.snd_data = "Sounds/isolde_varr";
    SoundControl::PrepareUnitSound(actor, sounds, voices);
    EXPECT_TRUE(voices & GameConst::VoiceSetType::Respawn);
    EXPECT_FALSE(voices & GameConst::VoiceSetType::Die);

    // voices still holds the Respawn flag of the unit before, so the 0 shows that the call
    // overwrites both values instead of adding to them.
    actor.snd_data = "Sounds/nobody";
    SoundControl::PrepareUnitSound(actor, sounds, voices);
    EXPECT_EQ(sounds | voices, 0u);
}

TEST_F(SoundControlTest, WhateverActsInAMatchIsHeard) {
    using namespace GameConst::SoundSetType;
    const support::ShippedTables tables;
    for (const auto& [id, actor] : allRows<RefActor>()) {
        std::uint64_t sounds = 0, voices = 0;
        SoundControl::PrepareUnitSound(*actor, sounds, voices);
        const bool is_spell = actor->type == Const::ActorType_Spell, attacks = actor->attack_type != 0;
        // One flag of the mask is enough. EXPECT lets the loop go on after a failure, so a single
        // run names every failing actor by its snd_data.
        if (is_spell) EXPECT_TRUE(sounds & (ActReady | ActShot)) << actor->snd_data;
        if (attacks) EXPECT_TRUE(sounds & (Attack01 | Attack02)) << actor->snd_data;
        // An actor with Attack02 but without Attack01 passes the check above and needs Hit01 here.
        if (attacks) EXPECT_TRUE(sounds & (Hit01 | Attack01)) << actor->snd_data << ": no shot is heard to hit";
        if (attacks) EXPECT_TRUE(sounds & Die) << actor->snd_data;
    }
}

TEST_F(SoundControlTest, AGroupPlaysAtItsNodeAlsoAfterAllWereRemoved) {
    const std::string name = "snd_ui_outgame.box_open";
    const auto node = engine::Node::make("chest");
    SoundControl::PrepareUIOutgameSound();
    SoundControl::RemoveAllSoundGroup();
    // The groups were removed after they had been prepared, so this call has to bring the group
    // back by itself.
    SoundControl::PlayGroupSound(name, node);
    EXPECT_TRUE(SoundControl::IsPlayingGroupSound(name, node));
    // A group that plays at a node doesn't count as playing without one.
    EXPECT_FALSE(SoundControl::IsPlayingGroupSound(name));
    SoundControl::StopGroupSound(name, node);
    EXPECT_FALSE(SoundControl::IsPlayingGroupSound(name, node));
}

TEST_F(SoundControlTest, AClipKeepsItsLimitForItsLength) {
    const auto clip = SoundControl::FindUISound(Const::UISound_NotEnoughMana03);
    ASSERT_TRUE(clip);
    EXPECT_FALSE(SoundControl::FindUISound(nameHash("nothing")));
    SoundControl::PlayUISound(Const::UISound_NotEnoughMana03, 2);
    // This play and the one through PlayUISound count against the same limit: after the two of
    // them a limit of 2 has no room, until the two seconds below have passed.
    SoundControl::PlayEffectSound(clip, {10, 0, 0}, 2);
    EXPECT_FALSE(SoundControl::CanPlayEffect(clip, 2));
    world.run(2);
    EXPECT_TRUE(SoundControl::CanPlayEffect(clip, 2));
    EXPECT_FALSE(engine::sceneTop().find("SoundControl/effect"));
}

TEST_F(SoundControlTest, MusicStartsWithThePlayersVolumes) {
    LocalPref::setFloat(Const::PrefID_Sound_BgmVolume, 0.4f);
    LocalPref::setInt(Const::PrefID_Sound_EffectMute, 1);
    SoundControl::PlayBGM_SuddenDeath();
    EXPECT_EQ(engine::sound().playingList(), "battle_burning");
    SoundControl::PlayUISound_WithDownVolumeBGM(Const::UISound_League_Promoted, 0.5f);
    // The call above lowers the music, yet the volume reported is still the player's 0.4.
    EXPECT_EQ(SoundControl::bgm_volume(), 0.4f);
    EXPECT_EQ(SoundControl::sfx_volume(), 0);
    // The mute has left the effects at 0. Asking for 3 ends at 1, so the call both replaces that 0
    // and cuts the value to the top of the range.
    SoundControl::SetMaxSfxVolume(3);
    EXPECT_EQ(SoundControl::sfx_volume(), 1);
}

TEST_F(SoundControlTest, AFanfareGivesWayToOtherMusic) {
    // SDL reads this variable when its audio starts, so it must be set before open. The dummy
    // driver needs no sound device.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(engine::sound().open());
    const std::string fanfare = "snd_ui_ingame.mfx_battle_win", bells = "snd_ui_ingame.sys_victory";
    SoundControl::PlayGroupSound(fanfare);
    SoundControl::PlayGroupSound(bells);
    SoundControl::PlayBGM_UI();
    world.run(0.6);
    // Other music has ended the fanfare within 0.6 seconds, but not the bells, though both were
    // started in the same way.
    EXPECT_FALSE(SoundControl::IsPlayingGroupSound(fanfare));
    EXPECT_TRUE(SoundControl::IsPlayingGroupSound(bells));
    SoundControl::PlayGroupSound(fanfare);
    SoundControl::PlayBGM_UI();  // it plays already
    world.run(0.6);
    EXPECT_TRUE(SoundControl::IsPlayingGroupSound(fanfare));
}

TEST_F(SoundControlTest, TheMixerReadsWhatThePackerRendered) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(engine::sound().open());
    const auto click = engine::clipNamed("click"), music = engine::songNamed("music_lobby");
    EXPECT_TRUE(click->samples);
    EXPECT_NEAR(click->seconds, 0.1, 0.01);
    // The click is held as samples, the song as a stream. Its length is 240 * 0.3 = 72 seconds,
    // give or take 0.01.
    EXPECT_TRUE(music->stream);
    EXPECT_NEAR(music->seconds, 240 * 0.3, 0.01);
}

TEST_F(SoundControlTest, OfTwoVoicesOfOneNameTheFirstCounts) {
    const auto first = makeShared<engine::AudioClip>(), second = makeShared<engine::AudioClip>();
    first->name = second->name = "hello";
    const auto node = engine::Node::make("voices");
    // The node stays inactive until the list is filled, so the container has all its entries when
    // it goes active.
    node->setActive(false);
    const auto voices = node->add<VoiceClipContainer>();
    // The empty entry stands first, so the search has to get past it to reach either clip.
    voices->ui_sounds = {nullptr, first, second};
    node->setActive(true);
    EXPECT_EQ(voices->FindUISound(nameHash("hello")), first);
    EXPECT_FALSE(voices->FindUISound(nameHash("bye")));
}

}  // namespace
}  // namespace tarnhold
