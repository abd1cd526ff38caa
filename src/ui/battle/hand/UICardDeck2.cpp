/*
 * Builds the hand for a match, answers taps on its slots and finds slots by index, card or tier.
 * PrepareBattle fetches the player's brain and deck, lets the match type fix the number of slots,
 * and then fills the row with empty slots, which onFrame later swaps for cards. Row slots come
 * from the object cache, while the hit map and the selection both point at them, so a slot is
 * swapped through putInRow, which keeps the three in step. Taps on cards and on empty slots end in
 * select, which clears the former selection first.
 */
#include "ui/battle/hand/UICardDeck2.h"

#include "core/constants/Const.h"
#include "engine/input/Input.h"
#include "match/client/BattleHud.h"
#include "match/client/input/MatchClient_PlayEventMaker.h"
#include "match/client/territory/MatchClientDomination.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "match/sim/modes/single/LogicMatchRoom_SingleMode.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefHero.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefSingleMode.h"
#include "ui/battle/Hud.h"
#include "ui/battle/boards/UIAbilityBoard.h"
#include "ui/battle/boards/UICardDeck_Btn_Ability.h"
#include "ui/battle/boards/UIUnlockBoard.h"
#include "ui/battle/hand/HandEffects.h"
#include "ui/battle/panels/UIBattleAIHelper.h"
#include "ui/battle/panels/UIMatchEmotion.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/battle/slots/UICardDeck_Item_Ability.h"
#include "ui/battle/slots/UICardDeck_Item_Character.h"
#include "ui/battle/slots/UICardDeck_Item_Construct.h"
#include "ui/battle/slots/UICardDeck_Item_Defense.h"
#include "ui/battle/slots/UICardDeck_Item_FocusMap.h"
#include "ui/battle/slots/UICardDeck_Item_Hero.h"
#include "ui/battle/slots/UICardDeck_Item_HeroSkill.h"
#include "ui/battle/slots/UICardDeck_Item_SkillUpgrade.h"
#include "ui/battle/slots/UICardDeck_Item_Spell.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/battle/slots/UICardDeck_Item_Unlock.h"
#include "ui/battle/slots/UICardDeck_Item_Upgrade.h"
#include "ui/battle/slots/UICardDeck_Item_Waiting.h"
#include "ui/battle/status/UIPlayerNetStatus.h"
#include "ui/battle/status/UIPlayerStatus2.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICardDeck2::InitSingleton() {
    UISingletonBattle::InitSingleton();
    // The item_source_ entries are patterns from which slots are made, so they stay out of sight.
    // The hand itself is hidden too, and PlayUIAnimation shows it again.
    for (const auto& hidden : std::initializer_list<Ref<Component>>{
             this, item_source_unlock, item_source_character, item_source_construct, item_source_spell,
             item_source_artifact, item_source_move, item_source_ability})
        setShown(hidden, false);
    battle_ai_helper->InitUI();
}

// ---- building it for a match

void UICardDeck2::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    // The order matters: resetForMatch sets the brain and deck that the later steps read, and
    // setupByMatchType decides the slot count and which fixed slots are active before the built-in
    // cards and the row are filled.
    resetForMatch();
    setupByMatchType();
    hlg_deck_board->margins = isCoop() ? engine::Margins{.left = 10, .right = 15} : engine::Margins{};
    hlg_deck_board->spacing.x = isCoop() ? 15 : 3;
    // setupByMatchType has just decided whether the castle's upgrade is active; where it isn't, it
    // needs no tier data.
    if (item_tier_upgrade->node()->active()) item_tier_upgrade->Init(*_player_brain);
    _refresh_BuiltinDeck();
    _prepare_Deck();
    _player_brain->getEventBridge().register_(LogicEventConst::Brain::custom_event_change_random_spell,
                                              whileAlive(this, [this](const auto&) { _changeRandomCard(); }));
    // Ability slots of the last match go back to the cache. As _ability_revision is -1 again,
    // _update_Ability builds the list anew from the new manager.
    for (const auto& item : std::exchange(_list_ability_item, {})) SceneObjectCache::Delete(item->node());
}

