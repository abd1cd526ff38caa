/*
 * Runs the player's hand in battle: it builds the row of places, keeps it in step with the
 * simulated deck and answers touches. PrepareBattle fetches the brain and the deck that the other
 * steps read. From then on onFrame watches the deck's revision, and UpdateDeck swaps empty places
 * for card slots through addCard, ReplaceDeckItem and createDeckItem. A tap on a card lays a
 * selected copy over it, while a tap on an empty place opens the unlock board or, for a random
 * place, stores its position in _random_slot_index until the card arrives.
 */
#include "ui/battle/legacy/UICardDeck.h"

#include "core/base/StableSort.h"
#include "core/constants/Const.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/client/BattleHud.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "refdata/battle/RefHero.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefCoopPvE.h"
#include "ui/battle/Hud.h"
#include "ui/battle/boards/UIUnlockBoard.h"
#include "ui/battle/hand/HandEffects.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/legacy/SelectedSlots.h"
#include "ui/battle/legacy/UIPlayerStatus.h"
#include "ui/battle/panels/UIOpponentDeck.h"
#include "ui/battle/panels/UISingleModeTips.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/battle/slots/UICardDeck_Item_FocusMap.h"
#include "ui/battle/slots/UICardDeck_Item_HeroSkill.h"
#include "ui/battle/slots/UICardDeck_Item_SkillUpgrade.h"
#include "ui/battle/slots/UICardDeck_Item_Upgrade.h"
#include "ui/framework/Kit.h"
#include "ui/shared/UITutorialHandler.h"
#include "ui/tutorial/director/UITargetLock.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

namespace {

constexpr int old_team_slot_count = 4, default_spell_position = 6;

void moveAcross(Ref<Node> node, float x) {
    node->setAnchoredPosition({x, node->anchoredPosition().y});
}

}  // namespace

bool CompareMatchCardViewIndex::operator()(const Shared<LogicMatchCard>& a, const Shared<LogicMatchCard>& b) const {
    // Empty entries sort after cards, and two empty ones count as equal, which keeps the order
    // strict as sorting requires.
    if (!a || !b) return a && !b;
    // The index breaks ties: of two cards with view index 2, the one with index 0 comes before the
    // one with index 1.
    return std::pair(a->getViewIndex(), a->getIndex()) < std::pair(b->getViewIndex(), b->getIndex());
}

void UICardDeck::InitSingleton() {
    UISingletonBattle::InitSingleton();
    // The sources are patterns that SceneObjectCache copies, so they stay hidden themselves. The
    // hand is hidden too, until PlayUIAnimation shows it.
    for (const auto& hidden : std::initializer_list<Ref<Component>>{
             this, item_source_character, item_source_construct, item_source_unlock, item_source_spell,
             item_source_skill_upgrade, add_effect_source, random_effect, single_mode_tips})
        setShown(hidden, false);
    setShown(eff_random_spell, false);
    for (const auto& slot : arr_item_builtin) makeSelectable(slot);
    for (const auto& deck : arr_team_deck) deck->InitSingleton();
}

// ---- building it for a match

void UICardDeck::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    _brain = &getLogicMatchRoom()->getBrain(getPlayerMemberID());
    _card_deck = &_brain->getCardDeck();
    const bool coop = getMatchType() == GameConst::MatchType::co_op_pve;
    _config_deck_count = coop ? RefCoopPvEConfig::GetValueInt(GameConst::CoopPvE::Config::deck_use_slot_count)
                              : RefMatchConfig::GetValueInt(Const::MatchConfig_DeckCount);
    setShown(tr_waiting_root, coop);

    DeselectAll();
    // In _random_slot_index, -1 means that no random place is waiting for its card. The revision
    // is reset along with it, so nothing is carried over from the last match.
    _random_slot_index = _card_deck_revision = -1;
    setShown(hammer_effect_source, false);
    item_upgrade->Init(*_brain);
    RefreshCastleHpGauge();
    for (const Ref<Node>& left_over : temp_root->children()) SceneObjectCache::Delete(left_over);
    // Comes before PrepareDeck, which shows a built-in slot only if it already has a card.
    UpdateBuiltinDeck();
    PrepareDeck();
    setupAllies();
    // Comes after setupAllies, which shows item_upgrade outside team matches; the layout hides it
    // again on a map in the 3v3 style.
    layOutByMatchType();
}

