/*
 * Looks up hero and hero skill rows, first in the challenge tables if the caller wants them, then
 * in the regular ones. A gap in the challenge data therefore falls back to the regular row; only
 * the hero lookup logs it.
 */
#include "refdata/battle/RefHero.h"

#include "core/base/Log.h"
#include "refdata/modes/RefChallengeActor.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

Row<RefHero> RefHero::GetData(int id, int tier, bool use_challenge_data) {
    // Both tables are asked with the same key, so their rows must be numbered alike.
    const int key = MakeKey(id, tier);
    if (use_challenge_data) {
        if (auto row = RefChallengeHero::GetHero(key)) return row;
        logWarning("Use Challenge Data : Hero null!null!null!null!null!null! id : " + std::to_string(id) +
                   ", tier : " + std::to_string(tier));
    }
    return RefDataManager::GetRefData<RefHero>(key);
}

Row<RefHeroSkill> RefHeroSkill::GetData(int id, int type, int tier, bool use_challenge_data) {
    if (use_challenge_data)
        if (auto row = RefChallengeHeroSkill::GetData(id, type, tier)) return row;
    return RefDataManager::GetRefData<RefHeroSkill>(MakeKey(id, type, tier));
}

}  // namespace tarnhold
