#include "ui/collection/runes/UIRuneSynthesis.h"

#include "core/codec/MsgPackMessage.h"
#include "engine/picture/Canvas.h"
#include "net/api/HttpClient.h"
#include "refdata/battle/RefRune.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/heroes/UISelectHero_Pve.h"
#include "ui/collection/runes/UIRuneInfo.h"
#include "ui/collection/runes/UIRuneInventory.h"
#include "ui/collection/runes/UIRuneItem.h"
#include "ui/collection/runes/UISelectHeroRune.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/shared/Answers.h"
#include "userdata/growth/RuneManager.h"

namespace tarnhold {

using namespace collection;

namespace {

std::array<float, 4> chancesOf(const RefRuneCompositePer& rating) {
    return {rating.normal_per, rating.rare_per, rating.unique_per, rating.legend_per};
}

}  // namespace

void UIRuneSynthesis_Confirm::Show(const RefRuneCompositePer& rating, int payment, int cost,
                                   std::function<void()> confirm_callback) {
    payment_type = payment;
    cost_amount = cost;
    confirm_callack = std::move(confirm_callback);
    close_to_close_account_layer = !UIAccount::isShown();
    setShown(UIAccount::instance(), true);
    node()->setActive(true);
    popup_anim->open();
    Icons::GetPaymentIcon(payment, 0, into(payment_icon));
    payment_amount->text = grouped(cost);
    for (std::size_t i = 0; i < txt_rarity_ratings.size(); ++i)
        txt_rarity_ratings[i]->text = formatText("{0:F2}%", chancesOf(rating)[i]);
}

void UIRuneSynthesis_Confirm::OnBtnOk() {
    OnBtnClose();
    if (!UIRuneSynthesis::instance()->NotEouughMoney(payment_type, cost_amount)) confirm_callack();
}

void UIRuneSynthesis_Confirm::OnBtnClose() {
    if (std::exchange(close_to_close_account_layer, false)) setShown(UIAccount::instance(), false);
    popup_anim->close();
}

void UIRuneSynthesis::SlotEffect::set_eff_state(SlotEffState state) {
    setShown(eff_arrow, state == SlotEffState::Empty);
    setShown(eff_empty, state != SlotEffState::Filled);
    setShown(eff_filled, state == SlotEffState::Filled);
}

void UIRuneSynthesis::InitSingleton() {
    UIWindow::InitSingleton();
    container->InitUI([this](Ref<UIRuneItem> item) { OnSelectMaterial(item); });
    for (const Ref<UIRuneItem>& slot : material_slots)
        setOnlyClick(slot->node()->getOrAdd<Button>(), [this, slot] { OnBtnRuneInfo(slot); });
}

void UIRuneSynthesis::Show() {
    UIWindow::Show();
    setShown(popup_confirm, false);
    showProcess(false);
    ResetSlots();
    container->InitRuneType(1);
}

void UIRuneSynthesis::RefreshNewState() {
    container->RefreshNewState();
}

// ---- materials

int UIRuneSynthesis::material_target_index() const {
    return static_cast<int>(std::ranges::find_if(material_slots, [](const auto& slot) { return slot->isEmpty(); }) -
                            material_slots.begin());
}

void UIRuneSynthesis::ResetSlots() {
    for (const auto& slot : material_slots) slot->MakeEmpty();
    for (SlotEffect& effect : eff_materials) effect.set_eff_state(SlotEffState::Empty);
    container->ResetSelection();
    result_slots->MakeEmpty();
    setShown(result_slots, false);
    setShown(eff_result_blank_slot, true);
    RefreshRarityDependenceValues();
}

void UIRuneSynthesis::OnSelectMaterial(Ref<UIRuneItem> item) {
    if (item->isEmpty() || container->IsSelected(item->rune_data()->SlotId())) return;
    if (isFull()) return playOutgame("button_click_01", node());
    if (item->ClearNew()) container->RefreshCurrentTypeNewState();

    const int place = material_target_index();
    playOutgame(formatText("rune_synthesis_mat_{0:D2}", place + 1), node());
    fire(anim, formatText("mat{0:D2}", place + 1));
    material_slots[place]->Setup(item->rune_data(), false);
    eff_materials[place].set_eff_state(SlotEffState::Filled);
    container->CacheSelectedSlot(item);
    RefreshRarityDependenceValues();
}

void UIRuneSynthesis::OnBtnRuneInfo(Ref<UIRuneItem> slot) {
    if (!slot->isEmpty()) UIRuneInfo::instance()->Show(0, slot, UIRuneInfo::extra_unregist_material);
}

void UIRuneSynthesis::UnregistMaterial(Ref<UIRuneItem> item) {
    const auto found = std::ranges::find(material_slots, item);
    if (found == material_slots.end() || item->isEmpty()) return;
    container->RemoveCachedSelectSlot(item->rune_data()->SlotId());
    item->MakeEmpty();
    playOutgame("button_click_01", node());
    eff_materials[found - material_slots.begin()].set_eff_state(SlotEffState::Empty);
    RefreshRarityDependenceValues();
}

void UIRuneSynthesis::OnBtnResetMaterial() {
    playOutgame(material_slots[0]->isEmpty() ? "button_click_01" : "rune_synthesis_mat_reset", node());
    ResetSlots();
}

void UIRuneSynthesis::RefreshRarityDependenceValues() {
    constexpr std::array chance_keys{"RUNE_SYNTHESIS_PER_COMMON", "RUNE_SYNTHESIS_PER_UNCOMMON",
                                     "RUNE_SYNTHESIS_PER_RARE", "RUNE_SYNTHESIS_PER_LEGENDARY"};
    btn_reset_material->interactable =
        std::ranges::any_of(material_slots, [](const auto& slot) { return !slot->isEmpty(); });
    setGray(btn_reset_material->node(), !btn_reset_material->interactable);
    setGray(btn_synthesis->node(), !isFull());
    desc_values.clear();
    ref_composit_rating = nullptr;
    synthesis_cost = 0;
    txt_synthesis_cost->text = isFull() ? "-" : "0";
    if (!isFull()) return;

    int sum_rarity_score = 0;
    for (const auto& slot : material_slots)
        sum_rarity_score += RefDataManager::GetRefData<RefRuneCompositeRarityScore>(slot->ref_rune()->rarity)->score;
    if (sum_rarity_score <= 0) return;
    synthesis_cost = toInt32(static_cast<double>(sum_rarity_score) *
                             RefDataManager::GetRefData<RefRuneCompositeCost>(RewardType::gold)->value_per_rarity);
    Icons::GetPaymentIcon(RewardType::gold, 0, into(icon_cost_type));
    txt_synthesis_cost->text = grouped(synthesis_cost);
    ref_composit_rating = RefDataManager::GetRefData<RefRuneCompositePer>(sum_rarity_score);
    for (std::size_t i = 0; i < chance_keys.size(); ++i)
        desc_values.add(rating_preview_source, root_rating_preview)->text =
            uiText(chance_keys[i], numberText(chancesOf(*ref_composit_rating)[i], "F2"));
}

// ---- the synthesis

void UIRuneSynthesis::OnBtnSynthesis() {
    if (!isFull()) return inform("RUNE_SYNTHESIS_DESC");
    std::vector<int> slots_id;
    for (const auto& slot : material_slots) slots_id.push_back(slot->rune_data()->SlotId());
    popup_confirm->Show(*ref_composit_rating, RewardType::gold, synthesis_cost, [this, slots_id] {
        HttpClient::Composite_Rune(slots_id, underLock(this, {.then = [this](const MsgPackMessage& answer) {
                                                           reveal(answer.get("slot_id").get<int>());
                                                       }}));
    });
}

bool UIRuneSynthesis::NotEouughMoney(int payment_type, int cost) {
    return offerShopIfLacking(payment_type, cost, whileAlive(this, [this] {
                                  Hide();
                                  UISelectHeroRune::instance()->Hide();
                                  UISelectHero_Pve::instance()->Hide();
                                  UICardInfo::instance()->HideStart();
                                  showBars(true);
                              }));
}

void UIRuneSynthesis::reveal(int slot_id) {
    if (!userData().rune_manager()->FindRune(slot_id)) return OnBtnClose();
    composited_rune_slot_id = slot_id;
    UIScreenLock::Show();
    playOutgame("rune_synthesis", node());
    showProcess(true);
    fire(anim, synthesis_trigger);
    for (SlotEffect& effect : eff_materials) effect.set_eff_state(SlotEffState::Processed);
}

void UIRuneSynthesis::showProcess(bool running) {
    if (!running) anim->rebind();
    anim->setLayerWeight(anim->layerIndex(synthesis_anim_layer_name), running ? 1 : 0);
    raycaster->catches_touches = !running;
    setShown(root_synthesis_effect, running);
}

void UIRuneSynthesis::OnAnimationEvent_ShowResult() {
    for (const auto& slot : material_slots) slot->MakeEmpty();
    setShown(eff_result_blank_slot, false);
    setShown(result_slots, true);
    result_slots->Setup(userData().rune_manager()->FindRune(std::exchange(composited_rune_slot_id, 0)), false);
    container->ResetSelection();
    container->RefreshInventory();
}

void UIRuneSynthesis::OnAnimationEvent_ShowComplete() {
    UIScreenLock::Hide();
    UIRuneInfo::instance()->Show(UISelectHeroRune::instance()->selected_hero_ref_id(), result_slots,
                                 UIRuneInfo::extra_synthesys_result, whileAlive(this, [this] {
                                     showProcess(false);
                                     ResetSlots();
                                 }));
}

void UIRuneSynthesis::OnBtnClose() {
    if (collection::isShown(popup_confirm)) return popup_confirm->OnBtnClose();
    Hide();
    UISelectHeroRune::instance()->RefreshInventory();
}

void UIRuneSynthesis::OnBtnAccountLayer() {
    setShown(popup_confirm, false);
    OnBtnClose();
    if (UISelectHeroRune::isShown()) UISelectHeroRune::instance()->OnBtnClose();
}

}  // namespace tarnhold
