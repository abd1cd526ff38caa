// A guild's raid: league points open it, its members fight for points on its slots, and cleared slots pay.
#include <algorithm>
#include <set>

#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefGuildMatch.h"
#include "server/game/Rewards.h"
#include "server/game/matches/ModeSetup.h"
#include "server/game/player/Mail.h"
#include "server/game/social/Residents.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

using namespace GameConst::Guild;

// The first three lie in the guild's rows, own_path and decks_path in the player's.
constexpr const char *raid_path = "/guild/match/raid", *slots_path = "/guild/match/raid/slot",
                     *fighters_path = "/guild/match/raid/slot/member", *own_path = "/user/guild/match/raid",
                     *decks_path = "/user/guild/match/raid/deck/slot";
// saveDeck demands exactly this many cards and raidSetupOf reads as many columns back,
// card_ref_id_0 to card_ref_id_5.
constexpr std::size_t deck_size = 6;

// Settings are found by the hash of the full name, so "daily.play.count" is looked up as
// "guild.match.shared.raid.daily.play.count".
int config(const Dealing& dealing, const std::string& name) {
    return dealing.server.setting<RefGuildMatchConfig>(hash31("guild.match.shared.raid." + name));
}

// ---- the guild's side

// The bosses take turns, from slot to slot and from sequence to sequence.
void beginSequence(const GameServer& server, Guild& guild, int sequence) {
    guild.rows.row(raid_path).set("sequence", sequence);
    const auto& bosses = server.rows<RefGuildMatchRaidBoss>();
    for (const auto& [slot, map] : server.rows<RefGuildMatchRaidMap>()) {
        // The sum picks a position among the bosses, not an id. With 4 bosses, slot 3 takes
        // position 5 % 4 = 1 in sequence 2 and position 2 in sequence 3. The table of bosses must
        // not be empty.
        const int boss = std::next(bosses.begin(), (slot + sequence) % std::ssize(bosses))->first;
        // Starts the slot again at 0 points, so what it had in the sequence before is lost.
        // isCleared allows for that.
        guild.rows.add(slots_path, slot,
                       rowOf({{"slot_id", slot}, {"raid_slot_id", slot}, {"raid_point", 0}, {"boss_id", boss}}));
    }
}

bool isCleared(const GameServer& server, Guild& guild, int sequence, int slot) {
    // The guild moves on only when all slots are cleared, so an earlier sequence counts as cleared
    // without a look at its points, which have been overwritten. For the running one the slot's
    // points decide.
    return sequence < guild.rows.row(raid_path).integer("sequence") ||
           guild.rows.row(slots_path, slot).integer("raid_point") >=
               server.row<RefGuildMatchRaidSequence>(sequence).raid_point_goal;
}

void goOnOnceAllIsCleared(const GameServer& server, Guild& guild) {
    const SyncRow& raid = guild.rows.row(raid_path);
    const int sequence = raid.integer("sequence");
    const auto cleared = [&](const auto& map) { return isCleared(server, guild, sequence, map.first); };
    // The last sequence has no successor: its slots stay at their goal or above and go on counting
    // as cleared. One call moves on by one sequence at most.
    if (sequence < raid.integer("sequence_max") && std::ranges::all_of(server.rows<RefGuildMatchRaidMap>(), cleared))
        beginSequence(server, guild, sequence + 1);
}

// As it stands now. When its time is over it closes, and keeps its rewards until the next one opens.
SyncRow& raidOf(Dealing& dealing, Guild& guild) {
    // The first use makes a closed raid at sequence 1, so callers need not ask whether the guild
    // has one.
    if (!guild.rows.find(raid_path, 0)) {
        guild.rows.add(raid_path, 0,
                       rowOf({{"sequence_max", dealing.server.rows<RefGuildMatchRaidSequence>().rbegin()->first},
                              {"status", RaidStatus::close},
                              {"league_point", 0},
                              {"begin_time", 0}}));
        beginSequence(dealing.server, guild, 1);
    }
    SyncRow& raid = guild.rows.row(raid_path);
    const std::int64_t end =
        raid.number("begin_time") + config(dealing, "schedule.continuing.time.hours") * Clock::hour;
    // No timer closes a raid; it happens here, on the next look. Read the status through this
    // method, or an expired raid still seems open. A raid of 48 hours is closed from exactly 48
    // hours after its begin_time; a new one, with begin_time 0, stays closed.
    if (dealing.now() >= end) raid.set("status", RaidStatus::close);
    if (raid.integer("status") == RaidStatus::open)
        goOnOnceAllIsCleared(dealing.server, guild);  // its goals may have been lowered meanwhile
    return raid;
}

