/*
 * Lists the season's packages and takes out those that are sold. User data is turned into one
 * SeasonPackage per group, and showPackage gives each a slot, reusing slots already made where it
 * can. A flag tells whether anything is left to buy, and it decides if the list opens and if it
 * stays open after a purchase. Once bought, a slot shrinks under the screen lock, and then the
 * list is built anew. The slots are kept by show type, so _show_type must be set before they are
 * touched.
 */
#include "ui/shop/packages/UIPackageList.h"

#include "core/constants/PrefKeys.h"
#include "core/services/LocalPref.h"
#include "ui/framework/widgets/CorrectAspectRatio.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UICashShop_SpecialPackageSlot.h"
#include "ui/shop/packages/UICashshop_MultiPackageSlot.h"
#include "userdata/cards/CardSummery.h"

namespace tarnhold {

void UIPackageList::InitUserData() {
    hideEach(node(), package_source, multy_package_source);
    if (CorrectAspectRatio::checkAspectRatio()) {
        rt_pivot->setHeight(950);
        rt_root->setHeight(810);
    }
    RemoveItem(Crown_Package);
    SetupUserSeasonPackage();
    // The negated gap is the height at which a bought slot stops shrinking. With a spacing of -20
    // the slot ends at 20, and the two cancel out, so the slots below do not jump when the list is
    // rebuilt.
    _layout_spacing = -tr_content_root->get<VerticalGroup>()->spacing.y;
}

bool UIPackageList::isReviewed() {
    return userData().IsReviewServer();
}

// ---- the groups

void UIPackageList::SetupUserSeasonPackage() {
    _dic_season_package.clear();
    RemoveItem(Season_Package);
    auto groups = rowsIn(shop::rows().user_shop_season_package_group_map);
    std::ranges::stable_sort(groups, {}, [](const auto& group) { return group->group_id; });
    for (const auto& group : groups)
        (_dic_season_package[group->group_id] = std::make_shared<SeasonPackage>())->Setup(group);
    RefreshUserSeasonPackage();
}

void UIPackageList::RefreshUserSeasonPackage() {
    // Set to false first, so that each early return below leaves nothing on offer.
    _show_season_package = false;
    if (!isReviewed() && shop::bestLeague() < RefShopConfig::GetIntValue(hash31("season_package_league_id"))) return;
    const bool season_runs = userData().RemainNextShopSeasonTime() > TimeSpan();
    // The stored flag tells whether the season was running at the last look, and it is written
    // before the return so that a pause is remembered too. If false was stored and a season now
    // runs, the shop tab gets its notice once; the next call reads true. With no entry the default
    // is true, which gives no notice.
    const bool was_announced = LocalPref::getBool(Const::PrefID_Season_Package_Active, true);
    LocalPref::setBool(Const::PrefID_Season_Package_Active, season_runs);
    if (!season_runs) return;
    if (const auto tab = UIMenu_Button_Shop::instance(); !was_announced)
        tab->package_noti_active = tab->noti_active_compulsion = true;

    for (const auto& [group_id, package] : _dic_season_package) {
        package->RefreshPurchaseCount();
        // One group with purchases left is enough: counts of 2 of 2 and 1 of 3 give true.
        _show_season_package |= package->current_purchase_count < package->max_purchase_count;
    }
}

// A count of 0 moves on to the next group. The first group that knows the product decides, so a
// product alone in its group gives false.
bool UIPackageList::CheckGroupPackage(int product_id) const {
    for (const auto& [group_id, package] : _dic_season_package)
        if (const int products = package->CheckGroupCount(product_id)) return products > 1;
    return false;
}

// ---- the list

void UIPackageList::Show(int show_type) {
    background->SnapScreen();
    InActiveItem();
    // Must come before the set-up, because GetItemList picks the slots by this type. If the season
    // has nothing to sell, the method returns without opening the window.
    _show_type = show_type;
    if (show_type == Season_Package) {
        SetupSeasonPackage();
        if (!_show_season_package) return;
    }
    _next_update_time.setIn(0);
    Show();
    // The layout is rebuilt before scrolling, so the position applies to the new content height.
    engine::rebuild(tr_content_root);
    sc_item_root->setVerticalPosition(1);
}

void UIPackageList::SetupSeasonPackage() {
    RefreshUserSeasonPackage();
    if (!_show_season_package) return;
    std::size_t place = 0;
    for (const auto& [group_id, package] : _dic_season_package) showPackage(place++, package, false);
    showTimeLeft();
}

// Shows a single product as if it were a season package, in the first place of the current type's
// list. It belongs to no running season, so the time left is blank.
void UIPackageList::SetupSeasonDummyPackage(int product_ref_id) {
    const auto preview = std::make_shared<SeasonPackage>();
    preview->SetupDummy(product_ref_id);
    showPackage(0, preview, true);
    txt_remain_time->text.clear();
}

// Works on the slot at this place, and the list grows when the place is new. A package with
// several products needs another kind of slot than a single one, so a slot of the wrong kind is
// deleted and made again.
void UIPackageList::showPackage(std::size_t place, const Shared<SeasonPackage>& package, bool is_dummy) {
    auto& slots = GetItemList();
    if (place >= slots.size()) slots.resize(place + 1);
    Ref<UICashShop_Item>& slot = slots[place];
    const bool several = package->product_count > 1;
    if (!slot || several != static_cast<bool>(slot->node()->get<UICashshop_MultiPackageSlot>())) {
        if (slot) SceneObjectCache::Delete(slot->node());
        slot = SceneObjectCache::Make(
            several ? Ref<UICashShop_Item>(multy_package_source) : Ref<UICashShop_Item>(package_source),
            tr_content_root);
    }
    // Called for one package after another, this puts the slots in the order of the calls, whether
    // they are new or reused.
    slot->node()->moveLast();
    // Scale and height are set again because shrinkBoughtSlot may have left this slot at scale 0
    // and nearly flat.
    slot->node()->setScale({1, 1, 1});
    slot->node()->setHeight(several ? 245 : 270);
    if (several)
        slot->node()->get<UICashshop_MultiPackageSlot>()->Setup(package, is_dummy);
    else
        slot->node()->get<UICashShop_SpecialPackageSlot>()->Setup(package, is_dummy);
    txt_title->text = uiText("SHOP_SPECIALMONTH_TITLE");
    txt_package_desc->text = uiText("SHOP_SPECIALMONTH_DESC");
}

// Looks only among the slots of the current show type and returns an empty reference if none has
// the product.
Ref<UICashShop_Item> UIPackageList::GetDummySlot(int product_id) {
    for (const auto& slot : GetItemList())
        if (slot->shop_data && slot->shop_data->id == product_id) return slot;
    return {};
}

// A type without a list gets an empty one from the lookup, which the erase then removes.
void UIPackageList::RemoveItem(int show_type) {
    for (const auto& slot : _dic_package[show_type]) SceneObjectCache::Delete(slot->node());
    _dic_package.erase(show_type);
}

// Hides the slots of every type but keeps them, so they can be used again.
void UIPackageList::InActiveItem() {
    for (const auto& [show_type, slots] : _dic_package) showAll(slots, false);
}

// Updates the time once a second. With one second or less to go the list closes, except on the
// review server, where it goes on showing the time.
void UIPackageList::onFrame() {
    if (_show_type != Season_Package || !_next_update_time.isDue()) return;
    _next_update_time.setIn(1);
    userData().RemainNextShopSeasonTime().totalSeconds() <= 1 && !isReviewed() ? OnBtnClose() : showTimeLeft();
}

void UIPackageList::showTimeLeft() {
    txt_remain_time->text = uiText("BATTLE_REPLAY_REMAIN_TIME") + " " +
                            StringManager::MakeTimeSpanString(userData().RemainNextShopSeasonTime());
}

// Going back to Default tells a ProductReduction that comes later that the list is closed.
void UIPackageList::OnBtnClose() {
    UIScreenLock::Hide();
    _show_type = Default;
    TurnOnManager::Show_UI();
    Hide();
}

// ---- taking a package

void UIPackageList::CallFreeSeasonPackage(int product_id, Claimed callback) {
    const auto claimed = [product_id, callback](const MsgPackMessage& answer) {
        const RewardSet rewards = rewardsOf(answer);
        if (!rewards) return;
        userData().card_summery()->Update();
        SoundControl::PlayUISound(Const::UISound_Default_Pay_02);
        const auto popup =
            UIPopupRoot::SpawnOk(uiText("SHOP_PACKAGE_BUY_CONFIRM", StringManager::GetSeasonPackageName(product_id)));
        callback(popup, rewards);
    };
    HttpClient::SeasonPackageFree(
        product_id,
        underLockAndIndicator(
            this, {.always = [] { UICashShop_SpecialPackageSlot::_is_btn_buy_down = false; }, .then = claimed}));
}

// If the list was closed in the meantime, there is nothing to shrink and only the lock is lifted.
void UIPackageList::ProductReduction() {
    if (_show_type == Default) return UIScreenLock::Hide();
    start(UIMain::instance(), shrinkBoughtSlot());
}

// Hides the slot's content at once but lets its height run down, so the slots below slide up.
// Without a bought slot or an open window it goes straight on to OnMoveComplete.
Routine UIPackageList::shrinkBoughtSlot() {
    if (buy_package_product && isOpen()) {
        const Ref<Node> slot = buy_package_product->node();
        slot->setScale({0, 0, 0});
        for (float height = slot->size().y; height > _layout_spacing;) {
            // The speed is 12 times the distance left, so the movement slows down. From 270
            // towards 20 with a frame of 0.02 seconds, the first step is 250 * 12 * 0.02 = 60. The
            // lower limit of 1 makes sure the loop ends, and the max below catches a step that
            // goes too far.
            height -= std::max((height - _layout_spacing) * 12, 1.f) * static_cast<float>(engine::delta());
            slot->setHeight(std::max(height, _layout_spacing));
            co_await EndOfFrame{};
        }
    }
    OnMoveComplete();
}

void UIPackageList::OnMoveComplete() {
    if (_show_type == Crown_Package) return;
    if (_show_type == Season_Package) {
        // Dropped before the list is rebuilt, as that may delete the slot it refers to.
        buy_package_product = nullptr;
        SetupSeasonPackage();
    }
    // Decided after the rebuild, which renews _show_season_package. When nothing is left to buy,
    // OnBtnClose lifts the lock as well.
    const bool stays = _show_type == Default || (_show_type == Season_Package && _show_season_package);
    stays ? UIScreenLock::Hide() : OnBtnClose();
}

}  // namespace tarnhold
