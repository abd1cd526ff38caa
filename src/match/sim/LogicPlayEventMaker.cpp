/*
 * Turns the wishes of one brain into play events, and bundles events into requests and frames.
 * Commands that can be refused check with the owner brain first and return the reason; otherwise
 * they pack their values into a few numbers and pass them to reqPlayEvent. Apart from that,
 * LogicPlayEventReqContainer hands out its waiting events as one request, and
 * LogicPlayEventContainer keeps frames by number and cuts ranges out of them. init has to come
 * before any command, since they all go through the owner brain.
 */
#include "match/sim/LogicPlayEventMaker.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "core/util/Util.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/nav/NavMesh2D.h"
#include "match/sim/MatchConfig.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "net/wire/SyncMessages.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {
namespace {

// Comes back with the event; none for 0.
PlayEventValue requestID(int req_id) {
    return req_id == 0 ? PlayEventValue() : PlayEventValue(IntVector2(req_id, 0));
}

// Units don't stand where they are dropped, but up to three units away, inside the grid and on the mesh. Only the
// issuing client draws; the result travels with the event.
Vector2 scatterAndSnap(LogicMatchBrain& brain, Vector2 field_pos, IntVector2 cell) {
    const LogicDominationData& grid = brain.getDominationData();
    auto draw = [](int place, int count) {
        // Cells at the edge only scatter inwards. With five columns, column 0 draws from 0 to 3,
        // column 2 from -3 to 3 and column 4 from -3 to 0; a single column doesn't scatter at all.
        return IntFloat(Util::RangeRandom(place < 1 ? 0.0f : -3.0f, place < count - 1 ? 3.0f : 0.0f));
    };
    field_pos.x += draw(cell.x, grid.count_x());
    field_pos.y += draw(cell.y, grid.count_y());
    Ptr<NavMesh2D_Triangle> triangle;
    Vector2 safe;
    // The shifted point may lie off the mesh, so the position found here is what gets returned.
    // The triangle is only there because the call asks for it.
    brain.getField().getNavMesh().FindClosestSafePosition(field_pos, triangle, safe);
    return safe;
}

}  // namespace

void LogicPlayEventMaker::init(LogicMatchBrain& owner_brain) {
    _owner_brain = &owner_brain;
    // Clears the latch of sendSurrender, so that a maker that is set up again can surrender again.
    _send_surrender = false;
}

// ---- spawning

GameConst::CheckSpawnResult::Enum LogicPlayEventMaker::spawnActor(const Shared<LogicMatchCard>& card, Vector2 field_pos,
                                                                  IntVector2 cell_position, int req_id) {
    const auto refused = getOwnerBrain().canSpawnCard(card);
    if (refused != GameConst::CheckSpawnResult::ok) return refused;
    // The first kind that fits decides. Only the last branch scatters the position; heroes and
    // spells are sent with the point they were given, and buildings with their cell.
    if (card->isObstacle()) return spawnActor_Building(*card, field_pos, cell_position, req_id);
    if (card->isHero()) return spawnActor_Hero(*card, field_pos, cell_position, req_id);
    if (card->isSpell()) return spawnActor_Spell(*card, field_pos, cell_position, req_id);
    return spawnActor_Other(*card, scatterAndSnap(getOwnerBrain(), field_pos, cell_position), cell_position, req_id);
}

GameConst::CheckSpawnResult::Enum LogicPlayEventMaker::spawnActor_Building(const LogicMatchCard& card, Vector2,
                                                                           IntVector2 cell_position, int req_id) {
    // A building is placed by cell, so the field position is ignored.
    getOwnerBrain().reqPlayEvent(SyncConst::Event_SpawnActor, {card.getRefId(), cell_position, requestID(req_id)});
    return GameConst::CheckSpawnResult::ok;
}

GameConst::CheckSpawnResult::Enum LogicPlayEventMaker::spawnActor_Hero(const LogicMatchCard& card, Vector2 field_pos,
                                                                       IntVector2, int req_id) {
    // The hit points come from the brain's hero card, not from the card passed in. They take the
    // third place in the event, which moves the request ID to the fourth; for spells and buildings
    // it is the third.
    const float hp = getOwnerBrain().getHeroCard()->hp().toFloat();
    getOwnerBrain().reqPlayEvent(SyncConst::Event_SpawnActor,
                                 {card.getRefId(), IntVector2(field_pos), hp, requestID(req_id)});
    return GameConst::CheckSpawnResult::ok;
}

