#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// One counter of the panel below.
class UIPlayerDebug_Item : public Component {
public:
    static constexpr int hero_deployed = 0, skill_used = 1, skill_cancelled = 2, return_used = 3, return_cancelled = 4,
                         card_deployed = 5;

    Ref<Text> txt_value;
    int debug_type = 0, data_id = -1, count = 0;

    void setup(int type, int id);
    void refreshCount(int new_count);
    void refreshText();

    FIELDS(UIPlayerDebug_Item, txt_value)
};

// For developers: what the match's statistics have counted for the player of a co-op match.
class UIPlayerDebug : public UISingletonBattle<UIPlayerDebug> {
public:
    Ref<Node> tr_pivot;
    Ref<UIPlayerDebug_Item> item_debug;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void onFrame() override;

    int getCount(int type, int data_id) const;  // -1: there is no such counter
    Ref<UIPlayerDebug_Item> _FindItem(int type, int data_id) const;

    FIELDS(UIPlayerDebug, tr_pivot, item_debug)

private:
    void buildRows(const LogicMatchBrain& brain);

    PooledRows<UIPlayerDebug_Item> _list_item_debug;
    Shared<MatchLog_Summery> _owner_summery;
    int _hero_id = 0;
};

}  // namespace tarnhold
