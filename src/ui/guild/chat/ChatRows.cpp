/*
 * Fills the rows of the guild's chat, each from one message of its kind. A row's Setup casts the
 * message, hands it to take and stops if that refuses it; only then does it write texts, icons and
 * buttons. Button handlers run later and work from the _message that the row holds, so they count
 * on a Setup that went through. Names and texts that players have typed pass through
 * engine::literal on their way into a label, which a new label needs too. Notices get their
 * wording from noticeText, which may look through the stored messages for a name.
 */
#include "ui/guild/chat/ChatRows.h"

#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/lobby/RefSkin.h"
#include "refdata/text/LocalText.h"
#include "ui/battle/panels/UIEmotion_Item.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/guild/chat/ChatTools.h"
#include "ui/guild/chat/UIGuildPage_Chat.h"
#include "ui/league/road/UILeagueIcon.h"
#include "ui/modes/rooms/UIGuildshipMatch_Confirm.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {

namespace {

constexpr int waiting_room_host = 1;

void showSenderLeague(Ref<UILeagueIcon> icon, int league_id) {
    // A league id without a row in the table, such as 0 for none, is shown as league 1.
    if (icon) icon->Setup(RefDataManager::ContainsRefData<RefLeague>(league_id) ? league_id : 1);
}

std::string chatHeroIcon(int hero_id, int skin_id) {
    const auto hero = RefDataManager::GetRefData<RefActor>(hero_id);
    const auto skin = skin_id != 0 ? RefDataManager::GetRefData<RefSkin>(skin_id) : nullptr;
    // An unknown hero gets the icon for a random one, even if a skin is given. Skin 0 or an
    // unknown skin falls back to the hero's own icon.
    return !hero ? random_hero_icon : skin ? skin->param3 : hero->icon;
}

// To whom the guild was handed over: the one whom its head has raised last before that. Where that message has gone,
// today's head is the best guess.
std::string successorOf(const GuildMessage& former_head) {
    const auto head = guilds::own().GetGuildMember_Representation();
    std::string name = head ? head->name : "";
    std::int64_t latest = 0;
    for (const std::int64_t tick : userData().getGuildMessageKeys()) {
        const auto raised = guilds::messageAs<GuildMessageBasicNotify>(userData().getGuildMessage(tick));
        // Passes over all but promotions by the same former head that came before the handover and
        // are not older than the best so far. With promotions at ticks 100, 300 and 500 and a
        // handover at 400, the one at 300 wins, in whatever order the keys come.
        if (!raised || raised->chat_type != guilds::ChatType::Promote || !raised->obj_user || tick < latest ||
            tick >= former_head.event_time.ticks || raised->ack_user.user_id != former_head.ack_user.user_id)
            continue;
        latest = tick;
        name = raised->obj_user->user_name;
    }
    // Already literal here, so noticeText puts it into its sentence as it is.
    return engine::literal(name);
}

std::string noticeText(const Shared<GuildMessage>& message) {
    using namespace guilds::ChatType;
    const auto notice = guilds::messageAs<GuildMessageBasicNotify>(message);
    // Messages that name no second person, or are of another class, let the actor stand for both.
    // That makes the two ids equal, which the case of Demote below looks at. Both references point
    // into the message and hold no longer than it does.
    const GuildMessageUserInfo &actor = message->ack_user,
                               &concerned = notice && notice->obj_user ? *notice->obj_user : actor;
    const std::string who = engine::literal(actor.user_name), whom = engine::literal(concerned.user_name),
                      grade = StringManager::GetGuildUserGrade(concerned.user_grade);
    switch (message->chat_type) {
        case Join:
            return uiText("GUILD_MESSAGE_JOIN", who);
        case Promote:
            return uiText("GUILD_MESSAGE_PROMOTE", who, whom, grade);
        case Quit:
            return uiText("GUILD_MESSAGE_WITHDRAW", who);
        case Demote:
            // A head who hands the guild over appears as somebody who demotes themselves to
            // vice_representation. The message does not name the new head, so successorOf has to
            // find them.
            if (actor.user_id == concerned.user_id && actor.user_grade == guilds::Grade::vice_representation)
                return uiText("GUILD_MESSAGE_DELEGATE_2", who, successorOf(*message));
            return uiText("GUILD_MESSAGE_DEMOTE", who, whom, grade);
        case JoinRequest_Refuse:
            // In a join request ack_user is the one who asked, so the other name has to come from
            // ack_user_name.
            return uiText("GUILD_MESSAGE_REFUSE",
                          engine::literal(guilds::messageAs<GuildMessageJoinRequest>(message)->ack_user_name), who);
        case Leave_Guild:
            return uiText("GUILD_MESSAGE_BANISH", who, whom);
    }
    // Other kinds of message have no wording here and give an empty notice.
    return {};
}

}  // namespace

