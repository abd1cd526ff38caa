/*
 * Fills a mail row for a recorded match: outcome, times, match type, score change and the main
 * player of each team. Setup does all of this at once, but the root may stay hidden; onFrame then
 * calls CheckVisible from time to time until the row comes near the view. The points of a player
 * and the score of the row both come from resultOfMember. The events of the two players are merged
 * into lines ordered by frame, for others to read through GetEventList.
 */
#include "ui/league/logs/UIMail_BattleLog_Item.h"

#include "match/sim/log/MatchLog.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "net/wire/MatchEndSecondAckMember.h"
#include "net/wire/PlayEvent.h"
#include "net/wire/TcpMapPacket.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/text/LocalText.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/collection/cards/UICardItemBase.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/statistics/UIBattleStatistics.h"
#include "userdata/cards/CardItem.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {
namespace {

// What the end of the match has brought the member; none in a log without results.
Shared<MatchEndSecondAckMember> resultOfMember(const MatchLog& log, const Shared<MatchLog_Player>& member) {
    if (!log.second_result) return {};
    const auto results = log.second_result->getRecords<MatchEndSecondAckMember>("array_member");
    // Results are matched by position: the third entry of log.members owns the third record. A
    // place beyond the records gives null.
    const auto place = std::ranges::find(log.members, member) - log.members.begin();
    return place < std::ssize(results) ? results[place] : nullptr;
}

}  // namespace

void UIMail_BattleLog_Player::Setup(const Shared<MatchLog_Player>& player, const MatchLog& log, bool enableProfile) {
    // The row is filled up to this number: four unlocked units leave two empty cells. It is no
    // upper limit, as the loop over the units does not stop at it.
    constexpr int slots = 6;
    _matchlog_player = player;
    const auto& user = player->user_data;
    // The first card of the deck is the hero, so the deck must not be empty.
    player->deck_list.at(0)->GetIconSprite(into(img_hero));
    txt_heroLevel->text = levelText(player->deck_list.at(0)->level);
    const auto row = league::row<RefLeague>(user->league_id);
    setShown(img_league, row != nullptr);
    if (row) row->GetIconSpriteSmall(into(img_league));
    txt_name->text =
        formatText("<color=#F9CC7BFF>{0}</color> {1}", levelText(user->castle_level), league::literal(user->name));
    txt_battle_townhall_level->text = levelText(user->castle_level);
    const auto result = resultOfMember(log, player);
    // Negative points show as 0, and so does a log without results.
    txt_point->text = grouped(result ? std::max(result->point(), 0) : 0);
    txt_clan_name->text = uiText("BATTLE_LOG_GUILD");
    btn_profile->interactable = enableProfile;

    // Rows may be filled again, so the cards of the last match go first.
    card_list.clear();
    for (const auto& unlock : player->summery->unit_unlock)
        card_list.add(card_source, card_root)->Setup(makeShared<CardItem>(unlock.card->ref_id, unlock.card->level));
    while (card_list.size() < slots) card_list.add(card_source, card_root)->SetupEmpty(empty_slot);
}

void UIMail_BattleLog_Player::OnBtnProfile() {
    UIProfile::openMember(_matchlog_player->client_id);
}

void UIMail_BattleLog_Item::Setup(const Shared<UserMatchLog4>& match_log, bool enableProfile, bool show_now) {
    _user_match_log = match_log;
    setShown(root, show_now);
    // A hidden row is first checked half a second later: set up at 10.0, it waits until the clock
    // has passed 10.5. A shown row needs no check.
    _next_check_visible_time = show_now ? 0 : engine::now() + 0.5;

    const MatchLog& log = *match_log->getMatchLog();
    // Index into the pairs of colors and boards, where 0 is victory. Any result other than 1
    // counts as defeat.
    const int outcome = match_log->result == 1 ? 0 : 1;
    txt_battle_result->text = uiText(outcome == 0 ? "BATTLE_RESULT_VICTORY" : "BATTLE_RESULT_DEFEAT");
    txt_battle_result->color = clr_battle_result[outcome];
    resurltBoard->sprite = resultBoardSprite[outcome];
    txt_battle_time->text = StringManager::MakeTimeString_MinuteSecond(toInt32(log.elapsed_seconds()));
    txt_time->text =
        uiText("TIME_STRING_AGO", StringManager::MakeTimeSpanString(DateTime::utcNow() - match_log->event_time));
    showMatchType(log.match_type);

    // A negative team, for a user without one in this log, becomes team 0, so the row still has an
    // own side.
    const int team = std::max(log.getTeamTypeByUserID(match_log->user_id), 0);
    const auto own = log.getTeamMainMember(team), other = log.getOpponentTeamMainMember(team);
    players[0]->Setup(own, log, enableProfile);
    players[1]->Setup(other, log, enableProfile);
    const auto result = resultOfMember(log, own);
    showScore(result ? result->point_delta() : 0);
    collectLines(*own, *other);
}

