/*
 * Turns the stats of one card at one level into a list of rows. CardStatBuilder supplies the stats
 * and AddStat makes a row for each. A row picks its layout by the stat's type, because the value's
 * text may pack several numbers parted by ':' or carry a bonus behind '+'. It also keeps its stat,
 * which the button hands to the popup.
 */
#include "ui/collection/cards/UICardStat.h"

#include "core/text/Pieces.h"
#include "refdata/battle/RuneState.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UIRelativeStatPopup.h"

namespace tarnhold {

using namespace collection;

namespace {

// Text that doesn't begin with a number counts as zero too, since strtod then returns 0.
bool isZeroText(const std::string& number) {
    return std::strtod(number.c_str(), nullptr) == 0;
}

}  // namespace

void UICardStatSlot::Setup(const CardStat& stat, const std::string& stat_format) {
    _cardStat = stat;
    setText(stat_name, StringManager::format(stat_format, {stat.name}));
    Icons::GetCardStat(stat.stat_type, into(img_icon));
    // The optional parts are hidden first, because showValue turns on just those that the type
    // needs.
    showAll(std::array{stat_value, stat_add_value, stat_con}, false);
    showAll(std::array{tr_resource, tr_tier_upgrade}, false);
    setShown(value_mana_icon, false);

    showValue(stat.value);
    stat_value->size = stat.value.find('/') == std::string::npos ? 17 : 15;
    setShown(tr_relativeButton, stat.relative_stat != -1);
}

void UICardStatSlot::showValue(const std::string& value) {
    const std::vector<std::string> parts = piecesOf(value, ':');
    switch (_cardStat.stat_type) {
        case CardStat::Stat_JoinBattle:
        case CardStat::Stat_DeployBattle:
            // With "5:0" the 5 stands beside the mana icon; with "5:3" the mana and the seconds go
            // to the cost display.
            if (!isZeroText(parts.at(1))) return showCost(parts[0], parts[1]);
            setShown(value_mana_icon, true);
            return SetValueText(parts[0]);
        case CardStat::Stat_ManaGen:
            return showText(stat_value, value);
        case CardStat::Stat_Tier2:
        case CardStat::Stat_Tier3:
            showCost(parts.at(1), parts.at(2));
            // Has to follow showCost, which fills the mana text: "4:0:10" puts 4 in stat_con and
            // shows 10 seconds, but no mana.
            setShown(stat_mana, !isZeroText(parts[1]));
            return showText(stat_con, parts[0]);
        case CardStat::Stat_TierUpgrade2:
        case CardStat::Stat_TierUpgrade3:
            setShown(tr_tier_upgrade, true);
            setText(stat_tier_upgrade_unlock_count, parts[0]);
            return setText(stat_tier_upgrade_unlock_time, uiText("TIME_STRING_SECOND", parts.at(1)));
        default:
            return SetValueText(value);
    }
}

void UICardStatSlot::showCost(const std::string& mana, const std::string& seconds) {
    setShown(tr_resource, true);
    showText(stat_mana, mana);
    showText(stat_time, uiText("TIME_STRING_SECOND", seconds));
}

void UICardStatSlot::SetValueText(const std::string& text) {
    const std::vector<std::string> parts = piecesOf(text, '+');
    // "120+15" gives 120 and a green "+15", which joins the value's own text when the slot has no
    // stat_add_value.
    const std::string added = parts.size() == 2 ? formatText("<color=#53E859FF>+{0}</color>", parts[1]) : "";
    showText(stat_add_value, added);
    showText(stat_value, stat_add_value ? parts[0] : parts[0] + added);
}

void UICardStatSlot::OnBtnShowRelativePower() {
    UIRelativeStatPopup::instance()->ShowStatPopup(_cardStat);
}

void UICardStat::build(const CardItem& card, int view_level, const Shared<RuneState>& rune_state, bool emphasize) {
    RemoveAll();
    const Row<RefActor> actor = card.ref_data();
    std::vector<CardStat> stats;
    CardStatBuilder::Build(actor, view_level, stats,
                           rune_state ? std::optional(rune_state->StatFactor()) : std::nullopt);
    for (const CardStat& stat : stats) {
        const bool grows =
            stat.relative_stat != -1 || StatTypeExtention::IsCardStateUpgradableByLevel(stat.stat_type, actor);
        AddStat(stat, emphasize && grows);
    }
}

void UICardStat::AddStat(const CardStat& stat, bool emphasis) {
    const Ref<UICardStatSlot> row = stat_list.add(stat_source, node());
    row->Setup(stat, "<color=#584636FF>{0}</color>");
    Text& value = *row->stat_value;
    value.style = emphasis ? emphass_font_style : engine::FontStyle::normal;
    // Setup must have run before this, as the colour is wrapped round the text it wrote. Six hex
    // digits of the colour are kept.
    if (emphasis) value.text = formatText("<color=#{0}>{1}</color>", hexText(emphass_color).substr(0, 6), value.text);
}

}  // namespace tarnhold