void UICardDeck2::resetForMatch() {
    // These start hidden whatever the last match showed; setupByMatchType, setupCoop or
    // showMatchSpell bring back the ones this match uses.
    for (const auto& hidden :
         std::initializer_list<Ref<Component>>{item_match_spell, item_focus_map, item_btn_ability, item_waiting_card,
                                               item_random_effect, battle_ai_helper})
        setShown(hidden, false);
    setShown(tr_random_spell_effect, false);
    // The effect may still hang under a slot of the last row. Taking it back here keeps it from
    // going into the cache with that slot.
    tr_random_spell_effect->setParent(node());

    _player_brain = &getLogicMatchRoom()->getBrain(getPlayerMemberID());
    _player_card_deck = &_player_brain->getCardDeck();
    _player_ability_manager = _player_brain->getPlayerAbility();
    // -1 stands for a counter not read yet, so the first onFrame treats deck, view and abilities
    // as changed. For _random_slot_index it means that no slot waits for the random effect.
    _card_deck_revision = _card_view_revision = _ability_revision = _random_slot_index = -1;
    _coop_first_draw = _first_move_product = _move_waiting_product = false;
    _first_move_count = 0;
    _item_cur_selected = nullptr;
    // Must come before _refresh_BuiltinDeck, which enters the hero's slots and the built-in cards
    // into the map again.
    _hit_map.clear();
}

// Derives what the hand shows from the match type. Two groups matter: types where the cards are
// dealt at once, and types where the player builds. For example, team_3v3 is in neither: it has no
// camp, mine or castle upgrade, but new cards still fly in, the focus map is shown and the row has
// 4 slots.
void UICardDeck2::setupByMatchType() {
    using namespace GameConst::MatchType;
    constexpr int team_slot_count = 4;
    const int type = getMatchType();
    const bool dealt_at_once = isAnyOf(type, {challenge, single_mode, co_op_pve, guild_raid});
    const bool builds = !dealt_at_once && type != team_3v3;
    setShown(item_builtin_camp, builds);
    setShown(item_builtin_mine, builds);
    setShown(item_tier_upgrade, builds);
    setShown(item_focus_map, type == team_3v3);
    _move_product = !dealt_at_once;
    _config_deck_count = type == team_3v3 ? team_slot_count : RefMatchConfig::GetValueInt(Const::MatchConfig_DeckCount);

    // Runs after the general slot count is set, because co-op replaces that count with the one the
    // deck itself uses.
    if (type == co_op_pve) setupCoop();
    if (type == single_mode) {
        const RefSingleMode& stage =
            getMatchClient()->getLogicMatchRoom<LogicMatchRoom_SingleMode>()->ref_single_mode();
        battle_ai_helper->Setup(stage.chapter_id, stage.stage_id);
    }
}

void UICardDeck2::setupCoop() {
    _config_deck_count = _player_card_deck->getUseSlotCount();
    _coop_first_draw = true;
    setShown(item_btn_ability, true);
    item_btn_ability->setup(_player_ability_manager);
    setShown(item_waiting_card, true);
    // A replay doesn't listen for the move event, so no waiting card flies; the row then changes
    // through the deck's counters alone.
    if (getLogicMatchRoom()->getCreateInfo().isReplay()) return;
    _player_brain->getEventBridge().register_(
        LogicEventConst::Brain::custom_event_co_op_move_card,
        whileAlive(this, [this](const Shared<LogicEvent>& event) { processMoveWaitingCardItem(event); }));
}

void UICardDeck2::_refresh_BuiltinDeck() {
    const Card hero = _player_card_deck->getHero();
    // The four slots share the hero's card. The focus map is set up too but not shown here, since
    // its visibility depends on the match type.
    for (const Slot slot : {Slot(item_hero), Slot(item_hero_skill), Slot(item_focus_map), Slot(item_return)}) {
        slot->Setup(hero);
        if (slot != Slot(item_focus_map)) setShown(slot, true);
    }
    // Return acts at once when tapped. It isn't made selectable, so it is not entered into the hit
    // map either.
    item_return->SetClickHandler([this] { onClickReturn(); });
    // A skill without a target gets no tap handler, but its slot still goes into the hit map and
    // can be found under a finger.
    makeSelectable(item_hero_skill, needsTarget(item_hero_skill->skill()));
    makeSelectable(item_focus_map, needsTarget(item_focus_map->skill()));
    makeSelectable(item_hero);

    for (const Card& card : _player_card_deck->getBuiltInCards()) {
        const Slot slot = card ? getDeckBuiltInItem(card->getRefId()) : nullptr;
        // Skips built-in cards other than mine and camp, as well as those two in match types that
        // hide their slots.
        if (!slot || !slot->node()->active()) continue;
        slot->Setup(card);
        makeSelectable(slot);
    }
}

// The cards come with the first frame.
void UICardDeck2::_prepare_Deck() {
    for (const Slot& slot : std::exchange(_list_deck_item, {})) giveBack(slot);
    // Each position starts as an empty slot that knows its own index, so the row has exactly
    // _config_deck_count entries and later changes only swap them.
    for (int index = 0; index < _config_deck_count; ++index) _list_deck_item.push_back(createEmptyItem(index));
}