void UICardDeck::UpdateBuiltinDeck() {
    for (const Slot slot : {Slot(item_hero), Slot(item_hero_skill), Slot(item_focus_map)})
        slot->Setup(_card_deck->getHero());
    // A skill without a target gets no tap handler, so it can't be selected here.
    makeSelectable(item_hero_skill, needsTarget(item_hero_skill->skill()));
    makeSelectable(item_focus_map, needsTarget(item_focus_map->skill()));
    makeSelectable(item_hero);

    const auto& cards = _card_deck->getBuiltInCards();
    // The shorter of the two lists sets the limit, as the cards and the slots needn't be equal in
    // number.
    for (std::size_t i = 0; i < std::min(cards.size(), arr_item_builtin.size()); ++i) {
        if (!cards[i]) continue;
        arr_item_builtin[i]->Setup(cards[i]);
        item_selected_construct->RefreshInternalItem(arr_item_builtin[i]);
    }
}

void UICardDeck::PrepareDeck() {
    using namespace GameConst::MatchType;
    RemoveAll();
    const auto& cards = _card_deck->getCards();
    // Each place starts empty, even if the deck already holds a card for it; UpdateDeck fills it
    // later. With 8 entries and a configured count of 6, places 0 to 5 are made.
    for (int position = 0; position < std::min<int>(std::ssize(cards), _config_deck_count); ++position) {
        const EmptySlot slot = SceneObjectCache::Make(item_source_unlock, item_root);
        slot->Setup(position);
        slot->SetClickHandler([this, slot] { OnClickUnlock(slot); });
        item_list.push_back(slot);
    }
    SetUIPos();

    const int type = getMatchType();
    // Positions count from 0, so the deck needs at least seven entries to have one at position 6.
    const bool has_spell = type != co_op_pve && !is3v3MapStyle() && std::ssize(cards) > default_spell_position;
    showDefaultSpell(has_spell ? cards[default_spell_position] : nullptr);
    setShown(castle_info_root, type == challenge || type == single_mode);
    for (const auto& slot : arr_item_builtin)
        setShown(slot, !isAnyOf(type, {challenge, single_mode, team_3v3}) && !is3v3MapStyle() && slot->card());
}

void UICardDeck::RemoveAll() {
    // Hiding the copies first lets them give the covered slots their looks back while those slots
    // still exist.
    DeselectAll();
    // The list is emptied before the nodes go, so it holds no deleted slot in the meantime.
    for (const Slot& slot : std::exchange(item_list, {})) SceneObjectCache::Delete(slot->node());
}

// Passing none hides it.
void UICardDeck::showDefaultSpell(const Card& card) {
    setShown(default_spell_item, static_cast<bool>(card));
    if (!card) return;
    default_spell_item->Setup(card);
    // If the copy lies over this spell, the slot's looks have to be hidden again after Setup.
    item_selected_spell->RefreshInternalItem(default_spell_item);
    makeSelectable(default_spell_item);
    default_spell_item->CheckDefaultSpell();
}

