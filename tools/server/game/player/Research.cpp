/*
 * Keeps which level of each skill a player has learned, and works out what it is worth to them.
 * Learning costs skill points and asks for league points; a reset pays all skill points back for a
 * price. Other code reads the effect through researchValue, which looks at the league points again
 * each time, so a learned level can lose its effect and regain it. At login the points for one
 * abandoned skill are returned, before a reset could look for its levels.
 */
#include "server/game/player/Research.h"

#include <algorithm>

#include "core/constants/GameConst.h"
#include "refdata/battle/RefHero.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

constexpr const char* skills = "/user/skill";  // a skill's slot is its id

int learnedLevel(Player& player, int skill) {
    const SyncRow* learned = player.rows.find(skills, skill);
    return learned ? learned->integer("level") : 0;
}

// Null when the table has no such level; learn takes that as the end of the skill.
const RefSkillLevel* levelOf(const GameServer& server, int skill, int level) {
    return server.find<RefSkillLevel>(RefSkillLevel::makeKey(skill, level));
}

bool isReached(Player& player, const RefSkillLevel& level) {
    return player.rows.row("/user/league").number("cur_point") >= level.league_point;
}

void learn(GameCall& call) {
    const int skill = call.server.row<RefSkill>(call.request.integer("id")).id;
    const RefSkillLevel* next = levelOf(call.server, skill, learnedLevel(call.player, skill) + 1);
    if (!next) throw Refusal(REACH_TO_LIMIT);
    if (!isReached(call.player, *next)) throw Refusal(NOT_ENOUGH_CASTLE_POINT);
    pay(call, GameConst::PaymentType::skill_point, next->skill_point);
    call.player.rows.add(skills, skill, rowOf({{"slot_id", skill}, {"ref_id", skill}, {"level", next->level}}));
}

// The points come back.
void forgetAll(GameCall& call) {
    // Adds up what every learned level had cost: level 3 with costs of 1, 2 and 3 gives back 6.
    // Rows stay with level 0, which learnedLevel reads as not learned.
    int points = 0;
    for (auto& [slot, skill] : call.player.rows.table(skills)) {
        for (int level = 1; level <= skill.integer("level"); ++level)
            points += levelOf(call.server, skill.integer("ref_id"), level)->skill_point;
        skill.set("ref_id", 0);
        skill.set("level", 0);
    }
    if (points == 0) throw Refusal(INVALID_CONDITION);
    const auto price = [&](const char* name) { return call.server.setting<RefSkillConfig>(hash31(name)); };
    pay(call, price("skill_reset_payment_type"), price("skill_reset_payment_amount"),
        price("skill_reset_payment_ref_id"));
    grant(call, {GameConst::RewardType::skill_point, 0, points});
}

// What players had learned of research that is no more, and what each level had cost.
void returnPoints(GameCall& call) {
    constexpr int finer_dust = 8, prices[] = {20, 60};
    SyncRow* learned = call.player.rows.find(skills, finer_dust);
    if (!learned) return;
    int points = 0;
    // Level 1 returns 20 points and level 2 returns 80; the bound keeps a higher level within the
    // list.
    for (int level = 0; level < std::min<int>(learned->integer("level"), std::size(prices)); ++level)
        points += prices[level];
    learned->set("ref_id", 0);
    // With level 0 the next login finds nothing left to return.
    learned->set("level", 0);
    grant(call, {GameConst::RewardType::skill_point, 0, points});
}

}  // namespace

float researchValue(Dealing& dealing, int skill) {
    // Looks downward for the highest learned level whose league points are reached. With level 3
    // learned, needs of 100, 500 and 1000 and 600 points now, level 2 counts. Values aren't added
    // up.
    for (int level = learnedLevel(dealing.player, skill); level > 0; --level)
        if (const RefSkillLevel* row = levelOf(dealing.server, skill, level); isReached(dealing.player, *row))
            return row->value;
    return 0;
}

Reward raisedByResearch(Dealing& dealing, int skill, Reward reward) {
    // The extra part is rounded down: 150 gold with a value of 0.25 gives 37 more, 187 in all.
    if (reward.type == GameConst::RewardType::gold)
        reward.amount += static_cast<int>(reward.amount * researchValue(dealing, skill));
    return reward;
}

void addResearch(GameServer& server) {
    server.on_login.push_back(returnPoints);
    server.on("Upgrade_Skill", learn);
    server.on("Reset_Skill", forgetAll);
}

}  // namespace tarnhold::server
