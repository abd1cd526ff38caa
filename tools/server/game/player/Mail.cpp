/*
 * Keeps the player's mailbox: sends mails, hands out their rewards on request, and mails the daily
 * items of packages. A mail with several rewards is stored as several rows that share a group_id,
 * and claiming or deleting one of them acts on the group. Rows are not erased here; they move from
 * Received to Claimed, Expired or Deleted. The handlers registered in addMail work on these rows,
 * and a new day continues the packages noted under "/pieces".
 */
#include "server/game/player/Mail.h"

#include <map>

#include "core/codec/MsgPackUtil.h"
#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "refdata/shop/RefVIP.h"
#include "refdata/text/RefString.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace State = GameConst::MailState;
namespace RewardType = GameConst::RewardType;

constexpr const char* mailbox = "/user/mail";
constexpr int piece_mail = 17;

// Titles and bodies are stored as text: the message is packed as MsgPack, then written in base64.
std::string cellOf(const MsgPackMessage& message) {
    std::string bytes;
    MsgPackWriter writer(bytes);
    MsgPackUtil::PackObject(writer, message);
    return Util::toBase64(bytes);
}

// The time is compared as well as the state, because a mail past its time stays Received until a
// query marks it Expired.
bool waits(const SyncRow& mail, std::int64_t now) {
    return mail.integer("state") == State::Received && now < mail.number("expired_time");
}

bool isIcon(const SyncRow& mail) {
    return mail.integer("reward_type") == RewardType::honor_player_icon;
}

SyncRow& askedMail(GameCall& call) {
    return askedRow(call.player, mailbox, call.request.number("slot_id"));
}

// Group 0 means a mail that stands alone; without this check all single mails would count as one
// group. The pointers lead to the rows in the table, so changes through them are kept.
std::vector<SyncRow*> partsOf(Player& player, SyncRow& mail) {
    if (mail.integer("group_id") == 0) return {&mail};
    std::vector<SyncRow*> parts;
    for (auto& [slot, part] : player.rows.table(mailbox))
        if (part.integer("group_id") == mail.integer("group_id")) parts.push_back(&part);
    return parts;
}

void claimPart(Dealing& dealing, SyncRow& part) {
    part.set("state", State::Claimed);
    grant(dealing, {part.integer("reward_type"), part.integer("reward_id"), part.number("reward_amount")});
}

// A player icon is claimed by itself: it stays, as a mail of its own.
void claimBesideIcons(Dealing& dealing, SyncRow& mail) {
    // Taking an icon out of its group leaves its state alone, so it can still be claimed later.
    // Asking for an icon within a group claims the other parts and only detaches the icon; it
    // takes a second claim to get it.
    for (SyncRow* part : partsOf(dealing.player, mail))
        isIcon(*part) ? part->set("group_id", 0) : claimPart(dealing, *part);
}

void claim(GameCall& call) {
    SyncRow& mail = askedMail(call);
    if (mail.integer("state") == State::Claimed) throw Refusal(ALREADY_COMPLETED);
    // Expired and deleted mails are refused here, as are those without a reward.
    if (!waits(mail, call.now()) || mail.integer("reward_type") == RewardType::none) throw Refusal(INVALID_CONDITION);
    mail.integer("group_id") == 0 ? claimPart(call, mail) : claimBesideIcons(call, mail);
}

void claimAll(GameCall& call) {
    // The first part that qualifies claims its whole group. The loop then meets the other parts as
    // Claimed, and waits() keeps them from being granted twice.
    for (auto& [slot, mail] : call.player.rows.table(mailbox))
        if (waits(mail, call.now()) && mail.integer("reward_type") != RewardType::none && !isIcon(mail))
            claimBesideIcons(call, mail);
}

// The client also deletes what it has claimed. No reward is thrown away.
void remove(GameCall& call) {
    for (SyncRow* part : partsOf(call.player, askedMail(call))) {
        // A reward that has expired doesn't stand in the way, only one that can still be claimed.
        if (waits(*part, call.now()) && part->integer("reward_type") != RewardType::none)
            throw Refusal(INVALID_CONDITION);
        part->set("state", State::Deleted);
    }
}

// All that wait are told anew: the client forgets them when it claims all.
void query(GameCall& call) {
    for (auto& [slot, mail] : call.player.rows.table(mailbox))
        if (mail.integer("state") == State::Received)
            mail.set("state", waits(mail, call.now()) ? State::Received : State::Expired);
}

