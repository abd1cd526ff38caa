// How the director finds what a step points at, and hears that it was touched.
#include "app/bridges/AdJustManager.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/sim/modes/tutorial/LogicMatchBrain_Tutorial.h"
#include "match/sim/modes/tutorial/LogicMatchBrain_TutorialAI.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefActor.h"
#include "ui/battle/boards/UIUnlockBoard.h"
#include "ui/battle/boards/UIUnlockBoard_CardItem.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/slots/UICardDeck_Item_Hero.h"
#include "ui/battle/slots/UICardDeck_Item_HeroSkill.h"
#include "ui/battle/slots/UICardDeck_Item_Unlock.h"
#include "ui/battle/slots/UICardDeck_Item_Upgrade.h"
#include "ui/battle/status/UIPlayerStatus2.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/deck/UICommander_Deck.h"
#include "ui/collection/deck/UICommander_Deck_Item.h"
#include "ui/collection/packs/UIBattleCardPackInfo.h"
#include "ui/collection/packs/UIBattleRewardBox.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/menu/SideButtons.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/UITutorialHandler.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {
namespace {

using Target = TutorialSubStep::TargeType;

// Passes null on, so that a control that isn't there ends up as "nothing found" in searchControl.
Ref<Node> nodeOf(Ref<Component> component) {
    return component ? component->node() : nullptr;
}

// The icon's node, not the slot's: for camp, mine and hero the step points at the picture, and the
// reporter of camp and mine is attached there.
Ref<Node> iconOf(Ref<UICardDeck_ItemBase> slot) {
    return slot ? nodeOf(slot->image_icon) : nullptr;
}

// Buttons on inactive nodes count too, so a result need not be visible yet.
Ref<Node> firstButtonIn(Ref<Component> holder) {
    if (!holder) return {};
    const auto buttons = holder->node()->below<Button>(Inactive::count);
    return buttons.empty() ? nullptr : buttons.front()->node();
}

Ref<Node> firstUnlockableSlot() {
    for (const auto& slot : UICardDeck2::instance()->getEmptySlotList())
        if (slot->can_unlock()) return slot->node();
    return {};
}

// Needs a card the user data knows and a board that has a brain. Tiers serve as tab indices: with
// switches_tab, a card of tier 2 turns the board to tab 2 before its slot is looked up, unless
// that tab is already in front.
Ref<Node> cardOnUnlockBoard(int ref_id, bool switches_tab) {
    const Ref<UIUnlockBoard> board = UIUnlockBoard::instance();
    const auto card = userData().FindCard(ref_id);
    if (!card || !board->getBrain()) return {};
    if (const int tier = card->ref_data()->tier; switches_tab && board->GetCurTab() != tier) board->SetupTabIndex(tier);
    return nodeOf(board->FindItemSlot(ref_id));
}

// Inactive items and items without a card are passed over. If several show the same card, the last
// one in the list wins.
Ref<Node> cardInCollection(int ref_id) {
    Ref<Node> last;
    for (const auto& item : UICommander_Deck::instance()->list_deck_item_unit)
        if (item->node()->active() && item->GetCardItem() && item->GetCardItem()->ref_id == ref_id) last = item->node();
    return last;
}

Ref<Node> firstChest() {
    const auto strip = UIMainBattle3::instance()->reward_cardpack;
    return strip ? firstButtonIn(strip->getrewradBoxItemIndex(0)) : nullptr;
}

// The four kinds listed here become the step's target, but the search gives them neither a
// reporter nor a click listener.
bool reportsClicks(Target type) {
    using enum TutorialSubStep::TargeType;
    static constexpr std::array unreported{Slot_Skill, Population, Slot_Hero, PlayerStatus_Mana};
    return std::ranges::count(unreported, type) == 0;
}

// The button's own operation comes first: it needs the lock where it is, and opens what the next step points at.
Routine reportAfterClick(Ref<Node> object) {
    co_await EndOfFrame{};
    UITutorial_TEST::instance()->OnClickTargetButton(object);
}

// Safe to repeat for the same object: an existing handler is used again and switched on.
void addReporter(Ref<Node> object) {
    object->getOrAdd<UITutorialHandler>()->setEnabled(true);
}

}  // namespace

