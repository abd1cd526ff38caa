// What the members of a guild give each other: cards, gifts for purchases, and the pack for playing together.
#include <cmath>
#include <limits>

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefGuild.h"
#include "refdata/store/RefConfig.h"
#include "server/game/Rewards.h"
#include "server/game/player/Mail.h"
#include "server/game/player/Research.h"
#include "server/game/social/Residents.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

using namespace GameConst::Guild::MemberAuthority;
namespace PackStatus = GameConst::Guild::SupportPackMemberStatus;

using namespace GameConst::Skill::ID;

// beginDay stores here the end of the day that the member's row belongs to, and mailPackOfDay pays
// out only if it equals the end of the day being settled.
constexpr const char* end_of_day = "daily_support_pack_consume_reset_time_ramin_tick";  // of the member's own pack

// Of a table whose keys are thresholds.
template <class T>
const T& rowReached(const GameServer& server, int value) {
    // Gives the row with the greatest key that doesn't exceed the value. With keys 0, 10 and 20, a
    // value of 15 finds 20 as the first key above and steps back to 10; a value of exactly 10 also
    // gives 10. A value below the first key gets the first row, so the table must not be empty.
    const auto& rows = server.rows<T>();
    const auto above = rows.upper_bound(value);
    return *(above == rows.begin() ? above : std::prev(above))->second;
}

// ---- cards

SyncRow& supportOf(Player& player) {
    return player.rows.row("/user/guild/cardsupport");
}

// Reads the league row that beginDay wrote down, not the member's present league, so a promotion
// in the middle of a day leaves the limits as they were.
const RefGuildCardSupportLeague& limitsOf(GameCall& call) {
    return call.server.row<RefGuildCardSupportLeague>(supportOf(call.player).integer("response_card_limit_ref_id"));
}

// A factor, not a number of cards: a research value of 0.5 gives 1.5, and no research gives 1.
float amountRate(GameCall& call) {
    return 1 + researchValue(call, skill_id_card_support_possible_count);
}

// The key names a setting of RefGuildConfig. A castle exactly at the required level passes.
void needCastleLevel(GameCall& call, int key) {
    if (call.player.game().integer("castle_level") < call.server.setting<RefGuildConfig>(key)) throw Refusal(NOT_YET);
}

// 0 for a card that can't be asked for today.
int copiesToAskFor(GameCall& call, const RefActor& card) {
    const auto* days = call.server.find<RefGuildCardSupportRarity>(card.rarity);
    // The bound of 3 also keeps the index into the three amounts below within the array.
    if (!days || card.rarity > 3 || !card.isUnlockable()) return 0;
    // The order matters: the array is indexed by dayOfWeek, so Sunday has to stay at 0.
    const bool open[] = {days->sunday,   days->monday, days->tuesday, days->wednesday,
                         days->thursday, days->friday, days->saturday};
    if (!open[Util::DateTimeFromUnixTimestamp(call.now()).dayOfWeek()]) return 0;
    const RefGuildCardSupportLeague& limits = limitsOf(call);
    const int copies[] = {limits.normal_request, limits.rare_request, limits.unique_request};
    // Rounds to the nearest whole copy, halves upwards: a rate of 1.25 on a limit of 10 is 12.5
    // and gives 13. Rounding also keeps a product that falls a hair short of a whole number from
    // losing a copy.
    return static_cast<int>(std::lround(amountRate(call) * copies[card.rarity - 1]));
}

