/*
 * Lists the player icons and sends the player's new choice to the server. Setup starts from the
 * player's own data or another profile, resets the pick and fills the rows, and each row asks the
 * window whether its icon is owned and in use. A click on a row only stores the pick and moves the
 * selection frame. The request goes out later, from OnBtnConfirm or HideNLockAni, and only if the
 * pick differs from the icon in use.
 */
#include "ui/league/profile/UIHonorShop.h"

#include "refdata/lobby/RefHonor.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/profile/UIProfile.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/guild/GuildRows.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/social/Profile.h"

namespace tarnhold {

void UIHonorShop_Item::Setup(const Row<RefHonorPlayerIcon>& ref_icon, bool is_my) {
    _ref_icon = ref_icon;
    if (!ref_icon) return;
    const auto shop = UIHonorShop::instance();
    const bool owned = shop->CheckPossession(ref_icon->id);
    if (ref_icon->id == shop->current_player_icon()) shop->SetSelectParent(node());
    ref_icon->GetIconSprite(into(icon_honor));
    // Rows are reused, so an owned icon has to drop the grayscale that an earlier icon may have
    // left on them.
    item_base->material = icon_honor->material = owned ? nullptr : Const::Material_Grayscale;
    btn_mounting_icon->interactable = is_my && owned;
}

void UIHonorShop_Item::OnBtnClick() {
    const auto shop = UIHonorShop::instance();
    // The exchange stores the pick and returns the one before. With 3 picked, a click on 7 stores
    // 7 and goes on; a second click on 7 gets 7 back and stops.
    if (std::exchange(shop->change_player_icon, _ref_icon->id) == _ref_icon->id) return;
    SoundControl::PlayUISound(Const::UISound_UI_Challenge_Select_Deck_Select, 5);
    shop->SetSelectParent(node());
}

Rows<RefHonorPlayerIcon> UIHonorShop::iconsInOrder() {
    Rows<RefHonorPlayerIcon> icons;
    for (const auto& [id, icon] : allRows<RefHonorPlayerIcon>()) icons.push_back(icon);
    // The id settles equal sequences: (2, 10) comes before (2, 11), and both come before (3, 1).
    std::ranges::sort(icons, {}, [](const auto& icon) { return std::pair(icon->show_sequence(), icon->id); });
    return icons;
}

void UIHonorShop::InitUserData() {
    check_change = false;
    // The order is defined on the missions, so it is copied to their icons before iconsInOrder
    // sorts by it.
    for (const auto& [id, mission] : allRows<RefHonorPlayerIconMission>())
        if (const auto icon = mission->ref_icon()) icon->set_show_sequence(mission->show_sequence);
}

void UIHonorShop::Show() {
    Setup(nullptr);
    open();
}

void UIHonorShop::Show(const Shared<Profile>& user_profile) {
    if (!user_profile) return;
    // Opening the same player again keeps the rows and the owned set as they are.
    if (!_cur_profile || _cur_profile->user_game_data->user_id != user_profile->user_game_data->user_id)
        Setup(user_profile);
    open();
}

void UIHonorShop::UpdateOtherUserIcon(const Shared<Profile_IconList>& icon_list) {
    if (!icon_list) return Hide();
    _owned.clear();
    for (const auto& icon : icon_list->list_honor_player_icon) _owned.insert(icon->player_icon_ref_id);
    RefreshHonorIcon();
}

void UIHonorShop::SetSelectParent(Ref<Node> parent) {
    tr_select_frame->setParent(parent);
    tr_select_frame->resetPlacement();
    tr_select_frame->moveLast();
}

void UIHonorShop::OnBtnConfirm() {
    CheckChangePlayerIcon();
    OnBtnClose();
}

void UIHonorShop::OnBtnClose() {
    TurnOnManager::Show_UI();
    Hide();
}

void UIHonorShop::HideNLockAni() {
    // Has to run before the base class hides the window, while isOpen() can still be true. Another
    // player's icons never lead to a request.
    if (isOpen() && !_cur_profile) CheckChangePlayerIcon();
    UIWindow::HideNLockAni();
}

void UIHonorShop::Setup(const Shared<Profile>& profile) {
    _cur_profile = profile;
    check_change = false;
    _current_player_icon = change_player_icon =
        (profile ? profile->user_game_data : userData().game_data())->player_icon;
    txt_title->text = uiText(profile ? "TROPHY_ICON_OTHER" : "TROPHY_ICON_TITLE");
    setShown(tr_select_frame, !profile);
    _owned.clear();
    for (const auto& [id, icon] : userData().honor_system_manager()->PlayerIconMap()) _owned.insert(id);
    RefreshHonorIcon();
}

void UIHonorShop::open() {
    background->SnapScreen();
    UIWindow::Show();
    SoundControl::PlayUISound(Const::UISound_CardOpen);
}

void UIHonorShop::RefreshHonorIcon() {
    auto icons = iconsInOrder();
    // The partition is stable, so both halves keep the show sequence. It returns the icons not
    // owned: with 10 icons of which 4 are owned, others holds 6 and the title reads 4/10.
    const auto others =
        std::ranges::stable_partition(icons, [this](const auto& icon) { return CheckPossession(icon->id); });
    txt_icon_title->text = formatText("{0} {1}/{2}", uiText("LABEL_ICON"), icons.size() - others.size(), icons.size());
    for (int at = 0; at < std::ssize(icons); ++at) {
        if (at == _list_honor_item.size()) _list_honor_item.add(item_source, content_root);
        _list_honor_item.at(at)->Setup(icons[at], !_cur_profile);
    }
}

void UIHonorShop::CheckChangePlayerIcon() {
    // The ids are compared first, so check_change is set only when a request follows. It also
    // stops a second request while one is running.
    if (change_player_icon == _current_player_icon || std::exchange(check_change, true)) return;
    const auto changed = [this] {
        UIProfile::instance()->RefreshUserData();
        // Both ids are read back from the user data, so they match again and no change is left
        // pending.
        _current_player_icon = change_player_icon = userData().game_data()->player_icon;
        userData().guild_data_manager_client()->RefreshSelect_Update_GuildData(
            GameConst::Guild::InfoBase::Index::Guild_Member);
    };
    HttpClient::Honor_Icon_Change(
        change_player_icon,
        inBackground(this, {.always = [this] { check_change = false; }, .refused = tellFailure, .then = changed}));
}

}  // namespace tarnhold