GameConst::CheckSpawnResult::Enum LogicPlayEventMaker::spawnActor_Spell(const LogicMatchCard& card, Vector2 field_pos,
                                                                        IntVector2, int req_id) {
    getOwnerBrain().reqPlayEvent(SyncConst::Event_SpawnActor,
                                 {card.getRefId(), IntVector2(field_pos), requestID(req_id)});
    return GameConst::CheckSpawnResult::ok;
}

GameConst::CheckSpawnResult::Enum LogicPlayEventMaker::spawnActor_Other(const LogicMatchCard& card, Vector2 field_pos,
                                                                        IntVector2 cell_position, int req_id) {
    // The position was already scattered by spawnActor. The qualified name calls the version of
    // this class even if a derived class overrides spawnActor_Spell.
    return LogicPlayEventMaker::spawnActor_Spell(card, field_pos, cell_position, req_id);
}

// ---- other commands

GameConst::CheckControlHeroResult::Enum LogicPlayEventMaker::controlHero(Const::HeroSkillType type, Vector2 position,
                                                                         int extra_value) {
    LogicMatchBrain& brain = getOwnerBrain();
    const auto refused = brain.canControlHero(type, position, extra_value);
    if (refused != GameConst::CheckControlHeroResult::ok) return refused;
    // The event carries the type number of the skill itself, not the HeroSkillType by which it is
    // looked up.
    const int skill_type = brain.getHeroCard()->skills().at(type)->getType();
    // The team goes into the ten-thousands: an extra value of 25 for team type 2 becomes 20025. A
    // 0 stays 0 and carries no team. Extra values must stay below 10000 to remain separable.
    const int extra = extra_value == 0 ? 0 : extra_value + brain.getTeamType() * 10000;
    brain.reqPlayEvent(SyncConst::Event_ControlHero, {skill_type, static_cast<float>(extra), IntVector2(position)});
    return GameConst::CheckControlHeroResult::ok;
}

GameConst::CheckUnlockCardResult::Enum LogicPlayEventMaker::unlockCard(int slot_index,
                                                                       const Shared<BattleCardItem>& item) {
    LogicMatchBrain& brain = getOwnerBrain();
    const auto refused = brain.canUnlockCard(slot_index, item);
    if (refused != GameConst::CheckUnlockCardResult::ok) return refused;
    // Two numbers in one: slot 3 and deck index 12 give 1203. The slot must stay within 0 to 99,
    // or it would run into the deck index.
    brain.reqPlayEvent(SyncConst::Event_AddDeckItem, {slot_index + 100 * brain.getCardIndexInDeck(item)});
    return GameConst::CheckUnlockCardResult::ok;
}

GameConst::CheckUnlockCardResult::Enum LogicPlayEventMaker::unlockCard_Random(int slot_index, int tier,
                                                                              Shared<BattleCardItem>& selected_card) {
    LogicMatchBrain& brain = getOwnerBrain();
    // Cleared first, so it is null when there was nothing to draw from. After the later refusals
    // it still holds the drawn card, so callers must go by the result and not by this pointer.
    selected_card = nullptr;
    std::vector<Shared<BattleCardItem>> cards;
    brain.pickAvailableCardsForRandom(tier, cards);
    if (cards.empty()) return GameConst::CheckUnlockCardResult::no_avaible_card_list;
    selected_card = cards[Util::IntRandom(0, static_cast<int>(cards.size()) - 1)];

    const int card_index = brain.getCardIndexInDeck(selected_card);
    if (card_index < 0) return GameConst::CheckUnlockCardResult::not_in_deck;
    if (!brain.canConsumeMana(MatchConfig::getRandomCardCost(brain.getMatchType(), slot_index, tier, 0)))
        return GameConst::CheckUnlockCardResult::not_enough_mana;
    // The draw is already done; the event carries the index of the chosen card, packed as in
    // unlockCard.
    brain.reqPlayEvent(SyncConst::Event_AddDeckItem_Random, {slot_index + 100 * card_index});
    return GameConst::CheckUnlockCardResult::ok;
}

