/*
 * Shows what a card gained from its upgrade, as slots whose numbers count up one after another.
 * PrepareCardUpgrade takes a snapshot of the card and sets up its picture; ShowUp later fills the
 * slots from that snapshot, and the castle's experience from the info it is given. A slot waits
 * for its delay, counts and then marks itself ended. UIUpgradeComplete asks is_counting to learn
 * whether a tap should cut the counts short through ForceComplete.
 */
#include "ui/collection/cards/UIUpgrade_Card.h"

#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UIUpgradeComplete.h"
#include "ui/collection/deck/UIDeck_SlotRow_Item.h"
#include "ui/collection/pack_info/UILegendObtainRate.h"
#include "ui/framework/views/CardStatBuilder.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/framework/widgets/NumberCount.h"

namespace tarnhold {

using namespace collection;

// A start of 100 and a gain of 15 read "100" and "+15", both in the same format; counting then
// runs from 100 to 115.
void UIResultSlot::UIStatValue::SetValue(float start, float gain, std::string_view format, DisplayType display) {
    value = start;
    add_value = gain;
    to_format_str = format;
    dp_type = display;
    setText(txt_value, textOf(start));
    showText(txt_add_value, "+" + textOf(gain));
}

void UIResultSlot::UIStatValue::StartCounting(std::function<void()> ended) {
    if (ui_valid()) value_counter()->StartCount(value, value + add_value, pattern(), to_format_str, std::move(ended));
}

void UIResultSlot::UIStatValue::StopCounting() {
    if (!ui_valid()) return;
    value_counter()->StopCount();
    // Writes the final number itself, because the stopped counter may have left the text at some
    // value in between.
    txt_value->text = textOf(value + add_value);
}

Ref<NumberCount> UIResultSlot::UIStatValue::value_counter() const {
    return NumberCount::of(txt_value);
}

std::string UIResultSlot::UIStatValue::pattern() const {
    if (dp_type == DisplayType::Second) return uiText("TIME_STRING_SECOND");
    // A percentage gets its sign here only if the number's format doesn't bring one: "0.#" needs
    // "{0}%", while "0.##%" needs just "{0}".
    return dp_type == DisplayType::Percent && !to_format_str.ends_with('%') ? "{0}%" : "{0}";
}

std::string UIResultSlot::UIStatValue::textOf(float number) const {
    return StringManager::format(pattern(), {numberText(number, to_format_str)});
}

void UIResultSlot::Setup(const std::string& name, Growth growth, float start_time, std::string_view format,
                         DisplayType display) {
    _state = CountState::Init;
    _stop_animation = false;
    txt_name->text = name;
    showAll(std::array{eff_upgrade, eff_upgrade2}, false);
    value_01.SetValue(growth.value, growth.add, format, display);
    value_02.SetValue(growth.max, growth.add_max, format, display);
    // Without a delay the texts are filled, but the slot is neither shown nor counted.
    if (start_time <= 0) return;
    node()->setActive(true);
    // Ends a wait left from an earlier Setup, which would otherwise start a second count.
    engine::stopAll(this);
    start(this, countAfter(start_time));
}

Routine UIResultSlot::countAfter(float seconds) {
    co_await Seconds{seconds};
    // StopAddAnimation may have come during the wait; counting now would undo the final number it
    // wrote.
    if (_stop_animation) co_return;
    setShown(eff_upgrade, true);
    StartAddAnimation();
}

void UIResultSlot::StartAddAnimation() {
    _state = CountState::Counting;
    playOutgame("card_number_up", node());
    // The slot counts as ended only when the counter reports back, and the sound is stopped at the
    // same moment.
    value_01.StartCounting([this] {
        _stop_animation = true;
        SoundControl::StopGroupSound("snd_ui_outgame.card_number_up", node(), 2);
        _state = CountState::End;
    });
}

void UIResultSlot::StopAddAnimation() {
    _state = CountState::End;
    _stop_animation = true;
    value_01.StopCounting();
}

// ForceComplete turns the counters off and PrepareCardUpgrade turns them on again, so a slot cut
// short once can count for the next card.
void UIResultSlot::enable_counter(bool enabled) {
    if (value_01.ui_valid()) value_01.value_counter()->setEnabled(enabled);
}

// ---- the page

void UIUpgrade_Card::InitUI() {
    setShown(legned_ratio_view, false);
}

void UIUpgrade_Card::PrepareCardUpgrade(const Shared<CardItem>& card) {
    card_item = card;
    // Taken before the upgrade, since ShowUp needs the old values after the card itself may have
    // changed.
    _card_upgrade_info = UIUpgradeComplete::GetUpgradeInfo(card);
    showArt(*card->ref_data());
    _txt_level->text = numberText(card->level);
    for (const auto& slot : allSlots()) slot->enable_counter(true);
}

void UIUpgrade_Card::showArt(const RefActor& actor) {
    const bool spell = actor.type == Const::ActorType_Spell;
    // Removes the puppet of the last hero first; of the three cases below only a hero loads a new
    // one.
    _current_hero.clear();
    setShown(_root_card_base, spell);
    setShown(_root_hero_base, !spell);
    setShown(_root_speech, false);
    setShown(_unit_portrait, !isHero(actor));
    if (isHero(actor)) {
        _current_hero.load(actor.portrait_battle, _hero_puppet_pivot,
                           [](Item_Skin& puppet) { puppet.refreshMaskState(true, Const::SortingLayer_Puppet, 1000); });
    } else if (spell) {
        _unit_card_item->Setup(card_item, {});
        // The small card would show its own level and count, which this page leaves out for a
        // spell.
        showAll(std::array{_unit_card_item->level, _unit_card_item->txt_count}, false);
        setShown(_unit_card_item->upgrade_noti, false);
    } else {
        card_item->GetImageSprite(into(_unit_portrait));
    }
}

void UIUpgrade_Card::ShowUp(const UpgradCastleInfo& castle_info, float) {
    node()->setActive(true);
    const UpgradeInfo& info = _card_upgrade_info;
    _txt_level->text = numberText(info.after_level);
    // Slots start hidden and showStats brings back those with something to tell, so none keeps a
    // number from the last card.
    showAll(allSlots(), false);
    showAll(_stat_positioned_roots, true);
    showStats(*card_item->ref_data());
    // If no stat has grown, the level itself is shown in the damage slot: from 4 to 5 it reads "4"
    // and "+1".
    if (std::ranges::none_of(_stat_slots, [](const auto& slot) { return isShown(slot); }))
        showStat(stat_slot_index_damage, "CARD_CARD_LEVELUP", CardStat::Stat_Damage,
                 {float(info.pre_level), float(info.after_level - info.pre_level)});
    // Comes after all stats are placed: a root left without a visible slot is hidden, so it takes
    // no room in the layout.
    for (const Ref<Node>& root : _stat_positioned_roots)
        setShown(root, !root->below<UIResultSlot>(Inactive::skip).empty());

    // With 120 experience before and 30 gained, the slot counts from 120 to 150. It starts after
    // 1.1 seconds, later than the health at 0.8.
    if (const int gain = castle_info.gainedExp(); gain > 0)
        _addictive_slots.at(addictive_slot_index_castle_exp)
            ->Setup(uiText("CASTLE_INFO_EXP"), {float(castle_info.pre_exp), float(gain)}, 1.1f);
    engine::rebuild(root_infos);
}

void UIUpgrade_Card::showStats(const RefActor& actor) {
    const UpgradeInfo& info = _card_upgrade_info;
    // A card with an emblem has its duration in the place of health, if it has one at all.
    if (!hasEmblem(actor))
        showStat(stat_slot_index_hp_or_duration, "CARD_INFO_HEALTH_UNIT", CardStat::Stat_Health,
                 {float(info.pre_hp), float(info.add_hp)}, 0.8f);
    else if (const auto own = UpgradeInfo::durationOf(actor.id))
        showOwnValue(stat_slot_index_hp_or_duration, *own, {info.pre_duration, info.add_duration});

    // The range slot needs both an upper damage and a gain in it of at least 1. Failing that, the
    // single slot is used under the same condition for the plain damage; if neither holds, damage
    // isn't shown.
    const bool has_range = info.pre_attack_max >= 1 && info.add_attack_max >= 1;
    if (has_range || (info.pre_attack >= 1 && info.add_attack >= 1))
        showStat(
            has_range ? stat_slot_index_damage_min_max : stat_slot_index_damage, "CARD_INFO_DAMAGE_UNIT",
            CardStat::Stat_Damage,
            {float(info.pre_attack), float(info.add_attack), float(info.pre_attack_max), float(info.add_attack_max)});

    // A unit's own value stands below its damage; a spell's takes that place.
    if (const auto own = UpgradeInfo::paramOf(actor.id); own && info.add_param_value > 0)
        showOwnValue(hasEmblem(actor) ? stat_slot_index_damage : stat_slot_index_unknown_single, *own,
                     {info.pre_param_value, info.add_param_value});
}

// The slot must be a valid index into _stat_slots, as it isn't checked.
void UIUpgrade_Card::showStat(int slot, std::string_view name_key, int stat_type, UIResultSlot::Growth growth,
                              float delay) {
    _stat_slots[slot]->Setup(uiText(name_key), growth, delay);
    Icons::GetCardStat(stat_type, into(_stat_slots[slot]->img_icon));
}

void UIUpgrade_Card::showOwnValue(int slot, const CardOwnValue& own, UIResultSlot::Growth growth) {
    using enum UIResultSlot::DisplayType;
    // Seconds take precedence; a steal rate is a percentage only when it isn't given in seconds.
    const auto display = own.in_seconds ? Second : own.stat_type == CardStat::Stat_HPStealRate ? Percent : Normal;
    _stat_slots[slot]->Setup(uiText(own.name_key), growth, 0.9f, own.format, display);
    Icons::GetCardStat(own.stat_type, into(_stat_slots[slot]->img_icon));
}

// Enabling, counting and completing all go through this list, so a slot outside both vectors would
// be missed by them.
std::vector<Ref<UIResultSlot>> UIUpgrade_Card::allSlots() const {
    std::vector slots = _addictive_slots;
    slots.insert(slots.end(), _stat_slots.begin(), _stat_slots.end());
    return slots;
}

// Hidden slots don't matter here: they may never have been set up and so never come to an end.
bool UIUpgrade_Card::is_counting() const {
    return node()->active() &&
           std::ranges::any_of(allSlots(), [](const auto& slot) { return isShown(slot) && !slot->is_end(); });
}

// Covers slots still waiting for their delay as well; their routine finds the stop mark on waking
// and gives up.
void UIUpgrade_Card::ForceComplete() {
    for (const auto& slot : allSlots()) {
        slot->enable_counter(false);
        slot->StopAddAnimation();
    }
}

// Judged by the card as it stands now, not by the snapshot; UIUpgradeComplete::Hide uses it to
// decide on going back to the card's information.
bool UIUpgrade_Card::can_upgradable() const {
    return card_item && canUpgradeNow(*card_item);
}

}  // namespace tarnhold
