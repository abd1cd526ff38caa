/*
 * Builds the message boxes and a small bubble for targets. The functions that open a box choose
 * its texts, buttons and actions and end in SpawnPopup, which spawns it and lets UIPopup::Setup
 * fill it. Boxes are children of one root with the newest last, which is where newest() looks for
 * the Back key. The root also remembers the update codes already shown, one shared update box, the
 * bubble and the next unlock time.
 */
#include "ui/framework/popups/UIPopupRoot.h"

#include "app/sound/SoundControl.h"
#include "core/constants/GameConst.h"
#include "engine/device/Device.h"
#include "engine/loop/Loop.h"
#include "engine/widgets/Text.h"
#include "net/config/AppConfig.h"
#include "refdata/text/StringManager.h"
#include "ui/framework/Kit.h"
#include "ui/framework/UIHost.h"
#include "ui/framework/icons/Others_IconsData_Manager.h"
#include "ui/framework/icons/Others_UIData_Manager.h"
#include "ui/framework/popups/UIInform.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {
namespace {

constexpr int first_update_code = 1000, last_update_code = 1099, exception_actors_code = 4;
constexpr int target_state_option = 0;

std::string words(std::string_view key) {
    return StringManager::FindUIString(key);
}

std::string usualTitle() {
    return words("POPUP_COMMON_TITLE");
}

PopupAction thenOpenShop(PopupAction first, UIHost::ShopPart part) {
    // The box is closed by now. An empty `first` does nothing, so the shop opens either way.
    return [first, part](UIPopup& box) {
        first(box);
        uiHost().openShop(part);
    };
}

void playClick() {
    SoundControl::PlayGroupSound("snd_ui_outgame.button_click_01");
}

void openMarket() {
    engine::openAddress(AppConfig::market_url);
}

}  // namespace

Ref<UIPopup> UIPopupRoot::SpawnPopup(PopupLayout layout, const std::string& title, const std::string& text,
                                     PopupAction confirm, PopupAction other, PopupExtras extras) {
    const Ref<UIPopup> box = spawn<UIPopup>("popup_box");
    try {
        // Throws if the extras hold more than three buttons.
        box->Setup(layout, title, text, std::move(confirm), std::move(other), std::move(extras));
    } catch (...) {
        box->Hide();  // half a box would hold the screen
        throw;
    }
    return box;
}

Ref<UIPopup> UIPopupRoot::SpawnOk(const std::string& text, PopupAction confirm) {
    return SpawnPopup(Ok, usualTitle(), text, std::move(confirm));
}

Ref<UIPopup> UIPopupRoot::SpawnYesNo(const std::string& text, PopupAction confirm, PopupAction other) {
    return SpawnPopup(YesNo, usualTitle(), text, std::move(confirm), std::move(other));
}

Ref<UIPopup> UIPopupRoot::SpawnnotEnoughGold(PopupAction pre_confirm) {
    return SpawnYesNo(words("SHOP_CASHSHOP_NOT_ENOUGH_GOLD_WITH_BUY"),
                      thenOpenShop(pre_confirm, UIHost::ShopPart::gold));
}

Ref<UIPopup> UIPopupRoot::SpawnNotEnoughRuby(PopupAction pre_confirm, PopupAction other) {
    return SpawnYesNo(words("SHOP_CASHSHOP_NOT_ENOUGH_RUBY_WITH_BUY"),
                      thenOpenShop(pre_confirm, UIHost::ShopPart::ruby), std::move(other));
}

Ref<UIPopup> UIPopupRoot::SpawnPopupPartialBuy(int payment_type, int shortfall, PopupAction confirm,
                                               PopupAction other) {
    constexpr int ruby = GameConst::PaymentType::cash;
    // Only gold can be bought so.
    const bool gold = payment_type == GameConst::PaymentType::gold;
    const int price = gold ? uiHost().CalcPriceRuby_Buy_Gold(shortfall) : 0;
    const auto pay = [=](UIPopup& box) {
        // The price may have changed while the box was open. The player agreed to the one shown,
        // so a different one counts as a refusal.
        if (gold && uiHost().CalcPriceRuby_Buy_Gold(shortfall) != price) {
            other(box);
            return warn("SHOP_OFFER_CHANGED");
        }
        // Keeps its own copy of `other`, since it may run after this action has returned. `gone`
        // lives for this call only, so `other` must not keep the reference.
        const auto refused = [other] {
            UIPopup gone;  // the answer comes from a later box
            other(gone);
        };
        if (uiHost().CheckPurchasePossible(ruby, price, refused)) confirm(box);
    };
    return SpawnPopup(ConfirmPayment, gold ? usualTitle() : "", gold ? words("SHOP_LACK_GOLD_BUY_RUBY") : "", pay,
                      other, {.ruby_count = price, .payment_icon = Others_IconsData_Manager::GetPaymentIcon(ruby, 0)});
}

Ref<UIPopup> UIPopupRoot::BuyPartial(const std::string& text, int payment_type, int amount, PopupAction confirm,
                                     PopupAction no) {
    return SpawnPopup(
        ConfirmPayment, usualTitle(), text, std::move(confirm), std::move(no),
        {.ruby_count = amount, .payment_icon = Others_IconsData_Manager::GetPaymentIcon(payment_type, 0)});
}