int LogicPlayEventMaker::sendEmotion(int e_type, int emotion_sub_id) {
    LogicMatchBrain& brain = getOwnerBrain();
    // Four numbers by decimal places: sub ID 15, type 2, team 1 and member 3 give 312015. This
    // holds only while the sub ID is below 1000 and the type and the team are below 10.
    brain.reqPlayEvent(SyncConst::Event_Emotion,
                       {emotion_sub_id + e_type * 1000 + brain.getTeamType() * 10000 + brain.getMemberID() * 100000});
    return 0;
}

int LogicPlayEventMaker::sendSurrender() {
    // Only the first call sends the event and returns 0; later ones return 1 until init runs
    // again.
    if (_send_surrender) return 1;
    _send_surrender = true;
    getOwnerBrain().reqPlayEvent(SyncConst::Event_Surrender, {0});
    return 0;
}

int LogicPlayEventMaker::selectRandomSpell(int slot_index, int changed_spell_id, bool is_use) {
    // The slot takes the last digit: slot 4 and spell 123 give 1234. Slots above 9 would change
    // the spell ID.
    getOwnerBrain().reqPlayEvent(
        is_use ? SyncConst::Event_Changed_RandomSpell_Use : SyncConst::Event_Changed_RandomSpell,
        {slot_index + changed_spell_id * 10});
    return 0;
}

GameConst::CheckUpgradeTownHallResult::Enum LogicPlayEventMaker::upgradeTownHall() {
    LogicMatchBrain& brain = getOwnerBrain();
    const auto refused = brain.checkUpgradeTownHall();
    if (refused != GameConst::CheckUpgradeTownHallResult::ok) return refused;
    // Names the tier to reach, not a step: two requests made at tier 2 both ask for tier 3.
    brain.reqPlayEvent(SyncConst::Event_UpgradeTownHall, {brain.getTier() + 1});
    return GameConst::CheckUpgradeTownHallResult::ok;
}

int LogicPlayEventMaker::addAbility(int ability_id) {
    // Unlike the other commands, this one makes no event here; the brain handles it and its result
    // is passed on.
    return getOwnerBrain().addAbility(ability_id);
}

int LogicPlayEventMaker::changeCardViewIndex(int move_card_index, int target_card_index, int target_view_index) {
    using namespace GameConst::SyncEventCustom;
    // Custom events share one event number, so the first value also holds which kind it is, next
    // to the two card indexes.
    getOwnerBrain().reqPlayEvent(SyncConst::Event_Custom,
                                 {makeParamIValue(Type::change_card_view_idnex, move_card_index, target_card_index),
                                  static_cast<float>(target_view_index)});
    return 0;
}

// ---- the two containers

Shared<SyncReq> LogicPlayEventReqContainer::flush() {
    // Nothing waiting means no request at all, so the caller has to expect null.
    if (_req_play_events.empty()) return {};
    auto request = makeShared<SyncReq>();
    request->member_id = _owner.getMemberID();
    // The frame is that of the flush, not the one in which each event was asked for.
    request->frame = _owner.getFrame();
    // The exchange leaves the list empty, so that no event goes out in two requests.
    request->event_list = std::exchange(_req_play_events, {});
    return request;
}

void LogicPlayEventContainer::reserveFrame(Shared<SyncFrame> sync_frame) {
    // Filed under the frame's own number, so frames needn't arrive in order. The frame must not be
    // null.
    _reserved_sync_frames.set(sync_frame->frame, sync_frame);
}

// Both ends are included: 10 to 12 looks at three frames, and an end before the beginning gives
// none. Frames that aren't there are skipped, so the list ascends but can have gaps; go by each
// frame's number, not by its place.
Shared<SyncFrameMember> LogicPlayEventContainer::grabSyncFrameMember(int begin_frame, int end_frame) const {
    Shared<SyncFrameMember> member;  // none for a player who did nothing
    for (int frame = begin_frame; frame <= end_frame; ++frame) {
        auto found = getFrame(frame);
        if (!found) continue;
        if (!member) member = makeShared<SyncFrameMember>(_owner.getMemberID());
        member->frame_list.push_back(std::move(found));
    }
    return member;
}

}  // namespace tarnhold
