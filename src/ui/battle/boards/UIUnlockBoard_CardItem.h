#pragma once

#include <functional>

#include "ui/battle/Forward.h"

namespace tarnhold {

// A card that the player has brought along.
class UIUnlockBoard_CardItem : public Component {
public:
    Ref<Image> icon, card_frame;
    std::vector<Ref<Node>> selected;  // for ordinary cards, then for legends
    Ref<Image> unlocked;              // somebody of the team holds it already
    Ref<Button> button;

    void Setup(const Shared<BattleCardItem>& card);
    void SetSelected(bool on);
    virtual void UpdateUsed();
    // In the hands of the player's team.
    virtual Shared<LogicMatchCard> FindUnlockedCard_NewMatch() const;

    const Shared<BattleCardItem>& item() const { return _item; }
    bool is_used() const { return _is_used; }
    bool isAboveCastleTier() const;

    FIELDS(UIUnlockBoard_CardItem, icon, card_frame, selected, unlocked, button)

private:
    Shared<BattleCardItem> _item;
    bool _is_used = false;
};

class UIUnlockBoard_CardRow : public Component {
public:
    static constexpr std::size_t column_size = 5;
    using Item = Ref<UIUnlockBoard_CardItem>;

    Item item_source;         // the first of them
    std::vector<Item> items;  // made at the first use

    void Setup(const std::vector<Shared<BattleCardItem>>& list, std::size_t start, std::function<void(Item)> handler);

    FIELDS(UIUnlockBoard_CardRow, item_source)
};

// What it takes to unlock the chosen card, and the button that does it.
class UIUnlockBoard_SelectFrame : public Component {
public:
    Ref<Image> img_unit_type, img_btn_base, img_cost, img_gauge;
    Ref<Node> rootType, rootTime, rootLevel;
    Ref<Text> txt_unit_name, txt_unlock_cost, txt_unlock_time, txt_level, txt_population, txt_btn_title;
    Ref<Button> btn_unlock;

    // Passing none hides it.
    void Setup(Ref<UIUnlockBoard_CardItem> item);
    void onFrame() override;

    FIELDS(UIUnlockBoard_SelectFrame, img_unit_type, img_btn_base, img_cost, img_gauge, rootType, rootTime, rootLevel,
           txt_unit_name, txt_unlock_cost, txt_unlock_time, txt_level, txt_population, txt_btn_title, btn_unlock)

private:
    void _update_manaState();

    Ptr<LogicMatchBrain> _owner_brain;
    int _unlock_cost = 0, _brain_revision = 0;
    float _target_gauge_value = 0, _current_gauge_value = 0;  // the share of the cost that is missing
};

}  // namespace tarnhold