// In place of the member's last request.
void askForCards(GameCall& call) {
    // All checks come before the first change to the member's rows, so a refused request neither
    // starts the waiting time nor uses up a sequence number.
    Guild& guild = ownGuild(call, auth_card_support_request);
    const int user_id = call.player.user_id, card = call.request.integer("ref_id");
    SyncRow& support = supportOf(call.player);
    // A card can be asked for only if the member already has a row for it.
    if (!call.player.rows.find("/user/card", card)) throw Refusal(INVALID_PARAM);
    needCastleLevel(call, Const::Content_Card_Support_Request_Castle_Level);
    if (call.now() < support.number("next_request_tick")) throw Refusal(NOT_YET);
    const int copies = copiesToAskFor(call, call.server.row<RefActor>(card));
    if (copies < 1) throw Refusal(INVALID_CONDITION);

    const int wait = call.server.setting<RefGuildConfig>(Const::Content_Card_Support_Request_Cooltime);
    // The setting is in seconds. The check above uses "less than", so the next request is possible
    // from the very tick at which the wait ends.
    support.countDown("next_request_tick", call.now() + wait * Clock::second);
    support.set("request_card_ref_id", card);
    support.set("request_card_amount", copies);
    // The new number sets this request apart from the member's earlier ones. giveCard compares it
    // with the one the giver saw, and countDonation starts a new count when it changes.
    support.add("request_sequence", 1);
    // The key is the user id, so a member has at most one request in the guild, and the count of
    // received copies starts again at 0.
    guild.rows.add("/guild/cardsupport/request", user_id,
                   rowOf({{"slot_id", user_id},
                          {"user_id", user_id},
                          {"event_time", guild.eventTime(call.now())},
                          {"request_sequence", support.number("request_sequence")},
                          {"request_card_ref_id", card},
                          {"request_card_amount", copies},
                          {"response_card_amount", 0},
                          {"banner_id", ++guild.banners}}));
    tellChat(call, guild);
}

// One more copy must be within what the member may give to this request, and on this day.
void countDonation(GameCall& call, const SyncRow& request, const RefGuildCardSupportRarity& rarity) {
    const int asker = request.integer("user_id"), sequence = request.integer("request_sequence");
    // One row for each asker, valid for one of their requests. If the sequence differs, the asker
    // has made a new request since, and the count of copies given to them begins at 0 again.
    SyncRow* given = call.player.rows.find("/user/guild/cardsupport/response", asker);
    if (!given || given->integer("request_sequence") != sequence)
        given = &call.player.rows.add("/user/guild/cardsupport/response", asker,
                                      rowOf({{"slot_id", asker},
                                             {"request_user_id", asker},
                                             {"request_sequence", sequence},
                                             {"response_card_amount", 0}}));
    given->add("response_card_amount", 1);
    // The day's total grows by the points of the rarity, not by one for each card, so the daily
    // limit below is a limit of points. beginDay sets it back to 0.
    supportOf(call.player).add("response_card_amount", rarity.statistics_point);

    const RefGuildCardSupportLeague& limits = limitsOf(call);
    const float rate = amountRate(call);
    // Research raises the limit per request only for rarities 1 and 2. With a rate of 1.5 and a
    // limit of 4, a card of rarity 2 may be given 6 times, while a limit of 4 for rarity 3 stays
    // 4. The daily limit is raised for all rarities.
    const int at_once = toInt32((rarity.card_rarity <= 2 ? rate : 1) * limits.GetRarityResponse(rarity.card_rarity));
    // This copy is already in both counts, hence "greater than": with a limit of 6 the sixth copy
    // still passes and the seventh is refused.
    if (given->integer("response_card_amount") > at_once ||
        supportOf(call.player).integer("response_card_amount") > toInt32(rate * limits.daily_max_response))
        throw Refusal(REACH_TO_LIMIT);
}