void UICardDeck::SetUIPos() {
    struct Board {
        Float2 position, size, hero, hero_skill, btn_return, outline;
    };
    static constexpr Board of_team{{62, -8.7f}, {378, 80}, {149.195f, 0}, {171.095f, 52}, {87, 0}, {1516, 357}};
    static constexpr Board of_one{{-5.414f, -8.7f}, {450, 95.8f},   {113.5f, 14.8f},
                                  {135.4f, 66},     {182.7191f, 0}, {1796, 357}};
    const Board& board = isTeamMatch() ? of_team : of_one;

    rt_deck_board->setAnchoredPosition(board.position);
    rt_deck_board->setSize(board.size);
    // The parents are changed before the positions are set below, because an anchored position is
    // relative to the parent.
    for (const Ref<Node>& part : {item_hero->node(), item_hero_skill->node(), item_selected_hero->node()})
        part->setParent(isTeamMatch() ? rt_deck_board : rt_hero_board);
    item_hero->node()->setAnchoredPosition(board.hero);
    item_hero_skill->node()->setAnchoredPosition(board.hero_skill);
    rt_btn_return->setAnchoredPosition(board.btn_return);
    rt_effect_outline->setSize(board.outline);
    setShown(rt_mana_base_3v3, isTeamMatch());
    // A team match shows four places. With six in the list, positions 4 and 5 stay there but are
    // hidden, and UpdateDeck passes over them.
    for (int position = old_team_slot_count; isTeamMatch() && position < std::ssize(item_list); ++position)
        setShown(item_list[position], false);
}

void UICardDeck::setupAllies() {
    setShown(item_focus_map, isTeamMatch());
    setShown(item_builtin_root, !isTeamMatch());
    setShown(item_upgrade, !isTeamMatch());
    showAll(arr_team_deck, isTeamMatch());
    if (!isTeamMatch()) return;
    for (const auto& deck : arr_team_deck) deck->PrepareBattle();
    auto deck = arr_team_deck.begin();
    // Boards are handed out in the order of the team's brains, leaving out the player's own. The
    // check against the end stops when there are more allies than boards.
    for (const auto& member : getLogicMatchRoom()->getBrains(_brain->getTeamType()))
        if (member != _brain && deck != arr_team_deck.end()) (*deck++)->InitBattle(getMatchClient(), *member);
}

void UICardDeck::layOutByMatchType() {
    using namespace GameConst::MatchType;
    struct Layout {
        float builtin_x, population_width, population_x;
    };
    const int type = getMatchType();
    const bool alone = type == single_mode, special = isAnyOf(type, {challenge, team_3v3, co_op_pve});
    const bool side_castles = is3v3MapStyle();
    // The first match wins, so a challenge on a map in the 3v3 style takes the special layout, not
    // the one for side castles.
    const Layout layout = alone          ? Layout{31.6f, 180, -25.4f}
                          : special      ? Layout{-80, 196, -14}
                          : side_castles ? Layout{-80, 150.85f, -1.639999f}
                                         : Layout{-80, 118.35f, -86.575f};

    setShown(item_hero->node()->parent(), !alone);
    if (!alone) setShown(rt_hero_board_base, !special && !side_castles);
    if (!alone && !special && side_castles) setShown(item_upgrade, false);
    moveAcross(item_builtin_root, layout.builtin_x);
    rt_pop_base->setWidth(layout.population_width);
    moveAcross(rt_pop_base, layout.population_x);
    moveAcross(rt_pop_root, side_castles ? 18 : -51.8f);
    moveAcross(rt_pop_count_root, side_castles ? 113.14f : 28.8f);
    showAll(array_tr_text, side_castles);
    if (alone) single_mode_tips->Init();
}

void UICardDeck::makeSelectable(Slot slot, bool by_tap) {
    // Passing no function clears a handler that was set before.
    slot->SetClickHandler(by_tap ? std::function<void()>([this, slot] { OnClickItem(slot); }) : nullptr);
}

bool UICardDeck::isTeamMatch() const {
    return getMatchType() == GameConst::MatchType::team_3v3;
}

// ---- following the deck

void UICardDeck::onFrame() {
    // _card_deck is set in PrepareBattle, so the client is checked before the deck is touched.
    if (getMatchClient() && takeRevision(_card_deck_revision, _card_deck->getRevision())) UpdateDeck();
}

