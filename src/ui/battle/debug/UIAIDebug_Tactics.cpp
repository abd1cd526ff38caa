/*
 * Fills the developers' tables on how a bot defends, attacks and weighs cards, and outlines the
 * matching areas on the field. For defence and attack the bot's code pushes numbers in: an update
 * call starts a new round, then the register calls fill in cells and targets. Their onFrame
 * redraws the outlines from pointers kept since that update. The card table works the other way
 * and pulls its numbers from the two brains of a training match.
 */
#include "ui/battle/debug/UIAIDebug_Tactics.h"

#include "engine/picture/DeveloperLines.h"
#include "match/ai/graph/AIConst.h"
#include "match/ai/graph/LogicAINodeLogic.h"
#include "match/ai/module/LogicAIManager.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/ai/module/UnitKinds.h"
#include "match/ai/status/LogicAIFieldStatus_Defense.h"
#include "match/ai/status/LogicAIFieldStatus_Offense.h"
#include "match/ai/tactics/army/LogicAITactic_NewOffense.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/field/MatchClientField.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/debug/DebugTexts.h"

namespace tarnhold {
namespace {

// Between the lower left corners of two cells.
void outlineCells(const MatchClient& client, const LogicDominationData& grid, IntVector2 low, IntVector2 high,
                  Color color) {
    // MakeCellPos gives a place on the logic grid; it goes through the field's visual position and
    // then actor_root to reach the world.
    const Ref<MatchClientField> field = client.getField();
    const auto corner = [&](int x, int y) {
        const Float2 place = field->toVisualPosition(grid.MakeCellPos(x, y));
        return field->actor_root->toWorld({place.x, place.y, 0});
    };
    // The corners go round the rectangle, so joining neighbours draws its sides and no diagonal.
    const std::array corners{corner(low.x, low.y), corner(low.x, high.y), corner(high.x, high.y),
                             corner(high.x, low.y)};
    for (std::size_t i = 0; i < corners.size(); ++i)
        engine::drawLine(corners[i], corners[(i + 1) % corners.size()], color);
}

template <class Item>
Ref<Item> debugItemAt(const std::vector<Ref<Item>>& items, int index) {
    // Gives null for a negative index or one past the end, which lets the register calls ignore
    // rows the table doesn't have.
    return index >= 0 && index < std::ssize(items) ? items[index] : nullptr;
}

// The first six slots; none where bots don't judge the card.
std::array<Row<RefActor>, 6> judgedCardsOf(const LogicMatchBrain& brain) {
    // Cards keep their slot number and skipped slots stay empty, so the result can be matched with
    // the item rows by index.
    std::array<Row<RefActor>, 6> judged;
    const auto& cards = brain.getCardDeck().getCards();
    // Guarantees that a card in the result has a ref_ai_card_pick; callers follow it without a
    // test.
    for (std::size_t i = 0; i < std::min(cards.size(), judged.size()); ++i)
        if (cards[i] && cards[i]->getRefActor()->ref_ai_card_pick) judged[i] = cards[i]->getRefActor();
    return judged;
}

float deckWeightOf(const LogicMatchBrain& brain) {
    float sum = 0;
    // Adds up the judged cards at the brain's present tier, so the sum changes with the tier and
    // is 0 for a deck without judged cards.
    for (const auto& card : judgedCardsOf(brain))
        if (card) sum += ai::tierWeight(*card, brain.getTier());
    return sum;
}

}  // namespace

// ---- rows

void AIDebugOffenceLogic_CardInfo::clear() {
    // Leaves the name alone, so a row can take new numbers for the same card.
    blank(txt_values);
}

void AIDebugOffenceLogic_CardInfo::clearAll() {
    clear();
    registerCardName("-");
}

void AIDebugOffenceLogic_CardInfo::registerCardValue(int index, const std::string& value) {
    // Unlike the row index, the column is not forgiving: at throws if the row has no such column.
    txt_values.at(index)->text = value;
}

void AIDebugOffenceLogic_CardInfo::registerCardName(const std::string& name) {
    // Rows without a name have no such text.
    if (txt_cardname) txt_cardname->text = name;
}

void AIDebugCellItem::clear() {
    for (const auto& row : items) row->clear();
}

void AIDebugCellItem::clearAll() {
    for (const auto& row : items) row->clearAll();
}

void AIDebugCellItem::registerValue(int rowIndex, int columnIndex, const std::string& value) {
    if (const auto row = debugItemAt(items, rowIndex)) row->registerCardValue(columnIndex, value);
}

void AIDebugCellItem::registerRowName(int rowIndex, const std::string& name) {
    if (const auto row = debugItemAt(items, rowIndex)) row->registerCardName(name);
}

// ---- the defence

void UIAIDebug_DefenseLogic::InitSingleton() {
    UISingletonBattle::InitSingleton();
    hideEach(node(), effect);
}

void UIAIDebug_DefenseLogic::CleanUpBattle() {
    UISingletonBattle::CleanUpBattle();
    // Wipes names as well as numbers, since the next match may bring other cards.
    clearAll();
    // The null status stops onFrame, so neither pointer is followed after the battle. Boxes still
    // in the list aren't drawn, and the next update clears them.
    _ai_field_status_defesnse = nullptr;
    _domination_data = nullptr;
}

void UIAIDebug_DefenseLogic::updateAIDebug(const LogicAIFieldStatus_Defense& ai_field_status_defesnse,
                                           const LogicDominationData& domination_data) {
    // Targets belong to one update, so registerTargetPostion has to be called after this or its
    // box is lost.
    _list_vectors.clear();
    // Both arguments are kept by address and read again at each onFrame, so they must outlive this
    // call, up to CleanUpBattle.
    _ai_field_status_defesnse = &ai_field_status_defesnse;
    _domination_data = &domination_data;
    flash(effect);
}

void UIAIDebug_DefenseLogic::clear() {
    // Walks both tables, the figures of the lanes and those of their cards.
    for (const auto* lanes : {&cellItems, &cellCardItems})
        for (const auto& lane : *lanes) lane->clear();
}

void UIAIDebug_DefenseLogic::clearAll() {
    for (const auto* lanes : {&cellItems, &cellCardItems})
        for (const auto& lane : *lanes) lane->clearAll();
}

void UIAIDebug_DefenseLogic::registerCellInfo(int cellIndex, int rowIndex, int columnIndex, FormatArgument value) {
    // A lane or row that doesn't exist is ignored; the column must exist.
    if (const auto lane = debugItemAt(cellItems, cellIndex))
        lane->registerValue(rowIndex, columnIndex, numberText(value));
}

void UIAIDebug_DefenseLogic::registerCellCardInfo(int cellIndex, int rowIndex, int columnIndex, FormatArgument value) {
    if (const auto lane = debugItemAt(cellCardItems, cellIndex))
        lane->registerValue(rowIndex, columnIndex, numberText(value));
}

void UIAIDebug_DefenseLogic::registerCellCardName(int cellIndex, int rowIndex, int refID) {
    // Names are set apart from the numbers and survive clear, going only with clearAll.
    if (const auto lane = debugItemAt(cellCardItems, cellIndex))
        lane->registerRowName(rowIndex, StringManager::GetName(refID));
}

void UIAIDebug_DefenseLogic::registerTargetPostion(int, Ptr<LogicActor> logic_actor) {
    // An actor without a visual on the field, or none at all, gets no box.
    const auto visual = logic_actor ? getMatchClient()->getField()->getClientActor(logic_actor) : nullptr;
    if (!visual) return;
    const Ref<Node> place = visual->node();
    // A square of 20 by 20 around the actor in its own space, turned into world points now. The
    // box stays where the actor stood and doesn't follow it. The order is that of the fields in
    // Vectors.
    _list_vectors.push_back({place->toWorld({-10, -10, 0}), place->toWorld({10, -10, 0}), place->toWorld({-10, 10, 0}),
                             place->toWorld({10, 10, 0})});
}

void UIAIDebug_DefenseLogic::onFrame() {
    if (!getMatchClient() || !_ai_field_status_defesnse) return;
    // Four pairs of corners, one for each side of the box. They are drawn anew in each frame.
    for (const Vectors& box : _list_vectors)
        for (const auto& [from, to] :
             {std::pair(box.vLT, box.vRT), {box.vLT, box.vLB}, {box.vLB, box.vRB}, {box.vRT, box.vRB}})
            engine::drawLine(from, to, {1, 0, 0, 1});
    for (const auto& lane : _ai_field_status_defesnse->cells())
        if (const CellRect& rect = lane.rect(); rect != CellRect())
            outlineCells(*getMatchClient(), *_domination_data, {rect.left, rect.bottom}, {rect.right + 1, rect.top + 1},
                         {0, 0, 1, 1});
}

// ---- the attack

void UIAIDebug_OffenseLogic::InitSingleton() {
    UISingletonBattle::InitSingleton();
    hideEach(node(), effect);
}

void UIAIDebug_OffenseLogic::CleanUpBattle() {
    UISingletonBattle::CleanUpBattle();
    // Ends the drawing too, as clear drops the district that onFrame tests. The grid pointer stays
    // but isn't followed without a district.
    clearAll();
}

void UIAIDebug_OffenseLogic::updateAIInfo(int target_cell, const std::array<int, 4>& list_action_score,
                                          const LogicAIModule& ai_module, const LogicAINodeLogic& logic_owner,
                                          const LogicAIFieldStatus_Offense& ai_field_status,
                                          const LogicDominationData& dominationData) {
    using namespace AIConst::GameStateValue;
    // Comes before anything is stored, since it resets the district and the spawn rows.
    // registerSpawnWidth and registerCardInfo therefore have to follow this call, or their values
    // are wiped.
    clear();
    flash(effect);
    _refAIDist = ai_field_status.getRefDist(target_cell);
    _domination_data = &dominationData;
    txt_attack_dist->text = std::to_string(target_cell);

    const int total = ai::totalOf(list_action_score), budget = LogicAITactic_NewOffense::calcUseMana(logic_owner);
    showByKind(txt_weenie_costs, list_action_score);
    txt_total_weenie_cost->text = std::to_string(total);
    std::array<int, 4> shares = list_action_score;
    // Splits the budget by score, but gives no kind more than its own score. With a total of 40
    // and a budget of 20, a score of 30 gets 15; with a budget of 60 it would get 45 and is held
    // at 30. Integer division rounds down, so the shares may add up to less than the budget.
    // Scores of 0 skip the division, which matters when the total is 0 as well.
    for (int& share : shares) share = share > 0 ? std::min(share, share * budget / total) : 0;
    showByKind(txt_defense_mana, shares);

    const LogicAIManager& manager = ai_module.getAIManager();
    txt_cur_mana->text = numberText(ai_module.getMana().toFloat());
    // Writes out the terms without working out the result. The number shown as spent is budget,
    // which comes from calcUseMana.
    txt_mana_formula->text = formatText(
        "= {0} * ({1} + {2} - {3}) + {4}", manager.getManaSpendAttackMultiplier(ai_module.getTier()),
        logic_owner.GetGameStateValue(User_Unit_ManaCost_With_Hero_AIMana),
        logic_owner.GetGameStateValue(User_Tower_ManaCost), logic_owner.GetGameStateValue(AI_Unit_ManaCost_With_Hero),
        manager.getManaSpendAttack(ai_module.getTier()));
    txt_last_use_mana->text = std::to_string(budget);
}

void UIAIDebug_OffenseLogic::clear() {
    // The array holds copies of the references, which still lead to the same texts.
    blank(std::array{txt_attack_dist, txt_cur_mana, txt_mana_formula, txt_last_use_mana, txt_total_weenie_cost});
    blank(txt_weenie_costs);
    blank(txt_defense_mana);
    for (const auto& card : cardInfos) card->clear();
    // Without a district onFrame draws nothing until the next updateAIInfo.
    _refAIDist = nullptr;
    _target_spawn_height.reset();
}

void UIAIDebug_OffenseLogic::clearAll() {
    clear();
    // Goes over the cards again because clear leaves their names.
    for (const auto& card : cardInfos) card->clearAll();
}

void UIAIDebug_OffenseLogic::registerCardName(int cardIndex, const std::string& name) {
    if (const auto card = debugItemAt(cardInfos, cardIndex)) card->registerCardName(name);
}

void UIAIDebug_OffenseLogic::registerCardInfo(int cardIndex, int valueIndex, FormatArgument value) {
    // An unknown card is ignored, but the value index must exist in its row.
    if (const auto card = debugItemAt(cardInfos, cardIndex)) card->registerCardValue(valueIndex, numberText(value));
}

void UIAIDebug_OffenseLogic::onFrame() {
    if (!getMatchClient() || !_refAIDist) return;
    const RefAIDistrictForAttack& district = *_refAIDist;
    const auto outline = [&](IntVector2 low, IntVector2 high, Color color) {
        outlineCells(*getMatchClient(), *_domination_data, low, high, color);
    };
    // Takes the district's columns, the last included, over the full height of the grid.
    outline({district.district_begin_x, 0}, {district.district_end_x + 1, Const::GridCountY}, {1, 1, 0, 1});
    // The rows arrive by a separate call, so the district may be drawn without them.
    if (!_target_spawn_height) return;
    const auto [air, ground] = *_target_spawn_height;
    // The same row above and below flattens the outline to a line along the lower edge of that
    // row.
    outline({district.deploy_air_begin_x, air}, {district.deploy_air_end_x + 1, air}, {0, 0, 1, 1});
    outline({district.deploy_ground_begin_x, ground}, {district.deploy_ground_end_x + 1, ground}, {1, 0, 0, 1});
}

// ---- the weights of cards

void AIDebug_RegisterCardItem::Setup(const RefActor& refActor, float weight, const std::array<float, 4>& scores) {
    // The order is fixed by show: name, weight, then ground weenies, other ground units, air
    // weenies and other air units.
    show({StringManager::GetName(refActor.id), numberText(weight), numberText(scores[0]), numberText(scores[1]),
          numberText(scores[2]), numberText(scores[3])});
}

void AIDebug_RegisterCardItem::Reset() {
    show({"-", "-", "-", "-", "-", "-"});
}

void AIDebug_RegisterCardItem::show(const std::array<std::string, 6>& values) {
    // The labels are Korean and are part of the text, so they stay in place when Reset puts dashes
    // behind them.
    txt_name->text = formatText("이름 : {0}", values[0]);
    txt_weight->text = formatText("Weight : {0}", values[1]);
    txt_groundWeenie->text = formatText("지상 위니류 공격능력 : {0}", values[2]);
    txt_ground_NotWeenie->text = formatText("지상 비위니류 공격 능력 : {0}", values[3]);
    txt_airWeenie->text = formatText("공중 위니류 공격 능력 : {0}", values[4]);
    txt_air_NotWeenie->text = formatText("공중 비위니류 공격 능력 : {0}", values[5]);
}

void UIAIDebug_RegisterCard::InitSingleton() {
    UISingletonBattle::InitSingleton();
    HideNLockAni();
}

void UIAIDebug_RegisterCard::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    // Leaves before the brains are looked up, so outside training they stay as CleanUpBattle left
    // them.
    if (!isTraining()) return Hide();
    _matchBrain_AI = getLogicMatchRoom()->getOpponentAIBrain();
    // The player is found from the bot's side, as the main brain of the opposing team. Without a
    // bot both stay null.
    _matchBrain_User =
        _matchBrain_AI ? &mainBrainOf(*getLogicMatchRoom(), _matchBrain_AI->getOpponentTeamType()) : nullptr;
    resetItems();
}

