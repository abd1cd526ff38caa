/*
 * Lists what the match log has counted for the player, one row for each kind of event and one for
 * each deployable card. PrepareBattle fetches the log summary and the hero's id and, in co-op,
 * builds the rows; onFrame then rereads each count through getCount. A row carries only its type
 * and data id, and these two decide which counter it shows.
 */
#include "ui/battle/debug/UIPlayerDebug.h"

#include "match/sim/log/MatchLog_Summery.h"
#include "ui/battle/PanelKit.h"

namespace tarnhold {

void UIPlayerDebug_Item::setup(int type, int id) {
    debug_type = type;
    data_id = id;
    refreshCount(0);
    // The template item_debug is hidden by InitSingleton, so a row has to be switched on
    // explicitly.
    node()->setActive(true);
}

void UIPlayerDebug_Item::refreshCount(int new_count) {
    count = new_count;
    refreshText();
}

void UIPlayerDebug_Item::refreshText() {
    constexpr std::array labels{"영웅 배치", "영웅 스킬 사용", "영웅 스킬 취소", "귀환 사용", "귀환 취소"};
    // The labels stand in the order of the type constants 0 to 4, and at() throws for a type
    // outside them. A card row never reaches the labels: it shows its name or, if its id has no
    // RefActor, a text such as "ID 57".
    const std::string label = debug_type != card_deployed   ? labels.at(debug_type)
                              : RefActor::GetActor(data_id) ? StringManager::GetName(data_id)
                                                            : "ID " + std::to_string(data_id);
    txt_value->text = label + " : " + std::to_string(count);
}

void UIPlayerDebug::InitSingleton() {
    UISingletonBattle::InitSingleton();
    hideEach(node(), item_debug);
}

void UIPlayerDebug::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    const LogicMatchBrain& brain = match_client->getPlayerBrain();
    _owner_summery = getLogicMatchRoom()->GetMatchLog_Summery(brain.getMemberID());
    // Without a hero card the id is 0, and the hero row then looks up the count for id 0.
    _hero_id = brain.getHeroCard() ? brain.getHeroCard()->getRefId() : 0;
    const bool is_coop = getMatchType() == GameConst::MatchType::co_op_pve;
    if (is_coop) buildRows(brain);
    // The panel needs all three: a co-op match, a test server and the local preference. The rows
    // are built for co-op even if the panel then stays hidden.
    node()->setActive(is_coop && isTestServer() && LocalPref::getBoolPrivate(Const::PrefID_Battle_Debug, false));
}

void UIPlayerDebug::buildRows(const LogicMatchBrain& brain) {
    // Rows left from an earlier battle are put away first, since the new deck may need fewer.
    _list_item_debug.hideFrom(0);
    int rows = 0;
    // For the fixed rows the index is also the type, so they must come first; they have no card,
    // hence -1.
    for (; rows < UIPlayerDebug_Item::card_deployed; ++rows)
        _list_item_debug.take(rows, item_debug, tr_pivot)->setup(rows, -1);
    for (const auto& card : brain.getDeckList()) {
        const Row<RefActor> actor = card ? card->ref_data() : nullptr;
        if (!actor || !actor->isUnlockable()) continue;
        // The hero is left out because the first fixed row already counts its deployments.
        if (actor->id == 1 || actor->type == Const::ActorType_Hero) continue;
        // The index advances only for accepted cards, so skipped ones leave no gaps and the first
        // card takes row 5.
        _list_item_debug.take(rows++, item_debug, tr_pivot)->setup(UIPlayerDebug_Item::card_deployed, actor->id);
    }
}

void UIPlayerDebug::onFrame() {
    for (const auto& row : _list_item_debug) row->refreshCount(getCount(row->debug_type, row->data_id));
}

int UIPlayerDebug::getCount(int type, int data_id) const {
    if (!_owner_summery) return -1;
    const MatchLog_Summery& counted = *_owner_summery;
    switch (type) {
        case UIPlayerDebug_Item::hero_deployed:
            // Uses the stored hero id, not data_id, which is -1 for this row.
            return counted.unit_build_count.get(_hero_id);
        case UIPlayerDebug_Item::skill_used:
            return counted.use_hero_skill_count;
        case UIPlayerDebug_Item::skill_cancelled:
            return counted.cancel_hero_skill_count;
        case UIPlayerDebug_Item::return_used:
            return counted.return_command_count;
        case UIPlayerDebug_Item::return_cancelled:
            return counted.cancel_return_command_count;
        case UIPlayerDebug_Item::card_deployed: {
            const auto actor = RefActor::GetActor(data_id);
            const bool is_building = actor && actor->type == Const::ActorType_Building;
            // Buildings and units are counted in separate tables. An id without a RefActor is
            // looked up among the units.
            return (is_building ? counted.building_construct_count : counted.unit_build_count).get(data_id);
        }
    }
    return -1;
}

Ref<UIPlayerDebug_Item> UIPlayerDebug::_FindItem(int type, int data_id) const {
    for (const auto& row : _list_item_debug)
        if (row->debug_type == type && row->data_id == data_id) return row;
    return {};
}

}  // namespace tarnhold
