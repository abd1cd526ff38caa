/*
 * Declares the co-op entry screen, whose open type decides which group of buttons is shown. The
 * same window serves quick matches, guild hosts and guild guests. A host moves from asked to
 * created and back to idle, tracked by the lock, the room flag and the client. InitUserData()
 * reads the deck and slot counts that opening relies on.
 */
#pragma once

#include <array>
#include <string>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class Item_Card;
class Item_UIBtn;
class MatchClient;
class UICoopCardItem;
class UICoopInfo_ActorItem;

// The door to co-op: hero and deck, and the button that finds a partner, calls the guild or follows its call.
class UICoopInfo : public UIWindow<UICoopInfo> {
public:
    // The values are also indexes into button_groups, so their order must match the order of that
    // array.
    static constexpr int open_type_quick = 0, open_type_guild_request = 1, open_type_guild_join = 2;
    // Passed on as the limit when the player is asked for a guild message.
    static constexpr int chat_max_count = 20;

    Ref<UIBlurredBackground> background, waiting_background;
    Ref<Node> img_back, content_pivot, root_waiting, effect_waiting;
    Ref<Text> txt_title, txt_request_message, txt_join_message;
    Ref<UICoopCardItem> item_hero;
    Ref<ScrollView> scroll_deck_buttons;
    Ref<Item_UIBtn> source_deck_button;
    // The first half of the slots, then the second.
    std::array<Ref<Node>, 2> card_rows;
    Ref<Item_Card> source_card;
    std::array<Ref<Node>, 3> button_groups;  // by open type
    // The click of btn_request is set in code, as it changes between asking and cancelling; that
    // is why it has no entry in BUTTONS below.
    Ref<Button> btn_request, btn_message, btn_join;

    void InitSingleton() override;
    void InitUserData() override;
    void Show() override;
    void ShowForGuildMatch(bool is_request, const std::string& message, const std::string& code);
    void ComeBackTurnOn() override;
    void Hide() override;
    void HideNLockAni() override;
    void onFrame() override;
    int open_type() const { return _open_type; }
    void set_open_type(int type);
    // Rounds down: 5 slots give 2.
    int half_slot_count() const { return _slot_count / 2; }

    void refreshInfoItem();
    void refreshCardItem();
    // Can be called repeatedly: it sends a request once the time has run out and none is under
    // way.
    void CheckCallDailyCardReset();
    void OnBtnClickDeck(Ref<Item_UIBtn> button);

    void OnBtnStartMatch();
    void StartFirstMatch();
    void OnBtnRequestMatch();
    // Tells whether an answer belongs to the client this screen waits for, and not to one that it
    // has given up.
    bool awaits(Ref<MatchClient> match_client) const { return match_client == _match_client_guild; }
    bool awaitsRoom() const { return static_cast<bool>(_match_client_guild); }
    // Moves the host from asking to waiting; the lock is freed because the room flag takes over.
    void onCreateRoomSuccess(Ref<MatchClient> match_client, const std::string& match_code, std::int64_t match_id,
                             int server_id);
    void onCreateRoomFail(int error_code);
    void OnBtnCancelGuildshipMatch();
    void OnBtnJoinMatch();
    void onJoinRoomFail(int error_code);
    void OnBtnMessageModify();
    void CallbackUserScreenKeyboard(const std::string& message);

    void OnBtnEditSlot();
    void OnBtnShowBossInfo();
    void OnBtnClickItem_Hero();
    void OnBtnClickItem_Guardian(Ref<UICoopInfo_ActorItem> item);
    void OnBtnShowTutorialPopup();
    void OnBtnGuildShip();
    void OnBtnClose();

    FIELDS(UICoopInfo, background, waiting_background, img_back, content_pivot, root_waiting, effect_waiting, txt_title,
           txt_request_message, txt_join_message, item_hero, scroll_deck_buttons, source_deck_button, card_rows,
           source_card, button_groups, btn_request, btn_message, btn_join)
    BUTTONS(UICoopInfo, OnBtnStartMatch, OnBtnJoinMatch, OnBtnMessageModify, OnBtnEditSlot, OnBtnShowBossInfo,
            OnBtnClickItem_Hero, OnBtnShowTutorialPopup, OnBtnGuildShip, OnBtnClose)

private:
    void open();
    void selectCurrentDeck();
    // The common starting state, used on opening and after a room has ended, failed or been
    // cancelled.
    void becomeIdle();
    // May close the screen and show a popup, so call it when a match is really wanted.
    bool isClientFit();
    // Warns the player itself when the deck isn't ready.
    bool isDeckReady() const;
    void startQuickMatch(int deck_id);

    int _open_type = open_type_quick;
    // Six is a default until InitUserData() reads the real numbers.
    int _slot_count = 6, _deck_count = 0;
    // A deck id counting from 1; -1 until a deck is first chosen.
    int _current_select_deck = -1;
    Ref<Item_UIBtn> _current_btn;
    PooledRows<Item_UIBtn> _deck_buttons;
    PooledRows<Item_Card> _cards;

    std::string join_code;
    // Set for host and guest alike; null when no guild match is being arranged.
    Ref<MatchClient> _match_client_guild;
    // True while a room stands that would have to be cancelled.
    bool _match_room_created = false;
    bool _match_room_created_lock = false;  // it was asked for
    // With _match_id it names the room; both mean something only while _match_room_created is
    // true.
    int _server_id = 0;
    std::int64_t _match_id = 0;
    // A refresh of the daily card is under way, during which the editor can't be opened.
    bool _call_change_d_card = false;
};

}  // namespace tarnhold