void addPoints(const GameServer& server, Guild& guild, int slot, int points) {
    // The slot belongs to the running sequence, so the caller must have checked that the points
    // do, too. If they clear the last open slot, the next line starts the following sequence, and
    // points above the goal are not carried over.
    guild.rows.row(slots_path, slot).add("raid_point", points);
    goOnOnceAllIsCleared(server, guild);
}

// The member's record on a slot of the running sequence; a new one takes the place of one that has ended.
SyncRow& fighterOf(Guild& guild, int user_id, int slot) {
    const int sequence = guild.rows.row(raid_path).integer("sequence");
    auto& fighters = guild.rows.table(fighters_path);
    // Without a freed record the new one goes behind the others: after 3 records it gets place 4.
    std::int64_t place = std::ssize(fighters) + 1;
    for (auto& [key, row] : fighters) {
        // charge frees records by setting user_id to 0. The search goes on after a free one,
        // because the member's own record may come later. If several are free, the last one is
        // used.
        if (row.integer("user_id") == 0) place = key;
        if (row.integer("user_id") == user_id && row.integer("sequence") == sequence &&
            row.integer("raid_slot_id") == slot)
            return row;
    }
    return guild.rows.add(fighters_path, place,
                          rowOf({{"slot_id", place},
                                 {"user_id", user_id},
                                 {"sequence", sequence},
                                 {"raid_slot_id", slot},
                                 {"raid_point", 0},
                                 {"raid_status", RaidStatusMember::none},
                                 {"raid_reward", RaidRewardMember::none}}));
}

void stopPlaying(Guild& guild, int user_id) {
    // Covers the member's records on all slots and sequences, so the caller need not know which
    // battle was on.
    for (auto& [key, fighter] : guild.rows.table(fighters_path))
        if (fighter.integer("user_id") == user_id) fighter.set("raid_status", RaidStatusMember::none);
}

// Clients ask whenever they enter the lobby, also without a guild.
void tellRaid(GameCall& call) {
    if (!guildOf(call.server, call.player)) return;
    Guild& guild = ownGuild(call);
    // raidOf may close the raid or move it on, so it has to run before the rows are told.
    const SyncRow& raid = raidOf(call, guild);
    for (const char* column : {"sequence", "sequence_max"})
        call.player.rows.row(own_path).set(column, raid.number(column));
    tellGuildRows(call, guild, {raid_path, slots_path, fighters_path});
}

// ---- a member's side

const RefGuildMatchRaidReward* rewardOf(Dealing& dealing, int sequence, int slot) {
    // The league is the one the player is in now, not the one at the time of the battle. Without a
    // matching row the result is null, which callers must check.
    for (const auto& [key, row] : dealing.server.rows<RefGuildMatchRaidReward>())
        if (row->sequence == sequence && row->raid_slot_id == slot && row->league_ref_id == dealing.player.league())
            return row.get();
    return nullptr;
}

void saveDeck(GameCall& call) {
    const int slot = call.server.row<RefGuildMatchRaidMap>(call.request.integer("deck_id")).raid_slot_id;
    const std::vector<int> cards = call.request.numbers("card_id");
    // The set drops duplicates: six cards with one of them twice leave 5 and are refused.
    if (cards.size() != deck_size || std::set(cards.begin(), cards.end()).size() != deck_size)
        throw Refusal(INVALID_PARAM);
    const JsonObject name = rowOf({{"slot_id", slot}, {"deck_id", slot}});
    call.player.rows.add("/user/guild/match/raid/deck", slot, name);
    SyncRow& deck = call.player.rows.add(decks_path, slot, name);
    for (int place = 0; const int card : cards) {
        if (!call.player.rows.find("/user/card", card) || call.server.isHero(card)) throw Refusal(INVALID_PARAM);
        // Places count from 0 in the order sent; raidSetupOf reads the same column names to deal
        // the deck.
        deck.set("card_ref_id_" + std::to_string(place++), card);
    }
}

