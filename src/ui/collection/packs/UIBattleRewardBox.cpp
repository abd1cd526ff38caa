/*
 * Keeps the row of won chests on the battle tab in step with the account. Refresh empties the
 * places and fills them from the slots of the card pack manager; each place then holds its own
 * state, and a change of state redraws it. An unlocking place checks its price every second and
 * turns to opened when that reaches 0. A tap goes up to the strip, which opens the info popup or
 * claims the chest, and a claim ends in the pack opening show and another Refresh.
 */
#include "ui/collection/packs/UIBattleRewardBox.h"

#include "core/codec/MsgPackMessage.h"
#include "net/api/HttpClient.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/packs/UIBattleCardPackInfo.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/shared/Answers.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/cards/CardPackManager.h"

namespace tarnhold {

using namespace collection;

void UIBattleRewardBoxItem::SetUp(const Shared<UserCardPackSlot>& user_cardpack_slot_data) {
    const UserCardPackSlot& slot = *user_cardpack_slot_data;
    // A pack id of 0 marks a slot without a chest.
    if (slot.cardpack_ref_id == 0) return SetEmpty();
    // The slot and terms have to be stored before the texts and the state are set, since both read
    // them.
    _slot_data = user_cardpack_slot_data;
    battle_pack_data = IBattlePack::of(slot).value_or(IBattlePack());
    icon->Holding = true;
    setSprite(icon, IBattlePack::iconOf(slot));
    Icons::GetPaymentIcon(battle_pack_data.payment_type, battle_pack_data.payment_ref_id, into(img_payment));
    txt_from_league_name->on_change_language.set({this, 0, [this] { OnChangeLanguage(); }});
    // Called once by hand, because the registration above only covers later changes of language.
    OnChangeLanguage();

    if (slot.slot_status == GameConst::CardPackSlot::SlotStatus::progress) {
        // A chest keeps the progress status after its time has run out, so is_open() decides
        // between the two states.
        setState(slot.is_open() ? BoxState::opened : BoxState::in_release);
    } else if (slot.slot_status == GameConst::CardPackSlot::SlotStatus::wait) {
        setState(BoxState::ready);
        SetOpenAble(userData().card_pack_manager()->in_release_slot_data());
    }
}

void UIBattleRewardBoxItem::SetEmpty() {
    // Written directly and not through setState: a place starts out as empty, and setState would
    // then skip the redraw that hides its parts. _slot_data stays, so is_empty() has to be asked
    // before sequence() is used.
    _box_state = BoxState::empty;
    OnChangeState();
}

void UIBattleRewardBoxItem::SetOpenAble(const Shared<UserCardPackSlot>& in_release_data) {
    if (is_ready()) setShown(rt_unlock_guide, !in_release_data);
}

void UIBattleRewardBoxItem::setState(BoxState state) {
    // exchange returns the former state, so setting the same state twice neither redraws the place
    // nor restarts its animation.
    if (std::exchange(_box_state, state) != state) OnChangeState();
}

void UIBattleRewardBoxItem::OnChangeState() {
    const bool unlocking = _box_state == BoxState::in_release;
    setShown(empty_desc, is_empty());
    btn->interactable = !is_empty();
    setShown(icon, !is_empty());
    setShown(root_locked_ui, is_ready());
    setShown(root_unlock_ing_ui, unlocking);
    setShown(root_opened_ui, is_rewardable());
    showAll(active_decos, is_rewardable());
    Icons::GetLobbyCardPackSlotBase(is_rewardable() ? 2 : unlocking ? 1 : 0, into(state_board));
    state_board->color = {1, 1, 1, is_rewardable() ? 1 : before_open_state_base_alpha};
    animateState();
    // An opened chest no longer blocks the others, so the strip updates the guides of the waiting
    // ones. That changes no state and can't lead back here.
    if (is_rewardable()) owner_box()->OnOpendState();
    if (unlocking)
        RefreshTime(false);
    else
        next_update_time.stop();
}

void UIBattleRewardBoxItem::animateState() {
    if (is_rewardable())
        fire(anim, "enable");
    else if (_box_state == BoxState::in_release)
        fire(anim, "wait");
    else
        anim->rebind();
}

void UIBattleRewardBoxItem::onEnabled() {
    setShown(eff_translate_opend, false);
    // Enabling is no change of state, so the animation that fits the present one has to be started
    // here.
    animateState();
}

void UIBattleRewardBoxItem::OnChangeLanguage() {
    txt_from_league_name->text = StringManager::GetLeagueName(_slot_data->league_ref_id);
    txt_duration->text = StringManager::MakeTimeSpanString(battle_pack_data.full_wait_time_sec);
    RefreshTime(true);
}

int UIBattleRewardBoxItem::price() const {
    // Shares the popup's formula, so that both show the same price for the same time left.
    return UIBattleCardPackInfo::CalcuatePaymentForImmediateOpen(_slot_data->remain_end_duration(), battle_pack_data);
}

void UIBattleRewardBoxItem::RefreshTime(bool changeLanguage) {
    txt_remain_time->text = StringManager::MakeTimeSpanString(_slot_data->remain_end_duration());
    txt_payment_amount->text = grouped(price());
    // A change of language only rewrites the texts. Setting the timer then would start the
    // countdown on a chest that isn't unlocking.
    if (!changeLanguage) next_update_time.setIn(1);
}

void UIBattleRewardBoxItem::CheckRefreshTime() {
    if (price() != 0) return RefreshTime(false);
    setState(BoxState::opened);
    // Shown only here, when the time runs out on screen; a chest that SetUp finds open gets no
    // such effect.
    setShown(eff_translate_opend, true);
    next_update_time.stop();
}

void UIBattleRewardBoxItem::onFrame() {
    if (next_update_time.isDue()) CheckRefreshTime();
}

void UIBattleRewardBoxItem::ActiveGet(std::function<void()> time_out_handler) {
    anim->rebind();
    anim->play("UI_MainBattle_Chest_Get");
    playOutgame("chest_get", owner_box()->node());
    start(this, [this, time_out_handler]() -> Routine {
        // Waits for the frame to end before the length is read, so that the animator has had a
        // chance to take up the clip.
        co_await EndOfFrame{};
        const float length = anim->nextLength();
        // The handler comes 0.1 s before the clip ends: a length of 1 s waits 0.9 s. Without a
        // length, 1.5 s is used.
        co_await Seconds{length > 0 ? length - 0.1f : 1.5f};
        if (time_out_handler) time_out_handler();
    });
}

int UIBattleRewardBoxItem::sequence() const {
    // A place that never held a chest gives -1, which getrewradBoxItemIndex answers with null.
    return _slot_data ? _slot_data->slot_sequence : -1;
}

Ref<UIBattleRewardBox> UIBattleRewardBoxItem::owner_box() const {
    return node()->above<UIBattleRewardBox>();
}

void UIBattleRewardBoxItem::OnBtnSelect() {
    constexpr int nickname_step = 0x4;
    const auto tutorial = userData().tutorial();
    // Tests a single bit: a step_seq of 5 has it, 3 doesn't. The tap is ignored only if the bit is
    // set and the tutorial step remains as well.
    if (tutorial && (tutorial->step_seq & nickname_step) && UITutorial_TEST::instance()->isRemainShowPackageStep())
        return;
    owner_box()->OnSelectedItem(this);
}

// ---- the strip

void UIBattleRewardBox::Clear() {
    for (const auto& item : items) item->SetEmpty();
}

void UIBattleRewardBox::Refresh() {
    // Places whose slot is gone get no SetUp below, so they have to be emptied first. Slots with a
    // sequence outside the row are passed over.
    Clear();
    for (const auto& [id, slot] : userData().card_pack_manager()->dic_cardpack_slot)
        if (const auto item = getrewradBoxItemIndex(slot->slot_sequence)) item->SetUp(slot);
}

void UIBattleRewardBox::UpdateWithEffect(std::function<void()> move_next_trigger) {
    // Must be read before Refresh, which overwrites it. With 0 and 2 taken before and 0, 1 and 2
    // after, place 1 drops in. Only the first new chest is animated, and it takes over the
    // trigger.
    const std::vector<int> before = GetObtainedCardPackSlotSequences();
    Refresh();
    for (const auto& item : items)
        if (!item->is_empty() && std::ranges::count(before, item->sequence()) == 0)
            return item->ActiveGet(std::move(move_next_trigger));
    if (move_next_trigger) move_next_trigger();
}

bool UIBattleRewardBox::has_rewardable() const {
    return std::ranges::any_of(items, [](const auto& item) { return item->is_rewardable(); });
}

Ref<UIBattleRewardBoxItem> UIBattleRewardBox::getrewradBoxItemIndex(int index) const {
    return index >= 0 && index < std::ssize(items) ? items[index] : nullptr;
}

std::vector<int> UIBattleRewardBox::GetObtainedCardPackSlotSequences() const {
    std::vector<int> taken;
    for (const auto& item : items)
        if (!item->is_empty()) taken.push_back(item->sequence());
    return taken;
}

void UIBattleRewardBox::OnOpendState() {
    for (const auto& item : items) item->SetOpenAble(userData().card_pack_manager()->in_release_slot_data());
}

void UIBattleRewardBox::OnSelectedItem(Ref<UIBattleRewardBoxItem> selected) {
    // Asks the slot and not the box state, so a chest whose time ended since the last check is
    // claimed at once. An empty place doesn't get here by a tap, as its button is off.
    if (!selected->slot_data()->is_open()) return UIBattleCardPackInfo::instance()->ShowUp(selected->slot_data());
    HttpClient::CardPackSlotEnd(
        false, selected->sequence(),
        underLock(this, {.then = [this](const MsgPackMessage& answer) { presentClaim(answer); }}));
}

void UIBattleRewardBox::presentClaim(const MsgPackMessage& answer) {
    // The show calls back later, when the strip may be gone; whileAlive guards against that. If no
    // show starts, the strip refreshes right away.
    const auto refresh = whileAlive(this, [this] { Refresh(); });
    if (!UINewOpenCardPack::instance()->ShowOpenBattleRewardPack(rewardsOf(answer), refresh)) Refresh();
    userData().updateNewQuestGetMatchReward(1);
}

}  // namespace tarnhold
