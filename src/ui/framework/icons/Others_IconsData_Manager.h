#pragma once

#include <string_view>

#include "ui/framework/icons/IconData.h"

namespace tarnhold {

struct RefActor;

// A list of sprite names in data/assets/Others_IconsData_Manager.json, called like a function of the index.
struct IconList {
    // What an index outside of it gives.
    enum Outside { none, first, second, last, nearest };

    std::string_view name;
    Outside outside = none;
    int first_index = 0;

    Shared<Sprite> operator()(int index, SpriteCallback callback = {}) const;
};

// One sprite, called like a function.
struct FixedIcon {
    std::string_view name;

    Shared<Sprite> operator()(SpriteCallback callback = {}) const;
};

// The pictures that screens choose by number or kind. With a callback it is that which gets the sprite, or none, and
// exactly once; without one the operation answers at once.
//
//     Others_IconsData_Manager::GetCardFrame(rarity - 1, into(img_frame));
class Others_IconsData_Manager {
public:
    using Picture = Shared<Sprite>;

    // ---- rewards and payments

    static Picture GetPaymentIcon(int reward_type, int ref_id = 0, SpriteCallback callback = {});
    static constexpr FixedIcon GetPointIcon{"Icon_LeaguePoint"}, GetPointIcon_Champions{"Icon_League_09"};
    static Picture GetCardPowderIcon(int rarity, SpriteCallback callback = {});  // there is none

    // ---- cards and runes; the first five by rarity - 1

    static constexpr IconList GetCardFrame{"card_frame"}, GetCardIconFrame{"card_icon_frame"},
        GetCardIconRarity{"card_icon_rarity"}, GetCardInfoNameBoard{"card_name_board"},
        GetRuneIconRarity{"rune_icon_rarity"};
    static constexpr IconList GetCardStat{"card_stat"}, GetEmptyCard{"empty_card"},
        GetRandomActorSprite{"random_actor"}, GetRuneBoard{"rune_board"};
    static constexpr IconList GetCardLevelBoard{"card_level_board", IconList::first};
    static constexpr IconList GetUnlockCardTier{"unlock_card_tier", IconList::last};
    static constexpr IconList GetCardStatisticsRanking{"card_statistics_ranking", IconList::last, 1};
    static constexpr IconList GetRuneTypeIcon{"rune_type", IconList::nearest, 1};
    static constexpr FixedIcon GetIconStatLife{"Stat_Life"}, GetIconStatAttack{"Stat_Attack"}, GetRandomHero{""};
    static Picture GetUnitType(const Row<RefActor>& actor, SpriteCallback callback = {});
    static Picture GetUnitType(int actor_id, SpriteCallback callback = {});
    template <class Card>
        requires requires(const Card& card) { card->ref_data(); }
    static Picture GetUnitType(const Card& card, SpriteCallback callback = {}) {
        return GetUnitType(card->ref_data(), std::move(callback));
    }

    // ---- buttons and the lobby

    static constexpr IconList GetBtnFrame{"button_frame"}, GetBtnArrow{"button_arrow"},
        GetSelUnSelButtonBoard{"selected_button"}, GetMenuBtnEnable{"menu_enabled"}, GetMenuBtnDisable{"menu_disabled"},
        GetIconSideMenu{"side_menu"}, GetQuestShortcutBoard{"quest_shortcut"},
        GetLobbyCardPackSlotBase{"card_pack_slot"}, GetMailTypeIcon{"mail_type"}, GetEmoticonBase{"emoticon_base"},
        GetConditionIcon{"condition"}, GetAttendanceBanner{"attendance_banner"};
    static constexpr FixedIcon GetLogo{"logo"};
    static Picture GetSNSIcon(std::string_view name, SpriteCallback callback = {});

    // ---- the shop

    static constexpr IconList GetCashshopCardboxBase{"shop_cardbox"};
    static constexpr IconList GetDailyShopLvBoard{"daily_shop_board", IconList::first};
    static Picture GetCashshopBtnState(int index, bool on, SpriteCallback callback = {});

    // ---- guilds

    static constexpr IconList GetGuildEmblemBG{"guild_emblem_back"}, GetGuildEmblem{"guild_emblem"},
        GetGuildEmblemTab{"guild_emblem_tab"};
    static Picture GetGuildIconSymbol(int key, SpriteCallback callback = {});

    // ---- rankings, milestones and the battle log

    static constexpr IconList GetRankingRibbon{"ranking_ribbon"}, GetRankingBase{"ranking_base"},
        GetRankingShield{"ranking_shield"}, GetBattleLogPlayerBase{"battle_log_player"},
        GetMilestoneRankingItemBase{"milestone_ranking"}, GetMilestoneRewradItemBase{"milestone_reward"},
        GetMilestoneRewradHeroItemPointBase{"milestone_hero_point"};
    static constexpr IconList GetNewRankingBase{"new_ranking_base", IconList::last};
    static constexpr IconList GetBattleLogResultIcon_Profile{"battle_log_result", IconList::second};

    // ---- the battle pass and co-op

    static constexpr IconList GetBattlePassTitleBack{"pass_title"}, GetBattlePassLobyBase{"pass_lobby"},
        GetBattlePassStepBack{"pass_step"};
    static Picture GetBattlePassStepBuyBase(bool locked, SpriteCallback callback = {});
    static constexpr IconList GetCoopDeckBtn{"coop_deck_button"}, GetCoopSpecialBase{"coop_special_base"},
        GetCoopSpecialRibbon{"coop_special_ribbon"}, GetCoopSpecialNameBack{"coop_special_name"},
        GetCoopTierTapArrow{"coop_tier_arrow"};
};

}  // namespace tarnhold
