// What matches against others add to the missions for icons.
#include <algorithm>

#include "core/constants/GameConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/lobby/RefHonor.h"
#include "server/game/matches/MatchLogs.h"
#include "server/game/player/Honors.h"

namespace tarnhold::server {
namespace {

using Cards = std::vector<MatchLog_UnlockCard>;

// Turns the record of a finished ranked or casual match into steps of icon missions. When a room
// closes, the hook from addIconMissions goes through the members and calls countMatch for those
// whom the server knows as players. countMatch compares the cards a member unlocked with those of
// the other teams, and passes the member's own cards on to countUnlocks. Progress is stored
// through advanceMission, which also caps it at the mission's target.
void countUnlocks(Dealing& dealing, const Cards& cards) {
    using enum IconMission;
    for (const MatchLog_UnlockCard& unlock : cards) {
        const auto& card = dealing.server.row<RefActor>(unlock.card->ref_id);
        // These tests are not exclusive: a legendary building advances both legends and towers.
        if (card.rarity == GameConst::RefActor::Rarity::legend) advanceMission(dealing, legends);
        if (card.type == Const::ActorType_Building) advanceMission(dealing, towers);
        if (card.type == Const::ActorType_Spell) advanceMission(dealing, spells);
        // A character counts for just one of three missions. Flying is asked first, so a flying
        // unit with a melee attack counts as a flyer and not as a fighter.
        if (card.type == Const::ActorType_Character)
            advanceMission(dealing, card.is_air_unit                                   ? flyers
                                    : card.attack_type == GameConst::AttackType::melee ? fighters
                                                                                       : archers);
    }
}

void countMatch(Dealing& dealing, const MatchRecord& match, int member_id) {
    using enum IconMission;
    const MatchRecord::Member& member = match.members.at(member_id);
    const Cards own = unlocksOf(member);
    // Gathers the cards of members on other teams. Teammates' cards are left out of both lists, so
    // with larger teams one player's cards are compared with those of several opponents.
    Cards others;
    for (const MatchRecord::Member& other : match.members)
        if (other.start.user_data->team_type != member.start.user_data->team_type)
            std::ranges::copy(unlocksOf(other), std::back_inserter(others));
    countUnlocks(dealing, own);

    // The card or map that a mission asks for comes from param1 of its reference row, so it can be
    // changed there without touching this code.
    const auto wanted = [&](IconMission mission) {
        return dealing.server.row<RefHonorPlayerIconMission>(static_cast<int>(mission)).param1;
    };
    const auto holds = [&](const Cards& cards, IconMission mission) {
        return std::ranges::any_of(cards, [&](const auto& unlock) { return unlock.card->ref_id == wanted(mission); });
    };
    // The sixth unlock is at index 5; the size is tested first, so shorter lists give false
    // instead of reading past the end.
    const auto has_sixth = [&](IconMission mission) {
        return own.size() >= 6 && own[5].card->ref_id == wanted(mission);
    };
    const auto drawn = static_cast<std::size_t>(std::ranges::count(own, 1, &MatchLog_UnlockCard::random));
    const bool won = resultOf(match, member_id) == PlayedMatch::won;
    const int match_time = dealing.server.setting<RefMatchConfig>(Const::MatchConfig_MatchTime);
    // Conditions become 1 or 0 steps, while camps and mines add as many as were counted. The drawn
    // > 0 keeps an empty list from passing as nothing but surprises. A match time of 180 at 10
    // frames a second ends at frame 1800, so sudden death counts from 1801 on. Reaching both tiers
    // gives 2 steps, one tier 1.
    const std::pair<IconMission, int> steps[]{
        {sixth_card, has_sixth(sixth_card)},
        {other_sixth_card, has_sixth(other_sixth_card)},
        {surprises, drawn > 0},
        {only_surprises, drawn > 0 && drawn == own.size()},
        {wins_on_map, won && match.map_id == wanted(wins_on_map)},
        {wins_with_card, won && holds(own, wins_with_card)},
        {wins_against_card, won && holds(others, wins_against_card)},
        {wins_against_second_card, won && holds(others, wins_against_second_card)},
        {wins_against_third_card, won && holds(others, wins_against_third_card)},
        {wins_with_surprise, won && drawn > 0},
        {wins_with_more_cards, won && own.size() > others.size()},
        {wins_with_fewer_cards, won && own.size() < others.size()},
        {wins_on_other_map, won && match.map_id == wanted(wins_on_other_map)},
        {wins_against_fourth_card, won && holds(others, wins_against_fourth_card)},
        {sudden_deaths, match.frame > match_time * frames_a_second},
        {fallen_keeps, won && match.results->get<int>("end_reason") == GameConst::MatchEndReason::TownHallDestroyed},
        {camps, member.summary.building_construct_count.get(Const::ActorID_Camp)},
        {fallen_mines, reported(member, "kill_mine")},
        {tiers, (reported(member, "tier2_upgrade_time") > 0) + (reported(member, "tier3_upgrade_time") > 0)}};
    // Entries with 0 are passed over, so missions whose condition failed are not looked up at all.
    for (const auto& [mission, count] : steps)
        if (count > 0) advanceMission(dealing, mission, count);
}

}  // namespace

void addIconMissions(GameServer& server) {
    // The hook holds the server by reference and is stored in that same server.
    server.on_room_closed.push_back([&server](const MatchRecord& match) {
        namespace Type = GameConst::MatchType;
        // Matches without results are skipped here, and countMatch relies on that when it reads
        // end_reason.
        if (!match.results || (match.match_type != Type::ranked && match.match_type != Type::casual)) return;
        // The index is also the member id that countMatch and resultOf expect. Members for whom
        // the server finds no player are passed over.
        for (int id = 0; id < std::ssize(match.members); ++id)
            if (Player* const player = server.player(match.members[id].client_id)) {
                Dealing dealing{server, *player};
                countMatch(dealing, match, id);
            }
    });
}

}  // namespace tarnhold::server
