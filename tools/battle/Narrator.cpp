/*
 * Prints a running match to standard output as text: the decks at the start, a line for each side
 * at fixed intervals, and a result table at the end. It only reads from the room. The counts come
 * from the match log's summaries, which keep growing, so the narrator remembers what it has
 * already told and prints the difference. That memory moves on with each report, while the final
 * table uses the full counts.
 */
#include "battle/Narrator.h"

#include <cstdio>

#include "core/constants/Const.h"
#include "core/text/Format.h"
#include "core/time/FrameTime.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/battle/RefActor.h"
#include "refdata/text/StringManager.h"

namespace tarnhold::battle {
namespace {

// Indexed by member id and by winning team alike: 0 is blue, 1 is red.
constexpr const char* sides[] = {"blue", "red"};
constexpr int frames_between_reports = 100;

// At ten frames a second, frame 754 gives 75 seconds, so 1 minute and 15: "1:15".
std::string clock(int frame) {
    return formatText("{0}:{1:D2}", frame / FrameTime::per_second / 60, frame / FrameTime::per_second % 60);
}

// Ids without an actor row are dropped here, because nameOf follows the row's pointer when a card
// has no display name.
void add(OrderedMap<int, int>& sum, const OrderedMap<int, int>& counts) {
    for (const auto& [card, count] : counts)
        if (RefActor::GetActor(card, false)) sum[card] += count;
}

// Surrender is asked first, so giving up during sudden death is still told as giving up. The
// wording takes the winner's view and doesn't fit a draw.
std::string reasonOf(const LogicMatchRoom& room) {
    if (room.getMatchEndReason() == GameConst::MatchEndReason::Surrender) return "the other side gave up";
    return room.isSuddenDeathMode() ? "sudden death wore the other castle down" : "the other castle fell";
}

}  // namespace

std::string nameOf(int card) {
    const std::string name = StringManager::GetName(card);
    return name.empty() ? RefActor::GetActor(card, false)->name : name;
}

void Narrator::tellStart() const {
    for (int id = 0; id < 2; ++id) {
        std::string deck;
        for (const auto& card : _room.getBrain(id).getDeckList())
            if (RefActor::GetActor(card->ref_id, false)->unlock_league_ref_id > 0)
                deck += (deck.empty() ? "" : ", ") + nameOf(card->ref_id);
        std::printf("%-4s  %s\n", sides[id], deck.c_str());
    }
    std::printf("\n");
}

// Frames between two reports lose nothing: the next report covers all that was counted since the
// last one. The flush shows the line at once even when output goes to a pipe.
void Narrator::follow() {
    if (_room.getFrame() % frames_between_reports != 0) return;
    std::printf("%5s ", clock(_room.getFrame()).c_str());
    for (int id = 0; id < 2; ++id) tellSide(id);
    std::fflush(stdout);
}

// Printing also marks the news as told, so a second call in the same frame would leave it out.
void Narrator::tellSide(int id) {
    const LogicMatchBrain& brain = _room.getBrain(id);
    int units = 0;
    for (const auto& actor : _room.getField().getActors())
        units += actor->getTeamType() == id && !actor->isBuilding() && !actor->isDead();
    // A side whose castle is gone has no actor here and is shown with 0%.
    const auto castle = brain.getTownHallActor();
    // Blue follows the six characters of the clock column; red gets six spaces instead, so that
    // both lines align.
    std::printf("%s%-4s castle %3.0f%%  tier %d  mana %3d  units %2d", id == 0 ? "" : "      ", sides[id],
                castle ? 100 * castle->getHpRatio().toFloat() : 0, brain.getTier(), brain.getMana().toInt(), units);
    if (const std::string news = Narrator::news(played(id), _told_played[id]); !news.empty())
        std::printf("  plays %s", news.c_str());
    // What one side loses is what the other has killed. _told_killed is therefore indexed by the
    // losing side, not by the killer.
    if (const std::string news = Narrator::news(killed(1 - id), _told_killed[id]); !news.empty())
        std::printf("  loses %s", news.c_str());
    std::printf("\n");
}

// With 3 told and 5 counted now, the text says "2 " and the name; a single new one gets the name
// alone. The memory is replaced only after the loop has compared against it.
std::string Narrator::news(const Counts& now, Counts& told) {
    std::string text;
    for (const auto& [card, count] : now) {
        const int fresh = count - told.get(card);
        if (fresh <= 0) continue;
        text += (text.empty() ? "" : ", ") + (fresh > 1 ? std::to_string(fresh) + " " : "") + nameOf(card);
    }
    told = now;
    return text;
}

Narrator::Counts Narrator::played(int id) const {
    Counts counts;
    add(counts, _room.GetMatchLog_Summery(id)->unit_build_count);
    add(counts, _room.GetMatchLog_Summery(id)->building_construct_count);
    return counts;
}

Narrator::Counts Narrator::killed(int id) const {
    Counts counts;
    add(counts, _room.GetMatchLog_Summery(id)->unit_kill_count);
    add(counts, _room.GetMatchLog_Summery(id)->building_destroy_count);
    return counts;
}

// A negative winner means a draw and must not reach the sides array.
void Narrator::tellEnd() const {
    const int winner = _room.getWinnerTeamType();
    if (winner < 0)
        std::printf("\nA draw after %s.\n\n", clock(_room.getFrame()).c_str());
    else
        std::printf("\nThe %s side wins after %s: %s.\n\n", sides[winner], clock(_room.getFrame()).c_str(),
                    reasonOf(_room).c_str());
    std::printf("%-16s%10s%10s\n", "", sides[0], sides[1]);
    // The format expects doubles and printf converts no integers, which is why total sums in a
    // double and the tier is cast.
    const auto row = [&](const char* what, auto&& value) {
        std::printf("%-16s%10.0f%10.0f\n", what, value(0), value(1));
    };
    const auto total = [](const Counts& counts) {
        double sum = 0;
        for (const auto& [card, count] : counts) sum += count;
        return sum;
    };
    row("mana spent", [&](int id) { return _room.GetMatchLog_Summery(id)->mana_spent; });
    row("damage", [&](int id) { return _room.GetMatchLog_Summery(id)->total_damage; });
    row("cards played", [&](int id) { return total(played(id)); });
    row("enemies felled", [&](int id) { return total(killed(id)); });
    row("castle tier", [&](int id) { return double(_room.getBrain(id).getTier()); });
}

}  // namespace tarnhold::battle
