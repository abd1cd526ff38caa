/*
 * Shows the runes a hero wears, the options they add up to and the set bonuses they reach. Setup
 * wipes the previous hero, switches the notices for missing runes and sets, and then lets showSets
 * and showRunes fill two scroll lists. The lines of both lists are copies of two hidden source
 * texts and share one pool, so they are cleared together.
 */
#include "ui/collection/runes/UIHeroRuneEquips.h"

#include "refdata/battle/RefRune.h"
#include "refdata/battle/RuneState.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/runes/UIRuneItem.h"
#include "userdata/growth/RuneManager.h"

namespace tarnhold {

using namespace collection;

// The two nodes are kept opposite to each other, and is_equip reads its answer back from the
// first.
void UIHeroRuneEquips::RuneEquipEff::set_is_equip(bool equipped) {
    setShown(tr_equiped, equipped);
    setShown(tr_unequiped, !equipped);
}

// The source texts serve only as patterns for the pooled lines, so they stay hidden themselves.
void UIHeroRuneEquips::InitUI() {
    showAll(std::array{equip_option_source, equip_set_option_source}, false);
}

void UIHeroRuneEquips::Setup(const Shared<RuneState>& state) {
    // The state is stored first because is_active_setoption reads the member, not the parameter.
    hero_rune_state = state;
    // Lines, slots and effects are wiped before the early return below, or a hero without runes
    // would keep showing those of the hero before.
    _lines.clear();
    for (const auto& slot : equip_slots) slot->MakeEmpty();
    for (RuneEquipEff& effect : equiop_slot_eff) effect.set_is_equip(false);
    const bool wears_any = state && state->equiop_count() > 0, has_set = is_active_setoption();
    setShown(no_equip_option, !wears_any);
    setShown(no_set_option, !has_set);
    setShown(eff_set_option, has_set);
    if (has_set) fire(rune_eff_anim, "set_activate");
    if (!wears_any) return;

    showSets(*state);
    showRunes(*state);
    // The lines were only just added, so the layout is rebuilt before the scroll position is set.
    for (const auto& scroll : {equip_option_scroll, active_set_option_scroll}) {
        engine::rebuild(scroll->node());
        scroll->setVerticalPosition(1);
    }
}

bool UIHeroRuneEquips::is_active_setoption() const {
    return hero_rune_state && !hero_rune_state->activeated_set_option().empty();
}

// Each set gets a title line with the number of its worn runes, followed by one line for each
// bonus already reached.
void UIHeroRuneEquips::showSets(RuneState& state) {
    const auto addLine = [this](std::string text) {
        _lines.add(equip_set_option_source, active_set_option_scroll->content)->text = std::move(text);
    };
    for (const HerorSetOptionBuildData& set : state.activated_build_datas()) {
        addLine(RefRuneSetOptionExtention::GetSetOptionDescTitle(*RefRuneSetOption::FindSetGroupData(set.set_option_id),
                                                                 set.equip_count));
        Rows<RefRuneSetOption> reached;
        set.FindActivateds(reached);
        for (const auto& row : reached) addLine(RefRuneSetOptionExtention::GetSetOptionDescString(*row));
    }
}

void UIHeroRuneEquips::showRunes(RuneState& state) {
    for (const auto& rune : state.arr_equips()) {
        // A rune id of 0 marks a place where nothing is worn.
        if (rune->RuneId() == 0) continue;
        // The place follows from the type of the rune, not from its position in the state: type 3
        // goes to index 2. A type outside 1 to 4 makes at() throw.
        const int place = RefDataManager::GetRefData<RefRune>(rune->RuneId())->type - 1;
        equip_slots.at(place)->Setup(rune, false);
        equiop_slot_eff.at(place).set_is_equip(true);
    }
    // All main options are listed before the first of the others, and the two kinds are told apart
    // by colour.
    addOptions(mainOptionLines(state), option_color_index_main_option);
    addOptions(subOptionLines(state), option_color_index_sub_option);
}

void UIHeroRuneEquips::addOptions(const std::vector<std::string>& lines, int color_index) {
    for (const std::string& text : lines) {
        const Ref<Text> line = _lines.add(equip_option_source, equip_option_scroll->content);
        line->text = text;
        line->color = option_colors[color_index];
    }
}

// Gives one line for each worn rune, without merging equal options.
std::vector<std::string> UIHeroRuneEquips::mainOptionLines(RuneState& state) {
    std::vector<std::string> lines;
    for (const auto& rune : state.arr_equips())
        if (rune->RuneId() != 0)
            lines.push_back(RefRuneOptionExtention::GetParamDescription(
                *RefDataManager::GetRefData<RefRuneOption>(rune->MainOptId()), false));
    return lines;
}

// Collects the options of all worn runes into groups by group id, then writes one line per group.
std::vector<std::string> UIHeroRuneEquips::subOptionLines(RuneState& state) {
    std::vector<RuneOptionGroup> groups;
    for (const auto& rune : state.arr_equips()) {
        Rows<RefRuneOption> options;
        if (rune->RuneId() != 0) GetSubOtpion(rune->AddictiveOptId(), options);
        for (const auto& option : options) {
            const int id = RefRuneOptionExtention::GetGroupId(*option);
            // A linear search keeps the groups in the order in which they first appear. Options of
            // groups 7, 9 and 7 give two lines, with 7 first and holding two options.
            const auto found = std::ranges::find(groups, id, &RuneOptionGroup::group_id);
            (found != groups.end() ? *found : groups.emplace_back(id)).AddOptionParam(*option);
        }
    }

    std::vector<std::string> lines;
    for (const RuneOptionGroup& group : groups) lines.push_back(group.GetOptionString());
    return lines;
}

}  // namespace tarnhold
