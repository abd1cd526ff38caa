/*
 * Works out by how much one story mission advances, given a match record, a lobby event and the
 * player's league. storyProgress() changes nothing: it picks a rule by the mission's type, reads
 * cond1 to cond3 the way that rule needs them, and returns an amount, with 0 for no progress. The
 * same condition has different meanings from rule to rule. StoryConditions holds the tests that
 * several rules share, and UseEmotionInfo supplies the counts for the rules about emotions.
 */
#include <algorithm>
#include <numeric>

#include "core/constants/LobbyConst.h"
#include "core/constants/MatchConst.h"
#include "refdata/lobby/RefHonor.h"
#include "userdata/honor/InfoCollecterClient.h"

namespace tarnhold {
namespace {

// The conditions that story missions are made of.
struct StoryConditions {
    // Only a reference, so the record has to outlive this object.
    const HonorMatchRecord& match;

    // 0 accepts either result, 1 a win, and 2 whatever is not a win.
    bool result(int wanted) const { return wanted == 0 || wanted == (match.is_win ? 1 : 2); }
    bool against(int hero) const { return hero == 0 || match.hero_ref_id[match.opponent] == hero; }

    // All matches among friends count as one type.
    bool playedAs(int match_type) const {
        using namespace GameConst::MatchType;
        const int type = match.match_type;
        const bool friendly =
            type == private_normal || type == private_casual || type == guildship_normal || type == guildship_casual;
        // Unlike in result() and against(), 0 is no wildcard here; it is compared like any other
        // type.
        return match_type == (friendly ? friendship : type);
    }

    bool ended(int outcome, int manner) const {
        using namespace GameConst::MatchEndReason;
        // Outcome 2 asks for a win, 3 for a match not won, 1 for any end; other values never hold.
        // The manner narrows this: 1 demands a win by surrender, 2 a win without sudden death, 3 a
        // loss by a destroyed town hall. A manner that belongs to the other outcome is ignored, so
        // 2 with 3 is any win.
        if (outcome == 2)
            return match.is_win && !(manner == 1 && match.end_reason != Surrender) &&
                   !(manner == 2 && match.sudden_death_mode);
        if (outcome == 3) return !match.is_win && !(manner == 3 && match.end_reason != TownHallDestroyed);
        return outcome == 1;
    }

    static bool holds(const std::vector<BattleDeckSlotInfo>& deck, int card) {
        return std::ranges::count(deck, card, &BattleDeckSlotInfo::ref_id) > 0;
    }

