#pragma once

#include <functional>

#include "engine/Names.h"

namespace tarnhold {

struct CardItem;
struct RefActor;
class UISaleItem;
class UISelectedHeroEffect;

// One hero of a list. Its button lies on its own node.
class UIMain_Battle_HeroItem : public Component {
public:
    Ref<Image> icon;
    Ref<Node> tr_story_noti;
    Ref<UISaleItem> sale_item;

    int ref_id = 0;         // -1: the random hero
    Shared<CardItem> card;  // none for that, and for a hero that the player doesn't own
    Ref<UISelectedHeroEffect> current_effect;
    int story_noti_count = 0;

    virtual void Setup(const Shared<CardItem>& hero_card, Ref<UISelectedHeroEffect> effect,
                       std::function<void()> click_handler);
    virtual void Setup(const Row<RefActor>& ref_actor);
    void SetupRandom(Ref<UISelectedHeroEffect> effect, std::function<void()> click_handler);
    // Fetches the list's marker when this is the chosen hero.
    virtual void UpdateCurrent();
    void SetupEffect(Ref<UISelectedHeroEffect> effect);
    int card_id() const;

    void RefreshIcon(bool original = false);
    void SetIconGrayscale(bool gray_scale);
    void ActiveBtn(bool active);

    void NotiActive(bool active, int clear_count);
    bool GetNotiState() const { return tr_story_noti->active(); }
    void SetupSkinNoti();

    FIELDS(UIMain_Battle_HeroItem, icon, tr_story_noti, sale_item)

private:
    void makeSelectable(Ref<UISelectedHeroEffect> effect, std::function<void()> click_handler);
};

}  // namespace tarnhold
