/*
 * Runs the collection window, which shows heroes, the cards of one tier or the emoticons. Opening
 * the window and the tab and sort buttons set the show type, tier or sort order and then call
 * showList, which either hands over to the emoticon panel or builds list_show_card, sorts it and
 * binds it to pooled tiles. Badges are worked out separately from the card summary, less the
 * upgrades that the player has already looked at. Closing plays the exit animations first and then
 * calls Hide, which runs the callback given to Show.
 */
#include "ui/collection/deck/UICommander_Deck.h"

#include "core/base/StableSort.h"
#include "core/constants/PrefKeys.h"
#include "core/services/LocalPref.h"
#include "refdata/battle/RefMatchConfig.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/castle/UICastleStatPopup.h"
#include "ui/collection/deck/UICommander_Deck_Item.h"
#include "ui/collection/deck/UICommander_EmoDeck.h"
#include "ui/framework/views/CardStatBuilder.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/menu/UIMenu_Button_CastleBottom.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/cards/CardSummery.h"

namespace tarnhold {

using namespace collection;

void UICommander_DeckPageLayout::onEnabled() {
    if (!bottom_menu) return;
    const float menu_top = bottom_menu->anchoredPosition().y + bottom_menu->size().y;
    // With a parent 1000 high, this node at y -200 and the menu's top edge at 150, the height
    // becomes 1000 - 200 - 150 = 650.
    node()->setHeight(node()->parent()->size().y + node()->anchoredPosition().y - menu_top);
}

void UICommander_Deck::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(emo_deck, false);
    emo_deck->InitUI();
}

void UICommander_Deck::InitUserData() {
    // The looked-at marks and the emoticon lists belong to one account, so both are dropped before
    // another one's data is shown.
    list_show_upgradeable_actor_id.clear();
    emo_deck->forgetAccount();
    node()->setOffsets({0, UIMenu::instance()->layout_height()}, {0, -UIAccount::instance()->layout_height()});
}

void UICommander_Deck::Show(int show_type, std::function<void()> on_hidden, bool check_tutorial) {
    Show();
    showCastle();
    current_show_type = show_type;
    // The upgrade step of the tutorial overrides the requested type with the tier 1 cards, so this
    // has to come before showList.
    if (const auto tutorial = UITutorial_TEST::instance(); check_tutorial && tutorial->isRemainCardUpgradeStep()) {
        current_show_type = ui_show_type_unit;
        current_tier = 1;
        tutorial->StartUpgradeCardTutorial();
    }
    // Read before showList, which sorts by it; compare_type_id is the fallback when nothing has
    // been saved.
    current_compare_type = LocalPref::getInt(Const::PrefID_Deck_Ui_Card_Compare_Type, compare_type_id);
    showList();
    hideCallback = std::move(on_hidden);
    refreshAllNoti();
}

void UICommander_Deck::Hide() {
    UIWindow::Hide();
    for (const auto& tile : list_deck_item_hero) tile->RemoveSkin();
    // The member is emptied before the call, so a second Hide does not run the callback again, and
    // a callback that reopens the window can store a new one without losing it.
    if (const auto hidden = std::exchange(hideCallback, {})) hidden();
}

void UICommander_Deck::HideNLockAni() {
    UIWindow::HideNLockAni();
    for (const auto& tile : list_deck_item_hero) tile->RemoveSkin();
}

void UICommander_Deck::showCastle() {
    const UserGameData& player = *userData().game_data();
    const auto next = RefDataManager::GetRefData<RefCastleLevel>(player.castle_level + 1);
    txt_castle_level->text = numberText(player.castle_level);
    // At the highest level there is no next row, so the gauge runs from 0 to 1 and is set to 1,
    // which draws it full.
    castle_exp_gauge->setRange(0, next ? next->exp : 1);
    castle_exp_gauge->set(next ? player.castle_exp : 1);
    txt_castle_exp->text =
        next ? formatText("{0:N0}/{1:N0}", player.castle_exp, next->exp) : uiText("COMMON_MAX_LEVEL_TITLE");
}

// ---- the lists

void UICommander_Deck::showList() {
    const bool emoticons = current_show_type == ui_show_type_emo;
    setShown(btn_sort_toggle, !emoticons);
    setGray(btn_sort_toggle->node(), emoticons);
    if (emoticons) {
        // An empty page matches neither card page, so both are hidden along with their tiles.
        showTiles({});
        emo_deck->Show();
        return AdjustButtonByTier(emoticon_tab);
    }
    emo_deck->Hide();
    if (current_show_type == ui_show_type_hero) RefreshHeroItem();
    if (current_show_type == ui_show_type_unit) RefreshUnitItem(current_tier);
}

