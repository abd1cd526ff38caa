/*
 * Shows one card pack in a slot, with its price or free timer, its league and a summary of its
 * cards. Setup stores the offer and the slot index, and RefreshCardPackInfo works out everything
 * else from these two, so it can be called again when the player's state changes. For a free pack
 * a timer renews the wait from onFrame. The slot can also be placed over another node, which it
 * follows until an animation step puts it in that node's place.
 */
#include "ui/shop/packs/UICashShop_PackageSlot.h"

#include "core/constants/ConfigKeys.h"
#include "engine/picture/Canvas.h"
#include "refdata/lobby/RefLeague.h"
#include "ui/collection/pack_info/UICardPackInfo.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/store/UINewCashShop.h"
#include "userdata/cards/CardPackManager.h"

namespace tarnhold {

void UICashShop_PackageSlot::Setup(const Row<RefCardPackGacha>& pack, int slot_index) {
    // Only the offer itself is stored here; the pack, league and price come from the refresh
    // below, which needs the slot index too.
    _offer.gacha = pack;
    _slot_index = slot_index;
    RefreshCardPackInfo();
    setShown(node(), true);
}

void UICashShop_PackageSlot::RefreshCardPackInfo() {
    // Effects are turned off before the index is tested, so a slot at -1 also ends up without
    // them.
    for (const auto& effects : {eff_cardpack, eff_light, eff_quest_pack}) showOnly(effects, -1);
    hideEach(eff_pack_change, txt_buy_condition);
    if (_slot_index == -1) return;

    // Built anew from its own gacha, since league and discount may have changed since the last
    // call.
    _offer = PackOffer(_offer.gacha, true);
    const bool is_free =
        _offer.gacha->payment_method == GameConst::CardPack::Gacha::PaymentMethod::config_for_free_gacha;
    showOnly(tr_btn_text, is_free ? 0 : 1);
    if (is_free) {
        RefreshFreeGachaTime();
    } else {
        // Otherwise the timer of a free pack shown here before would bring back its waiting state.
        _next_update_time.stop();
        _offer.showPrice(icon_cost, txt_price);
        setShown(btn_get, true);
        setShown(txt_next_get_time, false);
    }
    setSprite(icon_package, _offer.pack->icon);
    if (_slot_index == 0) {
        _offer.league->GetIconSprite(into(icon_league));
        // Hidden until a sprite is delivered, so the numeral of an earlier league does not stay in
        // view.
        setShown(icon_league_sub, false);
        _offer.league->GetIconSpriteSubID([image = icon_league_sub](Shared<Sprite> numeral) {
            setShown(image, true);
            into(image)(numeral);
        });
    }
    txt_league->text = _offer.league->name();
    txt_name->text = StringManager::GetCardGachaName(_offer.gacha->id);
    summarizeCards();
}

void UICashShop_PackageSlot::summarizeCards() {
    const int pack_id = _offer.pack->id;
    if (const auto result = shop::row<RefCardPackResult>(RefCardPackResult::MakeKey(pack_id, _offer.league->id))) {
        const int total = UICardPackInfo::TotalcountCalculation(result);
        if (total < 1) return;
        _card_amount = "x" + grouped(total);
        const std::array counts{result->normal_count, result->rare_count, result->unique_count, result->legend_count,
                                result->hero_count};
        // Goes down from 5 to the highest rarity with at least one card, and stops at 1 at the
        // latest. Counts of 20, 5, 1, 0, 0 give rarity 3 with 1 card.
        for (_top_rarity = 5; _top_rarity > 1 && shop::entry(counts, _top_rarity - 1) < 1;) --_top_rarity;
        _top_rarity_card_count = toInt32(shop::entry(counts, _top_rarity - 1));
    } else if (pack_id == 201 || pack_id == 202) {
        const auto range = shop::row<RefCardPackResult2>(pack_id);
        // These packs hold a range instead of fixed counts, so no top rarity is named; the amount
        // runs from 1 to the largest of the five maxima.
        _top_rarity = 0;
        _card_amount = formatText("x{0}~{1}", 1,
                                  std::max({0.f, range->normal_count_max, range->rare_count_max,
                                            range->unique_count_max, range->legend_count_max, range->hero_count_max}));
    }
}

void UICashShop_PackageSlot::RefreshFreeGachaTime() {
    const TimeSpan left = userData().card_pack()->free_gacha_remain_time();
    const bool ready = left <= TimeSpan();
    // An empty text hides the label, so the time is seen only during the wait.
    shop::showUnlessEmpty(txt_next_get_time, ready ? "" : StringManager::MakeTimeSpanString(left));
    if (const auto button = node()->get<Button>()) button->setEnabled(ready);
    setShown(btn_get, ready);
    setShown(eff_free_ghacha, ready);
    base_frame->node()->getOrAdd<CanvasGroup>()->alpha = ready ? 1 : 0.5f;
    // Set again on each call while the wait lasts; the call that finds the pack ready stops it.
    ready ? _next_update_time.stop() : _next_update_time.setIn(1);
}

void UICashShop_PackageSlot::onFrame() {
    // Follows the node on each frame, so the slot stays over it even if the layout moves.
    if (_tr_look) node()->setWorldPosition(_tr_look->worldPosition());
    if (_next_update_time.isDue()) RefreshFreeGachaTime();
}

void UICashShop_PackageSlot::SetupEffect() {
    const int id = _offer.pack ? _offer.pack->id : 0;
    // Other ids give -1 and play nothing; a missing pack counts as id 0 and so does the same.
    const int grade = id == 23 || id == 201 ? 0 : id == 24 ? 1 : id == 25 || id == 202 ? 2 : -1;
    if (grade < 0) return;
    setShown(shop::entry(eff_cardpack, grade), true);
    // The lights are one place behind the grades: grade 1 takes the first light and grade 2 the
    // second.
    setShown(shop::entry(eff_light, grade - 1), true);
    fire(ani_main_package, shop::entry(std::array{"package2", "package3", "package4"}, grade));
}

void UICashShop_PackageSlot::ShowChangeEffect() {
    // The flag is cleared as it is read, so one request plays the change once.
    if (std::exchange(_show_change_effect, false)) fire(node()->get<Animator>(), "refresh");
}

void UICashShop_PackageSlot::OnAnimationProcess(int index) {
    // The animation reports its steps by number: at 1 the change effect appears, at 2 the slot
    // takes its final place.
    if (index == 1) setShown(eff_pack_change, true);
    if (index == 2) RestoreOutSideSlot();
}

void UICashShop_PackageSlot::SetOutSideSlot(Ref<Node> tr_look) {
    _tr_look = tr_look;
    node()->setWorldPosition(tr_look->worldPosition());
}

void UICashShop_PackageSlot::RestoreOutSideSlot() {
    if (!_tr_look) return;
    // The parent comes first, because a sibling index counts within the present parent. The node
    // is deleted last, since its parent and index are still read here.
    node()->setParent(_tr_look->parent());
    node()->setSiblingIndex(_tr_look->siblingIndex());
    // Emptying _tr_look also ends the following in onFrame and makes a second call do nothing.
    SceneObjectCache::Delete(std::exchange(_tr_look, {}));
}

void UICashShop_PackageSlot::OnBtnBuy() {
    using namespace GameConst::ConfigKey;
    SoundControl::PlayUISound(Const::UISound_Deck);
    // With no condition in view, the button leads to the shop; only a visible condition brings the
    // warning below.
    if (!txt_buy_condition || !txt_buy_condition->node()->active()) return UINewCashShop::instance()->PushTurnOn();
    // Slots 1 to 3 have a level limit each, so slot 2 reads shop_level_limit_ruby2.
    const int limit = shop::entry(std::array{shop_level_limit_ruby1, shop_level_limit_ruby2, shop_level_limit_ruby3},
                                  _slot_index - 1);
    UIInform::Single(UIInform::Type_Warn,
                     limit ? uiText("GOBLINSHOP_SPEEACH_LEVEL_LIMIT_ERROR", RefCommonConfig::GetIntValue(limit)) : "");
}

}  // namespace tarnhold