// Moves one copy from the giver to the asker. The request is checked first, then the giver's
// limits; after that the giver pays the card and gets the reward, the asker gets the card, and the
// request and the guild's statistics are brought up to date.
void giveCard(GameCall& call) {
    Guild& guild = ownGuild(call, auth_card_support_response);
    const int asker_id = call.request.integer("target_user_id"), card = call.request.integer("ref_id");
    if (asker_id == call.player.user_id) throw Refusal(INVALID_PARAM);
    // This code makes the client fetch the requests anew.
    SyncRow* request = guild.rowOfUser("/guild/cardsupport/request", asker_id);
    // The giver must mean the request as it stands now: same sequence, same card, and not yet
    // filled. Otherwise a card could go to a request that has been replaced in the meantime.
    if (!request || request->integer("request_sequence") != call.request.integer("seq") ||
        request->integer("request_card_ref_id") != card ||
        request->integer("response_card_amount") >= request->integer("request_card_amount"))
        throw Refusal(INVALID_CONDITION);
    needCastleLevel(call, Const::Content_Card_Support_Response_Castle_Level);
    const auto& rarity = call.server.row<RefGuildCardSupportRarity>(call.server.row<RefActor>(card).rarity);
    // Must stay before the payment, so that a giver who has reached a limit is refused while the
    // card is still theirs.
    countDonation(call, *request, rarity);
    // The amount comes before the card's id here, while the lists passed to grant name the id
    // first and the amount last.
    pay(call, GameConst::RewardType::card, 1, card);
    // Any fraction is rounded up in the giver's favour: a research value of 0.25 on a reward of 5
    // is 6.25 and gives 7.
    const int reward =
        toInt32(std::ceil((1 + researchValue(call, skill_id_card_support_reward)) * rarity.reward_amount));
    grant(call, {rarity.reward_type, rarity.reward_ref_id, reward});

    // From here on a second dealing is needed, because the card and the notice belong to the asker
    // and not to the player who made the call.
    Dealing asker{call.server, *call.server.player(asker_id)};
    grant(asker, {GameConst::RewardType::card, card, 1});
    notifyOfGuild(asker, rowOf({{"type", "cardsupport_response"},
                                {"response_user_id", call.player.user_id},
                                {"card_ref_id", card},
                                {"response_user_name", call.player.game().text("name")}}));
    // The check above required fewer copies than asked for, so this can fill the request but not
    // overfill it.
    request->add("response_card_amount", 1);
    SyncRow &own = guild.rows.row("/guild/member/statistics", call.player.user_id),
            &all = guild.rows.row("/guild/statistics");
    // The same points go into two sums: beginWeek clears the one without "_acc", while the other
    // goes on growing over the weeks.
    for (const char* sum : {"cardsupport_point", "cardsupport_point_acc"}) own.add(sum, rarity.statistics_point);
    for (const char* sum : {"statistics_point", "statistics_point_acc"}) all.add(sum, rarity.statistics_point);
    tellChat(call, guild);
    tellGuildRows(call, guild, {"/guild/statistics", "/guild/member/statistics"});
}

// ---- gifts

void takeGift(GameCall& call) {
    Guild& guild = ownGuild(call);
    const int sequence = call.request.integer("seq");
    const SyncRow* bought = guild.rows.find("/guild/purchase/gift", sequence);
    if (!bought || bought->integer("user_id") == 0) throw Refusal(INVALID_PARAM);
    const auto& gift = call.server.row<RefGuildPurchaseGift>(bought->integer("gift_id"));
    const auto& taken = call.player.rows.table("/user/guild/purchase/gift");
    // Sequences are counted within a guild, so both guild and sequence are compared. Number 3
    // taken in a former guild doesn't block number 3 of the present one.
    for (const auto& [slot, row] : taken)
        if (row.integer("guild_id") == guild.id() && row.integer("guild_sequence") == sequence)
            throw Refusal(ALREADY_COMPLETED);
    // The lifetime is in minutes from the purchase, and the last moment itself still counts.
    if (call.now() > bought->number("purchase_time") + gift.expire_time * Clock::minute)
        throw Refusal(INVALID_CONDITION);
    grant(call, {gift.reward_type, gift.reward_ref_id, gift.reward_amount});
    // Uses the number of gifts taken so far as the next slot, which gives a free key as long as
    // rows are only appended.
    const auto slot = static_cast<int>(taken.size());
    call.player.rows.add("/user/guild/purchase/gift", slot,
                         rowOf({{"slot_id", slot}, {"guild_id", guild.id()}, {"guild_sequence", sequence}}));
}

// ---- the support pack

void takeSupportPack(GameCall& call) {
    // Renewing comes first, so that the first call of a new day isn't judged by the matches of the
    // day before.
    const SyncRow& pack = renewSupportPack(call.server, ownGuild(call));
    SyncRow& own = call.player.rows.row("/user/guild/support/pack");
    if (own.integer("status") == PackStatus::consumed) throw Refusal(ALREADY_COMPLETED);
    if (pack.integer("match_count") < pack.integer("match_count_goal")) throw call.notEarned();
    grant(call, {pack.integer("reward_type"), pack.integer("reward_ref_id"), pack.integer("reward_amount")});
    // The same mark is read by mailPackOfDay, which then sends nothing for this day.
    own.set("status", PackStatus::consumed);
}