// Tries three sources in turn: the step's path, the battlefield, then the controls of the screens.
// A control replaces what the path has found, but if there is none, the path's result stays and no
// reporter is attached.
void UITutorial_TEST::SearchTargetByTargetType(TutorialSubStep& sub_step) {
    const Target type = sub_step.target_type;
    // What an earlier search has found may be pooled by now, and stand for something else.
    sub_step.tr_target = sub_step.target_path.empty() ? nullptr : engine::sceneTop().find(sub_step.target_path);
    // A battlefield type ends the search even if its actor isn't there yet, and such targets get
    // no reporter.
    if (searchField(sub_step)) return;
    const Ref<Node> control = searchControl(sub_step);
    if (!control) return;
    sub_step.tr_target = control;

    // Camp and mine report as soon as they are pressed, the other reporting controls only after a
    // completed click.
    if (type == Target::Slot_Camp || type == Target::Slot_Mine)
        SetTutorialHandler_EventTrigger(control);
    else if (reportsClicks(type))
        SetTargetTutorialHandler(control);
    // These two events are sent when the target is found, not when the player touches it.
    if (type == Target::BattleCardPackInfo_OpenSlot) AdJustManager::Instance()->AJTutorial002Box();
    if (type == Target::UpgradeButton_UpgradeInfo) AdJustManager::Instance()->AJTutorial003Card();
}

// False for a target that doesn't stand on the battlefield.
bool UITutorial_TEST::searchField(TutorialSubStep& step) const {
    // Without a visual the target found by path is left alone. The answer is true even then,
    // because the type has been recognised as one of the battlefield.
    const auto take = [&](Ref<MatchClientActor> visual) {
        if (visual) step.tr_target = visual->node();
        return true;
    };
    // Generic because the two sides have brains of different types.
    const auto castle_of = [this](const auto& brain) {
        return brain ? getClientActor(brain->getTownHallActor()) : nullptr;
    };
    // Here str_type is a position counted from 1 among the actors of kind str_id that have a
    // visual: 2 gives the second of them. With 0, or a number above their count, nothing is found.
    const auto counted = [&](Side side) -> Ref<MatchClientActor> {
        int seen = 0;
        for (const auto& actor : ofKind(getActorList(side), step.str_id))
            if (const auto visual = getClientActor(actor); visual && ++seen == step.str_type) return visual;
        return {};
    };
    switch (step.target_type) {
        case Target::Opponent_TownHall:
            return take(castle_of(getOpponentBrain()));
        case Target::My_TownHall:
            return take(castle_of(getPlayerBrain()));
        case Target::Opponent_Hero:
            return take(getOpponentMatchClientHero());
        case Target::My_Hero:
            return take(getPlayerMatchClientHero());
        case Target::OpponentActor_InField: {
            // Looks at the first actor of the kind only; if that one has no visual, later ones
            // aren't tried, unlike in counted.
            const Actors actors = ofKind(getActorList(Side::opponent), step.str_id);
            return take(actors.empty() ? nullptr : getClientActor(actors.front()));
        }
        case Target::OpponentActor_InField_Count:
            return take(counted(Side::opponent));
        case Target::PlayerActor_InField_Count:
            return take(counted(Side::player));
        default:
            return false;
    }
}

