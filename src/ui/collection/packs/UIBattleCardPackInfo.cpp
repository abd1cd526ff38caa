/*
 * Runs the popup of a won chest that isn't open yet. ShowUp picks the card or rune panel by reward
 * type, loads the chest's model and opens the window only when the load calls back. UpdateState
 * then shows either the start button or the countdown with its price, and a one-second timer keeps
 * them current. The buttons send a request, close the popup when it is answered and leave the
 * result to the chest strip on the battle tab.
 */
#include "ui/collection/packs/UIBattleCardPackInfo.h"

#include "core/codec/MsgPackMessage.h"
#include "engine/picture/Canvas.h"
#include "net/api/HttpClient.h"
#include "refdata/battle/RefRune.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/pack_info/Item_CardPack.h"
#include "ui/collection/pack_info/UIShopCardPackInfo_CardItem.h"
#include "ui/collection/packs/UIBattleRewardBox.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/Answers.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/cards/CardPackManager.h"

namespace tarnhold {

using namespace collection;

namespace {

Ref<UIBattleRewardBox> chestStrip() {
    return UIMainBattle3::instance()->reward_cardpack;
}

}  // namespace

void UIBattleCardPackInfo_PackInfoBase::SetupData(const UserCardPackSlot& user_cardpack_slot) {
    _pack_id = user_cardpack_slot.cardpack_ref_id;
    _terms = IBattlePack::of(user_cardpack_slot);
}

void UIBattleCardPackInfo_PackInfoBase::LoadPackObj(Ref<Node> root, Ref<Node> canvas_target_objj,
                                                    std::function<void(Ref<Item_CardPack>)> callback) const {
    Item_CardPack::load(pack_icon(), root, canvas_target_objj, std::move(callback));
}

Row<RefCardPack> UIBattleCardPackInfo_CardPack::ref_cardpack() const {
    return RefDataManager::GetRefData<RefCardPack>(_pack_id);
}

std::string UIBattleCardPackInfo_CardPack::pack_name() const {
    return StringManager::GetCardPackName(_pack_id);
}

std::string UIBattleCardPackInfo_CardPack::pack_icon() const {
    return ref_cardpack()->icon;
}

void UIBattleCardPackInfo_CardPack::Setup(int league_id) {
    // The panel is reused from chest to chest, so the lines of the last one have to go first, also
    // for the early return below.
    showAll(arr_reward_card, false);
    const auto result = ClientCardPackResultSearcher::FindCardPackResult(*ref_cardpack(), league_id);
    // Gold is listed only where some is certain: a range of 0 to 50 hides the part, 1 to 50 shows
    // it.
    setShown(part_gold, result && result->GoldMin() >= 1 && result->GoldMax() > 0);
    if (!result) return setText(txt_total_card, "0");
    setText(txt_gold_amoount, UIShopCardPackInfo_CardItem::goldText(*result));
    txt_total_card->text = "x" + grouped(UIShopCardPackInfo_CardItem::showSureCards(arr_reward_card, *result));
    // Has to follow showSureCards, which is handed these lines. They were hidden at the top, so
    // one that is shown now belongs to this pack.
    setShown(part_fixed, std::ranges::any_of(arr_reward_card, [](auto line) { return isShown(line); }));
    engine::rebuild(node());
}

Row<RefRuneBox> UIBattleCardPackInfo_RunePack::ref_runebox() const {
    return RefDataManager::GetRefData<RefRuneBox>(_pack_id);
}

std::string UIBattleCardPackInfo_RunePack::pack_name() const {
    return StringManager::GetRunPackName(_pack_id);
}

std::string UIBattleCardPackInfo_RunePack::pack_icon() const {
    return ref_runebox()->custom_thumbnail;
}

// The league has no influence on a rune box, hence the unnamed parameter. A box is presented as
// exactly one rune and no gold.
void UIBattleCardPackInfo_RunePack::Setup(int) {
    setShown(part_gold, false);
    setShown(part_total_card, true);
    txt_total_card->text = "x1";
    showAll(arr_reward_card, false);
    // A box of any rarity holds at least a common rune.
    arr_reward_card.at(0)->setup(UIShopCardPackInfo_CardItem::FixedType::Rune,
                                 std::max<int>(Rarity::normal, ref_runebox()->rarity), 1);
    engine::rebuild(node());
}

// ---- the popup

void UIBattleCardPackInfo::ShowUp(const Shared<UserCardPackSlot>& slot) {
    Item_CardPack::giveBack(current_item);
    user_cardpack_slot = slot;
    // A timer left from the last chest could otherwise run UpdateState while the new one is still
    // loading.
    next_update_time.stop();
    const bool cards = slot->reward_type == RewardType::unpack_card_pack,
               runes = slot->reward_type == RewardType::rune_box;
    setShown(cardpack_info, cards);
    setShown(runepack_info, runes);
    if (!cards && !runes) return;
    selected_info_base = cardpack_info;
    if (runes) selected_info_base = runepack_info;
    selected_info_base->SetupData(*slot);
    // Can be asked only after SetupData, which sets the id and terms it looks at. Beyond this
    // point terms() is read without a further check.
    if (!selected_info_base->is_valid()) return;

    UINetworkLoading::instance()->Show();
    // The window isn't open yet when ShowUp returns. The callback takes the loading display away
    // in either case, since the model may be null and showChest then uses the flat picture.
    selected_info_base->LoadPackObj(img_cardpack->node()->parent(), node(), [this](Ref<Item_CardPack> model) {
        UINetworkLoading::instance()->Hide();
        showChest(model);
    });
}

void UIBattleCardPackInfo::showChest(Ref<Item_CardPack> model) {
    // Calls the base directly, because this class's own Show throws.
    UIWindow::Show();
    // Repeated from ShowUp: if ShowUp ran twice before a load ended, the first model to arrive is
    // current by now and has to make way for the second.
    Item_CardPack::giveBack(current_item);
    current_item = model;
    setShown(img_cardpack, !model);
    if (model)
        model->stand();
    else
        setSprite(img_cardpack, selected_info_base->pack_icon());
    txt_league_name->text = StringManager::GetLeagueName(user_cardpack_slot->league_ref_id);
    txt_pack_name->text = selected_info_base->pack_name();
    selected_info_base->Setup(user_cardpack_slot->league_ref_id);
    // Comes after the window is shown, because it may close it again: if the time ran out during
    // the load, RefreshPaymentAmount calls Hide.
    UpdateState();
    engine::rebuild(pivot_layout);
}

void UIBattleCardPackInfo::Show() {
    throw Error("Show ShowUp Method With UserCardPackSlot");
}

void UIBattleCardPackInfo::Hide() {
    // Under the lock the call is dropped, not postponed, so a caller that still wants the popup
    // closed has to call again.
    if (!UIScreenLock::isShown()) UIWindow::Hide();
}

void UIBattleCardPackInfo::UpdateState() {
    const IBattlePack& terms = selected_info_base->terms();
    const int status = user_cardpack_slot->slot_status;
    // A slot in neither status shows neither part.
    const bool waits = status == GameConst::CardPackSlot::SlotStatus::wait,
               unlocks = status == GameConst::CardPackSlot::SlotStatus::progress;
    setShown(part_ready, waits);
    setShown(part_in_release, unlocks);
    if (unlocks) {
        Icons::GetPaymentIcon(terms.payment_type, terms.payment_ref_id, into(img_payment_method));
        RefreshPaymentAmount();
    } else if (waits) {
        const bool can_start = !userData().card_pack_manager()->has_in_release();
        enable_start_button(can_start);
        txt_release_duration->text = can_start ? StringManager::MakeTimeSpanString(terms.full_wait_time_sec)
                                               : uiText("COLLECTION_ANOTHER_OPENS");
        // While another chest is unlocking, the state is checked again every second, so the button
        // comes alive once that one is done. When the player can start, nothing here changes by
        // itself and the timer rests.
        can_start ? next_update_time.stop() : next_update_time.setIn(1);
    }
}

void UIBattleCardPackInfo::enable_start_button(bool enabled) {
    btn_start->interactable = enabled;
    setGray(part_ready, !enabled);
}

int UIBattleCardPackInfo::CalcuatePaymentForImmediateOpen(TimeSpan duration, const IBattlePack& battle_pack) {
    // Once the time is up the price is 0. RefreshPaymentAmount and the chest strip both take that
    // as the sign that the chest is open.
    if (duration <= TimeSpan()) return 0;
    // The interval is in minutes. With 25 minutes left, an interval of 10 and a cost of 3, 2.5 is
    // rounded up to 3 intervals and the price is 9.
    const float intervals = static_cast<float>(duration.totalMinutes()) / static_cast<float>(battle_pack.cost_interval);
    return toInt32(static_cast<double>(std::ceil(intervals)) * battle_pack.payment_cost);
}

void UIBattleCardPackInfo::RefreshPaymentAmount() {
    const TimeSpan left = user_cardpack_slot->remain_end_duration();
    // Kept in a member, so that OnBtnUnlockImmediate checks the player's funds against the price
    // last shown.
    payment_cost = CalcuatePaymentForImmediateOpen(left, selected_info_base->terms());
    if (payment_cost < 1) {
        next_update_time.stop();
        return Hide();
    }
    txt_remain_time->text = StringManager::MakeTimeSpanString(left);
    txt_payment_amount->text = numberText(payment_cost);
    next_update_time.setIn(1);
}

void UIBattleCardPackInfo::onFrame() {
    // One timer serves both parts: the countdown needs a new price, a waiting chest a new look at
    // whether it may start.
    if (next_update_time.isDue()) part_in_release->active() ? RefreshPaymentAmount() : UpdateState();
}

void UIBattleCardPackInfo::OnBtnStartUnlock() {
    const auto refresh = [] { chestStrip()->Refresh(); };
    // The strip is refreshed after a refusal as well, so that it matches the account again
    // whatever the outcome.
    HttpClient::CardPackSlotBegin(
        user_cardpack_slot->slot_sequence,
        underLock(this, {.always = [this] { Hide(); }, .refused = tellFailureAnd(refresh), .then = refresh}));
}

void UIBattleCardPackInfo::OnBtnUnlockImmediate() {
    if (offerShopIfLacking(selected_info_base->terms().payment_type, payment_cost)) return Hide();
    // Stops the countdown while the request is under way, so the price no longer changes and the
    // popup doesn't close by itself.
    next_update_time.stop();
    // The first argument asks for the paid opening before the time is up; the strip passes false
    // for a chest that has run its time.
    HttpClient::CardPackSlotEnd(
        true, user_cardpack_slot->slot_sequence,
        underLock(this, {.always = [this] { Hide(); },
                         .refused = tellFailureAnd([] { chestStrip()->Refresh(); }),
                         .then = [](const MsgPackMessage& answer) { chestStrip()->presentClaim(answer); }}));
}

void UIBattleCardPackInfo::OnBtnClose() {
    // The tutorial holds back only this button. The other paths to Hide still close the popup.
    if (!UITutorial_TEST::instance()->isRemainCardUnpack()) Hide();
}

}  // namespace tarnhold
