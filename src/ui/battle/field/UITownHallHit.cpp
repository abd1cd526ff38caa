/*
 * Turns hits on the castle into two throttled cues, a spoken cry from the hero and a "hit"
 * animation, the latter also passed on to the status or replay screen in some match types. Each
 * cue keeps its own earliest next time. PrepareBattle sets both to the present, so the first hit
 * of a battle sets off both.
 */
#include "ui/battle/field/UITownHallHit.h"

#include "engine/loop/Clocks.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "ui/battle/Hud.h"
#include "ui/battle/replay/UIReplay2.h"
#include "ui/battle/status/UIPlayerStatus2.h"
#include "ui/framework/Kit.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

void UITownHallHit::InitSingleton() {
    UISingletonBattle::InitSingleton();
    setShown(node(), false);
}

void UITownHallHit::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    setShown(node(), true);
    _wait_time = _wait_voice_time = engine::now();
}

void UITownHallHit::OnHit() {
    if (!getMatchClient()) return;  // the field of a preview
    if (engine::now() >= _wait_voice_time) callForHelp();
    if (engine::now() >= _wait_time) showHit();
}

void UITownHallHit::callForHelp() {
    // Set before the voice is looked up, so a hit without a speaker also starts the 5 seconds:
    // after one at 10, the next try comes at 15 or later.
    _wait_voice_time = engine::now() + 5;
    const auto card = getMatchClient()->getPlayerBrain().getHeroCard();
    if (const auto hero = card ? card->getRefActor() : RefActor::GetActor(userData().game_data()->hero))
        playActorVoice(*hero, ".v_under_attack", node());
}

void UITownHallHit::showHit() {
    _wait_time = engine::now() + 2;
    fire(animator, "hit");
    // In other match types the animation is all there is.
    if (!isAnyOf(getMatchType(), {GameConst::MatchType::challenge, GameConst::MatchType::single_mode})) return;
    if (getLogicMatchRoom()->getCreateInfo().isReplay())
        UIReplay2::instance()->onHitCastle();
    else
        UIPlayerStatus2::instance()->onHitCastle();
}

}  // namespace tarnhold
