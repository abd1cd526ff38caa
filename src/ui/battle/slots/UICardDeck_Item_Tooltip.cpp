/*
 * Fills the tooltip board with name, text and stats for the slot under a finger, then places and
 * fades it. Setup asks describe to pick the wording by the type of slot; the describe methods
 * write the texts first and add stats after, counted by _stat_used. showAt then moves the board to
 * the slot, and AlignBoard shifts it back onto the screen. Showing and hiding set _target_alpha,
 * and onFrame moves _cur_alpha towards it and switches the node off at 0. With
 * battle_tooltip_option off, Setup and SetupUpgradeInfo do nothing.
 */
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"

#include "core/constants/Const.h"
#include "core/services/LocalPref.h"
#include "engine/input/Input.h"
#include "engine/loop/Clocks.h"
#include "engine/picture/Canvas.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefCoopPvE.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/slots/UICardDeck_Item_Ability.h"
#include "ui/battle/slots/UICardDeck_Item_Character.h"
#include "ui/battle/slots/UICardDeck_Item_Construct.h"
#include "ui/battle/slots/UICardDeck_Item_Defense.h"
#include "ui/battle/slots/UICardDeck_Item_Hero.h"
#include "ui/battle/slots/UICardDeck_Item_HeroSkill.h"
#include "ui/battle/slots/UICardDeck_Item_SkillUpgrade.h"
#include "ui/battle/slots/UICardDeck_Item_Spell.h"
#include "ui/battle/slots/UICardDeck_Item_Upgrade.h"
#include "ui/framework/Kit.h"
#include "ui/framework/views/CardStatBuilder.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

namespace {

// Nothing for 0.
std::string wholeStat(IntFloat value) {
    return numberText(value.toInt(), "#");
}

std::string durationStat(IntFloat seconds) {
    return uiText("TIME_STRING_SECOND", numberText(seconds, "#.#"));
}

}  // namespace

void UICardDeck_Item_Tooltip_Stat::Setup(Shared<Sprite> icon, std::string value) {
    img_icon->sprite = std::move(icon);
    txt_value->text = std::move(value);
    setShown(node(), true);
}

void UICardDeck_Item_Tooltip::InitSingleton() {
    UISingletonBattle::InitSingleton();
    setShown(node(), false);
    // Only a pattern for AddStat to copy.
    setShown(stat_source, false);
}

void UICardDeck_Item_Tooltip::InitUserData() {
    battle_tooltip_option = LocalPref::getBoolPrivate(Const::PrefID_ShowBattle_Tooltip, true);
}

void UICardDeck_Item_Tooltip::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    setShown(node(), false);
    // _cur_alpha and _target_alpha must agree, or onFrame would start a fade.
    canvas_group->alpha = _cur_alpha = _target_alpha = 0;
    // Read once for the battle; describeUnit hides the stats by it.
    _is_tutorial = UITutorial_TEST::instance()->is_start_step();
}

void UICardDeck_Item_Tooltip::Setup(Ref<UICardDeck_ItemBase> item) {
    if (!battle_tooltip_option || !getMatchClient()) return;
    // Must come before describe, which counts the entries up again.
    _stat_used = 0;
    if (!describe(item)) return setShown(node(), false);
    // Entries left over from a richer slot: after two stats, a slot with one uses entry 0 and
    // hides entry 1.
    for (std::size_t i = _stat_used; i < _stat_list.size(); ++i) setShown(_stat_list[i], false);
    showAt(item->node());
}

