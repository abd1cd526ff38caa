/*
 * Lets the player pick a card from the deck and requests its unlock for a place in the hand. Show
 * picks the tab of the current tier, cardsOfTab filters and sorts the deck, and UpdateCardRows
 * spreads the result over reusable rows. All changes of the choice go through choose, which keeps
 * the item, the frame and the description in step. While a match runs, onFrame follows the tier
 * and the team's decks by comparing revisions. PrepareBattle must come first, as it sets the brain
 * and team used everywhere else.
 */
#include "ui/battle/boards/UIUnlockBoard.h"

#include "core/base/StableSort.h"
#include "core/constants/Const.h"
#include "engine/widgets/ScrollView.h"
#include "match/client/input/MatchClient_PlayEventMaker.h"
#include "match/sim/LogicMatchTeam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "net/wire/BattleRecords.h"
#include "ui/battle/Hud.h"
#include "ui/battle/boards/UIUnlockBoard_CardDesc.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/slots/UICardDeck_Item_Unlock.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/framework/Kit.h"
#include "ui/shared/UITutorialHandler.h"
#include "ui/tutorial/director/UITargetLock.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {

namespace {

// The board's order: the lower place comes first.
auto placeOnBoard(const BattleCardItem& card) {
    using namespace Const;
    const RefActor& row = *card.ref_data();
    const bool unit = row.type == ActorType_Character, hero = row.type == ActorType_Hero;
    const bool spell = row.type == ActorType_Spell, free_spell = spell && row.training_cost < 1;
    // Without a bookmark controller no card counts as marked.
    const bool marked = CardItem::bookmark_contrroller && CardItem::bookmark_contrroller->IsBookmark(card.ref_id);
    // Whatever is neither building, unit nor artifact gets 2, so heroes, spells and random cards
    // share a place between units and artifacts.
    const int kind = row.type == ActorType_Building ? 0 : unit ? 1 : row.type == ActorType_Artifact ? 3 : 2;
    // The tuple compares from left to right and false sorts before true, hence the negations:
    // bookmarked cards lead. A value that applies to one type only is neutral for the others. Free
    // spells run from the longest hit_time to the shortest, since 20 becomes -20 and sorts before
    // -10; paid spells go by tier and then from the shortest up. The id settles what is left.
    return std::tuple(!marked, card.ref_id >= 0, card.level < 0, RefActor::CheckEarlyAccess(card.ref_id), kind,
                      row.rarity, (unit || hero) && row.is_air_unit, hero ? row.unlock_league_ref_id : 0,
                      unit && row.attack_range > IntFloat::zero,  // melee first
                      !free_spell, free_spell ? -row.hit_time : IntFloat(), row.tier, spell ? row.hit_time : IntFloat(),
                      row.id);
}

}  // namespace

void UIUnlockBoard::InitSingleton() {
    UISingletonBattle::InitSingleton();
    setShown(node(), false);
    setShown(cardrow_item_source, false);
}

void UIUnlockBoard::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    setShown(node(), false);
    cur_tab = target_slot = _last_tier = -1;
    _brain = &getLogicMatchRoom()->getBrain(getPlayerMemberID());
    _team = &getLogicMatchRoom()->getTeam(_brain->getTeamType());
    // One entry for each team member, at -1 so that the first comparison in onFrame counts as a
    // change.
    _deck_revisions.assign(_team->getBrainList().size(), -1);
    // SetCastleTier only ever hides locks, so a new match has to bring them all back.
    showAll(icon_lock, true);
    choose(nullptr);
}

void UIUnlockBoard::Show(int slot) {
    target_slot = slot;
    // Stored before the rows are built, so the next onFrame sees no tier change and does not build
    // them again. The tier also serves as the tab to open: tier 2 opens tab 2.
    _last_tier = getCurrentTier();
    SetTab(_last_tier);
    UpdateCardRows();
    SetCastleTier(_last_tier);
    UIBase::Show();
    UIMatchStatus2::instance()->ShowLeftSideBtn(false);
    scroll_rect->setVerticalPosition(1);
}

void UIUnlockBoard::Hide() {
    // The lock holds against every caller, including the automatic close after a random unlock.
    if (_tutorial_lock) return;
    choose(nullptr);
    UIBase::Hide();
    UIMatchStatus2::instance()->ShowLeftSideBtn(true);
}

