#pragma once

#include <functional>
#include <vector>

#include "refdata/store/RefDataItem.h"
#include "ui/framework/Forward.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/modes/ModelSlot.h"
#include "ui/modes/tab/UIMain_Battle_HeroItem.h"

namespace tarnhold {

struct CardItem;
struct RefActor;
class UISelectedHeroEffect;
class UITooltipText;

class UIBotTrainingMatch_Member;

class UIBotTrainingMatch_HeroItem : public UIMain_Battle_HeroItem {
public:
    Ref<Image> img_hero_frame;

    void SetOwner(Ref<UIBotTrainingMatch_Member> owner) { _owner = owner; }
    void Setup(const Shared<CardItem>& hero_card, Ref<UISelectedHeroEffect> effect,
               std::function<void()> click_handler) override;
    void Setup(const Row<RefActor>& ref_actor) override;
    void UpdateCurrent() override;
    void SetHeroFrame();

    FIELDS(UIBotTrainingMatch_HeroItem, img_hero_frame)

private:
    Ref<UIBotTrainingMatch_Member> _owner;
};

// Chooses a hero for a room or for training: a strip of icons below the chosen one's figure.
class UIBotTrainingMatch_Member : public Component {
public:
    Ref<ScrollView> hero_scroll;
    Ref<Node> root_slot, tr_ui_root, pivot_hero_puppet;
    Ref<Image> hero_image_random, hero_skill_icon;
    Ref<Text> hero_name, hero_level;
    Ref<UISelectedHeroEffect> effect_hero_item, ui_eff_hero_edge;
    Ref<UITooltipText> hero_skill_toolip;
    Ref<UIBotTrainingMatch_HeroItem> hero_item_source;
    Ref<UICardHeroEdge> ui_hero_edge;
    Ref<HeroSkin_Pivot> hero_skin;
    Ref<Canvas> sp_mask;  // none, or what gives the figure its layer
    int hero_skin_override_sorting_index = 0;

    // Whether the first comes first. Of two heroes in early access each does.
    static bool CompareHero(const Row<RefActor>& a, const Row<RefActor>& b);
    static bool CompareOpponentHero(const Row<RefActor>& a, const Row<RefActor>& b);

    void Init();
    // With show_all the heroes that the player lacks are there too, in grey.
    void SetupMineOnly(bool show_all);
    // Built once: training keeps its choices.
    void SetupAllHero(bool is_player);
    void OnClickHeroItem(Ref<UIBotTrainingMatch_HeroItem> item);
    // As if its icon was tapped.
    void select(int hero_id);
    void UpdateHeroInfo(const Shared<CardItem>& card);
    void IinitScrollPosition();

    void OnTouchDownHeroSkill();
    void OnToubhUpHeroSkill();
    void onDisabled() override { OnToubhUpHeroSkill(); }
    void OnEnableHeroPortait(bool enabled);
    void OnActiveSelectHeroEdge();
    void RemoveHeroSkin();
    void DelayHideSkinUI(float delay);
    static Shared<CardItem> makeHeroCard(int id);

    int selected_hero_id() const { return _selected_hero_id; }
    const Shared<CardItem>& selected_hero_card() const { return _selected_hero_card; }
    // That of the card; 0, the random hero, without one.
    int shownHeroId() const;
    const PooledRows<UIBotTrainingMatch_HeroItem>& hero_items() const { return _hero_items; }

    FIELDS(UIBotTrainingMatch_Member, hero_scroll, root_slot, tr_ui_root, pivot_hero_puppet, hero_image_random,
           hero_skill_icon, hero_name, hero_level, effect_hero_item, ui_eff_hero_edge, hero_skill_toolip,
           hero_item_source, ui_hero_edge, hero_skin, sp_mask, hero_skin_override_sorting_index)

private:
    void buildHeroList();
    Ref<UIBotTrainingMatch_HeroItem> addItem();
    Ref<UIBotTrainingMatch_HeroItem> itemOf(int hero_id) const;
    void showSelection();
    void placePortrait(Item_Skin& model) const;

    int _selected_hero_id = 0;
    Shared<CardItem> _selected_hero_card;
    Rows<RefActor> _ref_hero_list;
    std::vector<int> _list_earlyaccess_hero;  // listed for that reason only
    PooledRows<UIBotTrainingMatch_HeroItem> _hero_items;
    ModelSlot _current_hero;
};

}  // namespace tarnhold
