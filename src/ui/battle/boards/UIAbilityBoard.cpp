/*
 * Runs the choice of an ability in a co-op match, from the brain's event to the request that
 * reports the pick. The event opens the board, showOffer fills the cards from the ability manager,
 * a click marks one card, and confirming sends its id and closes. The offered list outlives a
 * close and is emptied only by a confirmed pick or a new match, so reopening shows the same cards.
 */
#include "ui/battle/boards/UIAbilityBoard.h"

#include "engine/picture/Screen.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/modes/RefCoopPvE.h"
#include "ui/battle/PanelKit.h"
#include "ui/framework/widgets/UITouchManager.h"

namespace tarnhold {

void Item_AbilityCard::setup(int ability_id) {
    setup(RefDataManager::GetRefData<RefCoopPvEAbility>(ability_id));
}

void Item_AbilityCard::setup(const Row<RefCoopPvEAbility>& row) {
    ref_ability = row;
    // Without a row the card is hidden and its old icon and name stay in place unseen.
    setShown(node(), static_cast<bool>(row));
    if (!row) return;
    setSprite(img_ability_icon, row->icon);
    txt_ability_name->text = RefCoop_Extention::getAbilityName(*row);
}

void Item_AbilityCard::OnBtnClick() {
    if (_callback) _callback(this);
}

// ---- the board

void UIAbilityBoard::InitSingleton() {
    UISingletonBattle::InitSingleton();
    setShown(node(), false);
}

void UIAbilityBoard::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    setShown(node(), false);
    _player_brain = &getLogicMatchRoom()->getBrain(getPlayerMemberID());
    _player_ability_manager = _player_brain->getPlayerAbility();
    _list_current_ability.clear();
    // Other match types and replays never subscribe, so there the event does not open the board.
    if (getMatchType() != GameConst::MatchType::co_op_pve || getLogicMatchRoom()->getCreateInfo().isReplay()) return;
    _player_brain->getEventBridge().register_(
        LogicEventConst::Brain::custom_event_start_select_ability,
        whileAlive(this, [this](const Shared<LogicEvent>& event) {
            // Read when the event arrives, not when it is subscribed to, because the count changes
            // during the match.
            const int left = _player_ability_manager->getRemainSelectCount();
            if (isOpen())
                txt_select_remain_time->text = numberText(left);  // the choice stays where it is
            else if (left > 0)  // who comes back to a match is called to old picks, too
                ShowUI(event);
        }));
}

void UIAbilityBoard::Show() {
    UIBase::Show();
    // Forgetting the old choice lets the click below pass the same-card check in
    // onClickAbilityItem and fill the description anew.
    _current_select_ability = nullptr;
    // With an empty offer the first card has no row, and onClickAbilityItem would dereference it.
    if (!showOffer()) return;
    onClickAbilityItem(arr_ability.at(0));
    UITouchManager::AddObject(UITouchManager::down, node());
}

bool UIAbilityBoard::showOffer() {
    _select_complete = false;
    // The manager is asked only when no offer is pending; otherwise closing and reopening could
    // change the cards.
    if (_list_current_ability.empty()) _list_current_ability = _player_ability_manager->getSelectableAbilityList();
    for (std::size_t i = 0; i < arr_ability.size(); ++i) {
        // Cards beyond the offer get none and hide: with three cards and two abilities, the third
        // disappears.
        arr_ability[i]->setup(i < _list_current_ability.size() ? _list_current_ability[i] : nullptr);
        arr_ability[i]->setupBtnCallback([this](Ref<Item_AbilityCard> card) { onClickAbilityItem(card); });
    }
    txt_select_remain_time->text = numberText(_player_ability_manager->getRemainSelectCount());
    return !_list_current_ability.empty();
}

void UIAbilityBoard::onClickAbilityItem(Ref<Item_AbilityCard> card) {
    if (card == _current_select_ability) return;
    if (const auto before = std::exchange(_current_select_ability, card)) before->changeState_DeSelect();
    card->changeState_Select();
    const Float3 arrow = tr_arrow_t->worldPosition();
    // Only x follows the card; the arrow keeps its own height and depth.
    tr_arrow_t->setWorldPosition({card->node()->worldPosition().x, arrow.y, arrow.z});
    txt_ability_desc->text = describeAbility(*_player_brain, *card->ref_ability);
    txt_ability_info->text.clear();
}

void UIAbilityBoard::OnBtnConfirm() {
    if (!_current_select_ability || !getMatchClient()) return;
    if (_player_ability_manager->getRemainSelectCount() < 1) return warn("ABILITY_BOARD_NONE_LEFT");
    // A second press before the next showOffer stops here, so one offer sends one request. The
    // check for remaining picks comes earlier, so a refused press leaves the flag unset.
    if (std::exchange(_select_complete, true)) return;
    // Must come before OnBtnClose, which clears the choice whose id is sent.
    reqEventSelectEnd();
    OnBtnClose();
}

void UIAbilityBoard::reqEventSelectEnd() {
    using namespace GameConst::SyncEventCustom;
    _player_brain->reqPlayEvent(SyncConst::Event_Custom,
                                {makeParamIValue(Type::select_ability_end, _current_select_ability->ref_ability->id)});
    _list_current_ability.clear();
}

void UIAbilityBoard::OnBtnClose() {
    _current_select_ability = nullptr;
    UITouchManager::RemoveObject(UITouchManager::down, node());
    Hide();
}

void UIAbilityBoard::OnTouchEvent(int type) {
    // A touch outside rt_ui closes the board without picking, and the offer stays pending.
    if (type == UITouchManager::down && !engine::contains(rt_ui, UITouchManager::cur_sc_pos())) OnBtnClose();
}

}  // namespace tarnhold