void UIUnlockBoard::onFrame() {
    if (!getMatchClient()) return;
    if (takeRevision(_last_tier, getCurrentTier())) {
        UpdateCardRows_TierUpdagre();
        SetCastleTier(_last_tier);
    }
    // The loop uses |= because it evaluates its right side even when the flag is already true.
    // Each member's revision is thus taken in the same frame; stopping at the first change would
    // leave the others to trigger further refreshes.
    bool hands_changed = false;
    for (std::size_t i = 0; const auto& member : _team->getBrainList())
        hands_changed |= takeRevision(_deck_revisions[i++], member->getCardDeck().getRevision());
    if (!hands_changed) return;
    for (const Item& item : cardrow_root->below<UIUnlockBoard_CardItem>(Inactive::skip)) item->UpdateUsed();
}

// Needs a running match, since getBrain returns none without a client.
int UIUnlockBoard::getCurrentTier() const {
    return getBrain()->getTier();
}

// ---- tabs and rows

void UIUnlockBoard::OnClickTab(int index) {
    if (index != cur_tab && UITargetLock::RectangleContainsScreenPoint()) SetupTabIndex(index);
}

// Switches without the checks of OnClickTab, so the tutorial can also use it on the tab that is
// already open.
void UIUnlockBoard::SetupTabIndex(int index) {
    playHudSound("button_click_03");
    SetTab(index);
    UpdateCardRows();
}

// Changes only the tab's number and look; UpdateCardRows has to follow for the cards to match. The
// texts and buttons share their index.
void UIUnlockBoard::SetTab(int index) {
    cur_tab = index;
    for (int i = 0; i < std::ssize(txt_tabs); ++i) {
        txt_tabs[i]->color = i == index ? Color{} : UIData::getUnlockBoardTap(1);
        setShown(btn_tabs.at(i)->node()->find("on"), i == index);
    }
}

void UIUnlockBoard::SetCastleTier(int tier) {
    // Lock i belongs to tier i + 2: at tier 1 nothing is hidden, at tier 2 the first lock goes, at
    // tier 3 the second as well. The minimum keeps higher tiers inside the list.
    for (int i = 0; i < std::min<int>(tier - 1, std::ssize(icon_lock)); ++i) setShown(icon_lock[i], false);
}

std::vector<Shared<BattleCardItem>> UIUnlockBoard::cardsOfTab() const {
    std::vector<Shared<BattleCardItem>> list;
    bool may_be_listed = false;  // a card in early access is brought along a second time by players who own it
    for (const Shared<BattleCardItem>& card : getBrain()->getDeckList()) {
        if (!card || !card->isKnown()) continue;
        may_be_listed |= RefActor::CheckEarlyAccess(card->ref_id);
        const int tier = card->ref_data()->tier;
        // Tab 0 takes all tiers and the others only their own. Cards of tier 0 and built-in ones
        // appear on no tab.
        if (tier == 0 || card->is_builtin() || (cur_tab != 0 && tier != cur_tab)) continue;
        // The first copy wins. The search through the list runs only while the flag is set, and
        // the flag falls only when a card is added.
        if (may_be_listed && LogicMatchCardDeck::FindBattleCardItem(list, card->ref_id)) continue;
        list.push_back(card);
        may_be_listed = false;
    }
    stableSort(list, [](const auto& a, const auto& b) { return placeOnBoard(*a) < placeOnBoard(*b); });
    return list;
}

void UIUnlockBoard::UpdateCardRows() {
    constexpr std::size_t columns = UIUnlockBoard_CardRow::column_size;
    // The items are about to receive other cards, so a choice kept here would point at the wrong
    // one.
    choose(nullptr);
    const auto list = cardsOfTab();
    // Rows are added but never removed: with 4 columns and 9 cards, two rows hold 8, so a third is
    // made. Surplus rows are hidden below.
    while (cardrow_list.size() * columns < list.size())
        cardrow_list.push_back(SceneObjectCache::Make(cardrow_item_source, cardrow_root));
    for (std::size_t first = 0; const auto& row : cardrow_list) {
        setShown(row, first < list.size());
        if (first < list.size()) row->Setup(list, first, [this](Item item) { OnClickCardItem(item); });
        first += columns;
    }
}

// The choice stays.
void UIUnlockBoard::UpdateCardRows_TierUpdagre() {
    // Items are refilled in place, so the item alone does not prove that the card is the same. Its
    // ref_id is noted before UpdateCardRows clears the choice, and the item is chosen again only
    // if it still carries that id.
    const Item chosen = _cur_selected;
    const int ref_id = chosen ? chosen->item()->ref_id : 0;
    UpdateCardRows();
    if (chosen && chosen->item()->ref_id == ref_id) choose(chosen);
}

