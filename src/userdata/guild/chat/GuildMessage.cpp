/*
 * Fills chat messages from rows and decides which of them this client has to leave out. Card
 * requests and gifts are built straight from their rows: Setup() runs once for a new message,
 * UpdateValue() again when its row is read later. Setup() finds the author in the member list and
 * the player's own part in the guild data. The message_delete() overrides judge by protocol date,
 * match log, version or room state.
 */
#include "userdata/guild/chat/GuildMessage.h"

#include <algorithm>

#include "core/constants/GameConst.h"
#include "core/text/Text.h"
#include "net/api/ProtocolDate.h"
#include "refdata/lobby/RefGuild.h"
#include "refdata/store/RefDataManager.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildDataManager.h"

namespace tarnhold {
namespace {

GuildDataManager& ownGuildData() {
    return *userData().guild_data_manager();
}

// Of who has left, only the id is known.
GuildMessageUserInfo infoOfMember(int user_id) {
    if (const auto member = ownGuildData().GetGuildMember(user_id)) return GuildMessageUserInfo(*member);
    GuildMessageUserInfo stranger;
    stranger.user_id = user_id;
    return stranger;
}

bool isOfNewerClient(const GuildMessage& message) {
    return message.protocol_date > ProtocolDate::GetLastDate();
}

// Having no log at all isn't hollow: a friendly match has none until it is over, and must stay
// visible.
bool isHollow(const Shared<UserMatchLog4>& log) {
    return log && (log->user_id == 0 || log->member_0.empty());
}

}  // namespace

GuildMessageUserInfo::GuildMessageUserInfo(const GuildMember& member)
    : user_id(member.user_id),
      user_name(member.name),
      user_icon(member.player_icon),
      user_grade(member.grade),
      user_league(member.league_ref_id),
      user_cp(member.point) {}

void GuildMessage::Update(int row_protocol_date, DateTime row_event_time, int slot_id) {
    protocol_date = row_protocol_date;
    event_time = row_event_time;
    ori_slot_id = slot_id;
}

// ---- cards

void GuildMessageSupprot::Setup(const GuildCardSupportRequest& request) {
    // Comes first because Response_Count() below needs request_sequence. On a new message it
    // leaves prev_response_card_amount at the old 0, which is then raised to the current amount so
    // that the gauge starts at rest.
    UpdateValue(request);
    Update(0, request.event_time, request.slot_id);
    ack_user = infoOfMember(request.user_id);
    chat_type = GameConst::Guild::ChatType::Support;
    banner_id = request.banner_id;
    new_message = true;
    prev_response_card_amount = response_card_amount;
    prev_my_response_card_amount = ownGuildData().Response_Count(request.user_id, request_sequence);
}

void GuildMessageSupprot::UpdateValue(const GuildCardSupportRequest& request) {
    // Must be taken before the new amount is stored: going from 4 to 6 leaves 4 here and 6 there.
    prev_response_card_amount = response_card_amount;
    request_sequence = request.request_sequence;
    request_card_ref_id = request.request_card_ref_id;
    request_card_amount = request.request_card_amount;
    response_card_amount = request.response_card_amount;
    show_message = false;
}

// ---- matches

bool GuildMessageGuildshipMatch::message_delete() const {
    return isOfNewerClient(*this) || isHollow(user_match_log);
}

bool GuildMessageReplay::message_delete() const {
    return isOfNewerClient(*this) || isHollow(user_match_log);
}

// Code version and reference data must be equal, not just recent enough, so a room from an older
// client is dropped as well.
bool GuildMessageWaitingRoom::message_delete() const {
    return status == 0 || client_code_version != GameConst::client_code_version ||
           refdata_revision != RefDataManager::getCSRevision() || isOfNewerClient(*this) ||
           match_type != GameConst::MatchType::team_3v3;
}

std::int64_t GuildMessageWaitingRoom::match_id() const {
    return parseLong(id).value_or(-1);
}

bool GuildMessageWaitingRoom::is_full_room() const {
    constexpr int team_size = 3;
    return std::ranges::count_if(list_match_member, [](const auto& member) { return member.id != 0; }) == team_size;
}

// ---- gifts

void GuildMessageGift::Setup(const Shared<GuildPurchaseGift>& gift) {
    if (!gift) return;
    Update(0, gift->purchase_time, gift->slot_id);
    ack_user = infoOfMember(gift->user_id);
    chat_type = GameConst::Guild::ChatType::GuildGift;
    new_message = true;
    purchase_key = gift->purchase_key;
    _ref_purchase_gift = RefDataManager::GetRefData<RefGuildPurchaseGift>(gift->gift_id);
    // In minutes: 120 gives 7200 seconds. With no reference row the gift ends at its purchase
    // time, and so shows as expired unless it has been taken.
    const int minutes = _ref_purchase_gift ? _ref_purchase_gift->expire_time : 0;
    expire_time = gift->purchase_time + TimeSpan::fromSeconds(60.0 * minutes);
    _expired = _get_gift = false;
    UpdateValue(gift);
}

void GuildMessageGift::UpdateValue(const Shared<GuildPurchaseGift>& gift) {
    show_message = false;
    gift_sequence = gift->sequence;
    // Both states are final; after either one the rows are not searched again.
    if (!_get_gift && !_expired) checkTakenOrExpired();
}

void GuildMessageGift::checkTakenOrExpired() {
    const GuildDataManager& data = ownGuildData();
    _get_gift = findRow(data.dic_user_guild_purchase_gift, [&](const UserGuildPurchaseGift& taken) {
                    return taken.guild_id == data.user_guild->guild_id && taken.guild_sequence == gift_sequence;
                }) != nullptr;
    // Taken wins over expired, so at most one of the two is set.
    _expired = !_get_gift && expire_time < DateTime::utcNow();
}

}  // namespace tarnhold
