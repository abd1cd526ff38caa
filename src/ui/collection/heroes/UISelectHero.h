#pragma once

#include "ui/framework/base/UISingleton.h"
#include "ui/modes/tab/UIMain_Battle_HeroItem.h"

namespace tarnhold {

// A hero of the battle tab in the earned frame.
class UISelectHero_Item : public UIMain_Battle_HeroItem {
public:
    Ref<UICardHeroEdge> hero_edge;

    FIELDS(UISelectHero_Item, hero_edge)
};

// The player's heroes and the random one, one at a time. It stores no choice.
class UISelectHero : public UIWindow<UISelectHero> {
public:
    Ref<UICardHeroEdge> hero_edge;
    Ref<Image> img_hero_icon;
    Ref<Text> txt_hero_name;

    void Show() override;
    int cur_card_id() const { return list_hero_id.at(static_cast<std::size_t>(cur_index)); }

    void OnBtnLeft() { step(-1); }
    void OnBtnRight() { step(1); }
    void OnBtnSelectHero() { Hide(); }
    void OnBtnClose() { Hide(); }

    FIELDS(UISelectHero, hero_edge, img_hero_icon, txt_hero_name)
    BUTTONS(UISelectHero, OnBtnLeft, OnBtnRight, OnBtnSelectHero, OnBtnClose)

private:
    void step(int way);

    std::vector<int> list_hero_id;
    int cur_index = 0;
};

}  // namespace tarnhold