int ticketsLeft(Dealing& dealing) {
    const SyncRow& own = dealing.player.rows.row(own_path);
    // Each purchase adds a full daily allowance. With 3 battles a day, 1 purchase and 4 battles
    // played, 3 * 2 - 4 = 2 are left.
    return config(dealing, "daily.play.count") * (own.integer("daily_play_reset_count") + 1) -
           own.integer("daily_play_count");
}

void buyTickets(GameCall& call) {
    SyncRow& own = call.player.rows.row(own_path);
    // New tickets are sold only when the old ones are used up and the raid is open.
    if (raidOf(call, ownGuild(call)).integer("status") != RaidStatus::open || ticketsLeft(call) > 0)
        throw Refusal(INVALID_CONDITION);
    const int purchase = own.integer("daily_play_reset_count") + 1;
    if (purchase > config(call, "daily.play.reset.count")) throw Refusal(REACH_TO_LIMIT);
    // The price grows with the number of the purchase: at 50 per count the first costs 50, the
    // second 100. The purchase is counted after the payment has gone through.
    pay(call, config(call, "daily.play.reset.payment.type"),
        purchase * config(call, "daily.play.reset.payment.amount.per.count"));
    own.set("daily_play_reset_count", purchase);
}

// Answers the slot.
int admitToRaid(Dealing& dealing, const MsgPackMessage& parameters) {
    Guild& guild = ownGuild(dealing);
    const SyncRow& raid = raidOf(dealing, guild);
    // The slot is looked up among the player's saved decks, so a deck has to be saved for it
    // first.
    const int slot = askedRow(dealing.player, decks_path, parameters.getLong("raid_slot_id")).integer("deck_id");
    if (raid.integer("status") != RaidStatus::open) throw Refusal(INVALID_CONDITION);
    // Other members may have cleared the slot in the meantime; a battle there would add nothing to
    // the guild's progress.
    if (isCleared(dealing.server, guild, raid.integer("sequence"), slot)) throw Refusal(ALREADY_COMPLETED);
    if (ticketsLeft(dealing) < 1) throw Refusal(REACH_TO_LIMIT);
    return slot;
}

void beginBattle(Dealing& dealing, const MsgPackMessage& parameters) {
    // Admission was checked when the match was requested, but the raid may have closed or the slot
    // been cleared since, so it is checked again before a ticket is taken.
    const int slot = admitToRaid(dealing, parameters);
    // The ticket is spent at the beginning, so leaving the battle does not save it. The hook on
    // closed rooms gives it back when the match has no results.
    dealing.player.rows.row(own_path).add("daily_play_count", 1);
    fighterOf(ownGuild(dealing), dealing.player.user_id, slot).set("raid_status", RaidStatusMember::playing);
}

// The record of the battle that the member began last; none when they have left that raid since.
SyncRow* lastFighterOf(Guild& guild, int user_id, std::int64_t slot) {
    // The guild may go on to another sequence while a battle runs, so the running one cannot be
    // used for the search. With records for this slot in sequences 1 and 2, the one of 2 is taken.
    // A new raid sets user_id to 0 in the old records, which then no longer match.
    SyncRow* last = nullptr;
    for (auto& [key, row] : guild.rows.table(fighters_path))
        if (row.integer("user_id") == user_id && row.number("raid_slot_id") == slot &&
            (!last || row.integer("sequence") > last->integer("sequence")))
            last = &row;
    return last;
}

void score(Dealing& dealing, Guild& guild, SyncRow& fighter, int damage) {
    const int sequence = fighter.integer("sequence"), slot = fighter.integer("raid_slot_id");
    // More than the whole goal would only let the sums run over.
    const int points = std::clamp(damage, 0, dealing.server.row<RefGuildMatchRaidSequence>(sequence).raid_point_goal);
    SyncRow& own = dealing.player.rows.row(own_path);
    // The personal best keeps the full damage, while the sums below get the limited points.
    own.set("highest_delta_point", std::max(own.integer("highest_delta_point"), damage));
    fighter.add("raid_point", points);
    // If the guild has moved on since the battle began, the points stay in the member's record and
    // do not count for the new sequence. The status is not asked: a battle that outlasts the raid
    // still scores while its sequence stands.
    if (sequence == raidOf(dealing, guild).integer("sequence")) addPoints(dealing.server, guild, slot, points);
}

