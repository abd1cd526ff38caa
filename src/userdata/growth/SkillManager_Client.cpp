/*
 * Prepares each skill for the screen and sends upgrades and resets to the server. Init() derives
 * the highest level of each skill and then one SkillData per skill, which joins the learned row to
 * its current and next level. League points are read anew at each question, so a penalty shows
 * without a refresh, while learned levels change only with RefreshSkillData(). After a successful
 * call the data is rebuilt before the caller hears of it.
 */
#include "userdata/growth/SkillManager_Client.h"

#include <algorithm>
#include <cmath>

#include "core/base/Log.h"
#include "core/constants/ShopConst.h"
#include "core/text/Format.h"
#include "net/api/HttpClient.h"
#include "refdata/battle/RefHero.h"
#include "refdata/store/RefDataManager.h"
#include "userdata/UserDataHost.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/CoinManager.h"

namespace tarnhold {
namespace {

// Of the first level that is there.
int leaguePointOf(const Row<RefSkillLevel>& level, const Row<RefSkillLevel>& otherwise = {}) {
    return level ? level->league_point : otherwise ? otherwise->league_point : 0;
}

}  // namespace

// Without a learned row the current level is 0, so the next one is level 1 and the current one
// stays none. Past the last level no next row is found.
SkillData::SkillData(int id, Shared<UserSkill> learned) : skill_id(id), user_skill(std::move(learned)) {
    if (user_skill) ref_skill_level = SkillExtensionClass::GetSkillLevel(id, current_level());
    ref_next_skill_level = SkillExtensionClass::GetSkillLevel(id, current_level() + 1);
}

int SkillData::max_level() const {
    return userData().skill_manager_client()->GetSkillMaxLevel(skill_id);
}

bool SkillData::isPenalty() const {
    // Having exactly the points needed is no penalty. A skill that isn't learned has no level row,
    // and so never has one.
    return ref_skill_level && userData().league()->cur_point < ref_skill_level->league_point;
}

Row<RefSkillLevel> SkillData::apply_skill_level() const {
    return SkillExtensionClass::GetSkillLevelReal(skill_id, current_level(), userData().league()->cur_point);
}

Row<RefSkillLevel> SkillData::apply_next_skill_level() const {
    const auto applied = apply_skill_level();
    // When not even level 1 applies, level 1 is the next to regain.
    return SkillExtensionClass::GetSkillLevel(skill_id, applied ? applied->level + 1 : 1);
}

int SkillData::need_league_point() const {
    return isMaxLevel() || !ref_next_skill_level ? -1 : ref_next_skill_level->league_point;
}

int SkillData::need_skill_point() const {
    return isMaxLevel() || !ref_next_skill_level ? -1 : ref_next_skill_level->skill_point;
}

// The order decides what the player is told. A penalty comes first, as a skill at its highest
// level can have one too; the highest level comes before the points, because nothing is needed
// there. When both kinds of points are missing, league points are named.
int SkillData::upgrade_state() const {
    namespace State = GameConst::Skill::State;
    if (isPenalty()) return State::penalty;
    if (isMaxLevel()) return State::MaxLevel;
    if (userData().league()->cur_point < need_league_point()) return State::missing_league_point;
    if (userData().coin()->skill_point < need_skill_point()) return State::missing_skill_point;
    return State::possible_upgrade;
}

bool SkillData::lock_state() const {
    // Measured by the season's highest points, not the current ones: with a need of 400, a player
    // who once had 500 and now has 300 finds the skill open, though upgrade_state() still reports
    // missing league points.
    return !LearnedSkill() && userData().league()->total_season_max_point < need_league_point();
}

int SkillData::view_current_league_point() const {
    // If levels 1 to 3 need 0, 100 and 300 points, a learned level 2 runs from 100 to 300. With 50
    // points it is under penalty, level 1 applies, and the gauge runs from 0 to 100.
    return isPenalty() ? leaguePointOf(apply_skill_level()) : leaguePointOf(ref_skill_level, ref_next_skill_level);
}

int SkillData::view_need_league_point() const {
    // At the highest level there is no next row, so both ends are the same. The same holds for a
    // skill not yet learned, whose ends are both the need of its first level.
    return isPenalty() ? leaguePointOf(apply_next_skill_level(), apply_skill_level())
                       : leaguePointOf(ref_next_skill_level, ref_skill_level);
}

float SkillData::valueOf(const Row<RefSkillLevel>& level) {
    return level ? level->value : 0;
}

void SkillManager_Client::Init() {
    RefreshSkillMaxLevel();
    RefreshSkillData();
}

void SkillManager_Client::RefreshSkillMaxLevel() {
    // Old values must go first, since the loop can only raise them. An id without an entry counts
    // as -1, so levels 1, 3, 2 of a skill leave 1, 3 and 3 in turn.
    dic_skill_max_level.clear();
    for (const auto& [key, row] : allRows<RefSkillLevel>())
        dic_skill_max_level.set(row->id, std::max(row->level, GetSkillMaxLevel(row->id)));
}

void SkillManager_Client::RefreshSkillData() {
    // Makes new objects: a SkillData that a screen still holds keeps the old level.
    dic_current_skill.clear();
    for (const auto& [id, row] : allRows<RefSkill>()) {
        const auto skill = makeShared<SkillData>(id, SkillExtensionClass::GetUserSkill(id));
        // A learned skill whose level has no reference row is left out, and the queries below
        // treat it as unknown.
        if (!skill->LearnedSkill() || skill->ref_skill_level) dic_current_skill.add(id, skill);
    }
}

bool SkillManager_Client::CheckLearnedSkill() const {
    return std::ranges::any_of(list_skill_data(), [](const auto& skill) { return skill->LearnedSkill(); });
}

bool SkillManager_Client::CheckPossibleUpgrade(int skill_id) const {
    const auto skill = GetSkillData(skill_id);
    // Looks at skill points alone; upgrade_state() also weighs league points and the highest
    // level.
    return skill && userData().coin()->skill_point >= skill->need_skill_point();
}

int SkillManager_Client::GetCurrent_SKillLevel(int skill_id) const {
    const auto skill = GetSkillData(skill_id);
    if (!skill) return 0;
    if (!skill->isPenalty()) return skill->current_level();
    const auto applied = skill->apply_skill_level();
    // Under a penalty that leaves no level, the skill counts as level 0.
    return applied ? applied->level : 0;
}

float SkillManager_Client::getCurrentSkillLevel_OriValue(int skill_id, bool check_penalty) const {
    const auto skill = GetSkillData(skill_id);
    if (!skill) return 0;
    // With check_penalty the value is that of the level that applies, otherwise that of the
    // learned level. Without a level it is 0.
    return check_penalty && skill->isPenalty() ? skill->current_apply_level_ori_value()
                                               : skill->current_level_ori_value();
}

float SkillManager_Client::getCurrentSkillLevel_ValueRate(int skill_id, bool check_penalty) const {
    // A value of 0 isn't always a factor of 0: where getValueRate() adds 1, a skill not yet
    // learned gives 1.
    return SkillExtensionClass::getValueRate(skill_id, getCurrentSkillLevel_OriValue(skill_id, check_penalty));
}

void SkillManager_Client::CallProtocol_Update(int skill_id, std::function<void(int)> callback) {
    // Calling an empty std::function throws, so a stand-by takes its place and the paths below
    // needn't check.
    if (!callback) callback = [](int) {};
    // Refused before any request is sent, with a result of its own so that the screen can tell it
    // from a failed call.
    if (!CheckPossibleUpgrade(skill_id)) return callback(call_result_failed_need_point);
    HttpClient::Upgrade_Skill(skill_id, [this, callback](const MsgPackMessage& answer) {
        callback(take(answer, "upgrade") ? call_result_succeeded : call_result_failed_call);
    });
}

void SkillManager_Client::CallProtocol_Reset(std::function<void(bool)> callback) {
    if (!callback) callback = [](bool) {};
    // What the player can't pay for ends here; the callback gets the same false as for a failed
    // call.
    if (!userDataHost().CheckPurchasePossible(SkillExtensionClass::reset_need_payment_type(),
                                              SkillExtensionClass::reset_need_payment_amount(), nullptr))
        return callback(false);
    HttpClient::Reset_Skill([this, callback](const MsgPackMessage& answer) { callback(take(answer, "reset")); });
}

bool SkillManager_Client::take(const MsgPackMessage& answer, std::string_view call) {
    // On failure the skills stay as they were, and the player is told here, so callbacks needn't
    // do it.
    if (!userData().PostProcess(answer)) {
        logError(
            formatText("{2} call failed code : {0}, msg : {1}", answer.error_code(), answer.error_message(), call));
        userDataHost().TellFailure(answer);
        return false;
    }
    // Has to come before the return: the callback runs next and reads the new levels.
    RefreshSkillData();
    return true;
}

}  // namespace tarnhold
