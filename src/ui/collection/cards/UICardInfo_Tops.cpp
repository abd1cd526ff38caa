/*
 * Draws the upper half of the card window, for a hero or for another card, and the full-screen
 * portrait. Each Setup stores the card, fills in what is visible for anyone's card, and then hides
 * or skips the controls when the card belongs to another player. Hero pictures depend on the skin
 * that the UICardInfo window reports, so that window must exist and know its skin before Setup or
 * ShowUp is called. For other cards, the cost display also works out whether an upgrade is
 * possible, and the answer is stored for the button and its effect.
 */
#include "ui/collection/cards/UICardInfo_Tops.h"

#include "core/text/WhiteSpace.h"
#include "refdata/battle/RefHero.h"
#include "refdata/battle/RefRune.h"
#include "refdata/battle/RuneState.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/shop/RefShop.h"
#include "refdata/text/LocalText.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/deck/UICommander_Deck.h"
#include "ui/collection/runes/UIHeroRuneEquips.h"
#include "ui/collection/runes/UIRunePreview.h"
#include "ui/framework/views/Item_Skin.h"
#include "userdata/growth/HeroRuneSystem.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

using namespace collection;

namespace {

// Price types of a shop offer that are handled specially; whatever else comes is paid in gold.
constexpr int offer_for_money = 1, offer_for_rubies = 2;

void showPickRank(Ref<Image> badge, const RefActor& actor) {
    UICardInfo::SetupPickRank(actor, [show = shownIfFound(badge)](int, Shared<Sprite> sprite) { show(sprite); });
}

// The active sets, the main options and the sums of all others, a block for each.
std::string runeBonusText(RuneState& state) {
    std::string text;
    for (const auto& row : state.activeated_set_option())
        text += RefRuneSetOptionExtention::GetSetOptionDescString(*row) + "\n";
    text += "\n";
    for (const std::string& line : UIHeroRuneEquips::mainOptionLines(state)) text += line + "\n";
    text += "\n";
    for (const std::string& line : UIHeroRuneEquips::subOptionLines(state)) text += line + "\n";
    // A block without lines still leaves its separating newline. With no active set the text would
    // begin with an empty line, and trimming removes it.
    return std::string(trimmed(text));
}

}  // namespace

void UICardInfo_TopHero::InitUI() {
    btn_skin.setEnabled(false);
    setShown(popup_desc, false);
    // Pressing starts a routine that opens the popup after a delay, and releasing stops it. A
    // short tap therefore ends before anything appears. Stopping covers whatever routines run on
    // this component, so another one started on it would end here too.
    onPress(
        rune_preview->node(), [this] { start(this, showRuneBonus()); },
        [this] {
            engine::stopAll(this);
            setShown(popup_desc, false);
        });
}

void UICardInfo_TopHero::Setup(const Shared<CardItem>& card, bool of_another) {
    if (!card) return;
    current_card = card;
    const Row<RefActor> actor = card->ref_data();
    const bool locked = card->card_state == CardState::locked;
    const auto hero = RefHero::GetData(card->ref_id, 1, false);
    // A hero without a row or without a region background gets the union map instead.
    IconData::GetSprite(hero && !hero->region_bg.empty() ? hero->region_bg : "img_map_union",
                        [take = into(img_hero_bckground)](Shared<Sprite> region) {
                            // With no sprite found, the picture that is already there stays.
                            if (region) take(region);
                        });
    txt_hero_name->text = StringManager::GetName(card->ref_id);
    const auto skin = UICardInfo::instance()->shownSkin();
    txt_hero_desc->text = skin ? skin->str_skin_name() : "";
    setText(txt_level, numberText(card->level));
    showPickRank(img_pick_rank, *actor);
    showPuppet(*actor, skin);

    // The owner's controls are switched first in both cases, and the three ways to get or choose
    // the hero start hidden. The return for another's hero then leaves none of them over from the
    // card shown before.
    showAll(std::array{btn_rune.btn->node(), btn_skin.btn->node(), rune_preview->node(), btn_experiance->node()},
            !of_another);
    showAll(std::array{btn_select->node(), btn_buy_hero->node(), root_require_condition}, false);
    if (of_another) return;

    // The lock mark follows ownership, while the button itself follows the card's state and
    // whether runes are open to the player at all.
    btn_rune.notice()->set_is_lock(!isOwned(*card));
    btn_rune.setEnabled(!locked && !HeroRuneSystem::IsContentLock());
    RefreshRunePreview();
    setShown(btn_select, !locked);
    if (locked)
        showOffer();
    else
        RefreshSelectState();
}

