/*
 * Turns a partner's simple orders into commands. analyzeCustom says whether a tactic wants to act,
 * and makeCommand then picks one suitable card or ability and wraps it with its place. The choice
 * is made only in makeCommand, so a tactic may want to act and still return no command when
 * nothing fits.
 */
#include "match/ai/coop/CoopActionTactics.h"

#include "core/text/Pieces.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "refdata/modes/RefCoopPvE.h"

namespace tarnhold {

LogicAITactic::Command LogicCoopAITactic_SpawnUnit::makeCommand() {
    const Card card = ai::anyOf(manager().getHandUnits());
    return card ? squadCommand({Param::Create(card->getIndex(), cornerOf(spawn_position))}) : nullptr;
}

void LogicCoopAITactic_SelectAbility::setAbilityType(std::string_view text) {
    // Emptied first, so a new text replaces the old types instead of adding to them.
    _selected_type_list.clear();
    for (const std::string& piece : piecesOf(text, ','))
        if (const int ability_type = AIConst::integerIn(piece)) _selected_type_list.push_back(ability_type);
}

bool LogicCoopAITactic_SelectAbility::analyzeCustom() {
    return want(_owner->getPlayerAbility()->getRemainSelectCount() >= 1);
}

LogicAITactic::Command LogicCoopAITactic_SelectAbility::makeCommand() {
    // Only abilities whose type is in _selected_type_list stay in the choice; with an empty list
    // there is no command.
    const auto ability =
        ai::anyOf(ai::allThat(_owner->getPlayerAbility()->getSelectableAIAbilityList(),
                              [&](const auto& row) { return std::ranges::count(_selected_type_list, row->type) > 0; }));
    return ability ? command(LogicAIConst::CommandType::coop_select_ability, Param::Create(ability->id)) : nullptr;
}

LogicAITactic::Cards LogicCoopAITactic_UseSpell::castableSpells() const {
    // Used both to decide whether to act and to choose the spell, so the two agree on locks,
    // charges and the excluded Seer spell.
    return ai::allThat(manager().getHand(), [](const Card& card) {
        const auto* spell = dynamic_cast<const LogicMatchCard_Spell*>(card.get());
        return spell && spell->getRefId() != Const::ActorID_Spell_Seer && !spell->isLock() && spell->CanUse();
    });
}

LogicAITactic::Command LogicCoopAITactic_UseSpell::makeCommand() {
    constexpr int first_ability_spell = 800;
    const Card spell = ai::anyOf(
        ai::allThat(castableSpells(), [](const Card& card) { return card->getRefId() < first_ability_spell; }));
    const auto boss = std::ranges::find_if(opponents(), isBoss, &LogicActor::getRefId);
    // Without a boss on the field the spell is kept.
    if (!spell || boss == opponents().end()) return nullptr;
    return command(LogicAIConst::CommandType::use_spell,
                   Param::Create(spell->getIndex(), IntVector2((*boss)->getPosition())));
}

LogicAITactic::Command LogicCoopAITactic_SpawnTower::makeCommand() {
    const Card tower = ai::anyOf(ai::allThat(manager().getHand(), [](const Card& card) {
        // Buildings without a ref_ai_card_pick row are never chosen.
        return card->isBuilding() && !card->isLock() && card->getRefActor()->ref_ai_card_pick;
    }));
    const auto cell = tower ? findPlace(*tower) : std::nullopt;
    return cell ? squadCommand({Param::Create(tower->getIndex(), cornerOf(*cell))}) : nullptr;
}

// In the lowest row that has room, next to the middle column; of two the left one.
std::optional<IntVector2> LogicCoopAITactic_SpawnTower::findPlace(const LogicMatchCard& tower) const {
    // Row 0, column 0 and the middle column are never tried. With 18 columns the middle is 9, so
    // each row is searched in the order 8, 10, 7, 11 and so on outwards. The search ends below
    // half the grid's height.
    const int middle = grid().count_x() / 2;
    for (int y = 1; y < grid().count_y() / 2; ++y)
        for (int away = 1; away <= middle; ++away)
            for (const int x : {middle - away, middle + away})
                if (x > 0 && maker().canSpawn(tower, x, y)) return IntVector2(x, y);
    return {};
}

}  // namespace tarnhold