// Each ranked match of a member adds one, whatever its result. Renewing first makes a match that
// ends after the change of day count for the new pack.
void countMatch(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember&) {
    Guild* guild = guildOf(dealing.server, dealing.player);
    if (guild && match.match_type == GameConst::MatchType::ranked)
        renewSupportPack(dealing.server, *guild).add("match_count", 1);
}

// To a member who was there on the day that ends then, and hasn't taken theirs.
void mailPackOfDay(GameServer& server, Guild& guild, Player& member, std::int64_t day_end, const std::string& text) {
    const SyncRow* pack = guild.rows.find("/guild/support/pack", 0);
    // Without a pack, with the goal unmet, or for a resident, there is nothing to send.
    if (!pack || pack->integer("match_count") < pack->integer("match_count_goal") || isResident(member)) return;
    SyncRow& own = member.rows.row("/user/guild/support/pack");
    if (own.number(end_of_day) != day_end || own.integer("status") == PackStatus::consumed) return;
    // Marked before mailing, so another settling of the same day finds the pack consumed and
    // doesn't send it twice.
    own.set("status", PackStatus::consumed);
    mailOwed(server, member,
             {{pack->integer("reward_type"), pack->integer("reward_ref_id"), pack->number("reward_amount")}},
             "Your guild's chest", text);
}

// The limits of a day are those of the league in which the member began it.
void beginDay(Dealing& dealing) {
    if (Guild* guild = guildOf(dealing.server, dealing.player)) {
        // Has to run before the member's row is reset below: it may still mail the old pack, and
        // for that it needs the old status and the old end of day.
        renewSupportPack(dealing.server, *guild);
        dealing.player.guild_message = std::numeric_limits<int>::max();  // its pack is told together with the member's
    }
    const int league = dealing.player.league();
    const std::int64_t tomorrow = dealing.server.clock.nextDay();
    SyncRow &support = supportOf(dealing.player), &pack = dealing.player.rows.row("/user/guild/support/pack");
    support.set("response_card_amount", 0);
    // Stores the id of the row reached by the league at this moment; limitsOf goes by it until the
    // next day begins.
    support.set("response_card_limit_ref_id", rowReached<RefGuildCardSupportLeague>(dealing.server, league).league_id);
    support.countDown("next_reset_tick", tomorrow);
    pack.set("league_ref_id", league);
    pack.set("status", PackStatus::none);
    pack.countDown(end_of_day, tomorrow);
}

// Members whom nobody plays have done their share when the day begins.
int matchesOfResidents(GameServer& server, Guild& guild, int goal) {
    // Credits the residents' share of the goal in advance. With a goal of 10 and 3 residents among
    // 5 members, 10 * 3 / 5 gives 6 matches. Multiplying first keeps the share from being cut to
    // 0, and the rest of the division is dropped: 1 of 3 gives 3. A guild of residents alone
    // starts with the goal met, and one without members starts at 0.
    const auto members = guild.members();
    const auto residents = std::ranges::count_if(
        members, [&](const SyncRow* member) { return isResident(*server.player(member->integer("user_id"))); });
    return members.empty() ? 0 : static_cast<int>(goal * residents / std::ssize(members));
}

void beginWeek(Guild& guild) {
    for (auto& [slot, member] : guild.rows.table("/guild/member/statistics")) member.set("cardsupport_point", 0);
    guild.rows.row("/guild/statistics").set("statistics_point", 0);
}

}  // namespace

