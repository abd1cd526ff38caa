/*
 * Declares the rows that show one member of a team match in the statistics. The base holds the
 * name and pictures and can be set up from the member, the player's log or both; the derived rows
 * add kill and death counts or a mana gauge. For the gauge, the Setup with a third argument is
 * shared, while partsOf leaves it to the subclass how a summary is split.
 */
#pragma once

#include <vector>

#include "refdata/store/SpriteSource.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/league/statistics/StatisticsGraphs.h"

namespace tarnhold {

class BattleLogMember;
class MatchLog_Player;
class MatchLog_Summery;
struct RefActor;

// One member of a team match.
class UIUserSlotBase : public Component {
public:
    Ref<UICardHeroEdge> hero_edge;
    Ref<Text> txt_user_name;
    Ref<Image> img_hero_icon, img_player_icon;

    virtual void Setup(const BattleLogMember& member);
    virtual void Setup(const Shared<MatchLog_Player>& matchLog_player);
    // The second may be none.
    virtual void Setup(const BattleLogMember& member, const Shared<MatchLog_Player>& matchLog_player);

    static void GetHeroIcon(const Row<RefActor>& ref_actor, int skin_id, SpriteCallback callback);

    FIELDS(UIUserSlotBase, hero_edge, txt_user_name, img_hero_icon, img_player_icon)

private:
    void showSkinOf(const Shared<MatchLog_Player>& player);
};

class UIUserSlot_KillCount : public UIUserSlotBase {
public:
    Ref<Text> txt_kill_count, txt_death_count;

    using UIUserSlotBase::Setup;
    // The using line above keeps the two forms with one argument visible, which this declaration
    // would otherwise hide.
    void Setup(const BattleLogMember& member, const Shared<MatchLog_Player>& matchLog_player) override;

    FIELDS(UIUserSlot_KillCount, txt_kill_count, txt_death_count)
};

// A member's mana in parts; the member who has spent most fills the gauge.
class ManaUserSlot : public UIUserSlotBase {
public:
    UIBattleStatistics_UsingMana::DivGauge divgauge_my;
    int gaugeFullLength = 0;

    using UIUserSlotBase::Setup;
    // Overloads the Setup of the base rather than overriding it, as it takes one more argument. It
    // isn't virtual, so a call through UIUserSlotBase can't reach it.
    void Setup(const BattleLogMember& member, const Shared<MatchLog_Player>& matchLog_player, int biggest_use_mana);
    virtual std::vector<int> partsOf(const MatchLog_Summery& summary) const = 0;

    FIELDS(ManaUserSlot, divgauge_my, gaugeFullLength)
};

// The first six minutes.
class UIUserSlot_UseMana : public ManaUserSlot {
public:
    std::vector<int> partsOf(const MatchLog_Summery& summary) const override;
};

// Units, towers and spells.
class UIUserSlot_PlaceOfUsingMana : public ManaUserSlot {
public:
    std::vector<int> partsOf(const MatchLog_Summery& summary) const override;
};

}  // namespace tarnhold