void mailNextDay(Dealing& dealing, SyncRow& piece) {
    // A used-up piece keeps its row with 0 days and is passed over here on each new day.
    if (piece.number("days") <= 0) return;
    piece.add("days", -1);
    const auto& terms = dealing.server.row<RefVIPPackagePiece>(piece.integer("id"));
    const auto* title =
        dealing.server.find<RefString>(RefString::MakeKey(terms.mail_string_type_title, terms.mail_string_id_title));
    sendMail(dealing.server, dealing.player,
             {piece_mail, {{RewardType::vip_package_piece_mail, terms.id, 1}}, title ? title->en : ""});
}

// What the tables say, they also say in other languages.
MsgPackMessage inAllLanguages(const GameServer& server, MsgPackMessage texts) {
    const std::string english = texts.get("text").get<std::string>("");
    // The English text is the key: a row must match it exactly, and a text that no row has is sent
    // without "text_ru".
    for (const auto& [key, row] : server.rows<RefString>())
        if (row->en == english && !row->ru.empty()) texts.put("text_ru", row->ru);
    return texts;
}

}  // namespace

void sendMail(GameServer& server, Player& to, const Mail& mail) {
    // A mail without rewards still needs a row to be seen, so it gets one part with a default
    // Reward.
    const std::vector<Reward> parts = mail.rewards.empty() ? std::vector<Reward>(1) : mail.rewards;
    MsgPackMessage title;
    title.put("text", mail.title);
    const std::string titles = cellOf(inAllLanguages(server, title)), body = cellOf(inAllLanguages(server, mail.body));
    // Slots go on from the number of rows, which relies on deleted mails keeping theirs. With 4
    // rows, three rewards take slots 5, 6 and 7, all with group_id 5. As slots start at 1, a group
    // never gets the 0 of a single mail.
    const std::size_t first = to.rows.table(mailbox).size() + 1;
    for (std::size_t part = 0; part < parts.size(); ++part)
        to.rows.add(mailbox, static_cast<std::int64_t>(first + part),
                    rowOf({{"user_id", to.user_id},
                           {"slot_id", first + part},
                           {"group_id", parts.size() > 1 ? first : 0},
                           {"type", mail.type},
                           {"state", State::Received},
                           {"idx_cur", part + 1},
                           {"idx_total", parts.size()},
                           {"reward_type", parts[part].type},
                           {"reward_id", parts[part].ref_id},
                           {"reward_amount", parts[part].amount},
                           {"received_time", server.clock.now()},
                           {"expired_time", server.clock.now() + 30 * Clock::day},
                           {"header", cellOf({})},
                           {"title", titles},
                           {"body", body},
                           {"sender", ""}}));
}

void mailOwed(GameServer& server, Player& to, const std::vector<Reward>& rewards, const std::string& title,
              const std::string& text) {
    if (rewards.empty()) return;
    std::map<std::pair<int, int>, std::int64_t> amounts;  // by type and id
    // Gold of 100 and of 50 becomes one part of 150, since type and id are the same.
    for (const Reward& reward : rewards) amounts[{reward.type, reward.ref_id}] += reward.amount;
    Mail mail{Const::MailType_Manager_Compensation, {}, title};
    for (const auto& [kind, amount] : amounts) mail.rewards.push_back({kind.first, kind.second, amount});
    mail.body.put("text", text);
    sendMail(server, to, mail);
}

void mailPieceDaily(Dealing& dealing, int piece) {
    SyncRows& notes = dealing.player.notes;
    const int days = dealing.server.row<RefVIPPackagePiece>(piece).expand_days;
    // The first mail goes out at once and uses up a day: with expand_days 3, one comes today and
    // two on later new days.
    mailNextDay(dealing,
                notes.add("/pieces", std::ssize(notes.table("/pieces")), rowOf({{"id", piece}, {"days", days}})));
}

void addMail(GameServer& server) {
    server.on_new_day.push_back([](Dealing& dealing) {
        for (auto& [key, piece] : dealing.player.notes.table("/pieces")) mailNextDay(dealing, piece);
    });
    server.on("Mail_Query", query);
    server.on("Mail_Claim", claim);
    server.on("Mail_Claim_All", claimAll);
    server.on("Mail_Delete", remove);
    // Taken notice of; nobody works in support here.
    server.on("Mail_HelpRequest", [](GameCall&) {});
}

}  // namespace tarnhold::server