Ref<Node> UITutorial_TEST::searchControl(const TutorialSubStep& step) const {
    const Ref<UICardDeck2> hand = UICardDeck2::instance();
    const Ref<UIUnlockBoard> board = UIUnlockBoard::instance();
    switch (step.target_type) {
        case Target::UIBattle_EmptySlot:
            return firstUnlockableSlot();
        case Target::Slot_Skill:
            return nodeOf(hand->item_hero_skill);
        case Target::Slot_Camp:
            return iconOf(hand->getDeckBuiltInItem(Const::ActorID_Camp));
        case Target::Slot_Mine:
            return iconOf(hand->getDeckBuiltInItem(Const::ActorID_Mine));
        case Target::Slot_Hero:
            return iconOf(hand->item_hero);
        case Target::CardDeck:
            // For this type str_id is a slot's index in the hand, while TargetCardInHand reads the
            // same field as a card's ref id.
            return nodeOf(hand->getDeckItem(step.str_id));
        case Target::TierUpgrade:
            return nodeOf(hand->item_tier_upgrade);
        case Target::Population:
            return nodeOf(UIPlayerStatus2::instance()->txt_population_basic[0]);
        case Target::PlayerStatus_Mana:
            return nodeOf(UIPlayerStatus2::instance()->txt_mana_basic);
        case Target::UnlockCard:
            // A str_type of 0 allows the board to change its tab for the card.
            return cardOnUnlockBoard(step.str_id, step.str_type == 0);
        case Target::UnlockCard_SelectFrame:
            return nodeOf(board->select_frame->btn_unlock);
        case Target::UnlockBoard_Close:
            return nodeOf(board->btn_close);
        case Target::UnlockBoard_Tab:
            // The index comes from the step's data, so it is checked at both ends before the
            // access.
            return step.str_id >= 0 && step.str_id < std::ssize(board->btn_tabs) ? nodeOf(board->btn_tabs[step.str_id])
                                                                                 : nullptr;
        case Target::CastleButton_Bottom:
            return firstButtonIn(UIMenu::instance()->btns_menu_bottom[LobbyTab::castle]);
        case Target::MainBattleButton_Bottom:
            return firstButtonIn(UIMenu::instance()->btns_menu_bottom[LobbyTab::battle]);
        case Target::Button_CardDeckOpen:
            return UIMenu_Button_CastleLeft::instance() ? UIMenu_Button_CastleLeft::instance()->btn_pivot : nullptr;
        case Target::CardDeck_Tier1_Button:
            // Hands back what the path has found, so that SearchTargetByTargetType attaches a
            // reporter to it as to other controls.
            return step.tr_target;
        case Target::CardDeck_SearchCard:
            return cardInCollection(step.str_id);
        case Target::UpgradeButton_UpgradeInfo:
            return nodeOf(UICardInfo::instance()->btn_upgrade());
        case Target::OepnCardPackSlot:
            return firstChest();
        case Target::BattleCardPackInfo_OpenSlot:
            return nodeOf(UIBattleCardPackInfo::instance()->btn_start);
        default:
            return {};
    }
}

void UITutorial_TEST::TargetCardInHand() {
    // Sets the target only and attaches no reporter. If the card isn't in the hand, the step is
    // left without a target.
    if (const auto step = GetCurrentSubStep())
        step->tr_target = iconOf(UICardDeck2::instance()->getDeckItemFromRefID(step->str_id));
}

// ---- reporters; the slots of the hand report by themselves once they have one

void UITutorial_TEST::SetTargetTutorialHandler(Ref<Node> object) {
    if (!object) return;
    addReporter(object);
    // The routine is started on the engine's root rather than on the button, whose own operation
    // runs first and may close the screen it belongs to.
    if (const auto button = object->get<Button>())
        button->clicks.add(Ref(this), 0, [object] { start(engine::root(), reportAfterClick(object)); });
}

void UITutorial_TEST::SetTutorialHandler_EventTrigger(Ref<Node> object) {
    if (!object) return;
    addReporter(object);
    // Reports directly within the press, without the wait for the end of the frame that clicks
    // have.
    if (const auto events = object->get<engine::PointerEvents>())
        events->down.add(Ref(this), 0, [this, object](const engine::Pointer&) { OnClickTargetButton(object); });
}