UICardDeck2::EmptySlot UICardDeck2::createEmptyItem(int slot_index) {
    const EmptySlot slot = SceneObjectCache::Make(item_source_unlock, tr_deck_root);
    slot->Setup(slot_index);
    slot->SetClickHandler([this, slot] { onClickUnlock(slot); });
    return slot;
}

// Returns none for a card of a kind that has no slot.
UICardDeck2::Slot UICardDeck2::_createDeckItem(const Card& card) {
    // The kinds are tested from top to bottom and the first that fits decides the pattern.
    const Slot source = card->isCharacter()  ? Slot(item_source_character)
                        : card->isSpell()    ? Slot(item_source_spell)
                        : card->isBuilding() ? Slot(item_source_construct)
                        : card->isArtifact() ? Slot(item_source_artifact)
                                             : nullptr;
    if (!source) return {};
    const Slot slot = SceneObjectCache::Make(source, tr_deck_root);
    slot->Setup(card);
    Icons::GetUnlockCardTier(isCoop() ? 0 : _player_brain->getTier(), into(slot->image_unlock));
    makeSelectable(slot);
    return slot;
}

// A missing card, or one whose kind has no slot, turns the position back into an empty slot.
// addCard differs: there the slot in place simply stays.
void UICardDeck2::_replaceDeckItem(int slot_index, const Card& card) {
    const Slot made = card ? _createDeckItem(card) : nullptr;
    putInRow(slot_index, made ? made : Slot(createEmptyItem(slot_index)));
}

// Puts a slot at a position of the row and retires the one that was there. The new slot is made
// before the old one is given back, so the cache can't hand out the same object for both.
void UICardDeck2::putInRow(int slot_index, Slot slot) {
    const Slot old = std::exchange(_list_deck_item.at(slot_index), slot);
    // Row order on screen follows the order of the child nodes, and a slot from the cache may
    // stand anywhere among them, so it takes over the old one's place.
    slot->node()->setSiblingIndex(old->node()->siblingIndex());
    // Must happen before the old slot is given back: deselecting still changes that slot's
    // animation, and the selection would otherwise point at a cached object.
    if (old == _item_cur_selected) refreshSelectItemState();
    giveBack(old);
    addToHitMap(slot);
}

void UICardDeck2::giveBack(Slot slot) {
    _hit_map.erase(slot->GetHitObject());
    // There is one random-spell effect for the whole hand, parented to the slot it plays on. It is
    // detached first, or it would vanish into the cache with the slot.
    if (tr_random_spell_effect->parent() == slot->node()) {
        setShown(tr_random_spell_effect, false);
        tr_random_spell_effect->setParent(node());
    }
    SceneObjectCache::Delete(slot->node());
}

// Without by_tap an earlier tap handler is cleared, which matters because slots are used again
// from match to match.
void UICardDeck2::makeSelectable(Slot slot, bool by_tap) {
    slot->SetClickHandler(by_tap ? std::function<void()>([this, slot] { onClickItem(slot); }) : nullptr);
    addToHitMap(slot);
}

void UICardDeck2::addToHitMap(Slot slot) {
    _hit_map[slot->GetHitObject()] = slot;
}

bool UICardDeck2::isCoop() const {
    return getMatchType() == GameConst::MatchType::co_op_pve;
}

// ---- coming and leaving

void UICardDeck2::PlayUIAnimation(int index) {
    setShown(node(), true);
    if (index == 1) {
        fire(animator_card_deck, "start");
        setShown(root_start_fight, getMatchType() != GameConst::MatchType::single_mode);
        start(this, getReady());
    } else if (index == 2) {
        fire(animator_card_deck, "match_over");
        UIPlayerNetStatus::instance()->Hide();
        refreshSelectItemState();
        hideEach(battle_ai_helper, root_start_fight);
    } else if (index == 3) {
        item_hero->OnFrameAni();
    }
}

// Lets the match begin one second after the hand starts to come in, then prepares the emotions for
// co-op or single play. The callback may be empty, in which case only the emotions are set up.
Routine UICardDeck2::getReady() {
    using namespace GameConst::MatchType;
    co_await Seconds{1};
    if (const auto complete = UIMatchStart::instance()->getMatchStartCompleteCallback()) complete();
    if (isAnyOf(getMatchType(), {co_op_pve, guild_coop_pve}))
        UIMatchEmotion::instance()->InitCoopSection();
    else
        UIMatchEmotion::instance()->InitSingleSection();
}

