/*
 * Works out castle progress and the profile icon from the design tables, and copies incoming
 * changes into the player and tutorial rows field by field, raising their revision.
 */
#include "userdata/player/UserGameData.h"

#include "refdata/battle/RefMatchConfig.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/lobby/RefItem.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

float UserGameData::exp_ratio() const {
    // The row of the next level holds the experience needed: 50 of 200 gives 0.25. The casts
    // matter, as integer division would give 0.
    const RefCastleLevel* next = RefDataManager::FindRefData<RefCastleLevel>(castle_level + 1);
    return next ? static_cast<float>(castle_exp) / static_cast<float>(next->exp) : 1;
}

void UserGameData::GetPlayerIconSprite(SpriteCallback callback) const {
    // An icon id without a row falls back to the default picture.
    if (const auto icon = RefDataManager::GetRefData<RefHonorPlayerIcon>(player_icon))
        icon->GetIconSprite(std::move(callback));
    else
        SpriteSource::find("icon_profile_01", std::move(callback));
}

void UserGameData::Update(const UserGameData& other) {
    // Saved before the fields below are overwritten, or the old level and experience would be
    // lost.
    UserClientPreData::pre_castle_level = castle_level;
    UserClientPreData::pre_castle_exp = castle_exp;
    gold = other.gold;
    cash_system = other.cash_system;
    cash_bought = other.cash_bought;
    name = other.name;
    rename_count = other.rename_count;
    castle_level = other.castle_level;
    castle_exp = other.castle_exp;
    hero = other.hero;
    player_icon = other.player_icon;
    cc = other.cc;
    user_cc = other.user_cc;
    naver_plug_registered = other.naver_plug_registered;
    ++revision;
}

void UserTutorial::Update(const UserTutorial& other) {
    step_seq = other.step_seq;
    card_pack_seq = other.card_pack_seq;
    quest_complete = other.quest_complete;
    ++revision;
}

Row<RefItem> Item::ref_data() const {
    return RefDataManager::GetRefData<RefItem>(ref_id);
}

}  // namespace tarnhold