// Only a battle that has cost a ticket names a slot.
void endBattle(Dealing& dealing, Guild& guild, const PlayedMatch& match) {
    SyncRow* fighter = lastFighterOf(guild, dealing.player.user_id, match.parameters.getLong("raid_slot_id"));
    if (!fighter) return;
    const int sequence = fighter->integer("sequence"), slot = fighter->integer("raid_slot_id");
    // Paid for the battle itself, whatever its points and whether or not the slot is cleared.
    if (const auto* reward = rewardOf(dealing, sequence, slot))
        grant(dealing, {reward->play_reward_type, reward->play_reward_ref_id, reward->play_reward_amount});
    fighter->set("raid_status", RaidStatusMember::none);
    score(dealing, guild, *fighter, match.point);
}

// The member had left the battle for good, which brought none.
void addLatePoints(Dealing& dealing, const PlayedMatch& match) {
    Guild* guild = guildOf(dealing.server, dealing.player);
    if (!guild || match.match_type != GameConst::MatchType::guild_raid) return;
    // Adds the points alone; the reward for playing and the change of status belong to endBattle.
    if (SyncRow* fighter = lastFighterOf(*guild, dealing.player.user_id, match.parameters.getLong("raid_slot_id")))
        score(dealing, *guild, *fighter, match.point);
}

// What the player has earned on cleared slots and not taken, with their records there.
std::vector<std::pair<SyncRow*, Reward>> owedRewards(Dealing& dealing, Guild& guild) {
    // The pointers lead into the guild's table of records, so use them before records are removed.
    std::vector<std::pair<SyncRow*, Reward>> owed;
    for (auto& [key, fighter] : guild.rows.table(fighters_path)) {
        if (fighter.integer("user_id") != dealing.player.user_id ||
            fighter.integer("raid_reward") == RaidRewardMember::paid)
            continue;
        const int sequence = fighter.integer("sequence"), slot = fighter.integer("raid_slot_id");
        const auto* reward = rewardOf(dealing, sequence, slot);
        // A record on the slot is enough: beginBattle makes it, and its points are not asked. A
        // clear_reward_type of 0 means that the row has no reward for clearing.
        if (reward && reward->clear_reward_type != 0 && isCleared(dealing.server, guild, sequence, slot))
            owed.push_back(
                {&fighter, {reward->clear_reward_type, reward->clear_reward_ref_id, reward->clear_reward_amount}});
    }
    return owed;
}

void takeClearRewards(GameCall& call) {
    const auto owed = owedRewards(call, ownGuild(call));
    // The same refusal covers slots not yet cleared and rewards already taken.
    if (owed.empty()) throw Refusal(NOT_YET);
    for (const auto& [fighter, reward] : owed) grant(call, reward);
    for (const auto& [fighter, reward] : owed) fighter->set("raid_reward", RaidRewardMember::paid);
    tellRaid(call);
}

// ---- the next raid

void mailLastRewards(GameServer& server, Guild& guild) {
    for (const SyncRow* member : guild.members()) {
        Player* player = server.player(member->integer("user_id"));
        // A member without a player behind them is passed over and does not stop the mails to the
        // others.
        if (!player) continue;
        Dealing dealing{server, *player};
        mailRaidRewards(dealing, guild, "Your guild's next raid has begun. These were still waiting for you.");
    }
}

void charge(Dealing& dealing, Guild& guild, int league_points) {
    SyncRow& raid = raidOf(dealing, guild);
    // Points earned while a raid is open are not saved up for the next, and a lost match takes
    // none away.
    if (raid.integer("status") == RaidStatus::open || league_points <= 0) return;
    raid.add("league_point", league_points);
    // With a goal of 100, going from 90 by 15 to 105 opens the raid. The count then starts at 0,
    // and the 5 above the goal are dropped.
    if (raid.integer("league_point") < config(dealing, "schedule.goal.cp")) return;
    // Must come before the records are freed and the sequence goes back to 1, since both decide
    // what is still owed.
    mailLastRewards(dealing.server, guild);
    raid.set("status", RaidStatus::open);
    raid.set("league_point", 0);
    // raidOf measures the end from here; with the old time it would close the raid again on the
    // next look.
    raid.set("begin_time", dealing.now());
    // Frees the records for fighterOf to use again, and cuts off battles still running from the
    // last raid, which then find no record to score on.
    for (auto& [slot, fighter] : guild.rows.table(fighters_path)) fighter.set("user_id", 0);
    beginSequence(dealing.server, guild, 1);
}

}  // namespace