void UIAIDebug_RegisterCard::CleanUpBattle() {
    UISingletonBattle::CleanUpBattle();
    _matchBrain_User = _matchBrain_AI = nullptr;
    resetItems();
}

void UIAIDebug_RegisterCard::resetItems() {
    for (const auto* items : {&cardItem_User, &cardItem_AI})
        for (const auto& item : *items) item->Reset();
}

void UIAIDebug_RegisterCard::Show() {
    // Does nothing before a match is there; in a match of another type it hides the panel instead
    // of opening it.
    if (getMatchClient()) isTraining() ? UISingletonBattle::Show() : Hide();
}

void UIAIDebug_RegisterCard::onFrame() {
    // The brains are set for training matches alone. Both tables below follow the bot's brain.
    if (!isTraining() || !_matchBrain_AI) return;
    UpdateUserTotalWeight();
    UpdateAIActionScore();
}

void UIAIDebug_RegisterCard::UpdateUserTotalWeight() {
    // In the order of ai::Kind, as the index picks label and text alike. A further kind needs an
    // entry here and in the scores below.
    constexpr std::array formats{"상대 지상 위니류 weight의 합 : {0}", "상대 지상 비위니류 weight의 합 : {0}",
                                 "상대 공중 위니류 weight의 합 : {0}", "상대 공중 비위니류 weight의 합 : {0}"};
    for (int kind = 0; kind < ai::Kind::count; ++kind)
        txt_totalWeight[kind]->text =
            formatText(formats[kind], _matchBrain_AI->getAIModule()->getAIManager().calcPlayerWeightSum(kind));
}