void UITutorial_TEST::SetDisableSkillButtonTutorialHandler() {
    // The reporter stays on the slot and is only told to be silent; a slot without one is left as
    // it is.
    if (const auto reporter = UICardDeck2::instance()->item_hero_skill->node()->get<UITutorialHandler>())
        reporter->t_enabled = false;
}

void UITutorial_TEST::CheckAndUnlockUnlockboardCloseBtn() {
    // Removes just the reporter component; the close button itself remains.
    engine::destroy(Ref<Component>(UIUnlockBoard::instance()->btn_close->node()->get<UITutorialHandler>()));
}

// ---- who is in the match; none and empty without one

Ptr<LogicMatchBrain_Tutorial> UITutorial_TEST::getPlayerBrain() const {
    const auto room = getLogicMatchRoom();
    // The cast gives null for a brain of another kind, so one test by the caller covers both
    // having no match and having a match that isn't a tutorial.
    return room ? dynamic_cast<LogicMatchBrain_Tutorial*>(&room->getBrain(getPlayerMemberID())) : nullptr;
}

Ptr<LogicMatchBrain_TutorialAI> UITutorial_TEST::getOpponentBrain() const {
    const auto room = getLogicMatchRoom();
    if (!room) return nullptr;
    return dynamic_cast<LogicMatchBrain_TutorialAI*>(&room->getBrain(getMatchClient()->getOpponentTeamType()));
}

// Accepts a null actor and returns null for it, so lookups can be chained without tests in
// between.
Ref<MatchClientActor> UITutorial_TEST::getClientActor(Ptr<LogicActor> actor) const {
    const auto client = getMatchClient();
    return actor && client && client->getField() ? client->getField()->getClientActor(actor) : nullptr;
}

Ref<MatchClientActor> UITutorial_TEST::getPlayerMatchClientHero() const {
    const auto brain = getPlayerBrain();
    return brain ? getClientActor(brain->getHeroActor()) : nullptr;
}

Ptr<LogicActor> UITutorial_TEST::getOpponentLogicHero() const {
    const auto brain = getOpponentBrain();
    return brain ? brain->getHeroActor() : nullptr;
}

// Returns a copy, so ofKind can erase from it without touching the field's own list.
UITutorial_TEST::Actors UITutorial_TEST::getActorList(Side side) const {
    if (!getLogicMatchRoom()) return {};
    const auto client = getMatchClient();
    const int team = side == Side::player ? client->getPlayerTeamType() : client->getOpponentTeamType();
    const auto& actors = getLogicMatchRoom()->getField().getActorList(team);
    return {actors.begin(), actors.end()};
}

UITutorial_TEST::Actors UITutorial_TEST::getAllActors() const {
    if (!getLogicMatchRoom()) return {};
    const auto& actors = getLogicMatchRoom()->getField().getActors();
    return {actors.begin(), actors.end()};
}

// Keeps the order of the remaining actors, on which callers that take the first or the n-th one
// depend.
UITutorial_TEST::Actors UITutorial_TEST::ofKind(Actors actors, int ref_id) {
    std::erase_if(actors, [=](const Ptr<LogicActor>& actor) { return actor->getRefId() != ref_id; });
    return actors;
}

// Where the player's castle is seen, in the director's own space.
std::optional<Float2> UITutorial_TEST::castleAnchor() const {
    // Empty while there is no tutorial brain or the castle has no visual. Depth is dropped, as the
    // finger moves in two dimensions.
    const auto brain = getPlayerBrain();
    const auto castle = brain ? getClientActor(brain->getTownHallActor()) : nullptr;
    if (!castle) return {};
    const Float3 place = node()->toLocal(castle->node()->worldPosition());
    return Float2{place.x, place.y};
}

// An empty list means either no current step or a step without positions. Callers rely on this:
// once the list has an entry, GetCurrentSubStep may be dereferenced.
std::vector<Float2> UITutorial_TEST::fieldPositions() {
    const auto step = GetCurrentSubStep();
    return step ? step->array_target_fieldPos : std::vector<Float2>();
}

}  // namespace tarnhold
