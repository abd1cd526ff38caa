#pragma once

#include <cstdint>
#include <string>

#include "refdata/store/SpriteSource.h"
#include "userdata/sync/UserDataBase.h"

namespace tarnhold {

struct RefItem;

// The player's main row.
struct UserGameData : UserDataBase {
    int user_id = 0;
    std::int64_t gold = 0;
    std::int64_t cash_system = 0;  // given by the game
    std::int64_t cash_bought = 0;
    std::int8_t name_font = 0;
    int name_tag = 0;
    std::string name;
    int rename_count = 0;  // free ones that are left
    int castle_level = 0;
    int castle_exp = 0;  // within the level
    int hero = 0;
    int player_icon = 0;  // RefHonorPlayerIcon
    int user_grade = 0;
    std::string cc;
    std::string user_cc;  // the country that the player chose
    bool naver_plug_registered = false;
    COLUMNS(UserGameData, user_id, gold, cash_system, cash_bought, name_font, name_tag, name, rename_count,
            castle_level, castle_exp, hero, player_icon, user_grade, cc, user_cc, naver_plug_registered)

    std::int64_t Cash() const { return cash_system + cash_bought; }
    // Of the way to the next castle level; 1 at the top.
    float exp_ratio() const;
    void GetPlayerIconSprite(SpriteCallback callback) const;

    using UserDataBase::Update;
    // What can change in play. The castle as it was goes to UserClientPreData.
    void Update(const UserGameData& other);
};

struct UserClientPreData {
    static inline int pre_castle_level = 0;
    static inline int pre_castle_exp = 0;
};

struct UserTutorial : UserDataBase {
    int step_seq = 0;
    int card_pack_seq = 0;
    int card_pack_ref_id = 0;
    int quest_complete = 0;
    COLUMNS(UserTutorial, step_seq, card_pack_seq, card_pack_ref_id, quest_complete)

    bool is_all_quest_completed() const { return true; }

    using UserDataBase::Update;
    // The progress; not the pack.
    void Update(const UserTutorial& other);
};

struct UserAgreement : UserDataBase {
    int privacy_policy = 0;
    int privacy_policy_revision = 0;
    int push = 0;
    int nighttime_push = 0;
    int under_sixteen = 0;
    DateTime birth_day;
    int targeting_ad = 0;
    COLUMNS(UserAgreement, privacy_policy, privacy_policy_revision, push, nighttime_push, under_sixteen, birth_day,
            targeting_ad)
};

struct Item : UserDataBase {
    int id = 0;
    int user_id = 0;
    int ref_id = 0;
    int count = 0;
    COLUMNS(Item, id, user_id, ref_id, count)

    Row<RefItem> ref_data() const;
};

// A row of "list_result", in answers that list ids.
struct CommonProtocolDateInfo {
    int id = 0;
    FIELDS(CommonProtocolDateInfo, id)
};

struct ConnectionStatus {
    int user_id = 0;
    std::int8_t status = 0;
    std::string ext_info;
    FIELDS(ConnectionStatus, user_id, status, ext_info)
};

}  // namespace tarnhold