void UIAIDebug_RegisterCard::UpdateAIActionScore() {
    constexpr std::array formats{"AI의 지상 위니류 대처 능력 : {0}", "AI의 지상 비위니류 대처능력 : {0}",
                                 "AI의 공중 위니류 대처능력 : {0}", "AI의 공중 비위니류 대처능력 : {0}"};
    // Pointers to the getters in the same order as the labels, so that one loop serves the four
    // kinds.
    constexpr std::array scores{&RefAiCardPick::GetGroundWeenieActionScore,
                                &RefAiCardPick::GetGroundNotWeenieActionScore, &RefAiCardPick::GetAirWeenieActionScore,
                                &RefAiCardPick::GetAirNotWeenieActionScore};
    // The same for all kinds, so it is worked out once before the loop.
    const float deck_weight = deckWeightOf(*_matchBrain_AI);
    for (int kind = 0; kind < ai::Kind::count; ++kind) {
        const float pressure = _matchBrain_AI->getAIModule()->getAIManager().calcPlayerWeightSum(kind);
        float total = 0;
        for (const auto& card : judgedCardsOf(*_matchBrain_AI))
            if (card)
                total += std::invoke(scores[kind], *card->ref_ai_card_pick, _matchBrain_AI->getTier(), deck_weight,
                                     pressure);
        // The cap affects the display alone: a sum of 1200 reads 999.
        txt_aiActionScore[kind]->text = formatText(formats[kind], std::min(total, 999.0f));
    }
}