    // Card or unit 0 stands for all.
    int deployed(int card) const {
        // With 2 deployments of card 31 and 3 of card 40, asking for 31 gives 2 and asking for 0
        // gives 5.
        int sum = 0;
        for (const BattleDeckSlotInfo& slot : match.list_player)
            if (card == 0 || slot.ref_id == card) sum += slot.deploy_count;
        return sum;
    }
    static int kills(const OrderedMap<int, int>& by_unit, int unit) {
        int sum = 0;
        for (const auto& [killed, count] : by_unit)
            if (unit == 0 || killed == unit) sum += count;
        return sum;
    }
};

// A true condition passes the amount on as it is, so a count of 0 still means no progress.
int amountIf(bool counts, int amount = 1) {
    return counts ? amount : 0;
}

}  // namespace

void UseEmotionInfo::AddCount(int index) {
    // of_units is 10 and lies beyond the last index, 8, so it has its own counter and a call
    // raises one counter at most. An index of 9 or below 0 is ignored.
    if (index == of_units) ++unit_use_count;
    if (index >= 0 && index < std::ssize(use_count)) ++use_count[index];
}

int UseEmotionInfo::GetCount(int index) const {
    // The sum starts from the count of the units, so the total includes them. What was added under
    // index 0 is part of the total but can't be asked for alone.
    if (index == any) return std::accumulate(use_count.begin(), use_count.end(), unit_use_count);
    if (index == of_units) return unit_use_count;
    return index > 0 && index < std::ssize(use_count) ? use_count[index] : 0;
}

int storyProgress(const RefHonorStoryMission& mission, const HonorMatchRecord& match, const StoryEvent& event,
                  int league_id) {
    using namespace GameConst::HeroStoryMissionType;
    // As cond1 this asks for a match without any emotion. The number is free for it, because
    // use_count ends at index 8.
    constexpr int no_emotion = 9;
    const StoryConditions was{match};
    const int cond1 = mission.cond1, cond2 = mission.cond2, cond3 = mission.cond3;
    const bool its_hero = match.hero_ref_id[match.player] == mission.hero_ref_id;
    const bool happened = event.story_type == mission.type;
    const HeroActionInfo &hero = match.hero_action_info[match.player], &foe = match.hero_action_info[match.opponent];
    const UseEmotionInfo& emotions = match.use_emotion_info[match.player];

    switch (mission.type) {
        case MissionType_Basic_Reward:
        case MissionType_OpenAll_Interview:
            // Gives 1 at each check, whatever has happened. This is the kind of mission for which
            // report() checks again only after the story has moved.
            return 1;
        case MissionType_Attain_League:
            // With -1 the league id must have fallen since the record began: from 5 to 4 counts,
            // staying at 5 doesn't. Any other value is the lowest id that counts.
            return amountIf(cond1 == -1 ? league_id < match.cur_league_id : league_id >= cond1);

        // in the lobby
        case MissionType_Watch_Replay:
        case MissionType_Open_WinnerCardPack:
            return amountIf(happened, event.param1);
        case MissionType_Buy_GoblinShop:
        case MissionType_Craft_Card:
            // Here param1 says which one and param2 how many, whereas in the two cases above
            // param1 is the amount.
            return amountIf(happened && (cond1 == 0 || cond1 == event.param1), event.param2);
        case MissionType_Play_LuckySpin:
        case MissionType_GetSeasonReward:
            return amountIf(happened);
        case MissionType_Confirm_MyHero:
        case MissionType_Confirm_MyHeroSkill:
            return amountIf(happened && cond1 == event.param1);

        // with the story's hero
        case MissionType_Play_Match:
            // cond2 and cond3 name two maps, and either will do. A cond2 of 0 lifts the limit,
            // whatever cond3 says.
            return amountIf(its_hero && was.playedAs(cond1) &&
                            (cond2 == 0 || cond2 == match.map_id || cond3 == match.map_id));
        case MissionType_Play_ChallengeMode:
            return amountIf(its_hero && match.match_type == GameConst::MatchType::challenge);
        case MissionType_Use_Emotion:
            // Yields 1 for the match however often the emotion was used. A cond1 of 0 is met by
            // any emotion.
            return amountIf(
                its_hero && was.result(cond2) && was.against(cond3) &&
                (cond1 == no_emotion ? emotions.GetCount(emotions.any) == 0 : emotions.GetCount(cond1) > 0));
        case MissionType_Regist:
            return amountIf(its_hero && was.holds(match.list_player, cond1));
        case MissionType_Deploy_Hero:
            // 1 adds the number of deployments; 2 gives 1 for a match in which the hero was never
            // deployed.
            return cond1 == 1 ? amountIf(its_hero, hero.deploy_cnt)
                              : amountIf(its_hero && cond1 == 2 && hero.deploy_cnt == 0);
        case MissionType_Return_Hero:
            return amountIf(its_hero, hero.return_cnt);
        case MissionType_Use_HeroSkill:
            return amountIf(its_hero, cond1 == 0 ? hero.use_skill_cnt : hero.used_skill_target.get(cond1));
        case MissionType_AttackCount_Hero:
            return amountIf(its_hero && was.against(cond1), hero.attack_hero_cnt);
        case MissionType_AttackCount:
            return amountIf(its_hero, hero.attack_cnt);
        case MissionType_Match_Win:
            return amountIf(its_hero && was.against(cond1) && was.ended(cond2, cond3));
        case MissionType_Opponent_UseEmotion:
            // Here each use counts, and a cond1 of 9 has no special meaning: GetCount() gives 0
            // for it.
            return amountIf(its_hero && was.against(cond2) && was.result(cond3),
                            match.use_emotion_info[match.opponent].GetCount(cond1));
        case MissionType_Opponent_RegistUnit:
            return amountIf(its_hero && was.against(cond2) && was.holds(match.list_opponent, cond1) &&
                            was.result(cond3));
        case MissionType_Build_Mine:
            return amountIf(its_hero, match.build_mine_count);
        case MissionType_Deploy_Unit:
            return amountIf(its_hero, was.deployed(cond1));

        // with any hero
        case MissionType_Opponent_DeployHero:
            return amountIf(was.against(cond1), foe.deploy_cnt);
        case MissionType_Opponent_ReturnHero:
            return amountIf(was.against(cond1), foe.return_cnt);
        case MissionType_Opponent_UseHeroSkill:
            return amountIf(was.against(cond1), foe.use_skill_cnt);
        case MissionType_Opponent_AttackCountHero:
            return amountIf(was.against(cond1), foe.attack_hero_cnt);
        case MissionType_BurningTime:
            return amountIf(match.sudden_death_mode && was.result(cond1));
        case MissionType_KillTargetUnit:
            // cond2 chooses whose kills count: 0 those of the hero, 1 those of the player's whole
            // side. Any other value gives nothing.
            return amountIf(cond2 == 0 || cond2 == 1,
                            was.kills(cond2 == 0 ? hero.killed_units : match.killed_units, cond1));
    }
    return 0;
}

}  // namespace tarnhold