void UIPopupRoot::SpanwPopupInduceUpdates(int code, InduceUpdateType) {
    // Both ends count: 1000 and 1099 open a box, 999 and 1100 do not.
    if (code >= first_update_code && code <= last_update_code) spawnUpdateBox("SERVER", code);
}

bool UIPopupRoot::CheckInduceUpdates_Client(const std::string& content, int code) {
    std::set<int>& induced = instance()->_induced_codes;
    // The box is tried last, so a code is noted only once its box has come up. During the start
    // step none does, and the code stays free for a later call.
    if (!AppConfig::isUpdated(content) || induced.contains(code) || !spawnUpdateBox("CLIENT", code)) return false;
    induced.insert(code);
    return true;
}

bool UIPopupRoot::ExptionActorsPopup(int hero_ref_id) {
    if (!userData().CheckExceptionActors(hero_ref_id)) return false;
    Ref<UIPopup>& box = instance()->_exception_box;
    // One box serves all heroes: while it is up, a further call only reports true, and after it is
    // closed the next call opens it anew.
    if (!box) box = spawnUpdateBox("CLIENT", exception_actors_code);
    // True tells that the check applies to the hero, even where no box could open.
    return true;
}

Ref<UIPopup> UIPopupRoot::spawnUpdateBox(const std::string& side, int code) {
    if (uiHost().is_start_step()) return {};
    const auto part = [&](std::string_view name) {
        // For CLIENT, TITLE and 4 the key is REQUEST_UPDATE_CLIENT_TITLE_4; if its text is empty,
        // that of REQUEST_UPDATE_SERVER_TITLE_1000 is used.
        const std::string own = words(formatText("REQUEST_UPDATE_{0}_{1}_{2}", side, name, code));
        return own.empty() ? words(formatText("REQUEST_UPDATE_SERVER_{0}_{1}", name, first_update_code)) : own;
    };
    const auto update = [] {
        playClick();
        openMarket();
    };
    // playClick goes in as `other`, which Setup gives to the Back key. The confirm action stays
    // empty because the buttons carry their own.
    return SpawnPopup(Custom, part("TITLE"), part("DESC"), {}, playClick,
                      {.buttons = {{words("POPUP_COMMON_BUTTON_CLOSE")}, {part("BUTTON"), update}}});
}

void UIPopupRoot::SpawnTargetState(const std::string& title, const std::string& desc, Float2 local_pos, int state) {
    if (uiHost().getShowOption_Index(target_state_option)) return;
    const Ref<UIPopupRoot> root = instance();
    if (root->_bubble) destroy(root->_bubble->node());
    const Ref<UIToast> bubble = root->_bubble = spawn<UIToast>("toast_bubble");
    bubble->txt_message->text = desc.empty() ? title : title + "\n" + desc;
    bubble->txt_message->color = Others_UIData_Manager::getInformColorTitle(state);
    bubble->fit();
    // newest() looks at the last child only, so a bubble left there would hide an open box from
    // the Back key.
    bubble->node()->moveFirst();  // under the boxes
    // Raised by its own height above the given point, which needs the size from fit; keepOnScreen
    // must follow, as it corrects this place.
    bubble->node()->setAnchoredPosition(local_pos + Float2{0, bubble->node()->size().y});
    keepOnScreen(*bubble->node());
    bubble->play();
}

Ref<UIPopup> UIPopupRoot::SpawnReviewPopup() {
    return SpawnPopup(Custom, words("POPUP_REVIEW_TITLE"), words("POPUP_REVIEW_DESC"), {}, {},
                      {.buttons = {{words("POPUP_COMMON_BUTTON_CLOSE")},
                                   {words("POPUP_REVIEW_BUTTON_SUPPORT"), [] { uiHost().showSupportCenter(); }},
                                   {words("POPUP_REVIEW_BUTTON_RATE"), openMarket}}});
}

Ref<UIPopup> UIPopupRoot::SpawnPopupKelmoraRegister() {
    return SpawnOk(words("POPUP_KELMORA_REGISTER"));
}

// With texts that are there before the tables.
Ref<UIPopup> UIPopupRoot::SpawnQuitPopup() {
    // No `other` is given, so the Back key closes this box and does not quit.
    return SpawnPopup(Custom, words("QUIT_TITLE"), words("QUIT_DESC"), {}, {},
                      {.buttons = {{words("POPUP_COMMON_BUTTON_NO")},
                                   {words("QUIT_TITLE"), [] { engine::Loop::current().quit(); }}}});
}

void UIPopupRoot::SetNextUnlockTime(double seconds) {
    // Stored as a point in time: at 100, a wait of 30 gives 130, to be compared with
    // engine::now().
    instance()->_next_unlock_time = engine::now() + seconds;
}

double UIPopupRoot::nextUnlockTime() {
    return instance()->_next_unlock_time;
}

Ref<UIPopup> UIPopupRoot::newest() {
    const Ref<Node> root = instance()->node();
    // Null when there is no child, or when the only one is the bubble, which is a UIToast and no
    // box.
    return root->childCount() > 0 ? root->child(root->childCount() - 1)->get<UIPopup>() : nullptr;
}

}  // namespace tarnhold
