/*
 * Runs the waiting screen on the way into a match and on the way back, as three coroutines: open()
 * brings it up, handOver() passes the match on to UIMatchStart, and goBack() tears the battle down
 * behind it. StartOpenAnimation_NewMatchClient must come first, since it stores the match type
 * that picks the title, the tips and the last steps of the return. Between these, the caller feeds
 * in the estimate, the step text and whether cancelling is allowed, while onFrame() counts the
 * waiting time. The scenery is built separately and supplies the text for the tips.
 */
#include "ui/battle/search/UISearchOpponent.h"

#include "app/root/MainControl.h"
#include "app/root/ResourceCleaner.h"
#include "core/util/Util.h"
#include "engine/animation/Timeline.h"
#include "engine/device/Device.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/text/LocalText.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/hand/UIBattleEffectRoot.h"
#include "ui/battle/replay/UIReplay2.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/collection/deck/UISelectCardDeck.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/league/road/UILeagueIcon.h"
#include "ui/lobby/main/LobbyTab.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/menu/UIMenu_Button_Social.h"
#include "ui/modes/rooms/UIBotTrainingMatch.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

constexpr int tag_ranked = 0, tag_titled = 1, tag_casual = 2, tag_team = 3;

// Empty for the types that have a tag of their own.
std::string_view searchTitleOf(int match_type) {
    using namespace GameConst::MatchType;
    switch (match_type) {
        case casual:
            // With casual_match_mode at 1 the empty title sends setupMode() on to the casual tag;
            // in the other modes a casual match gets the titled tag instead.
            return UIBattle::instance()->casual_match_mode == 1 ? "" : "MATCH_TYPE_CASUAL";
        case tutorial:
            return "MATCH_TYPE_TUTORIAL";
        case training:
            return "TRAINING_PRACTICE_TITLE";
        case friendship:
        case private_normal:
        case private_casual:
            return "MATCH_TYPE_FRIENDSHIP";
        case challenge:
            return "MODE_CHALLENGE_TITLE";
        case single_mode:
            return "MODE_PRACTICE_TITLE";
        case arena:
            return "ARENA_TITLE";
        case guildship_normal:
        case guildship_casual:
            return "GUILD_MATCH_TITLE";
    }
    return "";
}

// The type of texts that holds its tips.
int tipTypeOf(int match_type) {
    // These numbers must agree with the groups that Show() loads and with the list that
    // setupMode() picks, because OnNextTip() looks an id of that list up in this type.
    return match_type == GameConst::MatchType::casual ? 201 : match_type == GameConst::MatchType::team_3v3 ? 202 : 200;
}

// From 100 on, a type holds other texts.
std::vector<int> tipIdsOf(int type) {
    std::vector<int> ids = StringManager::GetStringGroupID(type);
    std::erase_if(ids, [](int id) { return id >= 100; });
    return ids;
}

bool isLobbyTab(int tab) {
    return UIMenu::instance()->CurrentSelectedMenu() == tab;
}

}  // namespace

void UISearchOpponent::InitSingleton() {
    UIWindow::InitSingleton();
    ChangeEventBackground(event_none);
}

void UISearchOpponent::ChangeEventBackground(int event_id) {
    // The range is tested first, so an id without a background never reaches takeRevision().
    // current_event_id starts at -1, which makes the call from InitSingleton() with event_none
    // build the first scenery.
    if (event_id < 0 || event_id >= std::ssize(backgrounds) || !takeRevision(current_event_id, event_id)) return;
    if (current_ship) {
        engine::destroy(current_cloud);
        engine::destroy(current_baseUI);
        SceneObjectCache::Delete(current_ship->node());
    }
    const Background& background = backgrounds[event_id];
    current_cloud = engine::copy(background.cloud, root_scenery);
    current_baseUI = engine::copy(background.base_ui, root_scenery);
    img_base_top = current_baseUI->child(0)->get<Image>();
    img_base_bottom = current_baseUI->child(1)->get<Image>();

    current_ship = SceneObjectCache::Make(background.ship, root_ship);
    current_ship->btn_next_tip->clicks.add(Ref(this), 0, [this] { OnNextTip(); });
    txt_tooltip = current_ship->txt_tooltip;
    ship_sprite_rednerer = current_ship->tr_ship->child(0)->get<Image>();
    sprites_ship = current_ship->sprites;
    // Until setupMode() has picked a list this does nothing; after that it fills the text of the
    // new ship, moving one tip on.
    OnNextTip();
}

