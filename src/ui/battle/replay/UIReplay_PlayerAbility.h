#pragma once

#include "match/client/Forward.h"
#include "ui/battle/Forward.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

// An ability, and how long it lasts where it is a passing one.
class UIReplay2_PlayerAbility_Item : public Component {
public:
    Ref<Image> img_icon;
    Ref<Text> txt_remain_time;

    void Setup(const Shared<LogicMatchAbility>& ability);
    void onFrame() override;

    FIELDS(UIReplay2_PlayerAbility_Item, img_icon, txt_remain_time)

private:
    Shared<LogicMatchAbility> _owner_ability;
    bool _update_ability = false;
};

// The abilities that a player of a recorded co-op match has picked.
class UIReplay_PlayerAbility : public Component {
public:
    Ref<Node> tr_item_root;
    Ref<UIReplay2_PlayerAbility_Item> item_source;

    void prepareAbility(const LogicMatchBrain& brain);
    void onFrame() override;

    FIELDS(UIReplay_PlayerAbility, tr_item_root, item_source)

private:
    Ref<MatchClient> _match_client;
    Ptr<LogicMatchAbilityManager> _owner_ability_manager;
    PooledRows<UIReplay2_PlayerAbility_Item> _list_ability_items;
    int _revision = -1;
};

}  // namespace tarnhold
