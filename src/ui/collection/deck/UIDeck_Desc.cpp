/*
 * Fills the panel that describes one card of the collection. Setup writes what all cards have in
 * common, such as name, type and rarity, then hands over to the owned or the locked look. For an
 * owned card that can grow, showCosts adds copies, gauge and gold price. Show and Hide only fold
 * the panel and fill in nothing, so Setup has to come first.
 */
#include "ui/collection/deck/UIDeck_Desc.h"

#include "engine/widgets/Layout.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/text/LocalText.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/deck/UIDeck_SlotRow_Item.h"
#include "ui/framework/widgets/Transitions.h"

namespace tarnhold {

using namespace collection;

namespace {

constexpr float desc_raised_button = 40;

// Keeps x and replaces only the height. It is meant for buttons that the layout group no longer
// places.
void raiseDescButton(Ref<Button> button) {
    button->node()->setPosition({button->node()->position().x, desc_raised_button, 0});
}

// An early access card whose own league has no row falls back to the minimum league from the match
// configuration. If that has no row either, a fixed text is returned, so the name of a null row is
// never read.
std::string descLeagueReason(const RefActor& actor) {
    Row<RefLeague> league = RefLeague::GetLeagueID(actor.unlock_league_ref_id);
    if (!league && RefActor::CheckEarlyAccess(actor.id))
        league = RefLeague::GetLeagueID(RefMatchConfig::early_access_card_min_league_id());
    return league ? uiText("CARD_INFO_NOT_LOCK_DESC", league->name()) : "Cannot Find RefLeague!";
}

}  // namespace

void UIDeck_Desc::Setup(Ref<UIDeck_SlotRow_Item> item, std::function<void()> info_handler,
                        std::function<void()> upgrade_handler) {
    init = true;
    // The panel is set up again for one card after another. The handlers replace the earlier ones,
    // or a tap would still act on the card before.
    setOnlyClick(btn_info, std::move(info_handler));
    setOnlyClick(btn_upgrade, std::move(upgrade_handler));
    // RefreshLockState switches this button off for a coming soon card, so it has to be switched
    // on again before the next one.
    setInteractable(btn_info, true);

    // The item must already hold a card with a valid data row, as both are dereferenced without a
    // check.
    const CardItem& card = *item->card();
    const Row<RefActor> actor = card.ref_data();
    const bool random = isRandom(*actor);
    txt_name->text = actor->GetName();
    txt_level->text = random ? "" : card.str_growth_level();
    txt_unit_type->text = random ? "" : StringManager::GetUnitTypeText(actor);
    Icons::GetUnitType(actor, shownIfFound(unit_type));
    txt_tier_n_rarity->text = StringManager::GetTierNRarityText(actor);
    // Rarity counts from 1 and the colours from 0, so rarity 3 takes entry 2.
    txt_tier_n_rarity->color = Const::RarityColors.at(actor->rarity - 1);

    // A random card has no level of its own to raise, so it is never upgradable here, even when
    // owned.
    const bool upgradable = isOwned(card) && !random && canUpgradeNow(card);
    showAll(std::array{effect_upgrade_noti, effect_upgradable}, upgradable);
    if (isOwned(card))
        RefreshOpenState(card);
    else
        RefreshLockState(card);
    // If the card can't be upgraded, older sparks may still exist, but they hang under
    // effect_upgrade_noti, which was hidden above.
    if (upgradable) renewUpgradeSparks();
}

void UIDeck_Desc::RefreshLockState(const CardItem& card) {
    setShown(exp_gauge->node()->parent(), false);
    setShown(txt_level, false);
    showAll(std::array{btn_upgrade, btn_craft}, false);
    setShown(notOpendCardBoard, true);
    notOpendCardBoard->setPosition({-204, -30, 0});
    // The layout is off while the buttons are placed by hand, or it could move them back.
    // RefreshOpenState turns it on again.
    layout_btn->setEnabled(false);
    raiseDescButton(btn_info);

    const Row<RefActor> actor = card.ref_data();
    // The card's state outranks the league. After that, with unlock league 7, a best league of 5
    // gives the league reason, while 7 is not below 7 and falls through to the last case, the only
    // one that offers crafting.
    if (card.card_state == CardState::early_access) {
        showText(txt_lockedReason, uiText("CARD_INFO_AVALIABLE_DESC"));
    } else if (card.card_state == CardState::coming_soon) {
        showText(txt_lockedReason, uiText("CARD_INFO_COMING_SOON"));
        setInteractable(btn_info, false);
    } else if (bestLeagueId() < actor->unlock_league_ref_id) {
        showText(txt_lockedReason, descLeagueReason(*actor));
    } else {
        showText(txt_lockedReason, uiText("CARD_INFO_NOT_FOUND_DESC"));
        raiseDescButton(btn_craft);
        setShown(btn_craft, true);
    }
}

void UIDeck_Desc::RefreshOpenState(const CardItem& card) {
    const bool grows = !isRandom(*card.ref_data());
    setShown(txt_level, true);
    setShown(notOpendCardBoard, false);
    setShown(txt_lockedReason, false);
    // The gauge's parent is switched, not the gauge, so what lies around it goes too.
    setShown(exp_gauge->node()->parent(), grows);
    showAll(std::array{btn_upgrade, btn_craft}, grows);
    layout_btn->setEnabled(true);
    // Comes after the buttons were shown or hidden, so the layout is worked out from the final
    // set.
    engine::rebuild(layout_btn->node());
    if (grows) showCosts(card);
}

void UIDeck_Desc::showCosts(const CardItem& card) {
    const bool at_max = card.is_max_level();
    setInteractable(btn_upgrade, !at_max);
    setShown(icon_gold, !at_max);
    // There is no next level to pay for, so the gauge is simply full, the gold icon is gone and
    // the price reads MAX. The early return keeps the costs below from being asked for.
    if (at_max) {
        txt_card_count->text = copiesText(card, localText("Max Lv") + "  {0}/{1}");
        exp_gauge->fill_amount = 1;
        return showText(txt_upgrade_cost, localText("MAX"));
    }
    txt_card_count->text = grouped(card.count) + "/" + grouped(card.upgrade_card_cost());
    // Spare copies can push the share above 1: 30 copies at a cost of 20 would give 1.5, which is
    // cut to a full gauge.
    exp_gauge->fill_amount = std::min(1.0f, shareOfCost(card.count, card));
    // The price appears once there are enough copies. Its colour then tells whether the upgrade
    // can be made right now.
    setShown(txt_upgrade_cost, hasCopiesToUpgrade(card));
    txt_upgrade_cost->text = grouped(card.upgrade_gold_cost());
    txt_upgrade_cost->color = canUpgradeNow(card) ? Color() : UIData::clr_over_castle_level();
}

void UIDeck_Desc::renewUpgradeSparks() {
    // The old effect is given up before a new one is made, or each Setup would leave another under
    // the same node. The placement is reset after the parent is set, because it is relative to
    // that parent.
    if (eff_upgrade_for_noti) SceneObjectCache::Delete(eff_upgrade_for_noti);
    eff_upgrade_for_noti = SceneObjectCache::Make(UIData::getUpgradeEffect(1), Const::CacheType_Normal);
    eff_upgrade_for_noti->setParent(effect_upgrade_noti);
    eff_upgrade_for_noti->resetPlacement();
    effect_noti_ani->rebind();
}

void UIDeck_Desc::Show(bool reset) {
    node()->setActive(true);
    // The folding effect is added on first use, so the template doesn't have to carry it.
    node()->getOrAdd<UIArcodianEffect>()->Expand(reset);
}

void UIDeck_Desc::Hide() {
    node()->getOrAdd<UIArcodianEffect>()->Collapse();
}

}  // namespace tarnhold
