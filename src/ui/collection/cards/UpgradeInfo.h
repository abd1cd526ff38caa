#pragma once

#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/CardStatBuilder.h"

namespace tarnhold {

struct CardItem;

// A card before an upgrade, and what that adds.
struct UpgradeInfo {
    int pre_hp = 0, add_hp = 0;
    int pre_attack = 0, add_attack = 0;
    int pre_attack_max = 0, add_attack_max = 0;
    float pre_duration = 0, add_duration = 0;
    float pre_param_value = 0, add_param_value = 0;  // of the value that only this card has
    int pre_level = 0, after_level = 0;
    int pre_card_count = 0, after_card_count = 0;

    int& pre_exp() { return pre_card_count; }
    int& after_exp() { return after_card_count; }

    static UpgradeInfo of(const CardItem& card);
    // The two of its own values that an upgrade shows, where it has them.
    static std::optional<CardOwnValue> durationOf(int card_id);
    static std::optional<CardOwnValue> paramOf(int card_id);
};

// The castle before and after an answer.
struct UpgradCastleInfo {
    int pre_level = 0, pre_exp = 0;
    int after_level = -1, after_exp = 0;  // -1 until it is known
    float pre_hero_attack_power = 0, after_hero_attack_power = 0, pre_hero_hp = 0,
          after_hero_hp = 0;  // against level 1
    int pre_castle_attack_power = 0, after_castle_attack_power = 0, pre_castle_hp = 0, after_castle_hp = 0;
    int pre_camp_hp = 0, after_camp_hp = 0, pre_mine_hp = 0, after_mine_hp = 0;

    void SetPreInfo(int level, int exp) {
        pre_level = level;
        pre_exp = exp;
        after_level = -1;
    }
    void SetAfterInfo(int level, int exp);
    void BuildDiffInfo();

    bool is_levelup() const { return pre_level < after_level; }
    int gainedExp() const;
};

}  // namespace tarnhold
