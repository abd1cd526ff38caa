/*
 * Shows a login board with a tile for each day, claims the days and brings up the boards after the
 * login. Show fills the board from the event's reference row and the player's attendance. A claim
 * goes from OnBtnReward to the server, then through present, and for some rewards a flight of
 * icons, to one closing callback. That callback releases the screen and, when a new round has
 * begun, swaps the tiles with an animation. After the login, showBoards waits until the lobby is
 * quiet and opens the boards one at a time.
 */
#include "ui/events/attendance/UIEventReward2.h"

#include "core/services/LocalPref.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/collection/cards/UICard.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/events/attendance/AttendanceKit.h"
#include "ui/events/attendance/UIEventAttendanceReward.h"
#include "ui/events/attendance/UIEventReward_Item.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/events/pass/UIBattlePass2.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/lobby/main/LobbyTab.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/menu/UIMenu_Button_CastleBottom.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/cards/CardItem.h"
#include "userdata/shop/PremiumShopManager.h"

namespace tarnhold {

namespace {

bool isAnyBoardShown() {
    return UIEventReward2::isShown() || UIEventAttendanceReward::isShown();
}

}  // namespace

void UIEventReward2::InitSingleton() {
    UIWindow::InitSingleton();
    // The patterns must not be seen themselves. item_reward_last is a real tile, which RefreshItem
    // shows when the layout has a last day.
    hideEach(item_source, item_source_cameback, item_reward_last);
    setShown(tr_vertical_root, false);
    setShown(move_cash_template, false);
    setShown(_root_popup_desc, false);
}

void UIEventReward2::Show() {
    throw Error(events::board_without_event);
}

void UIEventReward2::Show(const Row<RefEventPanelAttendance>& event) {
    // Both are set before RefreshAttendance reads them. ref_attendance is used there without a
    // check, while a null attendance just leaves the board without days.
    ref_attendance = GetRefAttendance(event->id);
    _current_attendance = getUserAttendance(event->id);
    UIWindow::Show();
    background->SnapScreen();
    RefreshAttendance();
    events::letTouchesClosePackContents(true);
}

void UIEventReward2::OnBtnClose() {
    events::letTouchesClosePackContents(false);
    Hide();
    events::refreshMenuNotice();
}

void UIEventReward2::OnOpenProfile() {
    OnBtnClose();
    UIEventPanel::instance()->Hide();
}

void UIEventReward2::Hide() {
    UIWindow::Hide();
    if (_current_attendance) UIEventPanel::instance()->RefreshEventNotice(_current_attendance->attend_id);
    events::hidePackContents();
}

void UIEventReward2::HideNLockAni() {
    // This way out does not pass through OnBtnClose, so it ends the touch handling itself.
    events::letTouchesClosePackContents(false);
    UIWindow::HideNLockAni();
}

void UIEventReward2::PushTurnOn() {
    background->SetDontDisable();
    UIWindow::PushTurnOn();
}

// ---- what it shows

void UIEventReward2::RefreshAttendance() {
    RefreshTitle();
    RefreshRemainTime();
    RefreshNotiState();
    RefreshItem();
}

void UIEventReward2::RefreshTitle() {
    const int kind = ref_attendance->option_condition;
    txt_title->text = uiText(titleKey(ref_attendance->id));
    Icons::GetIconSideMenu(kind == events::BoardKind::newbie     ? 0
                           : kind == events::BoardKind::cameback ? 1
                                                                 : 2,
                           into(icon_title));
}

void UIEventReward2::RefreshRemainTime() {
    _next_update_time.setIn(1);
    if (_current_attendance) txt_refresh_remain_time->text = nextDayText(*_current_attendance);
}

void UIEventReward2::onFrame() {
    if (_next_update_time.isDue()) RefreshRemainTime();
}

void UIEventReward2::RefreshNotiState() {
    UIMenu_Button_CastleBottom::instance()->RefreshExNotiCount();
}

void UIEventReward2::RefreshItem() {
    _list_reward_item.clear();
    // The rows are kept for reuse and hidden; prepareItem shows those it needs again.
    showAll(_list_tr_vertical, false);
    if (!_current_attendance) return;

    const Slots days = getAttendanceReward(_current_attendance->attend_id);
    const bool is_compact =
        ref_attendance->option_condition == events::BoardKind::cameback || isMonthly(ref_attendance->id);
    // With 7 days the normal layout draws 6 in two rows of 3 and gives the seventh its own tile.
    // The compact layout has no such tile and puts 7 days into rows of 4 and 3.
    const bool has_last_day = !is_compact && std::ssize(days) >= events::days_of_a_week;
    for (int index = 0; index < std::ssize(days) - (has_last_day ? 1 : 0); ++index)
        prepareItem(is_compact ? item_source_cameback : item_source, index / (is_compact ? 4 : 3))
            ->Setup(days[index], false, is_compact);

    setShown(item_reward_last, has_last_day);
    // prepareItem may just have added rows, and the last day must come after them.
    item_reward_last->node()->moveLast();
    if (has_last_day) item_reward_last->Setup(days[events::days_of_a_week - 1], true, false);

    rt_panel->setAnchoredPosition({rt_panel->anchoredPosition().x, is_compact ? -145.0f : -100.0f});
    in_base->setHeight(is_compact ? 302 : 427.6f);
    top_base->setHeight(is_compact ? 329 : 452);
}

Ref<UIEventReward_Item> UIEventReward2::prepareItem(Ref<UIEventReward_Item> source, int row_index) {
    // One new row per call is enough, because RefreshItem counts the index up without gaps.
    if (row_index >= std::ssize(_list_tr_vertical))
        _list_tr_vertical.push_back(
            SceneObjectCache::Make(tr_vertical_root->get<HorizontalGroup>(), tr_content_root)->node());
    setShown(_list_tr_vertical[row_index], true);
    return _list_reward_item.add(source, _list_tr_vertical[row_index]);
}

// The bool becomes 0 or 1: it tells whether an active board has a gift to claim, not how many
// there are.
int UIEventReward2::getAttendanceNoticeState() const {
    return std::ranges::any_of(FindActivatedAttendances(),
                               [](const auto& board) { return hasClaimableDay(board->id); });
}

int UIEventReward2::RemainAttendanceCount() const {
    if (!_current_attendance) return 0;
    const int id = _current_attendance->attend_id;
    return events::countDays(id, events::DayStatus::future) + events::countDays(id, events::DayStatus::reserve);
}

// True when no day is claimed, as at the start of a round: 7 slots and 7 remaining. After the last
// claim without a new round it is 7 against 0.
bool UIEventReward2::CheckRefreshSlot() const {
    return _current_attendance &&
           std::ssize(getAttendanceReward(_current_attendance->attend_id)) == RemainAttendanceCount();
}

void UIEventReward2::OnPointRewardItem(Ref<UIEventReward_Item> item, int tail_index) {
    using namespace GameConst::RewardType;
    showOnly(_tailes, tail_index);
    // Shifts the board against the tail's own offset, so that the tail points at the item: a tail
    // at x 40 puts the board at -40.
    _popup_board_root->setAnchoredPosition({-_tailes.at(tail_index)->anchoredPosition().x, 0});
    _root_popup_desc->setWorldPosition(item->node()->worldPosition());
    setShown(_root_popup_desc, true);

    const int type = item->attendance_slot->reward_type, id = item->attendance_slot->reward_ref_id;
    _reward_title->text = StringManager::GetRewardString(type, id);
    if (type == card || type == card_by_league) _reward_desc->text = StringManager::GetActorDesc(id);
    if (type == unpack_card_pack) _reward_desc->text = StringManager::GetCardPackDesc(id);
    if (type == card_piece || type == card_piece_by_league) _reward_desc->text = StringManager::GetEventCoinDesc(id);
}

// ---- claiming a day

void UIEventReward2::OnBtnReward(Ref<UIEventReward_Item> item, Done result_callback) {
    if (!item || !item->attendance_slot) return;
    const UserAttendanceSlot day = *item->attendance_slot;  // the answer may put the next round into its row
    // Asked before the request, because after the answer the player may already own the card.
    const bool is_new_card = day.reward_type == events::Reward::card && !userData().FindCard(day.reward_ref_id);

    // was_last is worked out now, while this day still counts as unclaimed: 1 remaining means it
    // is the last. After the answer, a board with no claimed day shows that a new round has come.
    // The swap of tiles then takes the place of result_callback, which is not called.
    const auto complete = [this, result_callback, was_last = RemainAttendanceCount() == 1] {
        UIScreenLock::Hide();
        if (was_last && CheckRefreshSlot())
            start(UIMain::instance(), RefreshProduct_());
        else if (result_callback)
            result_callback();
    };
    const auto granted = [=, this](const MsgPackMessage& answer) {
        // Holds the screen during the effects. complete takes the lock away, so each path through
        // present has to reach it.
        UIScreenLock::Show();
        present(item, day, is_new_card, rewardsOf(answer), complete);
    };
    HttpClient::AttendanceRewards(day.attend_id, day.attend_step, underLockAndIndicator(this, {.then = granted}));
}

// Picks how the reward is shown. A new card opens its window first and flies when that closes;
// money, a card already owned and a card by league fly at once. Packs open their own window, and
// complete follows without waiting for it.
void UIEventReward2::present(Ref<UIEventReward_Item> item, const UserAttendanceSlot& day, bool is_new_card,
                             const Shared<RewardDataSetForClient>& rewards, Done complete) {
    using namespace GameConst::RewardType;
    const int type = day.reward_type;
    const auto fly = [=, this, amount = day.reward_amount] {
        start(UIMain::instance(), StartMoveEffect_(item, type, amount, complete));
    };
    if (is_new_card) {
        // The player has to be able to close the card window, so the lock is lifted early; the
        // later Hide in complete comes on top.
        UIScreenLock::Hide();
        const Shared<CardItem> owned = userData().FindCard(day.reward_ref_id);
        // If the card is not in the user data even now, an item is built from the day's id and
        // amount, so the window still has a card to show.
        return UINewCardInfo::instance()->Show(
            owned ? owned : makeShared<CardItem>(day.reward_ref_id, 1, day.reward_amount), [fly](bool) { fly(); });
    }
    if (isMoney(type) || type == card || type == card_by_league) return fly();
    if (type == unpack_card_pack) UINewOpenCardPack::instance()->ShowOepnCardPack(rewards);
    if (type == card_by_rarity) UINewOpenCardPack::instance()->ShowOpenRandomPack(rewards);
    complete();
}

Routine UIEventReward2::StartMoveEffect_(Ref<UIEventReward_Item> item, int reward_type, int amount,
                                         Done complete_callbak) {
    const int count = Const::MoveObjAmount(amount);
    UIMoveToObj::MovetoParam flight{.obj_base = move_cash_template->node()};
    flight.obj_base->setWorldPosition(item->icon_reward->node()->worldPosition());
    std::string sound = "snd_ui_outgame.reward_buy";
    if (isMoney(reward_type)) {
        const bool is_gold = isGold(reward_type);
        events::aimAtCounter(flight, is_gold, count);
        // Money flies with the picture of the counter it heads for, a card with its own icon.
        move_cash_template->sprite = flight.dest_tr->get<Image>()->sprite;
        sound = is_gold ? "snd_ui_outgame.reward_gold_01" : "snd_ui_outgame.reward_jewel_01";
    } else {
        events::aimAtCardsTab(flight);
        move_cash_template->sprite = item->ui_reward_card->icon->sprite;
    }
    // Waits for the swarm first, so the screen stays locked and the tiles stay in place during the
    // flight.
    co_await events::launchSwarm(flight, count, sound);
    if (complete_callbak) complete_callbak();
}

std::vector<Ref<Animator>> UIEventReward2::dayAnimators() const {
    std::vector<Ref<Animator>> animators;
    for (const auto& item : _list_reward_item) animators.push_back(item->animator);
    // The last tile is hidden on some layouts. It comes at the end of the list, so it is also
    // animated last.
    if (item_reward_last->node()->active()) animators.push_back(item_reward_last->animator);
    return animators;
}

// The old days go one by one, and the new ones come so.
Routine UIEventReward2::RefreshProduct_() {
    constexpr int sounds_at_once = 7;
    for (const Ref<Animator>& day : dayAnimators()) {
        fire(day, "disappear");
        SoundControl::PlayUISound(Const::UISound_CardOpen, sounds_at_once);
        co_await Seconds{refresh_product_disappear_delay};
    }
    // Clears the old tiles and draws the new round, so the animators have to be collected again
    // below.
    RefreshAttendance();
    const auto days = dayAnimators();
    for (const Ref<Animator>& day : days) {
        fire(day, "appear");
        // Stops the tiles at the start of their animation; the next loop lets them go one by one.
        day->speed = 0;
    }
    for (const Ref<Animator>& day : days) {
        day->speed = 1;
        SoundControl::PlayUISound(Const::UISound_Event_Reward_Appear, sounds_at_once);
        co_await Seconds{refresh_product_appear_delay};
    }
}

// ---- after the login

void UIEventReward2::ShowLoginTime(Done end_callback) {
    const auto tutorial = UITutorial_TEST::instance();
    // No board opens while the nickname is still to be changed, but the caller must be able to go
    // on.
    if (tutorial->isRemainNickNameChange()) return end_callback ? end_callback() : void();
    const auto boards = FindActivatedAttendances();
    const DateTime now = DateTime::localNow();
    // With no stored date the default is now, and now > now is false. The notice is therefore
    // refreshed here only when a stored midnight is still to come.
    if (!boards.empty() && LocalPref::getDateTime(Const::prefID_EventRewardAttendance, now) > now)
        events::refreshMenuNotice();
    // Ends with the step that waits for it: after a match, or in the next lobby, that asks anew.
    start(tutorial, showBoards(boards, std::move(end_callback)));
}

Routine UIEventReward2::showBoards(Rows<RefEventPanelAttendance> boards, Done end_callback) {
    // The player may leave for a match or another page at any moment: a board must not open over it.
    const auto isBusy = [] {
        return !UIMain::isShown() || UIMain::isAwayFrom(LobbyTab::battle) ||
               UIMain::instance()->IsTimeLineProcessig() || UISearchOpponent::isShown() || UISeasonEnd::isShown() ||
               UISeasonEnd::instance()->is_product || UIRankUp::isShown() || UILoginNotice::isShown();
    };
    while (isBusy()) co_await Seconds{0.1};
    // Things can change during this pause, so isBusy is asked again before each board.
    co_await Seconds{0.5};

    if (!UIBattlePass2::isShown()) {
        // Stored before the first board opens, so it holds even if the player leaves halfway.
        LocalPref::setDateTime(Const::prefID_EventRewardAttendance, nextLocalMidnight());
        for (const auto& board : boards) {
            while (isBusy()) co_await Seconds{0.1};
            // The wait may have been long: by now the event may have ended or the gift been taken.
            // A board passed over opens nothing, so the wait below ends at once.
            if (CheckAndGetActiveRefAttendance(board) && hasClaimableDay(board->id)) showBoard(board);
            while (isAnyBoardShown()) co_await NextFrame{};
        }
    }
    // Also reached with no boards or with the battle pass open, so the caller's next step still
    // comes.
    if (end_callback) end_callback();
}

Routine UIEventReward2::ShowStarterPackage_() {
    while (UIEventPackage::isShown() || isAnyBoardShown()) co_await NextFrame{};
    UIEventPackage::instance()->ShowLegendStarterPackage(
        userData().premidum_shop_manager()->user_shop_legend_starter_package);
}

void UIEventReward2::RefreshProductState() {
    // Asks for a banner when the attendance is both updated and activated; showBanner lowers it
    // once the banner is out.
    show_product = _current_attendance && _current_attendance->is_updated &&
                   _current_attendance->status == Const::Attendance_activated;
}

void UIEventReward2::ProductAttendance() {
    if (UISearchOpponent::isShown() || !_current_attendance) return;
    // The ids go in as values, so the routine still means this day if _current_attendance changes
    // while it waits.
    start(UIMain::instance(), showBanner(_current_attendance->attend_id, _current_attendance->attend_step));
}

Routine UIEventReward2::showBanner(int attend_id, int attend_step) {
    while (UIRankUp::isShown() || UISeasonEnd::isShown() || userData().IsChangeSeason) co_await Seconds{0.5};
    // Looked up after the wait; without such a day there is no banner and show_product keeps its
    // value.
    if (const auto day = getAttendanceReward_Step(attend_id, attend_step)) {
        UIPopupRoot::SpawnNotiBanner(day, 1.0f);
        show_product = false;
    }
}

}  // namespace tarnhold