// These indices are not those of PlayUIAnimation: 2 here does for the hero's frame what 3 does
// there.
void UICardDeck2::OnAnimationProcess(int index) {
    if (index == 1) UIPlayerStatus2::instance()->refreshPopulation();
    if (index == 2) item_hero->OnFrameAni();
    if (index == 3) playHudSound("battle_start");
}

void UICardDeck2::onTownHallUpgradeStart(int) {
    item_tier_upgrade->RefreshUpgradeCost(true);
}

void UICardDeck2::refreshLevelInfo() {
    for (const Slot& slot : _list_deck_item) slot->RefreshLevelInfo();
}

// ---- touches

void UICardDeck2::onClickItem(Slot slot) {
    // While cards move by themselves a tap is dropped, since the slot may be about to change its
    // card.
    if (getUpdateLockDeckState()) return;
    playHudSound("button_click_03");
    hideIfShown<UIUnlockBoard>();
    // A further tap on the selected card keeps it selected; select would set it to idle and back
    // again.
    if (slot != _item_cur_selected) select(slot);
}

void UICardDeck2::onClickUnlock(EmptySlot slot) {
    playHudSound("button_click_03");
    selectUnlock(slot);
}

// Selects an empty slot and points the unlock board at it. It plays no sound, because _update_Deck
// also calls it to move the open board on to the next empty slot.
void UICardDeck2::selectUnlock(EmptySlot slot) {
    if (isCoop()) return;
    select(slot);
    const auto board = UIUnlockBoard::instance();
    // While the slot is selected, a tap closes the board instead of opening it. This must follow
    // select, which restores the usual handler if the same slot was already selected;
    // refreshUnlockClickHandler restores it on deselection.
    slot->SetClickHandler([this, board] {
        if (engine::pointer().second) return;
        if (board->isOpen()) board->OnBackButton();
        refreshSelectItemState();
    });
    // A board that is already closing counts as closed and is shown again rather than pointed at
    // another slot.
    if (board->isOpen() && !board->isClosing())
        board->ChangeTargetSlot(slot->slot_index());
    else
        board->Show(slot->slot_index());
}

void UICardDeck2::select(Slot slot) {
    refreshSelectItemState();
    _item_cur_selected = slot;
    slot->changeAnimationState(card_state_select);
}

// In spite of its name this deselects: it returns the slot to idle, switches off the mine
// positions if a mine card was selected, and leaves nothing selected. With no selection it does
// nothing.
void UICardDeck2::refreshSelectItemState() {
    if (!_item_cur_selected) return;
    const Card card = _item_cur_selected->card();
    if (card && card->getRefId() == Const::ActorID_Mine)
        getMatchClient()->getField()->getDomination()->showMinePositionEffect(false, MatchClientDomination::mine_card);
    _item_cur_selected->changeAnimationState(card_state_idle);
    refreshUnlockClickHandler();
}

// Clears the selection whatever kind of slot it was, and gives an empty slot its opening handler
// back. Called alone, it leaves the slot's animation state as it is, so deselecting normally goes
// through refreshSelectItemState.
void UICardDeck2::refreshUnlockClickHandler() {
    if (const EmptySlot slot = std::exchange(_item_cur_selected, nullptr).as<UICardDeck_Item_Unlock>())
        slot->SetClickHandler([this, slot] { onClickUnlock(slot); });
}

// A spectator has no play-event maker, and gives no orders.
void UICardDeck2::OnClickTownHall() {
    if (item_tier_upgrade->is_lock_event() || !getMatchClient()) return;
    if (UICardDeck_Item_Tooltip::instance()->wasRead()) return;
    playHudSound("button_click_03");
    const auto& maker = getMatchClient()->getPlayEventMaker();
    // The call itself gives the order to upgrade. Only when unlocked cards are lacking does the
    // player get a message with the number needed, and the first empty slot beckons.
    if (!maker || maker->upgradeTownHall() != GameConst::CheckUpgradeTownHallResult::need_more_unlock_card) return;
    UIInform::Single(UIInform::Type_Warn, uiText("BATTLE_TOOLTIP_UPGRADE", item_tier_upgrade->neededCards()));
    if (const EmptySlot empty = getFirstEmptySlot()) fire(empty->node()->get<Animator>(), "beckon");
}

void UICardDeck2::onClickReturn() {
    // The one button serves two orders: if its slot currently offers to cancel a return, the
    // cancelling order goes out, otherwise the return.
    const auto order =
        item_return->is_cancel_return() ? Const::HeroSkillType_CancelReturn : Const::HeroSkillType_Return;
    if (const auto& maker = getMatchClient()->getPlayEventMaker()) maker->controlHero(order, {}, 0);
    playHudSound("button_click_03");
}