// ---- talk

void UISocial_ChatItem_Conversation::Setup(const Shared<GuildMessage>& message) {
    if (!take(message)) return;
    txt_name->text = engine::literal(message->ack_user.user_name);
    txt_chat->text = engine::literal(message->msg);
    showSender(icon_honor);
    showSenderLeague(icon_league, message->ack_user.user_league);
    Setup();
    greet("new");
}

void UISocial_ChatItem_Emoticon::Setup(const Shared<GuildMessage>& message) {
    const auto sent = guilds::messageAs<GuildMessageEmoticon>(message);
    const auto emoticon_info = sent ? EmoticonManager_Client::instance()->GetEmoticonInfo(sent->emoticon_id) : nullptr;
    // A message of another class or an emoticon that the game does not know goes on as null, so
    // that the row is refused instead of being shown half filled.
    if (!take(emoticon_info ? message : nullptr)) return;
    emoticon_item->Setup(emoticon_info, false);
    // The item may have switched itself off during its Setup; the row then goes with it, as it
    // would have nothing to show.
    if (!emoticon_item->node()->active()) return node()->setActive(false);

    txt_name->text = engine::literal(message->ack_user.user_name);
    showSender(icon_honor);
    showSenderLeague(icon_league, message->ack_user.user_league);
    // The mark is cleared in the shared message, not in the row. The emoticon thus plays once,
    // even if the message is later set up again in this or another row.
    if (std::exchange(message->new_message, false)) emoticon_item->PlayEmoticon();
    UpdateCreationTime();
}

void UISocial_ChatItem_Notice::Setup(const Shared<GuildMessage>& message) {
    // Whoever joins as head has founded the guild, and that gets no notice.
    const bool is_founding = message && message->chat_type == guilds::ChatType::Join &&
                             message->ack_user.user_grade == guilds::Grade::representation;
    if (!take(is_founding ? nullptr : message)) return;
    txt_notice->text = noticeText(message);
    // Depends on the numeric order of the chat types: those below Quit take colour 0, Quit and
    // those above it colour 1. A new type gets its colour by where its value falls.
    img_new_effect->color = UIData::getChatNotice(message->chat_type < guilds::ChatType::Quit ? 0 : 1);
    setShown(img_new_effect, greet("idle"));
}

// ---- a request to join

void UISocial_ChatItem_JoinRequest::Setup(const Shared<GuildMessage>& message) {
    const auto request = guilds::messageAs<GuildMessageJoinRequest>(message);
    if (!take(request)) return;
    // A successful answer leaves the buttons off, so a row that is set up again has to turn them
    // on.
    EnableBtn(true);
    _slot_id = request->slot_id;
    txt_request_user_name->text = uiText("GUILD_ALARM_REQUEST", engine::literal(request->ack_user.user_name));
    showSender(icon_honor);
    guilds::showLeague(icon_league, request->ack_user.user_league);
    UpdateCreationTime();
    greet("idle");
}

void UISocial_ChatItem_JoinRequest::EnableBtn(bool enable) {
    for (const Ref<Button>& button : arr_btn) button->interactable = enable;
}

