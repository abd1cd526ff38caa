#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIHeroRuneEquips;
class UIRuneInventory;
class UIRuneItem;
struct CardItem;

// The player equips their heroes with runes.
class UISelectHeroRune : public UIWindow<UISelectHeroRune> {
public:
    Ref<Image> hero_icon;
    Ref<Text> hero_name;
    Ref<Animator> anim;
    Ref<UIHeroRuneEquips> hero_equip;
    Ref<UIRuneInventory> container;
    Ref<Button> btn_preve, btn_next;

    void InitSingleton() override;
    // Its help comes first, the first time.
    void Show(const Shared<CardItem>& hero_card, int rotations = 0);
    // Refused.
    void Show() override;

    int selected_hero_ref_id() const;
    void RefreshEquipState() { OnChangeHero(false); }
    void RefreshInventory();

    void OnSelectRune(Ref<UIRuneItem> item);
    void OnBtrnSelectPreve() { step(-1); }
    void OnBtrnSelectNext() { step(1); }
    void OnBtnRuneSynthesis();
    void OnBtnInfo();
    void OnBtnClose();

    FIELDS(UISelectHeroRune, hero_icon, hero_name, anim, hero_equip, container, btn_preve, btn_next)
    BUTTONS(UISelectHeroRune, OnBtrnSelectPreve, OnBtrnSelectNext, OnBtnRuneSynthesis, OnBtnInfo, OnBtnClose)

private:
    void step(int way);
    void OnChangeHero(bool first);

    Shared<CardItem> selected_hero;
    std::vector<Shared<CardItem>> exist_heros;
    int select_index = -1;  // past the end for a hero who isn't among them
};

}  // namespace tarnhold