void UIAIDebug_RegisterCard::RefreshMatchBrain(int brainIndex) {
    if (!isTraining()) return Hide();
    // Index 0 is the player; any other index means the bot.
    const bool is_user = brainIndex == 0;
    const LogicMatchBrain& brain = *(is_user ? _matchBrain_User : _matchBrain_AI);
    const int tier = brain.getTier();
    const float deck_weight = deckWeightOf(brain);
    const auto cards = judgedCardsOf(brain);
    for (std::size_t i = 0; i < cards.size(); ++i) {
        if (!cards[i]) continue;
        const RefAiCardPick& pick = *cards[i]->ref_ai_card_pick;
        // A deck without weight counts as weight 0 for its cards. The score getters below are then
        // skipped and the four scores stay 0, so they aren't called with a deck weight of 0.
        const float weight = deck_weight != 0 ? pick.GetTierWeight(tier) : 0;
        std::array<float, 4> scores{};
        if (weight != 0)
            scores = {pick.GetGroundWeenieAttackScore(tier, deck_weight),
                      pick.GetGroundNotWeenieAttackScore(tier, deck_weight),
                      pick.GetAirWeenieAttackScore(tier, deck_weight),
                      pick.GetAirNotWeenieAttackScore(tier, deck_weight)};
        (is_user ? cardItem_User : cardItem_AI)[i]->Setup(*cards[i], weight, scores);
    }
    (is_user ? txt_userTier : txt_aiTier)->text = "티어 : " + std::to_string(tier);
}

bool UIAIDebug_RegisterCard::isTraining() const {
    return getMatchType() == GameConst::MatchType::training;
}

}  // namespace tarnhold