void UICardDeck::getCardList(std::vector<Card>& list) const {
    // Cards are appended, so the caller passes an empty list. Sorting for co-op then changes this
    // copy and not the deck, and a position in it may differ from the one in the deck.
    std::ranges::copy(_card_deck->getCards(), std::back_inserter(list));
    if (getMatchType() == GameConst::MatchType::co_op_pve) stableSort(list, compare_card_coop);
}

void UICardDeck::UpdateDeck() {
    std::vector<Card> cards;
    getCardList(cards);
    EmptySlot free_place;
    int held = 0;
    for (int position = 0; position < std::min(std::ssize(cards), std::ssize(item_list)); ++position) {
        // Counted before the skips below, so that slots filled earlier are included.
        if (cards[position]) ++held;
        const EmptySlot empty = item_list[position].as<UICardDeck_Item_Unlock>();
        // Only places that are still empty are handled; a slot that already has a card isn't
        // rebuilt.
        if (!empty || (isTeamMatch() && position >= old_team_slot_count)) continue;
        if (cards[position])
            addCard(position, cards[position], empty->is_random_btn());
        else if (!free_place)
            free_place = empty;
    }
    UpdateModeDeck();

    // An open board moves on to the first free place, or closes when none is left.
    if (UIUnlockBoard::isShown() && free_place) {
        SelectUnlock(free_place);
    } else if (UIUnlockBoard::isShown()) {
        HideAllSelected();
        UIUnlockBoard::instance()->Hide();
    }
    // True after every second card: 2 or 4 held cards pass, 3 doesn't. Zero is ruled out on its
    // own because it is even as well.
    const bool random_is_next = UIBattle::instance()->dealsRandomCards() && held != 0 && held % 2 == 0;
    if (random_is_next) setShown(item_selected_unlock, false);
    // A card just dealt at random still counts as awaited here, since ShowRandomEffect clears the
    // index only after the end of the frame.
    if (free_place && (random_is_next || _random_slot_index != -1)) free_place->update_lock = true;
}

void UICardDeck::UpdateModeDeck() {
    if (getMatchType() == GameConst::MatchType::co_op_pve) return;
    // When the deck lacks this spell, the default spell's slot keeps what PrepareDeck gave it.
    if (const Card spell = _card_deck->FindCard(Const::ActorID_Spell_Seer)) showDefaultSpell(spell);
}

void UICardDeck::addCard(int position, const Card& card, bool at_random) {
    const Slot slot = ReplaceDeckItem(position, card);
    if (!slot) return;
    if (at_random) {
        start(this, [this, slot]() -> Routine {
            // ShowRandomEffect copies the slot's world position, which can still shift while the
            // row takes in the new slot.
            co_await EndOfFrame{};
            ShowRandomEffect(slot, false);
        });
    } else if (!isAnyOf(getMatchType(), {GameConst::MatchType::challenge, GameConst::MatchType::single_mode})) {
        setShown(random_effect, false);
        start(this, _flights.fly(slot, add_effect_source, move_param, {}, _random_slot_index != -1));
    }
}

UICardDeck::Slot UICardDeck::ReplaceDeckItem(int position, const Card& card) {
    const Slot slot = createDeckItem(card, item_root);
    // A card of no known kind leaves the old place in the list and on screen.
    if (!slot) return {};
    const Ref<Node> old = std::exchange(item_list.at(position), slot)->node();
    // The new slot was added as another child of the row, so it takes over the old one's index
    // before that is deleted.
    slot->node()->setSiblingIndex(old->siblingIndex());
    SceneObjectCache::Delete(old);
    return slot;
}

