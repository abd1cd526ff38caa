/*
 * Fills one row of the profile's battle log with two player panels, the result and the times, and
 * grows or shrinks the row to uncover its buttons. ScrollCellIndex asks the page for the log at an
 * index and hands it to Setup, which can run again on the same row for another match. Setup stores
 * the log and the profile's owner first, because the helpers after it read them. Replay and
 * statistics both wait for fetchReplay and go on only while the profile is still shown.
 */
#include "ui/league/logs/ProfileBattleLogItem_1v1.h"

#include "match/client/MatchClientFactory.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/collection/heroes/UINewHeroEdge.h"
#include "ui/collection/runes/UIRunePreview.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/profile/UIProfilePage_BattleLog.h"
#include "ui/league/statistics/UIBattleRuneLog.h"
#include "ui/league/statistics/UIBattleStatistics.h"
#include "userdata/history/UserMatchLog4.h"
#include "userdata/social/Profile.h"

namespace tarnhold {

void BattleLogItem1v1_User::Setup(const BattleLogMember& shown, const UserMatchLog4& match_log) {
    // Stored first, because SetupUserInfo and showCards read the field and not the argument. An
    // empty member hides the panel and leaves its contents as they were.
    member = shown;
    node()->setActive(static_cast<bool>(member));
    if (!member) return;
    const bool is_coop = BattleLogMember::isCoop(match_log);
    if (img_card_root_base) {
        setShown(txt_point_delta, match_log.match_type == GameConst::MatchType::ranked);
        // Base 0 marks the member whose id the log carries, 2 a partner in co-op, and 1 an
        // opponent.
        Icons::GetBattleLogPlayerBase(member.user_id() == match_log.user_id ? 0
                                      : is_coop                             ? 2
                                                                            : 1,
                                      into(img_card_root_base));
    }
    SetupUserInfo(match_log);
    league::showActorIcon(img_hero, member.number("hero"));
    if (heroEdge) heroEdge->Setup(member.number("hero_edge"));
    showCards(is_coop);
    if (!ui_rune_preview) return;
    const auto runes = member.runes();
    // Clearing matters when the panel is set up again, or the runes of the earlier member would
    // stay.
    runes ? ui_rune_preview->Setup(runes) : ui_rune_preview->Clear();
}

void BattleLogItem1v1_User::SetupUserInfo(const UserMatchLog4& match_log) {
    using namespace GameConst::MatchType;
    txt_user_name->text = member.name();
    txt_castle_level->text = numberText(member.number("castle_level"));
    // Hides the parent, so that whatever surrounds the number goes with it.
    setShown(txt_castle_level->node()->parent(),
             match_log.match_type != private_normal && match_log.match_type != guildship_casual);
    txt_league_point->text = grouped(member.points());
    if (img_league_icon) RefLeague::GetLeague(member.points())->GetIconSprite(into(img_league_icon));
    league::showPlayer(img_player_icon, member.number("player_icon"), img_name_tag, member.number("user_name_tag"));

    // The sign shows in colour and arrow only: -12 reads 12 in red with Arrow_Down, and 12 reads
    // 12 in green with Arrow_Up.
    const int change = member.number("point_delta");
    txt_point_delta->text = numberText(std::abs(change));
    txt_point_delta->color = change > 0 ? Color{0.452f, 1, 0.287f, 1} : Color{1, 0.33f, 0.32f, 1};
    setSprite(img_point_delta, change > 0 ? "Arrow_Up" : "Arrow_Down");

    // Asks the raw text, since guildName() puts a message in place of a missing guild.
    const bool has_guild = !member.rawText("guild_name").empty();
    txt_guild_name->text = member.guildName();
    setShown(icon_guild_back, has_guild);
    if (has_guild && icon_guild_back) member.showGuildEmblem(icon_guild_symbol, icon_guild_back);
}

void BattleLogItem1v1_User::showCards(bool is_coop) {
    std::vector<Row<RefActor>> shown;
    for (const auto& card : member.deck()) {
        const auto actor = league::row<RefActor>(card->ref_id);
        // Drops ids without a row and repeats, while the order of the deck is kept.
        if (!actor || std::ranges::count(shown, actor) > 0) continue;
        if (!is_coop || actor->isUnlockable()) shown.push_back(actor);
    }
    // Runs over the places and not the cards, so cards beyond the last place are left out. With 3
    // cards and 5 places, the last two are faint and empty, or hidden in co-op.
    for (std::size_t at = 0; at < cards.size(); ++at) {
        const bool has_card = at < shown.size();
        setShown(cards[at], has_card || !is_coop);
        cards[at]->color = {1, 1, 1, has_card ? 1 : 0.5f};
        if (has_card)
            setSprite(cards[at], shown[at]->icon);
        else
            Icons::GetEmptyCard(0, into(cards[at]));
    }
}

void ProfileBattleLogItem_1v1::ScrollCellIndex(int index) {
    const auto page = node()->above<UIProfilePage_BattleLog>();
    const auto log = page->GetMatchLog(index);
    // The row hides itself when the page has no log for this index or no profile yet.
    log && page->profile() ? Setup(log, page->profile()) : node()->setActive(false);
}

void ProfileBattleLogItem_1v1::Setup(const Shared<UserMatchLog4>& matchLog4, const Shared<Profile>& profile) {
    node()->setActive(true);
    _user_match_log = matchLog4;
    _owner_id = profile->user_game_data->user_id;
    // These three read _user_match_log and _owner_id, so both must be set before them.
    SetupMatchUI();
    SetupMemeber();
    SetupBattleInfo();
    // Stops a fold begun for the previous match; it would otherwise go on changing the height and
    // flip show_replay after the reset below.
    engine::stopAll(this);
    show_replay = false;
    node()->setHeight(default_height);
    setInteractable(btn_replay, matchLog4->canReplay());
}

void ProfileBattleLogItem_1v1::OnBtnShowReplayButton() {
    // Folds any other open row shut first, so that one row at a time stays unfolded.
    for (const auto& other : node()->parent()->below<ProfileBattleLogItem_1v1>(Inactive::skip))
        if (other.get() != this && other->show_replay) other->ShowReplayButton();
    ShowReplayButton();
}

void ProfileBattleLogItem_1v1::ShowReplayButton(std::function<void()> callback) {
    engine::start(this, fold(std::move(callback)));
}

void ProfileBattleLogItem_1v1::OnBtnReplay() {
    hideIfShown<UINewMatchOver>();
    // Keeps a second tap from asking again while the answer is awaited. Setup sets the button anew
    // from canReplay().
    setInteractable(btn_replay, false);
    // Takes the log and owner by value instead of this, because the row may show another match by
    // the time the answer comes.
    fetchReplay(_user_match_log, [log = _user_match_log, owner = _owner_id](bool readable) {
        // The player can close the profile while the recording loads; then nothing is started.
        if (!readable || !UIProfile::isShown()) return;
        TurnOnManager::StackClear();  // the replay leads back to the lobby, not to what the profile covers
        MatchClientFactory::getSingleton()->createReplay(log, owner);
        UIProfile::instance()->HideNLockAni();
    });
}

void ProfileBattleLogItem_1v1::OnBtnRune() {
    UIBattleRuneLog::instance()->Show(_user_match_log, _owner_id);
}

void ProfileBattleLogItem_1v1::OnBtnStatistics() {
    // As with the replay, the log is captured by value and a closed profile ends the matter.
    fetchReplay(_user_match_log, [log = _user_match_log](bool readable) {
        if (!readable || !UIProfile::isShown()) return;
        UIProfile::instance()->PushTurnOn();
        UIBattleStatistics::open(log);
    });
}

bool ProfileBattleLogItem_1v1::isCoop() const {
    return BattleLogMember::isCoop(*_user_match_log);
}

void ProfileBattleLogItem_1v1::SetupMatchUI() {
    using namespace GameConst::MatchType;
    const int type = _user_match_log->match_type;
    // Whatever is neither ranked nor co-op gets the host text.
    txt_match_type->text = uiText(type == ranked ? "EXPEDITION_GAME_START_1V1"
                                  : isCoop()     ? "EXPEDITION_GAME_START_COOP"
                                                 : "FREEBATTLE_GAMESETUP_HOST");
    setShown(tr_img_vs, !isCoop());
    setShown(tr_txt_wave, isCoop());
}

void ProfileBattleLogItem_1v1::SetupMemeber() {
    const UserMatchLog4& log = *_user_match_log;
    player->Setup(log.getMemberByUserID(_owner_id), log);
    // The partner is found from the log's own member_id, the opponent from the profile's owner.
    // Either panel hides itself if its member is empty.
    opponent->Setup(isCoop() ? BattleLogMember::partnerOf(log) : log.getOpponentMemberByUserID(_owner_id), log);
}

void ProfileBattleLogItem_1v1::SetupBattleInfo() {
    const UserMatchLog4& log = *_user_match_log;
    // By result + 1.
    constexpr std::pair<const char*, int> results[] = {
        {"BATTLE_RESULT_DRAW", 2}, {"BATTLE_RESULT_DEFEAT", 1}, {"BATTLE_RESULT_VICTORY", 0}};
    setShown(img_result_icon, !isCoop());
    if (isCoop()) {
        // Co-op has no win or loss here, so the wave reached by the first team stands in its
        // place, or 0 without teams.
        txt_battle_result->text =
            numberText(log.getTeams().empty() ? 0 : BattleLogMember(log.getTeam(0)).number("coop_pve_wave"));
    } else if (log.result >= -1 && log.result <= 1) {
        // A result of -1 reads entry 0, the draw; 0 reads the defeat and 1 the victory. The check
        // above keeps the index within the array.
        const auto& [key, icon] = results[log.result + 1];
        txt_battle_result->text = uiText(key);
        Icons::GetBattleLogResultIcon_Profile(icon, into(img_result_icon));
    }
    txt_match_play_time->text = StringManager::MakeTimeString_MinuteSecond(log.elapsed_sec);
    // An empty text means that the relative form does not apply, and the local date and time are
    // shown instead.
    const std::string ago = league::agoText(DateTime::utcNow() - log.event_time);
    txt_match_start_time->text = ago.empty() ? inLocalTime(log.event_time).ToString(uiText("DATE_TIME_FORMAT")) : ago;
}

Routine ProfileBattleLogItem_1v1::fold(std::function<void()> callback) {
    // Held for as long as the routine lives, across all its frames.
    const UIScreenLock::Hold lock;
    const float target = show_replay ? default_height : replay_height;
    for (float progress = 0;;) {
        // Progress reaches 1 after about a third of a second, and the cap keeps a long frame from
        // overshooting the target.
        progress = std::min(1.0f, progress + static_cast<float>(engine::delta()) * 3);
        // Starts from the current height each frame, so the movement runs ahead of a linear one.
        // From 190 to 250 in steps of 0.1, the first frame gives 196 and the second 206.8, where a
        // linear move would be at 202. At progress 1 the target is met exactly.
        node()->setHeight(std::lerp(node()->size().y, target, progress));
        if (progress >= 1) break;
        co_await NextFrame{};
    }
    // Flipped only at the end, so the target above is chosen from the state before the fold.
    show_replay = !show_replay;
    if (callback) callback();
}

}  // namespace tarnhold