std::vector<UIUnlockBoard::Item> UIUnlockBoard::GetCurrentBoardItems() const {
    std::vector<Item> found;
    for (const auto& row : cardrow_list)
        std::ranges::copy_if(row->items, std::back_inserter(found), [](Item item) { return item->item() != nullptr; });
    return found;
}

// Searches the current tab only and returns none if the card is not on it.
UIUnlockBoard::Item UIUnlockBoard::FindItemSlot(int actor_ref_id) const {
    for (const Item& item : GetCurrentBoardItems())
        if (item->item()->ref_id == actor_ref_id) return item;
    return {};
}

// ---- choosing and unlocking

void UIUnlockBoard::OnClickCardItem(Item item) {
    if (item->isAboveCastleTier()) return playHudSound("sys_tier_req");
    const bool lesson_wants_another = _tutorial_enable_unit != 0 && _tutorial_enable_unit != item->item()->ref_id;
    if (!UITargetLock::RectangleContainsScreenPoint() || lesson_wants_another || item->is_used()) return;
    playHudSound("button_click_03");
    choose(item);
}

// Passing none clears the choice.
void UIUnlockBoard::choose(Item item) {
    // The former item is switched off before the new one is switched on; in the other order,
    // choosing the same item again would leave it unselected.
    if (const Item before = std::exchange(_cur_selected, item)) before->SetSelected(false);
    if (item) item->SetSelected(true);
    select_frame->Setup(item);
    UIUnlockBoard_CardDesc::instance()->Setup(item ? item->item() : nullptr);
}

void UIUnlockBoard::OnClickUnlock() {
    if (!UITargetLock::RectangleContainsScreenPoint() || !_cur_selected) return;
    if (!getBrain()->getCardDeck().CanAddDeck(target_slot) || !getMatchClient()->getPlayEventMaker()) return;
    playHudSound("button_click_03");
    playHudSound("ui_snd_card_register_01");
    const Shared<BattleCardItem> card = _cur_selected->item();
    const bool random = card->ref_data()->type == Const::ActorType_Random;
    // A failed request leaves the board and the choice as they are. On success the choice is
    // cleared only afterwards, because both unlock methods read the chosen item's position.
    if (!(random ? unlockAtRandom(card->ref_data()->tier) : unlock(card))) return;
    choose(nullptr);
    // After an ordinary unlock the board stays open for another pick.
    if (random || UIBattle::instance()->dealsRandomCards()) Hide();
}

bool UIUnlockBoard::unlockAtRandom(int tier) {
    const auto hand = UICardDeck2::instance();
    // Looked up before the request is made, so it is the slot that was empty at the time of the
    // click; -1 is passed if there was none.
    const auto empty = hand->getFirstEmptySlot();
    Shared<BattleCardItem> picked;
    // A result of 0 is success, but a card must have been drawn as well.
    if (_brain->getPlayEventMaker().unlockCard_Random(target_slot, tier, picked) != 0 || !picked) return false;
    hand->setPosCurrentUnlockSlot(_cur_selected->node()->worldPosition(), empty ? empty->slot_index() : -1);
    return true;
}

bool UIUnlockBoard::unlock(const Shared<BattleCardItem>& card) {
    if (_brain->getPlayEventMaker().unlockCard(target_slot, card) != 0) return false;
    UICardDeck2::instance()->setPosCurrentUnlockSlot(_cur_selected->node()->worldPosition(), -1);
    return true;
}

// ---- closing

void UIUnlockBoard::OnClickClose() {
    const bool in_lesson = UITutorial_TEST::instance()->is_start_step() && node()->get<UITutorialHandler>();
    // During a lesson the button works only when the lesson points at it.
    if (in_lesson && !UITutorial_TEST::instance()->isCurrentTarget(btn_close->node())) return;
    // Only this way of closing tells the hand; the Hide in OnClickUnlock does not.
    UICardDeck2::instance()->onCloseUnlockBoard();
    popup_animation()->ResetCloseTween();
    Hide();
}

void UIUnlockBoard::OnBackButton() {
    if (!UITutorial_TEST::instance()->is_start_step()) OnClickClose();
}

}  // namespace tarnhold