void UICardDeck_Item_Tooltip::SetupUpgradeInfo(Ref<UICardDeck_Item_Upgrade> item_upgrade) {
    if (!battle_tooltip_option || !getMatchClient()) return;
    const LogicMatchBrain& brain = getMatchClient()->getPlayerBrain();
    const auto castle = brain.getTownHallActor();
    std::string text = uiText("BATTLE_TOOLTIP_UPGRADE", item_upgrade->neededCards());
    if (brain.getTier() == 3) text = uiText("ALARM_UPGRADE_FULL");
    // The later test wins: an upgrade under way hides both the full tier and the number of cards
    // needed.
    if (castle && castle->isUpgrading()) text = uiText("ALARM_BATTLE_COOLTIME");
    write(uiText("BATTLE_TOOLTIP_UPGRADE_TITLE"), std::move(text));
    // Hidden as a whole, since the entries of the last slot are not cleared here.
    setShown(stat_root, false);
    showAt(item_upgrade->node());
}

void UICardDeck_Item_Tooltip::ShowNameOnly(Ref<UICardDeck_ItemBase> item) {
    setShown(desc_root, false);
    setShown(txt_name, false);
    setShown(txt_name_unit, true);
    txt_name_unit->text = item->getCardName();
}

void UICardDeck_Item_Tooltip::StartHide() {
    if (battle_tooltip_option) _target_alpha = 0;
}

// The finger may have left early in a long frame.
bool UICardDeck_Item_Tooltip::wasRead() {
    constexpr double longest_tap = 0.5;
    // The length of the last frame is taken off. Shown at 10.0 and released at 10.8 after a frame
    // of 0.4 seconds, the rest counts as 0.4, which is still a tap.
    return battle_tooltip_option && !UITutorial_TEST::is_start_step() &&
           engine::realNow() - engine::realDelta() - _shown_at[engine::pointer().touch] > longest_tap;
}

// ---- what it says

bool UICardDeck_Item_Tooltip::describe(Ref<UICardDeck_ItemBase> item) {
    // The four kinds down to the ability are described without asking for a card, so they stand
    // above the test for one.
    if (item.as<UICardDeck_Item_HeroSkill>()) {
        write(StringManager::GetSkillName(item->getRefId()), StringManager::GetSkillDesc(item->getRefId()));
    } else if (const auto order = item.as<UICardDeck_Item_Defense>()) {
        describeReturn(*order);
    } else if (item.as<UICardDeck_Item_Hero>()) {
        describeHero(*item);
    } else if (const auto ability = item.as<UICardDeck_Item_Ability>()) {
        const LogicMatchAbility& logic = *ability->getLogicAbility();
        const RefCoopPvEAbility& row = *logic.getRefAbility();
        write(RefCoop_Extention::getAbilityName(row), describeAbility(logic.getOwnerBrain(), row));
    } else if (!item->card()) {
        return false;
    } else if (item.as<UICardDeck_Item_Construct>()) {
        describeBuilding(*item);
    } else if (item.as<UICardDeck_Item_Character>()) {
        describeUnit(*item);
    } else if (item.as<UICardDeck_Item_Spell>()) {
        describeSpell(*item);
    } else if (item.as<UICardDeck_Item_SkillUpgrade>()) {
        describeCard(*item, item->getRefId(), false);
    } else {
        return false;
    }
    return true;
}

void UICardDeck_Item_Tooltip::describeReturn(const UICardDeck_Item_Defense& slot) {
    if (slot.is_cancel_return())
        return write(uiText("BATTLE_ORDER_CANCEL_RETURN"), uiText("BATTLE_TOOLTIP_CANCEL_RETURN"));
    const float percent = getMatchClient()->getPlayerBrain().getReturnUnitToManaCostRatio().toFloat() * 100;
    write(uiText("BATTLE_ORDER_RETURN"), uiText("BATTLE_TOOLTIP_RETURN", numberText(percent, "0.#")));
}

void UICardDeck_Item_Tooltip::describeHero(Slot& slot) {
    write(slot.card() ? slot.getCardName() : "", uiText("BATTLE_TOOLTIP_HERO"), true);
    addHealthAndAttack(slot.card());
    // A spell or the upgrade button may have left it hidden.
    setShown(stat_root, true);
}

