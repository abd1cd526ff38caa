/*
 * Puts the effect of a research, at its current or next level, into a value text and a unit text.
 * The raw value comes from the penalty's own levels where a penalty applies, and is turned into a
 * rate. The skill id then decides the wording: an amount based on league or card data, a
 * percentage, or a factor. For the last two, a research that isn't in force yet gives a word and
 * sets is_initial.
 */
#include "ui/collection/castle/ResearchEffect.h"

#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefGuild.h"
#include "refdata/lobby/RefLeague.h"
#include "ui/collection/CollectionKit.h"
#include "userdata/growth/SkillManager.h"
#include "userdata/growth/SkillManager_Client.h"
#include "userdata/league/LeagueDataManager.h"

namespace tarnhold {

using namespace collection;

namespace {

// With no more decimals than it has.
std::string factorText(float factor) {
    // Tests the last digit after rounding, as a float such as 1.15 may land just below 115. 1.25
    // gives 125 and so two decimals, 1.2 gives 120 and then 12 and so one, and 2 gives none.
    const auto hasLastDigit = [=](float scale) { return toInt64(roundHalfEven(factor * scale)) % 10 != 0; };
    return numberText(factor, hasLastDigit(100) ? "F2" : hasLastDigit(10) ? "F1" : "N0");
}

float researchValue(const SkillData& skill, bool next_level) {
    if (skill.isPenalty())
        return next_level ? skill.next_apply_level_ori_value() : skill.current_apply_level_ori_value();
    return next_level ? skill.next_level_ori_value() : skill.current_level_ori_value();
}

}  // namespace

ResearchEffect ResearchEffect::of(const SkillData& skill, bool next_level) {
    enum Research { victory_gold = 2, card_pieces = 8, guild_donations = 9, discount = 11 };
    const float value = researchValue(skill, next_level),
                rate = SkillExtensionClass::getValueRate(skill.skill_id, value);
    // The next level is shown as if it were in force; the current one counts only when it is
    // learned and its applied level isn't 0.
    const bool applies = next_level || (skill.LearnedSkill() && skill.apply_skill_level());
    switch (skill.skill_id) {
        case victory_gold: {
            // Without a league there is no reward to scale, and the amount becomes 0.
            const auto league = userData().league()->cur_ref_league();
            return {grouped(league ? rate * league->victory_reward_value : 0), ""};
        }
        case card_pieces: {
            const auto common = RefDataManager::GetRefData<RefActorRarity>(Rarity::normal);
            // The rate is added here, while gold and donations multiply by it: a rate of 2 on a
            // base of 5 gives 7.
            return {grouped(common ? rate + common->making_disassemble_count : 0), uiText("RESEARCH_UNIT_PIECES")};
        }
        case guild_donations: {
            const auto support = RefDataManager::GetRefData<RefGuildCardSupportLeague>(bestLeagueId());
            return {grouped(support ? rate * support->daily_max_response : 0), uiText("RESEARCH_UNIT_COUNTS")};
        }
        case discount:
            if (!applies) return {uiText("RESEARCH_INITIAL_LISTPRICE"), "", true};
            // Takes the raw value instead of the rate and drops its sign, so -0.1 and 0.1 both
            // read 10.
            return {grouped(std::abs(value) * 100), uiText("RESEARCH_UNIT_DISCOUNT")};
        case 1:
        case 5:
        case 6:
        case 7:
        case 10:
        case 12:
            if (!applies) return {uiText("RESEARCH_INITIAL_DEFAULTVALUE"), "", true};
            return {factorText(rate), uiText("RESEARCH_UNIT_TIMES")};
        default:
            return {"0", "{0}"};
    }
}

}  // namespace tarnhold