UICardDeck::Slot UICardDeck::createDeckItem(const Card& card, Ref<Node> parent) {
    const auto make = [&](Slot source, auto copy) {
        const Slot slot = SceneObjectCache::Make(source, parent);
        // Tiers count from 1 and pictures from 0, so tier 3 takes picture 2. An index outside the
        // list throws.
        slot->image_unlock->sprite = sprite_slot_tier.at(_brain->getTier() - 1);
        slot->Setup(card);
        // If a selected copy is showing the same card, it now covers the new slot.
        copy->RefreshInternalItem(slot);
        makeSelectable(slot);
        return slot;
    };
    if (card->isCharacter()) return make(item_source_character, item_selected_character);
    if (card->isSpell()) return make(item_source_spell, item_selected_spell);
    if (card->isBuilding()) return make(item_source_construct, item_selected_construct);
    if (card->isArtifact()) return make(item_source_skill_upgrade, item_selected_skill_upgrade);
    return {};
}

int UICardDeck::GetSlotIndex(int card_ref_id) const {
    // Empty places have no card and are passed over; -1 means that the card isn't in the row.
    for (int position = 0; position < std::ssize(item_list); ++position)
        if (const Card card = item_list[position]->card(); card && card->getRefId() == card_ref_id) return position;
    return -1;
}

void UICardDeck::ShowRandomEffect(Slot slot, bool casual_option) {
    // Plays only for the card that landed in the awaited place, and then forgets that place so the
    // effect isn't repeated.
    if (!slot->card() || GetSlotIndex(slot->card()->getRefId()) != _random_slot_index) return;
    random_effect->node()->setWorldPosition(slot->node()->worldPosition());
    random_effect->Setup(slot, casual_option);
    _random_slot_index = -1;
}

// ---- touches

void UICardDeck::OnClickItem(Slot slot) {
    hideIfShown<UIUnlockBoard>();
    _cur_selected = slot;
    // An empty slot clears the selection but leaves visible copies alone; DeselectAll hides those
    // as well.
    if (!slot) return;
    // Has to come before the Setup calls: hiding a copy restores the slot it covered, and covering
    // another one first would lose track of it.
    HideAllSelected();
    if (slot.as<UICardDeck_Item_Character>()) item_selected_character->Setup(slot);
    if (slot.as<UICardDeck_Item_Construct>()) item_selected_construct->Setup(slot);
    if (slot.as<UICardDeck_Item_Spell>()) item_selected_spell->Setup(slot);
    if (slot == Slot(item_hero)) item_selected_hero->Setup(item_hero);
    item_hero_skill->SetSelected(slot == Slot(item_hero_skill));
    item_focus_map->SetSelected(slot == Slot(item_focus_map));
}

void UICardDeck::OnClickUnlock(EmptySlot slot) {
    const bool is_lesson_target =
        UITargetLock::RectangleContainsScreenPoint() && slot->node()->get<UITutorialHandler>();
    // During a tutorial's start step, taps count only on the place that the lesson points at.
    if (UITutorial_TEST::instance()->is_start_step() && !is_lesson_target) return;
    if (!UIBattle::instance()->dealsRandomCards() || !slot->is_random_btn()) return SelectUnlock(slot);
    // Remembered until the card arrives, so that UpdateDeck and ShowRandomEffect can tell where it
    // was awaited.
    _random_slot_index = slot->slot_index();
    // The last place has no neighbour to flag: with six places, position 5 stops here.
    if (_random_slot_index + 1 >= std::ssize(item_list)) return;
    if (const auto next = item_list[_random_slot_index + 1].as<UICardDeck_Item_Unlock>()) next->update_lock = true;
}

void UICardDeck::SelectUnlock(EmptySlot slot) {
    const auto board = UIUnlockBoard::instance();
    DeselectAll();
    item_selected_unlock->Setup(slot);
    item_selected_unlock->Setup(slot->slot_index());
    // Tapping the selected copy again closes the board and removes the copy.
    item_selected_unlock->SetClickHandler([this, board] {
        if (board->isOpen()) board->OnClickClose();
        setShown(item_selected_unlock, false);
    });
    // A board that is already open only changes its target and isn't shown anew.
    board->isOpen() ? board->ChangeTargetSlot(slot->slot_index()) : board->Show(slot->slot_index());
}