void mailRaidRewards(Dealing& dealing, Guild& guild, const std::string& text) {
    if (isResident(dealing.player)) return;
    // Nothing is marked as paid here. Callers must drop the records afterwards, as leave and
    // charge do, or the same rewards would be owed again.
    std::vector<Reward> rewards;
    for (const auto& [fighter, reward] : owedRewards(dealing, guild)) rewards.push_back(reward);
    mailOwed(dealing.server, dealing.player, rewards, "Rewards of the last raid", text);
}

JsonObject raidSetupOf(Dealing& dealing, int slot) {
    Guild& guild = ownGuild(dealing);
    const auto card = [&](int ref_id) {
        const SyncRow* own = dealing.player.rows.find("/user/card", ref_id);
        // A card the player does not own is dealt at level 1.
        return rowOf({{"ref_id", ref_id}, {"level", own ? own->integer("level") : 1}});
    };
    const int hero = dealing.player.game().integer("hero");
    const bool owns_hero = dealing.player.rows.find("/user/card", hero) != nullptr;
    JsonObject setup = rowOf({{"client_id", dealing.player.user_id},
                              {"raid_slot_id", slot},
                              {"sequence", guild.rows.row(raid_path).integer("sequence")},
                              {"boss_id", guild.rows.row(slots_path, slot).integer("boss_id")},
                              {"hero", card(owns_hero ? hero : 0)}});  // a lent one leads the dealt deck
    const SyncRow& saved = dealing.player.rows.row(decks_path, slot);
    JsonArray deck;
    for (std::size_t place = 0; place < deck_size; ++place)
        deck.add(card(saved.integer("card_ref_id_" + std::to_string(place))));
    setup.put("deck", deck);
    return setup;
}

void addGuildRaid(GameServer& server) {
    // Both counters go back together, since ticketsLeft works out the remainder from the two.
    server.on_new_day.push_back([](Dealing& dealing) {
        SyncRow& own = dealing.player.rows.row(own_path);
        own.set("daily_play_count", 0);
        own.set("daily_play_reset_count", 0);
        own.countDown("daily_play_reset_time_remain_tick", dealing.server.clock.nextDay(), Clock::second);
    });
    // This hook only checks; the next one checks again and takes the ticket.
    server.on_match_request[GameConst::MatchType::guild_raid] = admitToRaid;
    server.on_match_begin[GameConst::MatchType::guild_raid] = beginBattle;
    server.on_match_end.push_back([](Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember& ack) {
        Guild* guild = guildOf(dealing.server, dealing.player);
        // Ranked matches fill the count that opens a raid; raid battles are settled on the slots.
        if (guild && match.match_type == GameConst::MatchType::ranked) charge(dealing, *guild, ack.point_delta());
        if (guild && match.match_type == GameConst::MatchType::guild_raid) endBattle(dealing, *guild, match);
    });
    server.on_late_report.push_back(addLatePoints);
    server.on_room_closed.push_back([&server](const MatchRecord& match) {
        Player* player = server.player(match.members.front().client_id);
        // A room that closes before its match has started took no ticket, so there is none to give
        // back.
        const bool was_fought = match.match_type == GameConst::MatchType::guild_raid && match.start;
        if (!player || !was_fought) return;
        // Also ends the playing status of a member whose battle never reached endBattle.
        if (Guild* guild = guildOf(server, *player)) stopPlaying(*guild, player->user_id);
        SyncRow& own = player->rows.row(own_path);
        const bool is_broken_off = !match.results;  // by the server: it costs nothing
        // The day may have changed during the battle and set the count to 0. Without this check it
        // would fall to -1 and give an extra ticket.
        if (is_broken_off && own.integer("daily_play_count") > 0) own.add("daily_play_count", -1);
    });

    // DailyReset resets nothing itself, as the hook for a new day has done so; both requests just
    // get the present state.
    server.on({"Guild_Match_Raid_Refresh", "Guild_Match_Raid_DailyReset"}, tellRaid);
    server.on("Guild_Match_Raid_Deck_Save", saveDeck);
    server.on("Guild_Match_Raid_DailyPay", buyTickets);
    server.on("Guild_Match_Raid_ClearReward", takeClearRewards);
}

}  // namespace tarnhold::server