// ---- into a match

void UISearchOpponent::Show() {
    if (_list_one_line_tips_common.empty()) {
        _list_one_line_tips_common = tipIdsOf(200);
        _list_one_line_tips_casual = tipIdsOf(201);
        _list_one_line_tips_team = tipIdsOf(202);
    }
    UIWindow::Show();
}

void UISearchOpponent::StartOpenAnimation_NewMatchClient(Ref<MatchClient> match_client,
                                                         std::function<void()> complete_callback) {
    _match_client = match_client;
    const MatchParams& param = match_client->getCreateParam();
    _match_type = param.get(MatchClientConst::Param::match_type);
    // A match id other than 0 means that the match is already known: both times are hidden and the
    // text starts at step 4 instead of step 1.
    const bool is_found = param.get(MatchClientConst::Param::match_id) != 0;
    for (const Ref<Text>& text : {txt_estimated_time, txt_elapsed_time}) setShown(text, !is_found);
    setMatchStepText(is_found ? "BATTLE_LOADING_SEARCHING_STEP_4" : "BATTLE_LOADING_SEARCHING_STEP_1");
    Show();
    start(this, open(std::move(complete_callback)));
}

// Clears the lobby away, then brings in the bottom part and the mode's title. With
// ui_move_time_open at its default of 1, the waits are 0.5 s and 0.5 s, so complete_callback comes
// about a second after the start.
Routine UISearchOpponent::open(std::function<void()> complete_callback) {
    hideEach(root_bottom_ui, in_fade);
    showAll(tag_play_mode, false);
    hideIfShown<UISelectCardDeck>();
    UIMain::instance()->Hide();
    hideIfShown<UIAccount>();
    playHudSound("battle_load", node());
    co_await Seconds{ui_move_time_open * 0.5};

    root_bottom_ui->setActive(true);
    cancel_board->setActive(_match_type != GameConst::MatchType::tutorial);
    // setupMode() shows the cancel button, but it can't be pressed until the caller allows it
    // through setMatchCancelable().
    setMatchCancelable(false);
    setupMode();
    co_await Seconds{0.5};

    if (const auto decks = UISelectCardDeck::instance();
        _match_type == GameConst::MatchType::challenge && decks->list_selected_deck.empty())
        decks->RefreshSlot();
    engine::deviceSettings().screen_sleep = screen_never_sleeps;
    complete_callback();
}

void UISearchOpponent::setupMode() {
    using namespace GameConst::MatchType;
    setShown(btn_cancel, true);
    hideEach(icon_league, btn_record);
    // The window is used again for the next search, so the estimate goes back to unknown and the
    // clock restarts.
    _estimated_seconds = -1;
    _elapsed_seconds = 0;
    _start_time = engine::now();
    _next_update_time = _start_time + 1;
    refreshTimeTexts();

    _list_one_line_tips = _match_type == casual     ? &_list_one_line_tips_casual
                          : _match_type == team_3v3 ? &_list_one_line_tips_team
                                                    : &_list_one_line_tips_common;
    OnNextTip();

    // A type with a title takes the shared titled tag, and the branches below serve those for
    // which the title is empty. A type that fits none keeps the tags hidden, as open() left them.
    if (const std::string_view title = searchTitleOf(_match_type); !title.empty()) {
        txt_title_mode->text = uiText(title);
        showTag(tag_titled);
    } else if (_match_type == ranked) {
        showTag(tag_ranked);
        showLeague();
    } else if (_match_type == casual || _match_type == team_3v3) {
        showTag(_match_type == casual ? tag_casual : tag_team);
    }
}

void UISearchOpponent::showTag(int index) {
    for (int i = 0; i < std::ssize(tag_play_mode); ++i) tag_play_mode[i]->setActive(i == index);
}

void UISearchOpponent::showLeague() {
    setShown(icon_league, true);
    if (icon_league) icon_league->Setup(userData().league()->cur_league_id());
    setShown(icon_league_sub_id, false);
    if (userData().is_gm()) {
        txt_league_score->text = localText("Master");
        return;
    }
    txt_league_score->text = grouped(userData().league()->cur_point);
    Icons::GetPointIcon(into(icon_star));
}

void UISearchOpponent::setMatchWaitingEstimatedTime(int estimated_time) {
    // The 5 to 10 seconds on top count toward the limit of a minute: an estimate of 55 becomes at
    // least 60 and is shown as the long text.
    _estimated_seconds = estimated_time + Util::IntRandom(5, 10);
    refreshTimeTexts();
}

