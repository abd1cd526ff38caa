/*
 * Reveals the rewards of an opened chest one at a time and fills the tiles that sum them up. Show
 * picks the layout for a card, a rune or an amount and fires the animator; its events come back
 * through OnAnimEvent, which starts the counting, switches the skip button and finally runs the
 * callback. Cards and amounts share running totals in the owner's prepare_data: each takes the
 * held number as _before, adds its own and keeps the sum as _after. Showing the same reward twice
 * would therefore count it twice.
 */
#include "ui/collection/packs/OpenCardPack_CardItem.h"

#include "refdata/battle/RefRune.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/collection/runes/UIRuneInfo.h"
#include "ui/lobby/main/UIAccount.h"
#include "userdata/growth/RuneManager.h"

namespace tarnhold {

using namespace collection;

namespace {

// Gold and cash borrow the sprites of the account display; ref_id matters only for the other
// types.
void showPaymentIcon(Ref<Image> image, int reward_type, int ref_id) {
    const auto account = UIAccount::instance();
    if (reward_type == RewardType::gold)
        into(image)(account->icon_gold->sprite);
    else if (reward_type == RewardType::cash)
        into(image)(account->icon_ruby->sprite);
    else
        Icons::GetPaymentIcon(reward_type, ref_id, into(image));
}

// Nothing where all copies became gold.
std::string timesIfAny(std::int64_t copies) {
    return copies > 0 ? times(copies) : "";
}

}  // namespace

void OpenCardPack_CardItem::Show(const PackContainData& item, std::string_view trigger,
                                 std::function<void()> end_callback) {
    // Tweens of the previous reward write to the same texts and gauge, so they stop before new
    // values are set.
    engine::cancelTweens(node());
    contain = item;
    // A callback that has not run yet is replaced here without being called.
    _callback = std::move(end_callback);
    _isNewCard = false;
    showAll(effects, false);
    showAll(eff_rune_rarities, false);
    showAll(std::array{root_effect, addictive_legend_effect, root_excess_noti}, false);
    node()->setActive(true);

    const bool is_rune = item.reward_type == RewardType::rune;
    showAll(root_card, isCard());
    showAll(root_rune, is_rune);
    showAll(root_payment, !isCard() && !is_rune);
    if (isCard())
        showCard();
    else if (is_rune)
        showRune();
    else
        showAmount();
    // The trigger is fired last, because the events of the animation work with the values set
    // above.
    fire(animator, trigger);
}

bool OpenCardPack_CardItem::isCard() const {
    return contain.reward_type == RewardType::card;
}

Ref<UINewOpenCardPack> OpenCardPack_CardItem::owner_opener() const {
    return node()->above<UINewOpenCardPack>();
}

void OpenCardPack_CardItem::showCard() {
    _card = userData().FindCard(contain.id);
    // A card missing from the player's data is replaced by one made for display, so the lines
    // below can rely on _card.
    if (!_card) _card = displayCard(contain.id, 1);
    const Row<RefActor> actor = _card->ref_data();
    setSprite(img_card_icon, actor->icon);
    Icons::GetCardFrame(actor->rarity - 1, into(img_card_frame));
    txt_reward_name->text = actor->GetName();
    txt_reward_count->text = timesIfAny(contain.amount);
    txt_rewrad_type->text = StringManager::GetTierNRarityText(actor);
    txt_card_level->text = numberText(_card->card_growth_level());
    showOnly(effects, actor->rarity - 1);
    setShown(addictive_legend_effect, actor->rarity == Rarity::legend);
    setShown(root_excess_noti, contain.rep_gold_amount > 0);
    txt_excess_reward_value->text = grouped(contain.rep_gold_amount);
    // The gold given for excess copies joins the gold total at once. If 500 was held and 200 comes
    // from here, a later reward of 100 gold counts from 700 to 800.
    owner_opener()->prepare_data.typed_amount[RewardType::gold] += contain.rep_gold_amount;
    showCopies();
}

void OpenCardPack_CardItem::showCopies() {
    txt_can_upgrade->text = uiText(_card->is_max_level() ? "GACHA_CARD_MAX_LEVEL_MARK" : "GACHA_CARD_LEVEL_UP_MARK");
    if (_card->is_max_level()) {
        // At the highest level there is nothing to fill: with both ratios at 1 startProgress goes
        // straight to completeGauge. The copies are not added to the held number, and the card
        // does not count as new.
        _start_upgrade_ratio = _end_upgrade_ratio = 1;
    } else {
        std::int64_t& held = owner_opener()->prepare_data.card_items[contain.id];
        _before = held;
        // held refers to the entry in prepare_data, so the sum is stored for the next reward too.
        // With 8 held and 4 won, _before is 8 and _after is 12, and the next copies of this card
        // start from 12.
        _after = held += contain.amount;
        _isNewCard = _before == 0;
        _start_upgrade_ratio = shareOfCost(_before, *_card);
        _end_upgrade_ratio = shareOfCost(_after, *_card);
        showCount(_before);
    }
    slider_upgrade->set(_start_upgrade_ratio);
    showAll(std::array{slider_upgrade->node(), txt_card_level->node()->parent()}, !_card->is_hero());
    // A gauge that is full before these copies shows the marks from the start instead of the
    // count.
    showLevelUpMarks(_start_upgrade_ratio >= 1);
}

// Serves every type that is neither a card nor a rune. With 1000 held and 250 won the total
// becomes 1250 here, while the text stays at 1000 until the gauge event starts the counting.
void OpenCardPack_CardItem::showAmount() {
    std::int64_t& held = owner_opener()->prepare_data.typed_amount[contain.reward_type];
    _before = held;
    _after = held += contain.amount;
    txt_reward_count->text = times(contain.amount);
    txt_cur_payment->text = grouped(_before);
    for (const Ref<Image>& image : {img_payment, img_payment_desc})
        showPaymentIcon(image, contain.reward_type, contain.id);

    const auto write = [this](std::string kind, std::string name, std::string caption) {
        txt_rewrad_type->text = std::move(kind);
        txt_reward_name->text = std::move(name);
        txt_cur_payment_type->text = std::move(caption);
    };
    switch (contain.reward_type) {
        case RewardType::gold:
            return write(uiText("GACHA_TOTAL_REWARD_GOODS_TITLE"), uiText("GACHA_GOLD_TITLE"),
                         uiText("GACHA_MY_GOLD_TITLE"));
        case RewardType::cash:
            return write(uiText("GACHA_TOTAL_REWARD_GOODS_TITLE"), uiText("GACHA_JEWEL_TITLE"),
                         uiText("GACHA_MY_JEWEL_TITLE"));
        case RewardType::event_treasure:
            return write(uiText("GACHA_EVENT_GOODS_TITLE"), StringManager::GetEventCoinName(contain.id),
                         uiText("GACHA_MY_EVENT_GOODS_TITLE"));
        default:
            // An unlisted type still shows its icon and numbers. The empty words remove those of
            // the reward before it.
            return write("", "", "");
    }
}

void OpenCardPack_CardItem::showRune() {
    // The rune must already be in the rune manager, since its row is read right away. Runes keep
    // no running total.
    const auto rune = userData().rune_manager()->FindRune(contain.id);
    const Row<RefRune> row = rune->ref_data();
    setSprite(img_rune_icon, row->rune_icon);
    showRuneSet(img_rune_simbol, rune->set_option_id);
    Icons::GetRuneTypeIcon(row->type, into(img_rune_type));
    showOnly(eff_rune_rarities, row->rarity - 1);
    txt_reward_name->text = RefRune::GetName(rune->set_option_id, row);
    txt_rewrad_type->text = uiText("RUNE_ONE");
    txt_reward_count->text = "";
    txt_rune_rarity->text = UIRuneInfo::RarityNameWithColor(row->rarity);
    txt_rune_type->text = RefRune::RuneTypeString(row->type);
}

void OpenCardPack_CardItem::OnAnimEvent(int index) {
    switch (index) {
        case anim_event_complete:
            // The callback is taken out before it runs, because it may call Show and set the next
            // one. A repeated event then finds nothing to call.
            if (const auto completed = std::exchange(_callback, {})) completed();
            return;
        case anim_event_start_gauge:
            return startProgress();
        case anim_event_activate_skip_controle:
            return setShown(owner_opener()->btn_screen, true);
        case anim_event_deactivate_skip_controle:
            return setShown(owner_opener()->btn_screen, false);
        case anim_event_show_effect_and_move:
            // _isNewCard is false for runes and amounts as well, so only a new card goes without
            // this effect here.
            if (!_isNewCard) setShown(root_effect, true);
            return fire(animator, card_ui_show_trigger);
        case anim_event_show_sound_new:
            return playOutgame("new_card", node());
    }
}

void OpenCardPack_CardItem::startProgress() {
    // The step gets a share that runs evenly from 0 to 1, and done follows at the end.
    const auto count = [this](std::function<void(float)> step, std::function<void()> done = {}) {
        engine::tween<float>(node(), 0, 1, 0.5, engine::Ease::linear, std::move(step), std::move(done));
    };
    const auto countAt = [this](double share) {
        // From 8 to 12 the half-way value is 8 + 4 * 0.5, which is 10.
        return _before + toInt64(static_cast<double>(_after - _before) * share);
    };
    // The step holds its own copy of countAt, because the tween goes on after this method has
    // returned.
    if (!isCard()) return count([=, this](float share) { txt_cur_payment->text = grouped(countAt(share)); });
    // A gauge that is already full has nothing to count, so the marks are settled at once.
    if (_start_upgrade_ratio >= 1) return completeGauge();
    count(
        [=, this](float share) {
            showCount(countAt(share));
            slider_upgrade->set(lerp(_start_upgrade_ratio, _end_upgrade_ratio, share));
        },
        [this] { completeGauge(); });
}

void OpenCardPack_CardItem::showCount(std::int64_t copies) {
    txt_card_count->text = formatText("{0}/{1}", copies, _card->upgrade_card_cost());
}

// A hero has neither these nor the gauge: heroes grow with the keep.
void OpenCardPack_CardItem::showLevelUpMarks(bool shown) {
    // The marks and the count take turns: for a card that is no hero exactly one of them is
    // visible.
    showAll(std::array{root_levelUp, root_levelUp_icon, txt_can_upgrade->node()}, shown && !_card->is_hero());
    setShown(txt_card_count, !shown && !_card->is_hero());
}

void OpenCardPack_CardItem::completeGauge() {
    showLevelUpMarks(_end_upgrade_ratio >= 1);
}

// Jumps to the values that startProgress would have reached. The tweens are cancelled first, or
// the next step would overwrite them. The callback is not run here; it still waits for the
// completion event of the animation.
void OpenCardPack_CardItem::SkipAnimation() {
    engine::cancelTweens(node());
    if (isCard()) {
        showCount(_after);
        slider_upgrade->set(_end_upgrade_ratio);
        completeGauge();
    } else {
        txt_cur_payment->text = grouped(_after);
    }
    setShown(root_effect, true);
    fire(animator, "skip");
}

void OpenCardPack_ResultItem::SetupCard(const PackContainData& contain, bool newCard) {
    const bool is_rune = contain.reward_type == RewardType::rune;
    setShown(img_card_icon_simbol, is_rune);
    // For any other type only the symbol is hidden and the rest of the tile stays as it was.
    if (!is_rune && contain.reward_type != RewardType::card) return;
    const auto rune = is_rune ? userData().rune_manager()->FindRune(contain.id) : nullptr;
    const auto actor = is_rune ? nullptr : RefActor::GetActor(contain.id);
    // At most one of the two is set, by type. If the lookup finds nothing the tile is switched
    // off.
    node()->setActive(rune || actor);
    if (rune) {
        setSprite(img_card_icon, rune->ref_data()->rune_icon);
        showRuneSet(img_card_icon_simbol, rune->set_option_id);
    } else if (actor) {
        setSprite(img_card_icon, actor->icon);
        Icons::GetCardFrame(actor->rarity - 1, into(img_card_frame));
    }
    txt_card_count->text = timesIfAny(contain.amount);
    setShown(img_card_frame, actor != nullptr);
    setShown(root_hero_edge, actor && isHero(*actor));
    setShown(new_noti, actor && newCard);
}

void OpenCardPack_ResultItem::SetupReward(int reward_type, int ref_id, std::int64_t amount) {
    showPaymentIcon(img_payment, reward_type, ref_id);
    txt_count->text = grouped(amount);
    node()->setActive(true);
}

void OpenCardPack_ResultItem::setRevealed(bool revealed) {
    setShown(img_card_icon, revealed);
    // The animator is held back together with the icon, so its animation does not run on a tile
    // that is still covered. The node needs an Animator for this.
    node()->get<Animator>()->setEnabled(revealed);
}

}  // namespace tarnhold
