// Packs and rune boxes that victories bring: they wait in slots, and unlock one at a time.
#include "core/constants/GameConst.h"
#include "refdata/battle/RefRune.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/store/RefConfig.h"
#include "server/game/Rewards.h"
#include "server/game/player/Honors.h"
#include "server/game/player/Loot.h"
#include "server/game/player/Research.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Status = GameConst::CardPackSlot::SlotStatus;
namespace Type = GameConst::RewardType;

// Rows of this list are found by slot_sequence, which starts at 0; the slot_id inside them is one
// higher.
constexpr const char* slots = "/user/cardpack/slot";  // by their place on the screen
constexpr float share_of_rune_boxes = 0.2f;           // from the first regular league on

// The box 0 empties it.
void fill(Player& player, int place, int type, int box) {
    // The whole row is written, so a slot that is filled or emptied starts over as waiting, with
    // no end time. The league is stored now because openSlot draws the contents for the league of
    // the victory, even if the player has moved on by then.
    player.rows.add(slots, place,
                    rowOf({{"slot_id", place + 1},
                           {"slot_sequence", place},
                           {"slot_status", Status::wait},
                           {"reward_type", type},
                           {"cardpack_ref_id", box},
                           {"league_ref_id", player.league()},
                           {"end_time_remain_tick", 0}}));
}

// The number of slots is settled here: rewardVictory looks for a free one among them and adds
// none.
void makeSlots(Dealing& dealing) {
    const int count = dealing.server.setting<RefCommonConfig>(GameConst::ConfigKey::new_match_reward_slot_max_count);
    for (int place = 0; place < count; ++place) fill(dealing.player, place, Type::none, 0);
}

void winBox(Dealing& dealing, int place, int match_type) {
    // The tutorial brings one fixed pack, without a draw.
    if (match_type == GameConst::MatchType::tutorial)
        return fill(dealing.player, place, Type::unpack_card_pack, tutorial_pack);
    GameServer& server = dealing.server;
    const int league = dealing.player.league();
    // The league is tested first, so below the first regular league no random number is used and a
    // pack follows.
    if (league >= server.setting<RefCommonConfig>(GameConst::ConfigKey::regular_league_begin_id) &&
        server.luck.BoolRandom(share_of_rune_boxes)) {
        // Two draws: first a rarity for this league, then a box among those of that rarity.
        const int rarity = drawRuneRarity(server, league);
        const auto& box = drawRow<RefRunePackSlot>(server, [&](const auto& row) { return row.rarity == rarity; });
        return fill(dealing.player, place, Type::rune_box, box.runepack_ref_id);
    }
    // Here drawRow gets the weight of the row, where for rune boxes it gets a plain yes or no.
    const auto& pack = drawRow<RefCardPackSlot>(server, [](const auto& row) { return row.weight; });
    fill(dealing.player, place, Type::unpack_card_pack, pack.cardpack_ref_id);
}

// Into the first free slot, which the screen after the match is told.
void rewardVictory(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember& ack) {
    namespace Match = GameConst::MatchType;
    if (match.result != PlayedMatch::won || (match.match_type != Match::ranked && match.match_type != Match::tutorial))
        return;
    // When no slot is free the loop runs out: the victory brings no box, and the answer names no
    // slot.
    for (const auto& [place, slot] : dealing.player.rows.table(slots)) {
        if (slot.integer("cardpack_ref_id") != 0) continue;
        ack.match_result.set("card_pack_slot", slot.integer("slot_sequence"));
        // Returning at once keeps it to one box for a victory, and ends the loop over a table that
        // has just been written to.
        return winBox(dealing, slot.integer("slot_sequence"), match.match_type);
    }
}

// An unknown place and an empty slot are refused alike, so callers can count on a box being there.
SyncRow& askedSlot(GameCall& call) {
    SyncRow* slot = call.player.rows.find(slots, call.request.number("slot_sequence"));
    if (!slot || slot->integer("cardpack_ref_id") == 0) throw Refusal(INVALID_PARAM);
    return *slot;
}

// Packs and rune boxes have tables of their own, with the same columns.
void withTerms(GameCall& call, const SyncRow& slot, const auto& use) {
    const int box = slot.integer("cardpack_ref_id");
    // The two rows have different types, so use has to be a generic lambda that reads columns both
    // have.
    slot.integer("reward_type") == Type::rune_box ? use(call.server.row<RefRunePackSlot>(box))
                                                  : use(call.server.row<RefCardPackSlot>(box));
}

void beginUnlock(GameCall& call) {
    SyncRow& slot = askedSlot(call);
    if (slot.integer("slot_status") != Status::wait) throw Refusal(ALREADY_COMPLETED);
    // The column holds the moment when the wait ends, not what is left of it. Empty and waiting
    // slots have 0, and a finished one lies in the past, so neither blocks the next.
    for (const auto& [place, other] : call.player.rows.table(slots))
        if (other.number("end_time_remain_tick") > call.now()) throw Refusal(REACH_TO_LIMIT);
    slot.set("slot_status", Status::progress);
    withTerms(call, slot, [&](const auto& terms) {
        slot.countDown("end_time_remain_tick", call.now() + terms.wait_time_sec * Clock::second);
    });
}

// Every interval that has begun is paid for.
void payForRest(GameCall& call, const SyncRow& slot) {
    withTerms(call, slot, [&](const auto& terms) {
        // A slot that was never begun owes its full waiting time.
        const std::int64_t left = slot.integer("slot_status") == Status::wait
                                      ? terms.wait_time_sec * Clock::second
                                      : slot.number("end_time_remain_tick") - call.now();
        if (left <= 0) return;
        if (!call.request.flag("use_payment")) throw Refusal(NOT_YET);
        const std::int64_t interval = terms.cost_interval() * Clock::minute;
        // Adding interval - 1 rounds up: with an interval of 10 minutes, 25 minutes left cost 3
        // times the price, 20 minutes twice, and a single tick once.
        pay(call, terms.payment_type(), (left + interval - 1) / interval * terms.payment_cost(),
            terms.payment_ref_id());
    });
}

void openSlot(GameCall& call) {
    const SyncRow& slot = askedSlot(call);
    // Payment comes first, so a refusal is thrown before the box is opened or its slot emptied.
    payForRest(call, slot);
    const int box = slot.integer("cardpack_ref_id"), league = slot.integer("league_ref_id");
    if (slot.integer("reward_type") == Type::rune_box)
        openRuneBox(call, box, league);
    else
        openPack(call, box, league, 1 + researchValue(call, GameConst::Skill::ID::skill_id_match_card_pack));
    advanceMission(call, IconMission::opened_packs);
    // Emptying comes last, because slot refers to the very row that is overwritten here.
    fill(call.player, slot.integer("slot_sequence"), Type::none, 0);
}

}  // namespace

void addPackSlots(GameServer& server) {
    server.on_new_player.push_back(makeSlots);
    server.on_match_end.push_back(rewardVictory);
    server.on("CardPackSlot_Begin", beginUnlock);
    server.on("CardPackSlot_End", openSlot);
}

}  // namespace tarnhold::server
