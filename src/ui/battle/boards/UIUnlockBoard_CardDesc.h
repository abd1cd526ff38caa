/*
 * Declares the battle singleton that describes one card by icon, name, level and a list of stat
 * rows, with separate roots for the empty and the filled state.
 */
#pragma once

#include "ui/battle/Forward.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

class UIUnlockBoard_CardDesc_Stat : public Component {
public:
    Ref<Text> txt_value;
    Ref<Image> img_icon;

    FIELDS(UIUnlockBoard_CardDesc_Stat, txt_value, img_icon)
};

// What the card that is chosen on the unlock board can do.
class UIUnlockBoard_CardDesc : public UISingletonBattle<UIUnlockBoard_CardDesc> {
public:
    Ref<Node> empty_root, not_empty_root, stat_root;
    Ref<Image> icon;
    Ref<Text> txt_name, txt_level;
    Ref<UIUnlockBoard_CardDesc_Stat> stat_source;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    // Passing none empties it.
    void Setup(const Shared<BattleCardItem>& card);

    FIELDS(UIUnlockBoard_CardDesc, empty_root, not_empty_root, stat_root, icon, txt_name, txt_level, stat_source)

private:
    // Takes a reference, so there must be a card: Setup has to deal with none before it gets here.
    void showStats(const BattleCardItem& card);

    std::vector<Ref<UIUnlockBoard_CardDesc_Stat>> stat_list;
};

}  // namespace tarnhold