void UICardInfo_TopHero::showPuppet(const RefActor& actor, const Shared<SkinInfo>& skin) {
    // A skin's portrait goes before the hero's own. The callback copies the id instead of holding
    // the actor reference, which need not outlive this call, and it asks for the window again
    // because that may be gone when the puppet arrives.
    hero_puppet.load(skin ? skin->portrait() : actor.portrait_battle, hero_puppet_pivot,
                     [id = actor.id](Item_Skin& puppet) {
                         if (const auto owner_info = UICardInfo::instance()) {
                             owner_info->RefreshTargetSpriteSize(id, -3);
                             owner_info->RefreshPuppetState(puppet);
                         }
                         puppet.addSortingLayer(10);
                     });
}

// Shows how a locked hero can be had: a shop offer comes first, and the league milestone is looked
// up only when there is none. An offer for money shows no currency icon. Without an offer, a
// milestone of 500 points shows the icon and 500, while 0 points hides the icon and says that it
// is not to be had yet.
void UICardInfo_TopHero::showOffer() {
    if (const auto offer = RefShop::FindHeroRefShopData(current_card->ref_id)) {
        const bool for_money = offer->price_type == offer_for_money;
        setShown(btn_buy_hero, true);
        setShown(icon_buy_payment, !for_money);
        Icons::GetPaymentIcon(paymentOf(*offer), 0, into(icon_buy_payment));
        txt_buy_cost->text = for_money ? "NotSupport\nPayment" : grouped(offer->price);
        return;
    }
    const int points = RefMilestoneByLeague::HeroRewardPoint(current_card->ref_id);
    setShown(root_require_condition, true);
    setShown(icon_require_type, points > 0);
    Icons::GetPointIcon(into(icon_require_type));
    txt_requuire->text = points > 0 ? grouped(points) : localText("Not yet");
}

int UICardInfo_TopHero::paymentOf(const RefShop& offer) {
    return offer.price_type == offer_for_rubies ? RewardType::cash : RewardType::gold;
}

// The hero in use can't be chosen again: its button turns grey, is disabled and changes its text.
// Call this again after the current hero changes, since the button doesn't follow by itself.
void UICardInfo_TopHero::RefreshSelectState() {
    const bool chosen = current_card->ref_id == currentHero();
    setGray(btn_select->node(), chosen);
    btn_select->setEnabled(!chosen);
    txt_select->setKey(chosen ? "MANAGEMENT_CHOOSING_BTN" : "MANAGEMENT_CHOOSE_BTN");
}

void UICardInfo_TopHero::RefreshRunePreview() {
    // Before the first Setup there is no card to look up runes for.
    if (!current_card) return;
    rune_preview->Setup(HeroRuneSystem::IsContentLock() ? nullptr
                                                        : HeroRuneSystem::FindRuneState(current_card->ref_id));
    btn_rune.notice()->RefreshCommon();
}

Routine UICardInfo_TopHero::showRuneBonus() {
    // The delay tells holding from tapping; a release within 0.3 seconds stops the routine here.
    co_await Seconds{0.3f};
    const auto state = HeroRuneSystem::FindRuneState(current_card->ref_id);
    enhanced_desc->text = state ? runeBonusText(*state) : uiText("COMMANDER_INFO_ALERT_RUNE");
    setShown(popup_desc, true);
    // The popup is laid out anew once it is visible and has its text, as the number of lines
    // differs from hero to hero.
    engine::rebuild(popup_desc);
}

// ---- other cards

void UICardInfo_TopUnit::SetActive(bool active) {
    node()->setActive(active);
    // The experience block has a root of its own and is switched along with this component.
    setShown(root_bind_exp, active);
}

void UICardInfo_TopUnit::Setup(const Shared<CardItem>& card, bool of_another) {
    current_card = card;
    const Row<RefActor> actor = card->ref_data();
    const bool emblem = hasEmblem(*actor);
    // One of the two images is shown, depending on the emblem, and the sprite goes into that same
    // one.
    setShown(icon_spell, emblem);
    setShown(icon_unit, !emblem);
    card->GetImageSprite(into(emblem ? icon_spell : icon_unit));
    Icons::GetUnitType(actor, shownIfFound(img_unit_type));
    txt_tier->text = tierText(actor->tier);
    txt_rarity->text = rarityText(actor->rarity);
    // Rarities count from 1 and the boards from 0, so rarity 3 takes board 2.
    Icons::GetCardInfoNameBoard(actor->rarity - 1, into(bind_info_img_unit_name_board));
    bind_info_txt_unit_name->text = card->name();
    showBookMark();
    setShown(img_book_mark->node()->parent(), !of_another);
    showPickRank(img_pick_rank, *actor);
    UICardInfo::instance()->RefreshTargetSpriteSize(actor->id, -1);

    // The costs come first: the grey button and the effect below read the state stored here.
    _upgradable_state = showCosts();
    setGray(bind_exp_btn_levelup->node(), !is_upgradable());
    setShown(bind_exp_effect_can_lvup, is_upgradable() && !of_another);
    showAll(std::array{bind_exp_sld->node(), bind_exp_txt_count->node()}, !of_another);
    // showCosts may have just shown the button, so it is hidden after that call.
    if (of_another) setShown(bind_exp_btn_levelup, false);
}