void UICardDeck::OnClickTownHall() {
    if (UITutorial_TEST::instance()->is_start_step() &&
        !UITutorial_TEST::instance()->isCurrentTarget(item_upgrade->node()))
        return;
    if (getMatchClient()) _brain->getPlayEventMaker().upgradeTownHall();
}

void UICardDeck::DeselectAll() {
    ResetSelectedSlot();
    HideAllSelected();
}

// Leaves _cur_selected as it is, which lets OnClickItem store the new slot before calling this.
void UICardDeck::HideAllSelected() {
    item_hero_skill->SetSelected(false);
    item_focus_map->SetSelected(false);
    for (const auto& copy :
         std::initializer_list<Ref<Component>>{item_selected_character, item_selected_construct, item_selected_unlock,
                                               item_selected_hero, item_selected_spell, item_selected_skill_upgrade})
        setShown(copy, false);
}

// ---- what happens around it

void UICardDeck::PlayUIAnimation(int index) {
    setShown(node(), true);
    if (index == 1) {
        fire(node()->get<Animator>(), "start");
        start(this, []() -> Routine {
            co_await Seconds{1};
            // The callback is fetched after the wait, so the one that runs is the one set at that
            // moment.
            if (const auto complete = UIMatchStart::instance()->getMatchStartCompleteCallback()) complete();
        });
    } else if (index == 2) {
        fire(node()->get<Animator>(), "match_over");
        DeselectAll();
    } else if (index == 3) {
        animateHeroFrames();
    }
}

void UICardDeck::OnAnimationProcess(int index) {
    if (index == 1) UIPlayerStatus::instance()->RefreshPopuluation();
    if (index == 2) animateHeroFrames();
}

// The copy's frame is animated together with the hero's own, so the two stay alike whichever is on
// top.
void UICardDeck::animateHeroFrames() {
    item_hero->OnFrameAni();
    item_selected_hero->OnFrameAni();
}

void UICardDeck::OnTownHallUpgradeStart(int) {
    item_upgrade->RefreshUpgradeCost(true);
}

void UICardDeck::OnHitCastle() {
    fire(animator_hit_castle, "hit_castle");
}

void UICardDeck::StartAttentionEffect(int type) {
    // The type also serves as an index into arr_item_builtin below, so other values must not get
    // past this line.
    if (type != BattleHud::mine_slot && type != BattleHud::camp_slot) return;
    fire(type == BattleHud::mine_slot ? animator_mine_item : animator_camp_item, "error");
    // The copy covers the selected slot, so the error has to play on it too.
    if (_cur_selected == Slot(arr_item_builtin[type])) fire(item_selected_construct->animator_select, "error");
}

void UICardDeck::RefreshLevelInfo() {
    for (const Slot& slot : item_list) slot->RefreshLevelInfo();
    for (const Slot slot : {Slot(item_selected_character), Slot(item_selected_construct), Slot(item_selected_spell),
                            Slot(item_hero), Slot(item_selected_hero)})
        slot->RefreshLevelInfo();
    // The refresh may have brought back the badge of the slot under the copy, so it is hidden once
    // more.
    if (_cur_selected && _cur_selected->txt_level) setShown(_cur_selected->txt_level->node()->parent(), false);
}

void UICardDeck::RefreshCastleHpGauge() {
    const Ptr<LogicTownHall> castle = getMatchClient() ? _brain->getTownHallActor() : nullptr;
    // Without a castle the text and the gauge keep their last values.
    if (!castle) return;
    // With 1500 of 2000 points left the text reads 75.0%.
    text_castle_hp->text = formatText("{0:F1}%", castle->getHp().toFloat() / castle->getTeamHpMax().toFloat() * 100);
    gauge_castle_hp->fill_amount = castle->getHpRatio().toFloat();
}

}  // namespace tarnhold
