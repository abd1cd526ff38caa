/*
 * Shows the hero and the decks for co-op and starts a match in one of three ways: a quick match, a
 * room for the guild, or joining such a room. Both ways of opening end in open(), which returns to
 * the idle state, fills the buttons and picks the current deck. The guild ways keep their
 * MatchClient in a field, and onFrame() watches whether it is still there. Cancelling and failing
 * to create a room lead back through becomeIdle(); leaving drops the client.
 */
#include "ui/modes/coop/UICoopInfo.h"

#include "core/codec/MsgPackMessage.h"
#include "core/constants/PresentationConst.h"
#include "core/time/DateTime.h"
#include "match/client/MatchClient.h"
#include "match/client/MatchClientConst.h"
#include "match/client/MatchClientFactory.h"
#include "net/api/HttpClient.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefCoopPvE.h"
#include "ui/collection/heroes/UISelectHero_Pve.h"
#include "ui/framework/base/DoubleTapShield.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/widgets/ScreenKeyboardManager.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/coop/UICoopBossInfo.h"
#include "ui/modes/coop/UICoopCardItem.h"
#include "ui/modes/coop/UICoopEditSlot.h"
#include "ui/modes/coop/UIGuardianInfo.h"
#include "ui/modes/views/Item_Card.h"
#include "ui/modes/views/Item_UIBtn.h"
#include "ui/tutorial/director/UITutorialPopup.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "ui/tutorial/unlocks/UIUnlockContents.h"
#include "userdata/UserDataManager.h"
#include "userdata/modes/CoopPvEManager.h"

namespace tarnhold {

namespace {

constexpr int coop_help_flag = 16;
constexpr int deck_buttons_in_view = 5;
constexpr std::uint32_t daily_card_content = 1u << 27;

}  // namespace

void UICoopInfo::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(source_deck_button, false);
    setShown(source_card, false);
}

void UICoopInfo::InitUserData() {
    _deck_buttons.clear();
    _cards.clear();
    _slot_count = CoopPvEManager::deckSize();
    _deck_count = RefCoopPvEConfig::GetValueInt(GameConst::CoopPvE::Config::deck_count);
    // Five buttons fit in view, so scrolling starts with a sixth deck.
    scroll_deck_buttons->horizontal = _deck_count > deck_buttons_in_view;
}

void UICoopInfo::Show() {
    UIUnlockContents::instance()->OverFocus(LockTargetContentType::Coop);
    // While the help is still due, the popup comes first and calls Show() again afterwards; that
    // second pass goes on to open the screen.
    if (UITutorial_TEST::instance()->isRemainTutorial(coop_help_flag))
        return UITutorialPopup::instance()->ShowTutorialPopup(coop_help_flag, whileAlive(this, [this] { Show(); }));
    setShown(img_back, true);
    txt_title->setKey("CO_OP_POPUP_TITLE");
    set_open_type(open_type_quick);
    content_pivot->setAnchoredPosition({0, 0});
    open();
}

void UICoopInfo::ShowForGuildMatch(bool is_request, const std::string& message, const std::string& code) {
    waiting_background->SnapScreen();
    setShown(img_back, false);
    txt_title->setKey("GUILD_TOGETHER_COOP_TITLE");
    // The type comes from the caller's flag: a request shows the message to be sent, a join shows
    // the one received.
    set_open_type(is_request ? open_type_guild_request : open_type_guild_join);
    // Kept until the player taps join, when it names the room to enter.
    join_code = code;
    (is_request ? txt_request_message : txt_join_message)->text = message;
    content_pivot->setAnchoredPosition({0, 100});
    open();
}

void UICoopInfo::open() {
    background->SnapScreen();
    // A room or a switched-off button from the last visit must not carry over, as onFrame() acts
    // on both.
    becomeIdle();
    _call_change_d_card = false;
    // The buttons are filled anew, so there is no former one to deselect.
    _current_btn = nullptr;
    refreshInfoItem();
    Item_UIBtn::fillDeckButtons(_deck_buttons, _deck_count, source_deck_button, scroll_deck_buttons->content,
                                [this](Ref<Item_UIBtn> button) { OnBtnClickDeck(button); });
    // Looks its button up among those just filled.
    selectCurrentDeck();
    UIBase::Show();
}

// Deck and hero may have been changed on the screen that was in front, so both are read again.
void UICoopInfo::ComeBackTurnOn() {
    selectCurrentDeck();
    refreshInfoItem();
    UIBase::ComeBackTurnOn();
}

// A room that nobody enters ends by itself, and so does one whose host doesn't come.
void UICoopInfo::onFrame() {
    // As long as the client exists there is nothing to clean up.
    if (_match_client_guild || isClosing()) return;
    // The host stays on the screen and can ask again.
    if (_match_room_created) becomeIdle();
    // OnBtnJoinMatch() switches this button off, so it also tells that a join was under way. For a
    // host becomeIdle() has just switched it on, and the screen stays open.
    if (!btn_join->interactable) OnBtnClose();
}