// Makes sure that the guild's pack is today's, and may be called any number of times a day: only
// the first call settles the old day, the others return the row as it is. Code that reads or
// counts on the pack calls this first.
SyncRow& renewSupportPack(GameServer& server, Guild& guild) {
    // Sets today's number and keeps the old one, which is needed below to find out which day and
    // which week have ended.
    const int last_day = std::exchange(guild.day, server.clock.today());
    // Who joins in the course of a day doesn't take away what the others have nearly earned.
    if (last_day == guild.day) return guild.rows.row("/guild/support/pack");
    // The old pack must be mailed before the new one is added, since mailPackOfDay reads it from
    // the same slot 0. The end is worked out from the last day: for day 5 it is the start plus 6
    // days. If several days have passed without a call, that one day is settled and the others had
    // no pack.
    for (const SyncRow* member : guild.members())
        mailPackOfDay(server, guild, *server.player(member->integer("user_id")),
                      server.clock.start + (last_day + 1) * Clock::day,
                      "The day is over. These were still waiting for you.");
    // Weeks are blocks of seven days from day 0: going from day 6 to day 7 changes the quotient
    // from 0 to 1 and begins a week, going from 7 to 13 doesn't.
    if (last_day / 7 != guild.day / 7) beginWeek(guild);
    // Goal and reward follow the number of members at this moment and are copied into the row, so
    // they hold for the rest of the day.
    const auto& pack = rowReached<RefGuildSupportPack>(server, guild.self().integer("member_cur_count"));
    return guild.rows.add("/guild/support/pack", 0,
                          rowOf({{"match_count", matchesOfResidents(server, guild, pack.match_count_goal)},
                                 {"match_count_goal", pack.match_count_goal},
                                 {"reward_type", pack.reward_type},
                                 {"reward_ref_id", pack.reward_ref_id},
                                 {"reward_amount", pack.reward_amount},
                                 {"reward_bonus_ratio", double{pack.reward_bonus_ratio}}}));
}

// Settles the running day for one member ahead of time. Renewing first ensures that the pack is
// today's, and the end passed on is that of today, so it matches a row that beginDay wrote today.
void mailSupportPack(Dealing& dealing, Guild& guild, const std::string& text) {
    renewSupportPack(dealing.server, guild);
    mailPackOfDay(dealing.server, guild, dealing.player, dealing.server.clock.nextDay(), text);
}

void giveGuildGift(Dealing& dealing, const std::string& purchase_key, float price) {
    constexpr float lowest_prices[] = {9, 19, 49};  // by gift id, from 1
    // The number of thresholds reached is the gift's id: a price of 19 reaches 9 and 19 and gives
    // 2, a price of 8 gives 0. An id that has no row in the table gives no gift.
    const auto gift_id = static_cast<int>(std::ranges::count_if(lowest_prices, [&](float p) { return price >= p; }));
    Guild* guild = guildOf(dealing.server, dealing.player);
    if (!guild || !dealing.server.find<RefGuildPurchaseGift>(gift_id)) return;
    // Numbers begin at 1 and follow the size of the table, so rows must stay in it for the numbers
    // to remain unique. takeGift finds the gift by this number.
    const auto sequence = static_cast<int>(guild->rows.table("/guild/purchase/gift").size()) + 1;
    guild->rows.add("/guild/purchase/gift", sequence,
                    rowOf({{"slot_id", sequence},
                           {"sequence", sequence},
                           {"user_id", dealing.player.user_id},
                           {"purchase_time", guild->eventTime(dealing.now())},
                           {"purchase_key", purchase_key},
                           {"gift_id", gift_id}}));
}

void addGuildSupport(GameServer& server) {
    server.on_new_day.push_back(beginDay);
    server.on_match_end.push_back(countMatch);
    server.on("Guild_CardSupport_Request", askForCards);
    server.on("Guild_CardSupport_Response", giveCard);
    server.on("Guild_Get_Purchase_Gift", takeGift);
    server.on("Guild_Get_Support_Pack", takeSupportPack);
    server.on("Guild_Refresh_Support_Pack", [](GameCall& call) {
        Guild& guild = polledGuild(call);
        // Without this, a guild in which nobody has played yet today would be shown the pack of an
        // earlier day.
        renewSupportPack(call.server, guild);
        tellGuildRows(call, guild, {"/guild/support/pack"});
    });
}

}  // namespace tarnhold::server
