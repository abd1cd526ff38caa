/*
 * Shows a raid's boss and the next attacker. setup registers listeners on the room and fills in
 * the first values itself; after that the room's calls drive the panel. A new reservation stores
 * its actor id and plays the timeline, and the picture changes when OnChangeNextWaveCardTrigger is
 * called, which UIMatchStatus2 does at an animation step.
 */
#include "ui/battle/status/UIGuildHuntingModeNextInfo.h"

#include "engine/animation/Timeline.h"
#include "engine/loop/Guard.h"
#include "match/sim/modes/raid/LogicMatchBrain_GuildHunting_AI.h"
#include "match/sim/modes/raid/LogicMatchRoom_GuildHunting.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/hand/UIBattle.h"
#include "userdata/guild/GuildHuntingSystem.h"

namespace tarnhold {

void UIGuildHuntingModeNextInfo::setup(Ref<MatchClient> match_client) {
    // The room calls inside its step, which no error of the screen may cut short.
    const auto listener = [this]<class... A>(void (UIGuildHuntingModeNextInfo::*handle)(A...)) {
        // The member pointer is captured by value because the room keeps this callable after setup
        // has returned.
        return whileAlive(this, [this, handle](A... values) {
            engine::guard(*this, "listener", [&] { (this->*handle)(values...); });
        });
    };
    const auto room = match_client->getLogicMatchRoom<LogicMatchRoom_GuildHunting>();
    room->SetNextWaveEventListeners(listener(&UIGuildHuntingModeNextInfo::OnResevationChanged),
                                    listener(&UIGuildHuntingModeNextInfo::OnBossLevelChanged));
    room->SetAISpellWArningListeners(listener(&UIGuildHuntingModeNextInfo::OnAISpellWarning));

    if (const auto boss = RefActor::GetActor(room->ai_brain().ai_boss_actor_id())) setSprite(icon_boss, boss->icon);
    txt_next_card_level->text = numberText(GuildHuntingSystem::guild_hunting_unit_level());
    // The listener covers later changes, so the first level is set by hand.
    OnBossLevelChanged(room->ai_brain().PickBossLevel());
    root_next->setActive(false);
}

void UIGuildHuntingModeNextInfo::OnBossLevelChanged(int level) {
    txt_boss_level->text = std::to_string(level);
}

void UIGuildHuntingModeNextInfo::OnResevationChanged(int actor_id) {
    next_wave_actor_id = actor_id;
    // With a card already in view, the old picture stays until the trigger. The first reservation
    // has nothing to turn away and is drawn at once.
    if (root_next->active()) return next_wave_timeline->play();
    root_next->setActive(true);
    OnChangeNextWaveCardTrigger();
}

void UIGuildHuntingModeNextInfo::OnChangeNextWaveCardTrigger() {
    // Reads the stored id, so of several quick reservations the last is drawn. An unknown id keeps
    // the old picture.
    if (const auto actor = RefActor::GetActor(next_wave_actor_id)) setSprite(icon_next_card, actor->icon);
}

void UIGuildHuntingModeNextInfo::OnAISpellWarning() {
    UIBattle::instance()->ShowWarning(uiText("GUILD_HUNT_SPELL_ALERT_DESC"));
}

}  // namespace tarnhold
