/*
 * Turns a pack's result row into the numbers and texts shown to the player. The expected count of
 * a rarity is split into a whole part, which is sure, and a remainder, which is the chance of one
 * more. The research setting and level fixed at construction apply to the counts and to the gold.
 */
#include "ui/collection/pack_info/PackContents.h"

#include "refdata/shop/RefCardPack.h"
#include "ui/collection/CollectionKit.h"
#include "userdata/cards/CardPackManager.h"
#include "userdata/growth/SkillManager.h"

namespace tarnhold {

using namespace collection;

namespace {

constexpr int pack_research = 1;
}  // namespace

// The row is held by reference, so it must outlive this object. The player's level is looked up
// only when research counts and the level is -1.
PackContents::PackContents(const RefCardPackResult& result, bool with_research, int level)
    : _result(result),
      _with_research(with_research),
      _level(with_research && level == -1 ? userData().getUserSkillCurrentLevel(pack_research) : level) {}

float PackContents::share(int rarity) const {
    return ExtensionCardPackResult::getResultValue(_result, rarity, _with_research, _level);
}

int PackContents::sure(int rarity) const {
    // A share of 2.25 gives 2 sure cards and leaves a chance of 0.25.
    return toInt32(share(rarity));
}

int PackContents::total() const {
    return ExtensionCardPackResult::getTotalFixedValue(_result, _with_research, _level);
}

bool PackContents::hasGold() const {
    return _result.gold_min > 0 || _result.gold_max > 0;
}

std::string PackContents::goldText() const {
    // Without research the rate is 1. At a rate of 1.5, gold from 100 to 200 reads as 150 to 300.
    const float rate = _with_research ? SkillExtensionClass::getSkillLevel_ValueRate(pack_research, _level) : 1;
    return formatText("{0:#}~{1:#}", _result.gold_min * rate, _result.gold_max * rate);
}

std::string PackContents::title(int pack_id, int league_id) {
    // The division drops the remainder: pack 3 in league 400 takes name 7. Pack 9 takes name 8 in
    // whatever league.
    return StringManager::GetCardPackName(pack_id == 9 ? 8 : pack_id + league_id / 100);
}

float ExtensionCardPackResult::getResultValue(const RefCardPackResult& result, int rarity, bool calc_skill, int level) {
    return CardPackResultExtention::getResultValue(result, rarity, calc_skill, level);
}

int ExtensionCardPackResult::getTotalFixedValue(const RefCardPackResult& result, bool calc_skill, int level) {
    return CardPackResultExtention::getTotalFixedValue(result, calc_skill, level);
}

}  // namespace tarnhold