// Sends the answer to a request, where 0 refuses and any other number accepts. The buttons go off
// before the call, so that a second press cannot send it twice, and come back only if the call is
// refused.
void UISocial_ChatItem_JoinRequest::OnBtnConfirm(int accept) {
    const auto answered = [](const MsgPackMessage& answer) {
        // The server took the call, but the request had been settled before. The player is told
        // so, and the chat is refreshed as after a normal answer.
        if (const Value settled = answer.get("is_not_match"); settled.is<bool>() && *settled.getIf<bool>())
            warn("GUILD_MESSAGE_ALREADY");
        guilds::poller().RefreshChatUpdateTime(1);
        // Goes through the page and not through this row, which is why the lambda captures
        // nothing.
        owner()->update_chat_state = UIGuildPage_Chat::update_send_chat;
    };
    EnableBtn(false);
    HttpClient::Guild_Join_Ack(
        _message->ack_user.user_id, _slot_id, accept != 0,
        inBackground(this, {.refused = tellFailureAnd([this] { EnableBtn(true); }), .then = answered}));
}

// ---- an invitation to a match

void UISocial_ChatItem_GuildshipMatch::Setup(const Shared<GuildMessage>& message) {
    namespace Status = GameConst::Guild::GuildshipStatus;
    const auto match = guilds::messageAs<GuildMessageGuildshipMatch>(message);
    if (!take(match)) return;
    const GuildMessageUserInfo& host = match->ack_user;
    // The host may have left the guild since the invitation; the points then read "-", while the
    // rest comes from the message itself.
    const auto member = guilds::own().GetGuildMember(host.user_id);
    showSender(icon_honor);
    guilds::showLeague(icon_league, host.user_league);
    cp_value->text = member ? grouped(member->point) : "-";
    setSprite(icon_hero, chatHeroIcon(match->user_hero, match->user_hero_skin));
    ui_hero_edge->Setup(match->user_hero_edge);
    ui_hero_edge->OnEdgeAnimation();

    const auto map = RefDataManager::GetRefData<RefMatchMap>(match->map_id);
    setShown(icon_map, map != nullptr);
    if (map) setSprite(icon_map, map->icon);
    txt_map_name->text = StringManager::GetMatchMapName(match->map_id);

    // Two choices are crossed for the title: cooperative or not, and the player's own invitation
    // or another's. Only the titles for others take the host's name.
    const bool is_coop = match->match_type == GameConst::MatchType::guild_coop_pve,
               is_mine = guilds::isMe(host.user_id);
    txt_tag_title->text = uiText(is_coop ? "GUILD_MATCH_COOP_APPLY" : "GUILD_TOGETHER_PVP_BTN");
    txt_title->text =
        is_mine ? uiText(is_coop ? "GUILD_MATCH_COOP_POPUP_MY" : "GUILD_MATCH_POPUP_MY")
                : uiText(is_coop ? "GUILD_MATCH_COOP_POPUP" : "GUILD_MATCH_POPUP", engine::literal(host.user_name));
    txt_message->text = match->msg.empty() ? uiText("FRIENDSHIP_MATCH_REQUEST_DEFAULT") : engine::literal(match->msg);
    txt_btn_title->text = uiText(match->status == Status::start ? "GUILD_MATCH_DOING" : "GUILD_MATCH_JOIN");
    // Can be joined only while the match is still in the state create, and never by its own host.
    // The label above tells just start apart, so in any further state the button reads as an offer
    // to join but is grey.
    SetGrayScale(is_mine || match->status != Status::create);
    UpdateCreationTime();
    greet("idle");
}

void UISocial_ChatItem_GuildshipMatch::SetGrayScale(bool grayscale) {
    setUsable(btn_confirm, !grayscale);
}

void UISocial_ChatItem_GuildshipMatch::OnBtnConfirm() {
    // The row keeps the message under its base class, so the cast from Setup is repeated here.
    const auto match = guilds::messageAs<GuildMessageGuildshipMatch>(_message);
    if (match->match_type == GameConst::MatchType::guild_coop_pve)
        guilds::openCoop(match.get());
    else
        UIGuildshipMatch_Confirm::instance()->Show(match);
}

// ---- a waiting room

void UISocial_ChatItem_WaitingRoom::Setup(const Shared<GuildMessage>& message) {
    const auto room = guilds::messageAs<GuildMessageWaitingRoom>(message);
    if (take(room)) UpdateConnectedBanner(room);
}