void UICoopInfo::set_open_type(int type) {
    _open_type = type;
    // The open type is the index of its group, so exactly one group of buttons is visible.
    for (int group = 0; group < std::ssize(button_groups); ++group) button_groups[group]->setActive(group == type);
}

void UICoopInfo::refreshInfoItem() {
    item_hero->setup(RefActor::GetActor(modes::currentHero()), [this](Ref<UICoopCardItem>) { OnBtnClickItem_Hero(); });
}

void UICoopInfo::refreshCardItem() {
    for (int index = 0; index < _slot_count; ++index) {
        // The comparison picks the row: with 6 slots, 0 to 2 go to the first and 3 to 5 to the
        // second. With an odd number the second row gets one more.
        const auto view = _cards.take(index, source_card, card_rows[index >= half_slot_count()]);
        const auto slot = userData().getCoopDeckSlot(_current_select_deck, index + 1);
        // A slot that is missing, empty or holds an unknown id ends up as null and is drawn empty.
        if (const auto card = slot && !slot->isEmptyCard() ? RefActor::GetActor(slot->card_ref_id) : nullptr) {
            view->Setup(card, userData().getCoopCardLevel(card->id));
            view->refreshManaState(true, Item_Card::mana_coop);
        } else {
            view->SetupEmpty();
        }
    }
}

void UICoopInfo::CheckCallDailyCardReset() {
    // Nothing to do while time is left or a request is already on its way.
    if (_call_change_d_card || userData().getCoopDailyCardResetTime() > TimeSpan{}) return;
    _call_change_d_card = true;
    HttpClient::RefreshTimeBasedContent(daily_card_content, whileAlive(this, [this](const MsgPackMessage& answer) {
                                            // Cleared whatever the answer says, so a failed
                                            // refresh can be asked for again; the deck editor
                                            // opens again from here on.
                                            _call_change_d_card = false;
                                            userData().PostProcess(answer);
                                        }));
}

void UICoopInfo::selectCurrentDeck() {
    // The deck id counts from 1, the buttons from 0. A deck without a button leaves the selection
    // as it is.
    if (const int index = userData().getCoopCurrentDeckID() - 1; index < _deck_buttons.size())
        OnBtnClickDeck(_deck_buttons.at(index));
}

void UICoopInfo::OnBtnClickDeck(Ref<Item_UIBtn> button) {
    if (_current_btn) _current_btn->showState(Item_UIBtn::state_deselect);
    _current_btn = button;
    button->showState(Item_UIBtn::state_select);
    // The button's index is the deck id itself. It is kept here for the match and not sent to the
    // server by this tap.
    _current_select_deck = button->index();
    refreshCardItem();
}

void UICoopInfo::OnBtnStartMatch() {
    // The client is checked first: if it needs an update, the screen closes and no warning about
    // the deck appears.
    if (isClientFit() && isDeckReady()) startQuickMatch(_current_select_deck);
}

// Takes deck 1, whatever is selected, and doesn't ask whether it is ready.
void UICoopInfo::StartFirstMatch() {
    if (isClientFit()) startQuickMatch(1);
}

// If an update is called for, puts the screen away and brings back the one before. Otherwise the
// answer depends on whether the popup check stops the current hero.
bool UICoopInfo::isClientFit() {
    if (!UIPopupRoot::CheckInduceUpdates_Client(std::string(Const::Update_RenewBattle), 3))
        return !UIPopupRoot::ExptionActorsPopup(modes::currentHero());
    HideNLockAni();
    TurnOnManager::Show_UI();
    return false;
}

bool UICoopInfo::isDeckReady() const {
    if (userData().coop_pve_manager()->CheckRedayDeck(_current_select_deck)) return true;
    warn("CO_OP_ERROR_NO_DECK");
    return false;
}

void UICoopInfo::startQuickMatch(int deck_id) {
    // Comes before the new client is made, because it also cancels a guild room that is still
    // open.
    HideNLockAni();
    MatchClientFactory::getSingleton()->createCoopPve(modes::currentHero(), deck_id, false);
}

void UICoopInfo::OnBtnRequestMatch() {
    // The deck is checked first, so a deck that isn't ready doesn't set the lock. The lock then
    // stops further taps until the room is there or becomeIdle() runs.
    if (!isDeckReady() || std::exchange(_match_room_created_lock, true)) return;
    btn_request->interactable = false;
    // The guild reads what it says now.
    ScreenKeyboardManager::instance()->accept();
    setShown(btn_message, false);
    // Reads the text after the keyboard has handed it over, so the last typing is included.
    _match_client_guild = MatchClientFactory::getSingleton()->createGuildShip_Coop_MakeRoom(
        modes::currentHero(), _current_select_deck, txt_request_message->text);
}