void UISearchOpponent::setMatchStepText(std::string_view str_id) {
    txt_searching->text = uiText(str_id);
}

void UISearchOpponent::setMatchCancelable(bool cancelable) {
    btn_cancel->interactable = cancelable;
}

void UISearchOpponent::onFrame() {
    if (!takeTurn(_next_update_time, 1)) return;
    // Measured from _start_time and not added up tick by tick, so late frames don't make the count
    // drift.
    _elapsed_seconds = toInt32(engine::now() - _start_time);
    refreshTimeTexts();
}

void UISearchOpponent::refreshTimeTexts() {
    // Three cases: -1 reads as still being calculated, 45 is written as minutes and seconds, and
    // 60 or more gives the text for a long wait.
    const bool is_known = _estimated_seconds != -1;
    const std::string estimate = !is_known ? uiText("BATTLE_LOADING_ESTIMATED_TIME_CALCULATING")
                                 : _estimated_seconds < 60
                                     ? StringManager::MakeTimeString_MinuteSecond(_estimated_seconds)
                                     : uiText("BATTLE_LOADING_ESTIMATED_TIME_LONG");
    txt_estimated_time->text = uiText("BATTLE_LOADING_ESTIMATED_TIME", estimate);
    txt_elapsed_time->text =
        uiText("BATTLE_LOADING_ELAPSED_TIME", StringManager::MakeTimeString_MinuteSecond(_elapsed_seconds));
}

void UISearchOpponent::NewMatchClient_ShowMatchStartUI(Ref<MatchClient> match_client,
                                                       std::function<void()> complete_callback) {
    start(this, handOver(match_client, std::move(complete_callback)));
}

// Cancelling and music end first, then the two delays pass, one second together at their defaults,
// before the battle screens are prepared and UIMatchStart takes over.
Routine UISearchOpponent::handOver(Ref<MatchClient> match_client, std::function<void()> complete_callback) {
    co_await EndOfFrame{};
    setMatchCancelable(false);
    SoundControl::StopBGM();
    if (popup_tooltip_casual) popup_tooltip_casual->close();
    co_await EndOfFrame{};
    co_await Seconds{match_start_delay};
    co_await Seconds{match_start_ui_delay};
    // Tested after the waits, since the client may be gone by then; in that case no screen is
    // prepared and complete_callback is not called.
    if (!match_client) co_return;

    setShown(MainControl::instance()->ui_search_opponent_background, false);
    // Before PrepareBattle(), so that the screens find the edges of this match when they set
    // themselves up.
    readMembers(*match_client);
    if (_match_type == GameConst::MatchType::team_3v3) showAll(tag_play_mode, false);
    UISingletonFactory::forEachBattle([&](UISingletonBase& screen) { screen.PrepareBattle(match_client.get()); });
    UIMatchStart::instance()->Show_NewMatchClient(match_client, complete_callback);
}

void UISearchOpponent::readMembers(const MatchClient& match_client) {
    const auto& members = match_client.getCreateInfo().getMatchStartMembers();
    // With fewer than two members both edges stay at 1, and no value of an earlier match remains.
    hero_edge = oppnent_edge = 1;
    if (members.size() < 2) return;
    const int user_id = userData().game_data()->user_id;
    // If the user is not the first member, the second is taken as the player without a further
    // test. With user 7 and members 9 and 7, the player is members[1] and the opponent members[0].
    const bool is_first = members[0]->client_id == user_id;
    const MatchStartMember& player = *members[is_first ? 0 : 1];
    hero_edge = player.hero_edge;
    oppnent_edge = members[is_first ? 1 : 0]->hero_edge;

    // The battle server may know newer points than the lobby did.
    if (_match_type != GameConst::MatchType::ranked || player.client_id != user_id) return;
    if (player.user_data->point == userData().league()->cur_point) return;
    if (icon_league) icon_league->Setup(player.user_data->league_id);
    txt_league_score->text = grouped(player.user_data->point);
}

// ---- back to the lobby

void UISearchOpponent::ReturnToCastle() {
    Hide();
    UIAccount::instance()->Show();
    UIAccount::instance()->LockAppearUI(false);
    UIMain::instance()->Show();
}

void UISearchOpponent::StartGoBackCastleAnimation(bool is_error, int reserve_type) {
    // Has to come before goBack() is started, or it would stop that as well. A stopped open() or
    // handOver() no longer reaches its callback.
    engine::stopAll(this);  // an error may come in the middle of the way in
    Show();
    closeBattleHud();
    start(this, goBack(is_error, reserve_type));
}