// Fills level, bar and price, and returns the first thing that stands in the way of an upgrade.
// With 12 copies of 10 needed and 500 gold of 800, the bar is full and the result is NeedGold;
// with 8 copies it is NeedMoreCard, whatever the gold.
UICardInfo_TopUnit::UpgradableState UICardInfo_TopUnit::showCosts() {
    const CardItem& card = *current_card;
    // A random card counts as not growing, just like one at its maximum.
    const bool grows = !card.is_max_level() && !isRandom(*card.ref_data());
    const int lvup_card_cost = card.upgrade_card_cost(), lvup_gold_cost = card.upgrade_gold_cost();
    Icons::GetCardLevelBoard(grows ? 1 : 0, into(bind_exp_level_base));
    bind_exp_txt_level->text = grows && card.level == 0 ? "-" : numberText(card.view_level());
    // A card that doesn't grow gets a range of 0 to 1 and the value 1, which fills the bar.
    bind_exp_sld->setRange(0, grows ? lvup_card_cost : 1);
    bind_exp_sld->set(grows ? card.count : 1);
    bind_exp_txt_count->text = grows                 ? copiesText(card)
                               : card.is_max_level() ? uiText("COMMON_MAX_LEVEL_TITLE")
                                                     : grouped(card.count);
    bind_exp_levelup_cost->text = grouped(lvup_gold_cost);

    setShown(bind_exp_btn_levelup, isOwned(card) && grows);
    // Comes after the normal filling to replace it: a card that isn't owned has an empty bar and
    // the reason for its lock in place of the count.
    if (!isOwned(card)) {
        bind_exp_sld->set(0);
        bind_exp_txt_count->text = lockReason(card);
    }
    if (!grows) return UpgradableState::MaxLevel;
    // At least one copy is asked for, even where the cost is 0.
    if (card.count < std::max(1, lvup_card_cost)) return UpgradableState::NeedMoreCard;
    return userData().game_data()->gold < lvup_gold_cost ? UpgradableState::NeedGold : UpgradableState::OK;
}

void UICardInfo_TopUnit::showBookMark() {
    Icons::GetBtnFrame(current_card->book_mark() ? 0 : 1, into(img_book_mark));
}

void UICardInfo_TopUnit::OnBtnToggleBookMark() {
    CardItem::bookmark_contrroller->ToggleBookmark(current_card->ref_data());
    showBookMark();
    // An open deck screen shows the mark too and has to be told of the change.
    if (UICommander_Deck::isShown()) UICommander_Deck::instance()->RefreshBookMark();
}

// ---- the portrait

void UICardInfo_PortraitView::ShowUp(const Shared<CardItem>& card) {
    node()->setActive(true);
    // Removes the last picture first, since a hero fills the puppet slot and other cards fill an
    // image, and one would otherwise stay beside the other.
    Clear();
    txt_actor_name->text = card->name();
    fire(node()->get<Animator>(), "enter");
    const Row<RefActor> actor = card->ref_data();
    if (!card->is_hero()) return card->GetImageSprite(shownIfFound(hasEmblem(*actor) ? img_spell : img_unit));
    const auto skin = UICardInfo::instance()->shownSkin();
    hero_puppet.load(skin ? skin->portrait() : actor->portrait_battle, pivot_hero_puppet, [](Item_Skin& puppet) {
        puppet.refreshMaskState(false, Const::SortingLayer_Puppet_Overlay, 0);
        puppet.addSortingLayer(8);
    });
}

void UICardInfo_PortraitView::Clear() {
    hero_puppet.clear();
    showAll(std::array{img_spell, img_unit}, false);
}

void UICardInfo_PortraitView::OnBtnClose() {
    Clear();
    node()->setActive(false);
}

void UICardInfo_PortraitView::OnAnimEventEnableHeroPortrait() {
    // The animation may reach this point with no puppet in the slot, as for a card that isn't a
    // hero; then nothing happens.
    if (const Ref<Item_Skin> puppet = hero_puppet.get()) puppet->boingBones->setEnabled(true);
}

}  // namespace tarnhold