void UICoopInfo::onCreateRoomSuccess(Ref<MatchClient> match_client, const std::string&, std::int64_t match_id,
                                     int server_id) {
    _match_client_guild = match_client;
    _match_room_created = true;
    _match_room_created_lock = false;
    // Both ids are needed later to name the room in cancelRoom().
    _match_id = match_id;
    _server_id = server_id;
    setShown(root_waiting, true);
    setShown(effect_waiting, true);
    btn_request->interactable = true;
    // The same button turns from sending into cancelling, so a quick second tap must not reach its
    // new meaning.
    DoubleTapShield::raise();
    setOnlyClick(btn_request, [this] { OnBtnCancelGuildshipMatch(); });
    btn_request->label_text->setKey("BUTTON_COMMON_BACK");
}

void UICoopInfo::onCreateRoomFail(int error_code) {
    // Frees the lock and the button, so that the player can try again.
    becomeIdle();
    modes::warnOfCreateError(error_code);
}

void UICoopInfo::OnBtnCancelGuildshipMatch() {
    // Without a room there is nothing to cancel, which lets OnBtnClose() and HideNLockAni() call
    // this without asking first.
    if (!_match_room_created) return;
    if (_match_client_guild)
        _match_client_guild->cancelRoom(StateType::guildshipcoop_cancel_createroom, _server_id, _match_id);
    DoubleTapShield::raise();
    becomeIdle();
}

// Undoes whatever asking, waiting or joining has set: client, flags, effects, buttons and the
// click of btn_request. It sends nothing, so an open room has to be cancelled before it.
void UICoopInfo::becomeIdle() {
    _match_client_guild = nullptr;
    _match_room_created = _match_room_created_lock = false;
    setShown(root_waiting, false);
    setShown(effect_waiting, false);
    btn_request->interactable = btn_join->interactable = true;
    setShown(btn_message, true);
    setOnlyClick(btn_request, [this] { OnBtnRequestMatch(); });
    btn_request->label_text->setKey("GUILD_TOGETHER_SEND_BTN");
}

void UICoopInfo::OnBtnJoinMatch() {
    if (!isDeckReady()) return;
    // Blocks a second tap and marks the join for onFrame().
    btn_join->interactable = false;
    _match_client_guild = MatchClientFactory::getSingleton()->createGuildShip_Coop_JoinRoom(
        join_code, modes::currentHero(), _current_select_deck);
    modes::lockUntilStarted(_match_client_guild);
}

void UICoopInfo::onJoinRoomFail(int error_code) {
    Hide();
    TurnOnManager::Show_UI();
    modes::warnOfJoinError(error_code);
}

void UICoopInfo::OnBtnMessageModify() {
    modes::askGuildMessage(chat_max_count,
                           whileAlive(this, [this](const std::string& text) { CallbackUserScreenKeyboard(text); }));
}

void UICoopInfo::CallbackUserScreenKeyboard(const std::string& message) {
    modes::takeGuildMessage(message, txt_request_message);
}

void UICoopInfo::OnBtnEditSlot() {
    // The editor copies the decks when it opens, so it waits until a running refresh of the daily
    // card has been answered.
    if (_call_change_d_card) return;
    UICoopEditSlot::instance()->Show();
    PushTurnOn();
}

void UICoopInfo::OnBtnShowBossInfo() {
    UICoopBossInfo::instance()->Show();
    PushTurnOn();
}

void UICoopInfo::OnBtnClickItem_Hero() {
    PushTurnOn();
    UIMenu::instance()->Hide();
    UISelectHero_Pve::instance()->Show();
}

void UICoopInfo::OnBtnClickItem_Guardian(Ref<UICoopInfo_ActorItem> item) {
    UIGuardianInfo::instance()->Show(item->ref_actor(), item->actor_level());
}

void UICoopInfo::OnBtnShowTutorialPopup() {
    // Opened by hand, the help has nothing to continue with, unlike in Show().
    UITutorialPopup::instance()->ShowTutorialPopup(coop_help_flag, {});
}

void UICoopInfo::OnBtnGuildShip() {
    warn("ALARM_MAIN_NOT_YET");
}

void UICoopInfo::OnBtnClose() {
    TurnOnManager::Show_UI();
    // Must come before Hide(), which clears the room flag; after that the cancel would return
    // early and the server wouldn't be told.
    OnBtnCancelGuildshipMatch();
    Hide();
}

// Closed by its button, or because the match begins: a room is no longer this screen's.
void UICoopInfo::Hide() {
    // Lets go of the client without cancelling, so that a match which is starting isn't called
    // off.
    _match_client_guild = nullptr;
    _match_room_created = false;
    UIBase::Hide();
}

// Another tab is opened.
void UICoopInfo::HideNLockAni() {
    OnBtnCancelGuildshipMatch();
    // The cancel returns early when no room was created, so a client that is joining has to be
    // dropped here.
    _match_client_guild = nullptr;
    UIBase::HideNLockAni();
}

}  // namespace tarnhold
