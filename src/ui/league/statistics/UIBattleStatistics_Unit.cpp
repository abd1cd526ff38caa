/*
 * Shows which cards each side built and how often. The section for two sides first turns counts or
 * unlocked cards into lists of Built, one for each side; show then writes both into the slots and
 * passes the counts of what was shown to the head. SetupDeck starts from the unlocked cards, the
 * two Setup methods from the counts. The team section deals the members to blocks instead, and
 * each block reads the recorded summary of its member.
 */
#include "ui/league/statistics/UIBattleStatistics_Unit.h"

#include "match/sim/log/MatchLog.h"
#include "net/wire/BattleRecords.h"
#include "refdata/text/LocalText.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/logs/BattleLogMember.h"
#include "ui/league/statistics/UIBattleStatistics.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {
namespace {

// Units and buildings are counted in separate maps; the kind of card decides which one is read.
int timesBuilt(const BattleCardItem& card, const SummeryMap& units, const SummeryMap& buildings) {
    return (card.is_building() ? buildings : units).get(card.ref_id);
}

// A relic is never built, and counts as one.
std::string builtText(const BattleCardItem& card, int count) {
    // ref_data is asked for only once the card is known; an unknown card shows its count.
    return formatText("x{0}", card.isKnown() && card.ref_data()->type == Const::ActorType_Artifact ? 1 : count);
}

}  // namespace

void UIBattleStatistics_Unit::SetupDeck(const std::string& title, const SummeryMap& myUnitsInfo,
                                        const SummeryMap& myBuildingsInfo, const Unlocks& myCard,
                                        const SummeryMap& opponentUnitsInfo, const SummeryMap& opponentBuildingsInfo,
                                        const Unlocks& opponentCard) {
    const int type = UIBattleStatistics::instance()->set_match_type();
    const bool has_levels = type == GameConst::MatchType::ranked || type == GameConst::MatchType::training;
    const auto sideOf = [&](const SummeryMap& units, const SummeryMap& buildings, const Unlocks& unlocks) {
        std::vector<Built> side;
        // Cards stay in the list whatever their count. Mana is not set here, so both mana figures
        // are 0 after a deck.
        for (const auto& unlock : unlocks) {
            const int count = timesBuilt(*unlock.card, units, buildings);
            side.push_back({unlock.card, has_levels ? unlock.card->str_growth_level() : "",
                            builtText(*unlock.card, count), count});
        }
        return side;
    };
    show(title, sideOf(myUnitsInfo, myBuildingsInfo, myCard),
         sideOf(opponentUnitsInfo, opponentBuildingsInfo, opponentCard));
}

void UIBattleStatistics_Unit::Setup(const std::string& title, const SummeryMap& myUnitsInfo,
                                    const SummeryMap& opponentUnitsInfo, const FilterFunction& filter) {
    const auto sideOf = [&](const SummeryMap& counts) {
        std::vector<Built> side;
        for (const auto& [id, count] : counts) {
            const auto actor = league::row<RefActor>(id);
            if (!actor) break;
            if (filter && !filter(*actor)) continue;
            // Mana is count times unlock cost: 3 at a cost of 50 give 150. A town hall adds none,
            // but still counts towards the total.
            side.push_back({makeShared<BattleCardItem>(id, 1, 0), " ", formatText("x{0}", count), count,
                            id == Const::ActorID_TownHall ? 0 : count * actor->unlock_cost});
        }
        return side;
    };
    show(title, sideOf(myUnitsInfo), sideOf(opponentUnitsInfo));
}

void UIBattleStatistics_Unit::Setup(const std::string& title, const SummeryMap& myUnitsInfo, const Unlocks& myCard,
                                    const SummeryMap& opponentUnitsInfo, const Unlocks& opponentCard,
                                    const FilterFunction& filter) {
    const auto sideOf = [&](const SummeryMap& counts, const Unlocks& unlocks) {
        std::vector<Built> side;
        // Goes by the counts and looks up the card for each, so that level and cost are those of
        // the player's own card; an id without an unlocked card is left out.
        for (const auto& [id, count] : counts)
            if (const auto card = FindTargetCard(unlocks, id); card && (!filter || filter(*card->ref_data())))
                side.push_back({card, levelText(card->level), formatText("x{0}", count), count,
                                count * toInt32(card->unlock_cost())});
        return side;
    };
    show(title, sideOf(myUnitsInfo, myCard), sideOf(opponentUnitsInfo, opponentCard));
}

Shared<BattleCardItem> UIBattleStatistics_Unit::FindTargetCard(const Unlocks& cardDic, int refID) {
    // Answers the first match, or null when there is none.
    for (const auto& unlock : cardDic)
        if (unlock.card->ref_id == refID) return unlock.card;
    return {};
}

void UIBattleStatistics_Unit::show(const std::string& title, const std::vector<Built>& mine,
                                   const std::vector<Built>& theirs) {
    // The two calls may run in either order, which does no harm, as each writes its own slots and
    // its own mana.
    showTotals(title, showSide(myUnits, mine, myManaUse), showSide(opponentUnits, theirs, opponentManaUse), "0");
}

int UIBattleStatistics_Unit::showSide(const std::vector<Ref<Image>>& slots, const std::vector<Built>& side, int& mana) {
    // Hidden first, so that slots beyond the end of this list do not keep showing entries of the
    // last one.
    showAll(slots, false);
    int total = mana = 0;
    // Entries beyond the slots are missing from the mana as well as the count: with 10 entries and
    // 8 slots, both are of the first 8.
    for (std::size_t at = 0; at < std::min(slots.size(), side.size()); ++at) {
        const Built& built = side[at];
        setShown(slots[at], true);
        if (built.card->ref_id == Const::ActorID_TownHall)
            setSprite(slots[at], "icon_card_castle_i");
        else
            built.card->GetIconSprite(into(slots[at]));
        slots[at]->node()->find("level")->get<Text>()->text = built.level;
        slots[at]->node()->find("Text")->get<Text>()->text = built.count_text;
        total += built.count;
        mana += built.mana;
    }
    return total;
}

void UIBattleStatistics_Unit_UserItem3v3::Setup(const BattleLogMember& member,
                                                const Shared<MatchLog_Player>& match_log) {
    Setup(member);
    // A member missing from the recording gets a default summary, so that SetupDeck has something
    // to read.
    SetupDeck(match_log ? *match_log->summery : MatchLog_Summery());
}

void UIBattleStatistics_Unit_UserItem3v3::SetupDeck(const MatchLog_Summery& summery) {
    for (int at = 0; at < max_unlock_count; ++at) {
        // Two unlocked cards fill places 0 and 1 and hide 2 and 3; cards past the fourth are not
        // shown.
        const auto card = at < std::ssize(summery.unit_unlock) ? summery.unit_unlock[at].card : nullptr;
        setShown(img_units[at], card != nullptr);
        setShown(txt_counts[at], card != nullptr);
        if (!card) continue;
        card->GetIconSprite(into(img_units[at]));
        txt_counts[at]->text =
            builtText(*card, timesBuilt(*card, summery.unit_build_count, summery.building_construct_count));
    }
}

void UIBattleStatistics_Unit_3v3::UpdateConstructUnit(const UserMatchLog4& match_log, int player_team_type) {
    txt_title->text = uiText("STATISTICS_CARDS");
    dealMembers(match_log, player_team_type, player_team, opponent_team,
                [&](const auto& block, const BattleLogMember& member) {
                    block->Setup(member, match_log.getMatchLog()->GetTeamMemberByUserID(member.user_id()));
                });
    node()->setActive(true);
}

}  // namespace tarnhold
