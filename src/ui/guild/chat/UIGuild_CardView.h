/*
 * Pairs a row that can stand in any list with the window that makes such rows for itself. The two
 * depend on each other: the window sets up rows, and a row calls the window's instance to drop a
 * finished request and refresh the list. Requests and rows are held separately, so a change to
 * _list_message does not show in the rows until RefreshLoop runs.
 */
#pragma once

#include <vector>

#include "engine/animation/Particles.h"
#include "engine/animation/Tween.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/guild/chat/UISocial_ChatItem_Base.h"

namespace tarnhold {

class MsgPackMessage;
struct GuildMessageSupprot;

// A member's request for cards, in the chat and on the board.
class UISocial_ChatItem_Supprot : public UISocial_ChatItem_Base {
public:
    Ref<Text> txt_title, txt_possesion_count, txt_gauge_count, txt_my_response_count, txt_btn_support;
    Ref<Image> icon_card, img_gauge;
    Ref<Slider> slider_gauge;
    Ref<Button> btn_support;
    Ref<Node> btn_effect;
    std::vector<Ref<engine::Particles>> eff_supportApply;

    // Entry for a list that hands out cells by index; the board skips it and passes the message to
    // Setup directly.
    void ScrollCellIndex(int index) { Setup(GetMessage(index)); }
    using UISocial_ChatItem_Base::Setup;
    // Hides the base class's overloads of the same name, which is why the using line above is
    // needed.
    void Setup(const Shared<GuildMessage>& message);
    void OnBtnSupprot();
    void OnBtnToolTip(bool active) {}
    void DisableEffect() {}
    void OnAnimationProcess(int index) override;
    // A request that is complete leaves board and chat with its row.
    void onHidden() override;

    FIELDS(UISocial_ChatItem_Supprot, txt_title, txt_possesion_count, txt_gauge_count, txt_my_response_count,
           txt_btn_support, icon_card, img_gauge, slider_gauge, btn_support, btn_effect, eff_supportApply)
    BUTTONS(UISocial_ChatItem_Supprot, OnBtnSupprot)
    CALLS(UISocial_ChatItem_Supprot, ScrollCellIndex)

private:
    void showCard();
    void SetupCount(int prev_count, int cur_count);
    void showCount(int count);
    void completeSoon();
    void RemoveMessage();
    std::string refusal() const;
    void showDonation(const MsgPackMessage& answer, int card_id);
    void StartEvent();
    static void EndEvent();

    // Null before the first Setup and when take has been given nothing to show; OnBtnSupprot tests
    // for that.
    Shared<GuildMessageSupprot> _request;
    // Its callbacks use this row and its current request, so Setup cancels it before changing the
    // request.
    engine::Tween _gauge_tween;
    // Stays at 1 when the card has no reference data, so lookups by rarity still have a key.
    int _actor_rarity = 1;
    // Also tells onHidden to remove the request, so it must not carry over to the next one.
    bool _disable = false;  // the request is complete
    bool _my_request = false;
};

// The guild's open requests for cards, and the way to make one.
class UIGuild_CardView : public UIWindow<UIGuild_CardView> {
public:
    Ref<Node> uiItemRoot, uiButtonTextRoot, txt_empty;
    Ref<Button> uiRequestButton;
    Ref<Text> uiRequestButtonText, uiRequestRemainTime, uiResponseRemainCount;
    Ref<UISocial_ChatItem_Supprot> item_source;

    // Cleared by RefreshLoop, the step that makes the rows anew.
    bool refill_loop = false;  // a new request has come since the rows were made

    void Show() override;
    void Setup();
    void RefreshRequest();
    void RefreshMessage();
    void RefreshLoop();
    void RefreshDesc();
    void SetLastSupportChatTime();
    // Compares pointers, not contents, and does nothing if the request is not listed. The rows are
    // left as they are.
    void RemoveMessage(const Shared<GuildMessageSupprot>& support_msg) { std::erase(_list_message, support_msg); }
    void RemoveItemList() { _list_items.clear(); }
    // As of the last RefreshDesc; donations made since then are not yet taken off.
    int cur_remain_response_count() const { return _cur_remain_response_count; }

    void OnBtnRequest();
    void OnBtnShowHelpPopup();
    void OnBtnClose();
    void onEnabled() override;
    void onFrame() override;

    FIELDS(UIGuild_CardView, uiItemRoot, uiButtonTextRoot, txt_empty, uiRequestButton, uiRequestButtonText,
           uiRequestRemainTime, uiResponseRemainCount, item_source)
    BUTTONS(UIGuild_CardView, OnBtnRequest, OnBtnShowHelpPopup, OnBtnClose)

private:
    // Sorted by event_time, oldest first.
    std::vector<Shared<GuildMessageSupprot>> _list_message;
    PooledRows<UISocial_ChatItem_Supprot> _list_items;
    // The first is stopped when no wait is left; the second is set again by each RefreshDesc.
    ScreenTimer _next_update_time, _next_update_time_daily_refresh;
    int _cur_remain_response_count = 0;
};

}  // namespace tarnhold