Routine UISearchOpponent::goBack(bool is_error, int reserve_type) {
    const Ref<MainControl> root = MainControl::instance();
    root->timeline_search_opponent->stop();
    root_bottom_ui->setActive(false);
    showAll(tag_play_mode, false);
    if (!is_error) playLobbyTimeline(reserve_type);
    co_await RealSeconds{1};

    UIMain::instance()->Show();
    setShown(UIBattleEffectRoot::instance(), false);
    const Ref<UINewMatchOver> match_over = UINewMatchOver::instance();
    is_error ? match_over->HideMatchError() : match_over->Hide();
    if (const Ref<MatchClient> client = match_over->getMatchClient()) client->delete_();
    UISingletonFactory::forEachBattle([](UISingletonBase& screen) { screen.CleanUpBattle(); });
    // The timeline began before the one-second wait above, so that second is taken off: a length
    // of 3 leaves 2 more to wait.
    if (!is_error && isLobbyTab(LobbyTab::battle)) co_await Seconds{root->timeline_match_over_out_main->length() - 1};
    co_await start(root, ResourceCleaner::CleanUp());

    SoundControl::PrepareUIOutgameSound();
    if (is_error) SoundControl::PlayBGM_UI();
    if (_match_type == GameConst::MatchType::training) {
        UIBotTrainingMatch::instance()->btn_start->interactable = true;
        UIBotTrainingMatch::instance()->OnPlayerEdgeAni();
    }
    if (_match_type == GameConst::MatchType::friendship) UIMenu_Button_Social::instance()->UpdateFriendshipMatch();
    setShown(in_fade, false);
    co_await NextFrame{};
    Hide();
}

void UISearchOpponent::playLobbyTimeline(int reserve_type) {
    const Ref<MainControl> root = MainControl::instance();
    // The first lesson takes the battle tab's timeline whatever tab is selected. reserve_type
    // reaches UIGuild from the social tab alone.
    const bool to_battle_tab = isLobbyTab(LobbyTab::battle) || isFirstLesson();
    if (to_battle_tab)
        UIMainBattle3::instance()->UpdateLockForEffect(true);
    else if (isLobbyTab(LobbyTab::social))
        UIGuild::instance()->ReserveOpenPageBattle(reserve_type);
    UIScreenLock::PlayEnterLobbyTimelineWithScreenLock(
        to_battle_tab ? root->timeline_match_over_out_main : root->timeline_match_over_out_other,
        EnterReason::Endbattle);
}

void closeBattleHud() {
    UIMatchStatus2::instance()->HidePopups();
    UIBattle::instance()->SetMatchResultMode(true);
    UIBattle::instance()->Hide();
    UIReplay2::instance()->Hide();
    UIMatchStart::instance()->Hide();
}

// ---- buttons and cues

void UISearchOpponent::OnCancel() {
    engine::deviceSettings().screen_sleep = screen_sleeps_as_usual;
    if (_match_client) _match_client->cancelMatch();
    MainControl::instance()->timeline_search_opponent->stop();
}

void UISearchOpponent::OnBtnBack() {
    // The back button does what the cancel button would, so it is held by setMatchCancelable() as
    // well.
    if (btn_cancel->active() && btn_cancel->interactable) OnCancel();
}

void UISearchOpponent::OnNextTip() {
    if (!_list_one_line_tips || _list_one_line_tips->empty()) return;
    // The index is shared by all three lists and wraps at the size of the current one: coming from
    // 7 to a list of 5 gives 8 % 5 = 3.
    cur_tooltip_index = (cur_tooltip_index + 1) % _list_one_line_tips->size();
    txt_tooltip->text = StringManager::FindString(tipTypeOf(_match_type), (*_list_one_line_tips)[cur_tooltip_index]);
}

void UISearchOpponent::onBtnCapture() {
    UIReplay2::instance()->OnBtnCapture();
}

void UISearchOpponent::OnAnimationShipSprite(int index) {
    if (ship_sprite_rednerer && index >= 0 && index < std::ssize(sprites_ship))
        ship_sprite_rednerer->sprite = sprites_ship[index];
}

void UISearchOpponent::SetEnabledBaseUI(bool active) {
    // Needs a scenery: both images are set by ChangeEventBackground().
    img_base_top->setEnabled(active);
    img_base_bottom->setEnabled(active);
}

}  // namespace tarnhold