void UICommander_Deck::RefreshHeroItem() {
    Rows<RefActor> offered;
    RefData_Extention::getListActor_Rarity(Rarity::hero, offered, true);
    // Heroes that the player lacks are shown at the castle's level, whereas missing cards of a
    // tier are shown at level 0.
    listCards([](const RefActor& actor) { return actor.rarity == Rarity::hero; }, offered, userData().castle_level());
    AdjustButtonByTier(hero_tab);
    showTiles(tr_hero_page);

    int wins = 0;
    for (int i = 0; i < std::ssize(list_show_card); ++i) {
        const auto tile = list_deck_item_hero.take(i, item_source, tr_content_root_hero);
        tile->Setup(list_show_card[i]);
        // Setup works out the tile's win count, so it can be added only afterwards; heroes that
        // are not owned add 0.
        wins += tile->hero_win_count();
    }
    setText(txt_fame_score, grouped(wins));
}

void UICommander_Deck::RefreshUnitItem(int tier) {
    Rows<RefActor> offered;
    RefData_Extention::getListActor_Tier(tier, offered, true);
    listCards([tier](const RefActor& actor) { return actor.tier == tier; }, offered, 0);
    AdjustButtonByTier(tier);
    showTiles(tr_crew_page);
    for (int i = 0; i < std::ssize(list_show_card); ++i)
        list_deck_item_unit.take(i, item_source_crew, tr_content_root_crew)->Setup(list_show_card[i]);
}

void UICommander_Deck::RefreshHeroSlot() {
    // RefreshHeroItem also switches to the hero page, so it must not run while another page is
    // open.
    if (tr_hero_page->active()) RefreshHeroItem();
}

// The player's own cards, and one at this level for each offered card that they lack.
void UICommander_Deck::listCards(const std::function<bool(const RefActor&)>& belongs, const Rows<RefActor>& offered,
                                 int level) {
    list_show_card.clear();
    // Holds the ids already listed, so each id gets one entry. Owned cards go in first and win
    // over the offered ones: with 11 and 12 owned and 12 and 13 offered, the list is 11, 12 and a
    // display card for 13.
    std::set<int> listed;
    for (const auto& card : userData().card_list())
        if (const auto actor = card->ref_data(); actor && belongs(*actor) && listed.insert(card->ref_id).second)
            list_show_card.push_back(card);
    for (const auto& actor : offered)
        if (listed.insert(actor->id).second) list_show_card.emplace_back(displayCard(actor, level))->RefreshState();
    SortCard();
    RefreshSortText();
}

void UICommander_Deck::showTiles(Ref<Node> page) {
    setShown(tr_hero_page, page == tr_hero_page);
    setShown(tr_crew_page, page == tr_crew_page);
    // Hides every pooled tile, and Setup switches on those that get a card. With 8 tiles and 5
    // cards, the last 3 stay hidden.
    showAll(list_deck_item_hero, false);
    showAll(list_deck_item_unit, false);
}

void UICommander_Deck::SortCard() {
    _compare.ResetFunction(current_compare_type);
    AdjustSortButtons(current_compare_type);
    // The sort is stable, so cards that compare equal keep the order in which listCards added
    // them.
    stableSort(list_show_card, [this](const auto& x, const auto& y) { return _compare.Compare(*x, *y) < 0; });
}

void UICommander_Deck::RefreshSortText() {
    constexpr std::string_view labels[compare_type_end]{
        "02_FORTRESS_CARDLIST_SORT_INITIAL", "02_FORTRESS_CARDLIST_SORT_LEVEL", "02_FORTRESS_CARDLIST_SORT_RARITY"};
    // The order comes from a saved preference or a button argument, so it is checked before it
    // indexes labels; an unknown one gives an empty text.
    const bool known = current_compare_type >= 0 && current_compare_type < compare_type_end;
    for (const Ref<Text>& label : {txt_sort_type, txt_sort_type_unit})
        setText(label, known ? uiText(labels[current_compare_type]) : "");
}

void UICommander_Deck::AdjustButtonByTier(int tier) {
    // The call is a toggle, so it is made only while the sort buttons are open; otherwise changing
    // tabs would open them.
    if (b_sort_buttons_on) onBtnToggleSortbuttons();
    const int chosen = SelectedTierToButtonIndex(tier);
    showOnly(arr_tr_select_tier, chosen);
    for (int i = 0; i < std::ssize(txt_tiers); ++i) {
        txt_tiers[i]->color = i == chosen ? Color() : UIData::clr_new_deck_tier_button[0];
        txt_tiers[i]->lower = i == chosen ? UIData::clr_new_deck_tier_button[1] : Color();
    }
}

