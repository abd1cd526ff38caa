/*
 * Names the shared colour lists and effects, so that screens can ask for them by purpose and
 * index. A colour list here holds just a name and a fallback; its data is looked up at each call,
 * which lets the constants exist before the asset is read. Cases that need a shifted index, a
 * choice between lists or a template are functions instead.
 */
#pragma once

#include <string_view>

#include "engine/Names.h"

namespace tarnhold {

// A list of colours in data/assets/Others_UIData_Manager.json, called like a function of the index.
struct ColorList {
    static constexpr Color white{}, blue{0, 0, 1, 1}, grey{0.5f, 0.5f, 0.5f, 1};

    // Only a view: the characters must outlive the list, as the string literals below do.
    std::string_view name;
    Color outside = white;  // what an index outside of it gives

    Color operator()(int index) const;
    Color operator[](int index) const { return (*this)(index); }
    // 0 for a name that the asset lacks, so a loop over it takes no step.
    int size() const;
};

// The colours and effects that screens share.
class Others_UIData_Manager {
public:
    // ---- the battle

    static constexpr ColorList getGauge_Grid{"gauge_grid", ColorList::blue},
        getActor_Status_Team{"actor_status_team", ColorList::blue}, getBuilder_Count{"builder_count", ColorList::blue};
    // Both names read the same list.
    static constexpr ColorList getNetPing{"net_ping", ColorList::grey}, getNet_type = getNetPing;
    static constexpr ColorList getPlayer_Status_Tier{"player_status_tier"}, getUnlockBoardTap{"unlock_board_tab"};
    static Ref<Node> getCardDrawedEffect(bool legendary);
    static Ref<Node> getFirstCardDrawedEffect(bool legendary);

    // ---- cards; rarities count from 1

    static Color getCardRarity(int rarity, bool mode_dark = false);
    static Color getSkinNameRarity(int rarity);
    static constexpr ColorList getCard_Count{"card_count"}, getDeckTap{"deck_tab"}, getResearchState{"research_state"};
    static constexpr ColorList clr_new_deck_tier_button{"deck_tier_button"};
    // Takes no index: it reads entry 0 of its own list, and gives white if that is absent.
    static Color clr_over_castle_level();
    static Color clr_research_lock_league_point();
    // Null if the list has no entry at this index.
    static Ref<Node> getUpgradeEffect(int index);

    // ---- notices

    static constexpr ColorList getInformColorTitle{"inform_title"}, getNoticePoint{"notice_point"},
        getChatNotice{"chat_notice"};

    // ---- the shop

    static constexpr ColorList clr_shop_banner_dot_state{"shop_banner_dot"},
        clr_shop_package_stepup_title{"shop_stepup_title"}, clr_shop_package_stepup{"shop_stepup"},
        clr_shop_package_legend_stepup{"shop_legend_stepup"}, clr_shop_package_hero{"shop_hero"},
        clr_daily_shop_lock_slot_icon{"daily_shop_lock"};

    // ---- co-op

    static constexpr ColorList getCoopSpecialCardTypeName{"coop_special_type"},
        getCoopSpecialCardNameOutline{"coop_special_outline"}, getCoopSpecialCarRightName{"coop_special_name"},
        getCoopSelectCardTapTop{"coop_tab_top"}, getCoopSelectCardTapBottom{"coop_tab_bottom"},
        getCoopSelectCardTapOutline{"coop_tab_outline"};
};

}  // namespace tarnhold
