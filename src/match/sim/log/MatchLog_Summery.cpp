/*
 * Collects one member's match statistics, serialises the stored part for the match log and gathers
 * changes for syncing. A synced record usually updates the running total, copies the new total
 * into diff_data and raises the mask bit that announces it. flushDiffData hands diff_data over and
 * starts a fresh one, while renewDiffData fills it with all synced values again. The diffs carry
 * totals and not increments, so a newer value simply replaces an older one. Unit kills, destroyed
 * buildings, unlocks and damage stay out of them.
 */
#include "match/sim/log/MatchLog_Summery.h"

#include "core/codec/MsgPackUtil.h"
#include "core/time/FrameTime.h"
#include "net/wire/Primitives.h"

namespace tarnhold {
namespace {

int minuteOf(int frame) {
    // Frames become seconds, then whole minutes counted from 0: a frame at 125 seconds lies in
    // minute 2.
    return toInt32(FrameTime::interval * static_cast<float>(frame) / 60.0f);
}

// The stored maps, in the order in which they travel.
template <class Summery, class F>
void eachStoredMap(Summery& s, F&& visit) {
    // Pack and Unpack both walk this list, so it fixes the layout of the log. A map added, removed
    // or moved here makes older logs unreadable and calls for a new MatchLog::LogVersion.
    for (auto* map : {&s.unit_build_count, &s.unit_kill_count, &s.building_construct_count, &s.building_destroy_count,
                      &s.mana_gain_timeline, &s.mana_spent_timeline, &s.mana_spent_type, &s.mana_gain_type})
        visit(*map);
}

}  // namespace

void MatchLog_UnlockCard::Pack(MsgPackWriter& writer) const {
    writeAll(writer, frame, card_id, slot_id, random);
    MsgPackUtil::PackObject(writer, card);
}

void MatchLog_UnlockCard::Unpack(MsgPackReader& reader) {
    readAll(reader, frame, card_id, slot_id, random);
    card = MsgPackUtil::UnpackObject<BattleCardItem>(reader);
}

Shared<MatchLog_Summery> MatchLog_Summery::Create(MsgPackReader& reader) {
    auto summery = makeShared<MatchLog_Summery>();
    summery->Unpack(reader);
    return summery;
}

void MatchLog_Summery::Pack(MsgPackWriter& writer) const {
    // The number of unlocks directly follows the plain fields, where Unpack expects it before the
    // unlocks themselves.
    writeAll(writer, tier, mana_gain, mana_spent, tier2_upgrade_frame, tier3_upgrade_frame,
             static_cast<std::int32_t>(unit_unlock.size()));
    for (const auto& unlock : unit_unlock) unlock.Pack(writer);
    eachStoredMap(*this, [&](const SummeryMap& map) { PackPrimitiveDictionary(writer, map); });
}

void MatchLog_Summery::Unpack(MsgPackReader& reader) {
    readAll(reader, tier, mana_gain, mana_spent, tier2_upgrade_frame, tier3_upgrade_frame);
    unit_unlock.clear();
    for (auto left = readCount(reader); left > 0; --left) unit_unlock.emplace_back().Unpack(reader);
    eachStoredMap(*this, [&](SummeryMap& map) { map = UnpackPrimitveDictionary<std::int32_t, std::int32_t>(reader); });
}

void MatchLog_Summery::Record_Tier(int tier_) {
    // The tier shares its mask bit with the two mana totals, so all three must be right in
    // diff_data whenever one changes; flushDiffData sees to that for a new diff.
    diff_data->tier = tier = tier_;
    diff_data->data_mask |= SyncConst::SummeryMask_TierNMana;
}

void MatchLog_Summery::Record_Tier2_UpgradeTime(int frame) {
    diff_data->tier2_upgrade_frame = tier2_upgrade_frame = frame;
    diff_data->data_mask |= SyncConst::SummeryMask_Tier2_Upgrade;
}

void MatchLog_Summery::Record_Tier3_UpgradeTime(int frame) {
    diff_data->tier3_upgrade_frame = tier3_upgrade_frame = frame;
    diff_data->data_mask |= SyncConst::SummeryMask_Tier3_Upgrade;
}

void MatchLog_Summery::recordMana() {
    // Gains and spendings share these bits, so either raises all three. Call it after the totals
    // have been changed, since it copies them.
    diff_data->data_mask |= SyncConst::SummeryMask_TierNMana | SyncConst::SummeryMask_GainNSpentTimeLine |
                            SyncConst::SummeryMask_GainNSpentType;
    diff_data->mana_gain = mana_gain;
    diff_data->mana_spent = mana_spent;
}

// The timeline adds whole mana, the gain types cut off their exact sums: with fractional refills the two differ.
void MatchLog_Summery::Record_ManaGain(int frame, float delta, int gain_type) {
    const int minute = minuteOf(frame);
    mana_gain += delta;
    // The exact sum is kept apart so that small gains aren't lost: two gains of 0.5 leave the
    // timeline at 0 but bring the type to 1.
    const float exact = internal_mana_gain_type[gain_type] += delta;
    recordMana();
    diff_data->mana_gain_timeline[minute] = mana_gain_timeline[minute] += toInt32(delta);
    diff_data->mana_gain_type[gain_type] = mana_gain_type[gain_type] = toInt32(exact);
}

void MatchLog_Summery::Record_ManaSpent(int frame, int type, float delta) {
    const int minute = minuteOf(frame);
    // The total stays exact, while the timeline and the type add whole mana only: spending 1.5
    // twice gives 3 in total but 2 in each of the maps.
    mana_spent += delta;
    recordMana();
    diff_data->mana_spent_timeline[minute] = mana_spent_timeline[minute] += toInt32(delta);
    diff_data->mana_spent_type[type] = mana_spent_type[type] += toInt32(delta);
}

void MatchLog_Summery::countBuild(int key) {
    // Raises no mask bit itself; that is left to the caller.
    diff_data->unit_build_count[key] = ++unit_build_count[key];
}

void MatchLog_Summery::Record_UnitBuild(int ref_id) {
    countBuild(ref_id);
    diff_data->data_mask |= SyncConst::SummeryMask_UnitBuild;
}

void MatchLog_Summery::Record_HeroKill() {
    countBuild(hero_kill_count);
}

void MatchLog_Summery::Recored_HeroKill_Minites(int frame) {
    // A kill at 125 seconds is counted under 90000 + 2 + 1 = 90003. This call also raises the mask
    // bit under which the overall kill count of the next line travels.
    Record_UnitBuild(hero_kill_count_minites + minuteOf(frame) + 1);
    Record_HeroKill();
}

void MatchLog_Summery::Record_HeroDeath() {
    // Deaths are kept among the built units under a key of their own, so they are synced and
    // stored with them.
    Record_UnitBuild(hero_death_count);
}

void MatchLog_Summery::Record_UnitUnlock(int frame, int card_id, int slot_id, int random, Shared<BattleCardItem> card) {
    unit_unlock.push_back({frame, card_id, slot_id, random, std::move(card)});
}

void MatchLog_Summery::Record_BuildingConstruct(int ref_id) {
    diff_data->building_construct_count[ref_id] = ++building_construct_count[ref_id];
    diff_data->data_mask |= SyncConst::SummeryMask_BuildingConstruct;
}

void MatchLog_Summery::Record_AccumlateDamage(int ref_id, float damage) {
    // Neither value is packed or synced; they exist only while this object does.
    accumlate_damage[ref_id] += damage;
    total_damage += damage;
}

void MatchLog_Summery::renewDiffData() {
    using namespace SyncConst;
    SummeryData_Member& all = *diff_data;
    // Raises all the synced bits, even for values that never changed, and the maps below are
    // copied whole instead of entry by entry.
    all.data_mask = SummeryMask_TierNMana | SummeryMask_GainNSpentTimeLine | SummeryMask_GainNSpentType |
                    SummeryMask_UnitBuild | SummeryMask_BuildingConstruct | SummeryMask_Tier2_Upgrade |
                    SummeryMask_Tier3_Upgrade;
    all.tier = tier;
    all.mana_gain = mana_gain;
    all.mana_spent = mana_spent;
    all.tier2_upgrade_frame = tier2_upgrade_frame;
    all.tier3_upgrade_frame = tier3_upgrade_frame;
    all.unit_build_count = unit_build_count;
    all.building_construct_count = building_construct_count;
    all.mana_gain_timeline = mana_gain_timeline;
    all.mana_spent_timeline = mana_spent_timeline;
    all.mana_spent_type = mana_spent_type;
    all.mana_gain_type = mana_gain_type;
}

void MatchLog_Summery::flushDiffData(int member_id, std::vector<Shared<SummeryData_Member>>& members) {
    // Nothing has been announced since the last time, so diff_data stays in place and goes on
    // collecting.
    if (diff_data->data_mask == 0) return;
    auto next = makeShared<SummeryData_Member>();
    // A new diff starts with the current tier and mana because one mask bit covers all three.
    // After a mana gain of 120, a mere tier change would otherwise send the tier without the 120.
    next->tier = diff_data->tier;
    next->mana_gain = diff_data->mana_gain;
    next->mana_spent = diff_data->mana_spent;
    diff_data->member_id = member_id;
    // The list takes over the old object and diff_data points to the new one, so later records
    // can't alter what was handed over.
    members.push_back(std::exchange(diff_data, next));
}

}  // namespace tarnhold