void UICardDeck_Item_Tooltip::describeBuilding(Slot& slot) {
    describeCard(slot, slot.getRefId(), !slot.card()->isBuiltIn());
    if (slot.getRefId() == Const::ActorID_Camp) txt_desc->text = campDescription();
    addHealthAndAttack(slot.card());
    setShown(stat_root, true);
}

std::string UICardDeck_Item_Tooltip::campDescription() const {
    const int own = RefMatchConfig::GetValueIntFloat(Const::MatchConfig_Population_Camp).toInt();
    const int by_runes = getMatchClient()->getPlayerBrain().rune_param().camp_population_add().toInt();
    // With 10 of its own and 4 from runes it reads 10 + 4; without runes just 10.
    const std::string supply = by_runes < 1 ? formatText("{0:F0}", own) : formatText("{0:F0} + {1:F0}", own, by_runes);
    return uiText("BATTLE_TOOLTIP_CAMP") + "\n" + uiText("BATTLE_TOOLTIP_CAMP_SUPPLY", supply) + "\n";
}

void UICardDeck_Item_Tooltip::describeUnit(Slot& slot) {
    describeCard(slot, slot.getRefId(), true);
    addHealthAndAttack(slot.card());
    const auto [least, most] = CardStatBuilder::damageRange(*slot.card()->getRefActor(), *slot.getRefActorBasePower());
    // The attack must be the last stat added, since it is found by _stat_used - 1. Ends of 40 and
    // 60 turn it into 40~60; equal ends keep the single number.
    if (least != most) _stat_list[_stat_used - 1]->txt_value->text = formatText("{0}~{1}", least.toInt(), most.toInt());
    setShown(stat_root, !_is_tutorial);
}

void UICardDeck_Item_Tooltip::describeSpell(Slot& slot) {
    using namespace Const;
    const int id = slot.getRefId();
    const Shared<Sprite>& face = slot.image_icon->sprite;
    // The picture tells how the random card is described. With the book on it there are no stats,
    // and Setup hides the entries.
    if (id == ActorID_Spell_Random && face && face == IconData::GetSprite("icon_card_spell_magicbook"))
        return describeCard(slot, id, false);

    describeCard(slot, id, true);
    setShown(stat_root, id != ActorID_Spell_Seer);
    const auto power = slot.getRefActorBasePower();
    // Formats the text that describeCard has set, so it must follow that call.
    if (id == ActorID_Spell_Seer || id == ActorID_Spell_BombSmoke)
        txt_desc->text = StringManager::format(txt_desc->text, {grouped(power->param1)});

    // The parameters mean something different from spell to spell: param1 is a duration for frost
    // but goes into the text for the smoke bomb, and param2 is a percentage for rage but a plain
    // amount for healing.
    switch (id) {
        case ActorID_Spell_BladeWind:
        case ActorID_Spell_FirePillar:
        case ActorID_Spell_Rock:
            return AddStat(IconType::Ap, numberText(power->attack_power, "#"));
        case ActorID_Spell_Poison:
            AddStat(IconType::Ap, numberText(power->attack_power.toInt()));
            return AddStat(IconType::Watch, durationStat(slot.getRefActor()->attack_duration));
        case ActorID_Spell_Rage:
            AddStat(IconType::Rage, numberText(power->param2, "#%"));
            return AddStat(IconType::Watch, durationStat(power->param4));
        case ActorID_Spell_Frost:
            return AddStat(IconType::Watch, durationStat(power->param1));
        case ActorID_Spell_Heal:
            return AddStat(IconType::Heal, numberText(power->param2, "#"));
        case ActorID_Spell_BombSmoke:
            AddStat(IconType::Ap, numberText(power->attack_power.toInt()));
            return AddStat(IconType::Watch, durationStat(power->param3));
        default:
            if (power->attack_power > IntFloat::zero) AddStat(IconType::Ap, numberText(power->attack_power, "#"));
    }
}

void UICardDeck_Item_Tooltip::describeCard(Slot& slot, int id, bool power) {
    write(StringManager::GetName(id), StringManager::GetUnlockDeckTooltip(id), power);
    // Set after the write, which clears the level.
    txt_level->text = slot.getCardGrowthLevelString();
}

