#pragma once

#include <map>

#include "ui/battle/Forward.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

class UICardDeck_Item_Tooltip_Stat : public Component {
public:
    Ref<Image> img_icon;
    Ref<Text> txt_value;

    void Setup(Shared<Sprite> icon, std::string value);

    FIELDS(UICardDeck_Item_Tooltip_Stat, img_icon, txt_value)
};

// Explains the slot that a finger rests on, unless the player has switched it off.
class UICardDeck_Item_Tooltip : public UISingletonBattle<UICardDeck_Item_Tooltip> {
public:
    enum class IconType : int { Hp, Ap, Heal, Ice, Rage, Watch };

    Ref<CanvasGroup> canvas_group;
    Ref<Node> board, tip, desc_root, power_root, stat_root;
    Ref<Text> txt_name_unit, txt_name, txt_desc, txt_level;
    std::vector<Ref<Node>> level_group;
    std::vector<Shared<Sprite>> stat_icons;  // by IconType
    Ref<UICardDeck_Item_Tooltip_Stat> stat_source;

    bool battle_tooltip_option = true;

    void InitSingleton() override;
    void InitUserData() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;

    void Setup(Ref<UICardDeck_ItemBase> item);
    void SetupUpgradeInfo(Ref<UICardDeck_Item_Upgrade> item_upgrade);
    void ShowNameOnly(Ref<UICardDeck_ItemBase> item);
    void StartShow() { _target_alpha = 1; }
    void StartHide();
    // Whether the finger that leaves the slot now has rested there to read. That gives no order.
    bool wasRead();
    void onFrame() override;

    FIELDS(UICardDeck_Item_Tooltip, canvas_group, board, tip, desc_root, power_root, stat_root, txt_name_unit, txt_name,
           txt_desc, txt_level, level_group, stat_icons, stat_source)

private:
    using Slot = const UICardDeck_ItemBase;

    // False for a slot that has nothing to say.
    bool describe(Ref<UICardDeck_ItemBase> item);
    void describeReturn(const UICardDeck_Item_Defense& slot);
    void describeHero(Slot& slot);
    void describeBuilding(Slot& slot);
    void describeUnit(Slot& slot);
    void describeSpell(Slot& slot);
    void describeCard(Slot& slot, int id, bool power);
    void write(std::string name, std::string desc, bool power = false);
    std::string campDescription() const;

    void ShowSub(bool desc, bool power);
    void ShowLevel(bool show);
    void AddStat(IconType icon, std::string value);
    void addHealthAndAttack(const Shared<LogicMatchCard>& card);
    void showAt(Ref<Node> pivot);
    void AlignBoard(Ref<Node> pivot);

    std::vector<Ref<UICardDeck_Item_Tooltip_Stat>> _stat_list;
    std::size_t _stat_used = 0;
    Ref<Node> _pivot_tr;
    std::map<int, double> _shown_at;  // by finger, in real time
    float _cur_alpha = 0, _target_alpha = 0;
    bool _is_tutorial = false;
};

}  // namespace tarnhold
