/*
 * Declares the collection window and the component that fits its pages above the menu. The public
 * current_ fields say what is on view, and the refresh methods rebuild list_show_card and the
 * tiles from them. Tabs are named in two ways: callers pass a tier, hero_tab or emoticon_tab,
 * while the arrays of tab widgets go by position, and SelectedTierToButtonIndex leads from the
 * first to the second.
 */
#pragma once

#include <set>

#include "engine/loop/Routine.h"
#include "refdata/store/RefDataItem.h"
#include "ui/collection/deck/CompareCard.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UICommander_Deck_Item;
class UICommander_EmoDeck;
struct CardItem;
struct RefActor;

// Keeps the content of a page above the menu.
class UICommander_DeckPageLayout : public Component {
public:
    // May be left unset; the page then keeps the height it has.
    Ref<Node> bottom_menu;

    void onEnabled() override;

    FIELDS(UICommander_DeckPageLayout, bottom_menu)
};

// The collection: heroes, the cards of each tier, and the emoticons.
class UICommander_Deck : public UIWindow<UICommander_Deck> {
public:
    // These are not tab numbers: heroes are type 0 but tab 4, and every tier is type 1.
    static constexpr int ui_show_type_emo = -1, ui_show_type_hero = 0, ui_show_type_unit = 1;
    // The values index the sort buttons and their labels and are saved as a preference, so
    // renumbering them would change what a saved choice means.
    static constexpr int compare_type_id = 0, compare_type_level = 1, compare_crew_rarity = 2, compare_type_end = 3;
    // The tabs between these two go by their tiers.
    static constexpr int hero_tab = 4, emoticon_tab = -1;

    Ref<Text> txt_castle_level, txt_castle_exp, txt_fame_score, txt_sort_type, txt_sort_type_unit;
    Ref<Slider> castle_exp_gauge;
    std::array<Ref<Text>, 5> txt_tiers;  // heroes first, emoticons last
    std::array<Ref<Node>, 5> arr_tr_select_tier;
    // One entry shorter than the tab arrays, as emoticons have no badge here.
    std::array<Ref<Node>, 4> arr_tr_new_noti, arr_tr_upgrade_noti;
    std::array<Ref<Text>, 4> txt_noti_count;
    Ref<Button> btn_sort_toggle;
    std::array<Ref<Button>, 3> btns_sort;
    Ref<Node> tr_hero_page, tr_crew_page, tr_content_root_hero, tr_content_root_crew;
    Ref<UICommander_Deck_Item> item_source, item_source_crew;
    Ref<UICommander_EmoDeck> emo_deck;
    Ref<Animator> animator;

    int current_show_type = ui_show_type_hero;
    // Keeps its value while heroes or emoticons are shown.
    int current_tier = 1;
    int current_compare_type = compare_type_id;
    // Entry i is shown by tile i of the open page. Besides owned cards it holds display cards for
    // those that the player lacks.
    std::vector<Shared<CardItem>> list_show_card;
    PooledRows<UICommander_Deck_Item> list_deck_item_hero, list_deck_item_unit;  // those beyond the list are hidden

    void InitSingleton() override;
    void InitUserData() override;
    using UIWindow::Show;
    // on_hidden runs once, at the next Hide. check_tutorial lets a pending upgrade tutorial
    // replace show_type.
    void Show(int show_type, std::function<void()> on_hidden, bool check_tutorial);
    void Hide() override;
    void HideNLockAni() override;

    void RefreshHeroItem();
    void RefreshUnitItem(int tier);
    // Lists the whole tier again, which also brings up the crew page.
    void RefreshBookMark() { RefreshUnitItem(current_tier); }
    void RefreshHeroSlot();
    void SortCard();
    void RefreshSortText();
    const PooledRows<UICommander_Deck_Item>& GetDeckItemList() const { return list_deck_item_hero; }

    // ---- badges; index 0 is the heroes', 1 to 3 are the tiers'

    void refreshAllNoti();
    void refreshNewNoti();
    void refreshUpgradeNoti();
    void refreshUpgradeNoti(int tier_index);
    // The cards that can be upgraded. One that the player has looked at counts again once it has been upgraded.
    int getUpgradeNotiCount(int tier_index) const;
    // Marks an upgrade as looked at, at the card's present level, so that it leaves the badge.
    void checkNAddUpgradeNotiCard(const Row<RefActor>& ref_actor);

    void OnBtnChangeTier(int tier);
    void OnBtnHeroDeck() { RefreshHeroItem(); }
    void onBtnToggleSortbuttons();
    void ToggleboolSet() { b_sort_buttons_on = !b_sort_buttons_on; }
    void OnBtnSort(int sorttype);
    void OnBtnCastleStatlView();
    void OnBtnCardInfo(const Shared<CardItem>& card);
    void OnBtnClose();

    FIELDS(UICommander_Deck, txt_castle_level, txt_castle_exp, txt_fame_score, txt_sort_type, txt_sort_type_unit,
           castle_exp_gauge, txt_tiers, arr_tr_select_tier, arr_tr_new_noti, arr_tr_upgrade_noti, txt_noti_count,
           btn_sort_toggle, btns_sort, tr_hero_page, tr_crew_page, tr_content_root_hero, tr_content_root_crew,
           item_source, item_source_crew, emo_deck, animator)
    BUTTONS(UICommander_Deck, OnBtnChangeTier, onBtnToggleSortbuttons, OnBtnSort, OnBtnCastleStatlView, OnBtnClose)

private:
    // Heroes come first and emoticons last: 4 gives 0, -1 gives 4, and tiers 1 to 3 stay as they
    // are.
    static int SelectedTierToButtonIndex(int tier) { return tier == emoticon_tab ? 4 : tier == hero_tab ? 0 : tier; }

    void showCastle();
    void showList();
    void listCards(const std::function<bool(const RefActor&)>& belongs, const Rows<RefActor>& offered, int level);
    void showTiles(Ref<Node> page);
    void AdjustButtonByTier(int tier);
    void AdjustSortButtons(int selected);
    Routine leave();

    CompareCard _compare;
    std::set<std::pair<int, int>> list_show_upgradeable_actor_id;  // the card, and its level then
    bool b_sort_buttons_on = false;
    std::function<void()> hideCallback;
};

}  // namespace tarnhold
