/*
 * Lists how a stat that depends on the opponent's level turns out against levels near the card's
 * own. ShowStatPopup finds the stat's row, adds an item for each opponent level and opens the
 * window. Each item works out the value at the card's level and at the next.
 */
#include "ui/collection/cards/UIRelativeStatPopup.h"

#include "refdata/battle/RefActor.h"
#include "ui/collection/CollectionKit.h"
#include "ui/framework/views/CardStatBuilder.h"

namespace tarnhold {

using namespace collection;

void UIRelativeStatPopup_Item::Setup(const RefActorRelativePower& row, int opponent_level, int my_level, bool at_max,
                                     int stat_type) {
    const Row<RefActor> actor = RefActor::GetActor(row.card_id);
    // The base value at the given level comes first and is then adjusted for the opponent's level;
    // the stat's type decides only how the number is written.
    const auto valueAt = [&](int level) {
        const IntFloat base = RefActorBasePower::GetBasicLevel(*actor, 1, level, false)->GetParam(row.param);
        const IntFloat value = RefActorRelativePower::GetRelativeValue(row, base, level, opponent_level);
        if (stat_type == CardStat::Stat_KeepTime) return uiText("TIME_STRING_SECOND", numberText(value, "0.#"));
        return numberText(value, stat_type == CardStat::Stat_HPStealRate ? "0.##%" : "R");
    };
    uiOpponentLevelText->text = numberText(opponent_level);
    uiRelativeStat->text = valueAt(my_level);
    uiRelativeAddStat->text = valueAt(my_level + 1);
    setShown(uiRelativeAddStat, !at_max);
}

void UIRelativeStatPopup::ShowStatPopup(const CardStat& stat) {
    _list_statItems.clear();
    // A stat without such a row leaves the popup unopened.
    const auto row = RefDataManager::GetRefData<RefActorRelativePower>(stat.relative_stat);
    if (!row) return;
    uiStatDescText->text = StringManager::FindString(row->string_type, row->card_id);
    uiStatLevelLimitText->text = uiText("CARD_INFO_RELATIVE_STAT_MAX_GAP", row->max_level_gap);

    const int own = stat.card_level, highest = RefActorLevelConfig::Card_Max_Level;
    const bool at_max = own >= highest;
    // At level 5 this gives 3 to 7, at level 1 it gives 1 to 3, and at the highest level nothing
    // above it.
    for (int level = std::max(1, own - 2); level <= std::min(own + 2, highest); ++level) {
        const auto source = level == own ? uiPopupItemCurrentStep : uiPopupItem;
        _list_statItems.add(source, uiItemRoot)->Setup(*row, level, own, at_max, stat.stat_type);
    }
    setShown(uiCardMaxLevel, at_max);
    setShown(uiStatNextText, !at_max);
    Show();
    for (const Ref<Node>& root : uiLayoutRoot) engine::rebuild(root);
}

}  // namespace tarnhold