void UICommander_Deck::AdjustSortButtons(int selected) {
    constexpr Color lit{0.4509f, 0.721f, 1, 1}, dim{0.2309f, 0.441f, 0.69f, 1};
    // The position of a button in btns_sort is also the sort order it stands for.
    for (int i = 0; i < std::ssize(btns_sort); ++i) {
        btns_sort[i]->label_text->color.a = i == selected ? 1 : 0.5f;
        btns_sort[i]->target->color = i == selected ? lit : dim;
    }
}

// ---- badges

void UICommander_Deck::refreshAllNoti() {
    // The new badges go first, because the upgrade badges read whether they are visible.
    refreshNewNoti();
    refreshUpgradeNoti();
}

void UICommander_Deck::refreshNewNoti() {
    for (int i = 0; i < CardSummery::groups; ++i)
        setShown(arr_tr_new_noti[i], userData().card_summery()->new_count[i] > 0);
}

void UICommander_Deck::refreshUpgradeNoti() {
    for (int i = 0; i < CardSummery::groups; ++i) refreshUpgradeNoti(i);
}

void UICommander_Deck::refreshUpgradeNoti(int tier_index) {
    const int count = getUpgradeNotiCount(tier_index);
    // A tab shows one badge at a time, and the new badge wins over the upgrade count.
    setShown(arr_tr_upgrade_noti.at(tier_index), count > 0 && !arr_tr_new_noti[tier_index]->active());
    txt_noti_count[tier_index]->text = numberText(count);
}

int UICommander_Deck::getUpgradeNotiCount(int tier_index) const {
    // A looked-at card is stored with its level. After {7, 3} is stored, card 7 no longer counts
    // at level 3, but at level 4 the pair {7, 4} is not found and it counts again.
    return static_cast<int>(std::ranges::count_if(
        userData().card_summery()->getListUpgradableID(tier_index),
        [this](int id) { return !list_show_upgradeable_actor_id.contains({id, userData().FindCard(id)->level}); }));
}

void UICommander_Deck::checkNAddUpgradeNotiCard(const Row<RefActor>& ref_actor) {
    const int index = isHero(*ref_actor) ? 0 : ref_actor->tier;
    // Cards that cannot be upgraded leave here, before the result of FindCard is used.
    if (!userData().card_summery()->getCardUpgradeState(index, ref_actor->id)) return;
    const int level = userData().FindCard(ref_actor->id)->level;
    // The insertion fails when the card was already looked at at this level, and then the badges
    // need no update.
    if (!list_show_upgradeable_actor_id.emplace(ref_actor->id, level).second) return;
    refreshUpgradeNoti(index);
    if (const auto tab = UIMenu_Button_CastleBottom::instance()) tab->ResetCardRevision();
}

// ---- buttons

void UICommander_Deck::OnBtnChangeTier(int tier) {
    const int show_type = tier == hero_tab       ? ui_show_type_hero
                          : tier == emoticon_tab ? ui_show_type_emo
                                                 : ui_show_type_unit;
    // All tiers share one show type, so the tier has to be compared too, or switching from tier 1
    // to tier 2 would do nothing.
    if (show_type == current_show_type && (tier == hero_tab || tier == current_tier)) return;
    current_show_type = show_type;
    if (show_type == ui_show_type_unit) {
        current_tier = tier;
        // Another tier starts from the top instead of at the scroll position of the last one.
        tr_content_root_crew->setAnchoredPosition({});
    }
    showList();
}

void UICommander_Deck::onBtnToggleSortbuttons() {
    ToggleboolSet();
    animator->play(b_sort_buttons_on ? "SortButtonGroup_In" : "SortButtonGroup_Out");
}

void UICommander_Deck::OnBtnSort(int sorttype) {
    if (current_show_type != ui_show_type_emo) {
        current_compare_type = sorttype;
        showList();
    }
    LocalPref::setInt(Const::PrefID_Deck_Ui_Card_Compare_Type, current_compare_type);
}

void UICommander_Deck::OnBtnCastleStatlView() {
    UICastleStatPopup::instance()->Show();
}

void UICommander_Deck::OnBtnCardInfo(const Shared<CardItem>& card) {
    UICardInfo::instance()->Show(card);
    PushTurnOn();
}

void UICommander_Deck::OnBtnClose() {
    start(this, leave());
}

Routine UICommander_Deck::leave() {
    animator->play("Out");
    // Only card and hero tiles have an exit animation to wait for. Hide comes after the pause,
    // since it takes the skins off the hero tiles and runs the callback.
    if (current_show_type != ui_show_type_emo) {
        for (const auto& tile : current_show_type == ui_show_type_hero ? list_deck_item_hero : list_deck_item_unit)
            tile->animator->play("Out");
        co_await Seconds{0.75f};
    }
    Hide();
}

}  // namespace tarnhold