void UICardDeck_Item_Tooltip::write(std::string name, std::string desc, bool power) {
    ShowSub(true, power);
    txt_name->text = std::move(name);
    txt_desc->text = std::move(desc);
    txt_level->text.clear();  // only cards have one
}

void UICardDeck_Item_Tooltip::ShowSub(bool desc, bool power) {
    setShown(desc_root, desc);
    setShown(txt_name, desc);
    setShown(txt_desc, true);
    setShown(power_root, false);
    setShown(txt_name_unit, false);
    if (power) ShowLevel(!desc);
}

void UICardDeck_Item_Tooltip::ShowLevel(bool show) {
    showAll(level_group, show);
}

void UICardDeck_Item_Tooltip::addHealthAndAttack(const Shared<LogicMatchCard>& card) {
    AddStat(IconType::Hp, card ? wholeStat(card->CalcHp()) : "");
    AddStat(IconType::Ap, card ? wholeStat(card->CalcAttackPower()) : "");
}

void UICardDeck_Item_Tooltip::AddStat(IconType icon, std::string value) {
    if (value.empty()) return;  // a mine has no attack
    // The list only grows. An entry is made when all are in use, so two slots with two stats each
    // share the same pair.
    if (_stat_used == _stat_list.size()) _stat_list.push_back(SceneObjectCache::Make(stat_source, stat_root));
    _stat_list[_stat_used++]->Setup(stat_icons.at(static_cast<std::size_t>(icon)), std::move(value));
}

// ---- where and how much it shows

void UICardDeck_Item_Tooltip::showAt(Ref<Node> pivot) {
    _pivot_tr = pivot;
    _shown_at[engine::pointer().touch] = engine::realNow();
    node()->setWorldPosition(pivot->worldPosition());
    // Drops the sideways shift of the last showing before a new one is worked out.
    board->setAnchoredPosition({0, board->anchoredPosition().y});
    setShown(node(), true);
    // The layout must be redone with the new text before AlignBoard measures the board.
    engine::rebuild(board);
    AlignBoard(pivot);
    StartShow();
}

void UICardDeck_Item_Tooltip::onFrame() {
    constexpr float fades_a_second = 10;
    if (_cur_alpha != _target_alpha) {
        if (_pivot_tr) AlignBoard(_pivot_tr);
        const float step = fades_a_second * static_cast<float>(engine::delta());
        // Bounded by one step, it lands exactly on the target: from 0.95 with a step of 0.16 the
        // range is 0.79 to 1.11, and 1 comes out. The test for equality above relies on that. A
        // full fade takes about a tenth of a second.
        canvas_group->alpha = _cur_alpha = std::clamp(_target_alpha, _cur_alpha - step, _cur_alpha + step);
    }
    // Both must be 0, or a tooltip just asked for would go before its first step.
    if (_cur_alpha == 0 && _target_alpha == 0) setShown(node(), false);
}

void UICardDeck_Item_Tooltip::AlignBoard(Ref<Node> pivot) {
    const engine::Rect screen = UIBattle::instance()->node()->worldRect(), own = board->worldRect();
    // On a screen from 0 to 1000, a left edge at -30 moves the board by 30, a right edge at 1040
    // by -40, and a board that fits by 0. When both edges stick out, the left one is honoured.
    const float shift =
        own.low.x < screen.low.x ? screen.low.x - own.low.x : std::min(screen.high.x - own.high.x, 0.0f);
    board->setWorldPosition(board->worldPosition() + Float3{shift, 0, 0});
    const float x = pivot->worldPosition().x;
    // Set after the board has moved, so that the tip still points at the slot.
    tip->setWorldPosition({x, tip->worldPosition().y, tip->worldPosition().z});
    tip->setScale({x <= board->worldPosition().x ? 1.0f : -1.0f, 1, 1});
}

}  // namespace tarnhold