void UIMail_BattleLog_Item::OnBtnBattleInfo() {
    UIBattleStatistics::open(_user_match_log);
}

void UIMail_BattleLog_Item::OnBtnShare() {
    warn("ALARM_MAIN_NOT_YET");
}

void UIMail_BattleLog_Item::OnBtnReplay() {
    hideIfShown<UINewMatchOver>();
    if (_user_match_log->getMatchLog()->ref_data_revision !=
        RefMatchConfig::GetValueInt(Const::MatchConfig_ReplayRevision))
        warn("MAIL_TAB_RECORD_REPLAY_TOO_OLD");
}

void UIMail_BattleLog_Item::OnBtnMyProfile() {
    UIProfile::open(league::ownId());
}

void UIMail_BattleLog_Item::onFrame() {
    if (_next_check_visible_time != 0 && engine::now() > _next_check_visible_time) CheckVisible();
}

void UIMail_BattleLog_Item::showMatchType(int type) {
    using namespace GameConst::MatchType;
    setShown(txt_battle_Type_with_score, type == ranked);
    setShown(txt_battle_Type_non_score, type != ranked);
    txt_battle_Type_with_score->text = uiText("MATCH_TYPE_RANKED");
    txt_battle_Type_non_score->text = uiText(type == casual     ? "MATCH_TYPE_CASUAL"
                                             : type == tutorial ? "MATCH_TYPE_TUTORIAL"
                                                                : "MATCH_TYPE_TRAINING");
}

void UIMail_BattleLog_Item::showScore(int change) {
    // A negative number brings its own sign, so only a gain needs one added: 12 gives "+12", -8
    // gives "-8".
    txt_result_score->text = change == 0 ? " - " : formatText(change > 0 ? "+{0}" : "{0}", change);
    txt_result_score->color = change == 0 ? Color{} : change > 0 ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
}

void UIMail_BattleLog_Item::collectLines(const MatchLog_Player& own, const MatchLog_Player& other) {
    _lines.clear();
    for (const auto& event : own.event_list) _lines.push_back({event->frame, {event, nullptr}});
    for (const auto& event : other.event_list) {
        // Own frames 30, 30, 45 and opponent frames 30, 60 give four lines: 30 with both, 30 and
        // 45 with the own event, 60 with the opponent's.
        const auto line = std::ranges::find(_lines, event->frame, &LogLine::frame);
        (line != _lines.end() ? *line : _lines.emplace_back(LogLine{event->frame})).play_event[1] = event;
    }
    // Needed because unmatched opponent events were added at the end. Being stable, it keeps
    // several own events of one frame in their order.
    std::ranges::stable_sort(_lines, {}, &LogLine::frame);
}

void UIMail_BattleLog_Item::CheckVisible() {
    const Ref<Node> content = node()->parent();
    // Compares the top-down position with the lower edge of the view. For a view 800 high and a
    // row at -1500, the row appears once the content has moved up by more than 700. Rows above the
    // view pass as well.
    const bool is_near = node()->position().y + content->anchoredPosition().y > -content->parent()->size().y;
    setShown(root, is_near);
    // Once shown, the row is not checked again, so scrolling away does not hide it. Otherwise the
    // next look comes after 0.2 seconds.
    _next_check_visible_time = is_near ? 0 : engine::now() + 0.2;
}

}  // namespace tarnhold