void UICardDeck2::OnClickSelectAbility() {
    if (!getMatchClient() || !_player_ability_manager) return;
    if (_player_ability_manager->getRemainSelectCount() < 1) return warn("ABILITY_BOARD_NONE_LEFT");
    UIAbilityBoard::instance()->Show();
}

// Reaches the slots of the row only; hero, built-in cards and match spell keep their state.
void UICardDeck2::LockDeckCardEvent(bool block) {
    for (const Slot& slot : _list_deck_item) slot->SetLockEvent(block);
}

UICardDeck2::Slot UICardDeck2::findRayCastHit(const std::vector<engine::Hit>& hits) const {
    // Hits are tried in the order given and the first known node wins. With hits on an unknown
    // node, slot A and slot B, the result is A.
    for (const engine::Hit& hit : hits)
        if (const auto found = _hit_map.find(hit.node); found != _hit_map.end()) return found->second;
    return {};
}

bool UICardDeck2::showMineEffect() const {
    using namespace GameConst::MatchType;
    const Card card = _item_cur_selected ? _item_cur_selected->card() : nullptr;
    // The excluded types are the ones in which setupByMatchType hides the built-in mine, so the
    // two lists have to change together.
    return card && card->getRefId() == Const::ActorID_Mine &&
           !isAnyOf(getMatchType(), {challenge, single_mode, team_3v3, co_op_pve, guild_raid});
}

void UICardDeck2::StartAttentionEffect(int type) {
    if (type == BattleHud::mine_slot) fire(animator_mine_item, "error");
    if (type == BattleHud::camp_slot) fire(animator_camp_item, "error");
}

// ---- the row

UICardDeck2::Slot UICardDeck2::getDeckItem(int index) const {
    if (index >= 0 && index < deck_item_count()) return _list_deck_item[index];
    // With 4 slots, 0 to 3 are the row, 4 is the match spell, and 5 or -1 give none. Lookups that
    // fail with -1 can therefore be passed straight in.
    return index == _config_deck_count ? item_match_spell : nullptr;
}

UICardDeck2::Slot UICardDeck2::getDeckBuiltInItem(int ref_id) const {
    return ref_id == Const::ActorID_Mine   ? item_builtin_mine
           : ref_id == Const::ActorID_Camp ? item_builtin_camp
                                           : nullptr;
}

int UICardDeck2::getSlotIndex(int card_ref_id) const {
    // Goes from left to right, so if a card stands in the row twice, the first position is
    // returned.
    for (int index = 0; index < deck_item_count(); ++index)
        if (const Card card = _list_deck_item[index]->card(); card && card->getRefId() == card_ref_id) return index;
    return -1;
}

std::vector<UICardDeck2::EmptySlot> UICardDeck2::getEmptySlotList() const {
    std::vector<EmptySlot> found;
    // A slot counts as empty by its type, not by a missing card.
    for (const Slot& slot : _list_deck_item)
        if (const EmptySlot empty = slot.as<UICardDeck_Item_Unlock>()) found.push_back(empty);
    return found;
}

UICardDeck2::EmptySlot UICardDeck2::getFirstEmptySlot() const {
    // Co-op has no unlock board, so it reports no empty slot even when there are some;
    // getFirstEmptySlotIndex makes no such exception.
    const int index = isCoop() ? -1 : getFirstEmptySlotIndex();
    return getDeckItem(index).as<UICardDeck_Item_Unlock>();
}

int UICardDeck2::getFirstEmptySlotIndex() const {
    const auto empty = getEmptySlotList();
    return empty.empty() ? -1 : empty.front()->slot_index();
}

std::vector<UICardDeck2::Slot> UICardDeck2::getSlotsByTier(int tier) const {
    std::vector<Slot> found;
    for (const Slot& slot : _list_deck_item)
        if (slot->card() && slot->getRefActor()->tier == tier) found.push_back(slot);
    return found;
}

int UICardDeck2::getUnlockedSlotCountByTier(int tier) const {
    return static_cast<int>(std::ranges::count_if(getSlotsByTier(tier), &UICardDeck_ItemBase::is_unlock_complete));
}

int UICardDeck2::getTierUnitAmount(int tier) const {
    int amount = 0;
    // Adds up units on the field, not slots: two cards of the tier with 3 and 2 units give 5.
    for (const Slot& slot : getSlotsByTier(tier)) amount += slot->card()->getAmountInField();
    return amount;
}

}  // namespace tarnhold