// Takes the room itself, so it also works without a Setup before it. The room must not be null, as
// SetupTitle gets it dereferenced; the same holds for UpdateDisConnectedBanner.
void UISocial_ChatItem_WaitingRoom::UpdateConnectedBanner(const Shared<GuildMessageWaitingRoom>& room) {
    take(room);
    SetupTitle(*room);
    UpdateBtnState(true);
    PlayAnimation();
}

void UISocial_ChatItem_WaitingRoom::UpdateDisConnectedBanner(const Shared<GuildMessageWaitingRoom>& room) {
    take(room);
    SetupTitle(*room);
    // Bounded by the shorter of the two lists: with five members and four seats the fifth is left
    // out, and with fewer members the remaining seats are not touched.
    for (std::size_t seat = 0; seat < std::min(room->list_match_member.size(), arr_ui_match_members.size()); ++seat)
        arr_ui_match_members[seat]->Setup(room->list_match_member[seat]);
    engine::rebuild(rt_title_root);
    PlayAnimation();
}

void UISocial_ChatItem_WaitingRoom::SetupTitle(const GuildMessageWaitingRoom& room) {
    const auto host =
        std::ranges::find(room.list_match_member, waiting_room_host, &GuildMessage_WaitingRoomMemberInfo::role);
    const bool has_host = host != room.list_match_member.end();
    // The host is looked up by role, as the sender of the message need not be the host. If nobody
    // has that role, name and icon both come from the sender.
    txt_title->text = uiText("TEAM_MOD_PARTY_TITLE", engine::literal(has_host ? host->name : room.ack_user.user_name));
    RefHonorPlayerIcon::getIcon(has_host ? host->player_icon_ref_id : room.ack_user.user_icon, into(img_icon_profile));
}

Ref<UISocial_ChatItem_WaitingRoom_User> UISocial_ChatItem_WaitingRoom::GetMemberSlot(int member_id) const {
    for (const auto& seat : arr_ui_match_members)
        if (seat->member_id == member_id) return seat;
    return {};
}

void UISocial_ChatItem_WaitingRoom::UpdateBtnState(bool gray_scale) {
    setUsable(btn_join, !gray_scale);
}

void UISocial_ChatItem_WaitingRoom_User::Setup(const GuildMessage_WaitingRoomMemberInfo& member_info) {
    node()->setActive(true);
    // An id of 0 means an empty seat: its node stays active and only the content is hidden.
    setShown(tr_root, member_info.id != 0);
    if (member_info.id == 0) return;
    member_id = member_info.id;
    is_my = guilds::isMe(member_id);
    txt_user_name->text = engine::literal(member_info.name);
    setSprite(icon_hero, chatHeroIcon(member_info.hero_ref_id, member_info.hero_skin_id));
    RefHonorPlayerIcon::getIcon(member_info.player_icon_ref_id, into(icon_honor));
    setShown(tr_host, member_info.role == waiting_room_host);
    hero_edge->Setup(member_info.hero_edge_id);
    hero_edge->OnEdgeAnimation();
}

void UISocial_ChatItem_WaitingRoom_User::LeaveWaitingRoom() {
    // Without the old id GetMemberSlot no longer finds this seat for the member who has left.
    member_id = 0;
    setShown(tr_root, false);
}

// ---- the older line

void UISocialChat_Item::Setup(const UserGameData& user_data, const std::string& speech) {
    txt_name->text = formatText("{0} {1}", levelText(1), engine::literal(user_data.name));
    txt_inside_speech->text = engine::literal(speech);
    // The text goes into the inner label first, and the visible one follows from showMeasured once
    // the size is known.
    start(this, showMeasured());
}

Routine UISocialChat_Item::showMeasured() {
    // The inner label has its size only after the frame's layout. Read at once, it would still be
    // that of the text before.
    co_await EndOfFrame{};
    txt_view_speech->node()->setSize(txt_inside_speech->node()->size() + Float2{0.1f, 0.1f});
    txt_view_speech->text = txt_inside_speech->text;
}

void UISocialChat_Item::OnBtnReplay() {
    warn("ALARM_MAIN_NOT_YET");
}

void UISocialChat_Item::OnBtnInfo() {
    warn("ALARM_MAIN_NOT_YET");
}

}  // namespace tarnhold
