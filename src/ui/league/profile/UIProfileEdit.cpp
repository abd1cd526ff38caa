/*
 * Lets players change their name tag, icon and name on three tabbed pages. The tag and icon pages
 * only note a choice when a tile is pressed and send it from HidePage, while the rename page sends
 * on its button. Setup hides all pages before it shows the selected one, so a tab change also
 * sends what was chosen on the page being left. Once a request succeeds, the callbacks refresh the
 * profile window and, for icon and name, the player's row in the guild.
 */
#include "ui/league/profile/UIProfileEdit.h"

#include "core/text/WhiteSpace.h"
#include "engine/widgets/InputField.h"
#include "net/config/CDNConfig.h"
#include "ui/framework/widgets/ScreenKeyboardManager.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/profile/UIHonorShop.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/tutorial/director/UIRename.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/guild/GuildRows.h"
#include "userdata/honor/HonorSystemManager.h"

namespace tarnhold {
namespace {

// Mates are to see the change.
void refreshOwnMemberRow() {
    // Asks for the member rows alone. Both the icon and the rename page call this after a
    // successful change.
    userData().guild_data_manager_client()->RefreshSelect_Update_GuildData(
        GameConst::Guild::InfoBase::Index::Guild_Member);
}

void putOnTile(Ref<Node> mark, Ref<Node> tile) {
    mark->setParent(tile);
    mark->setPosition({});
    mark->setActive(true);
}

}  // namespace

// The row has to be stored before the sprite is asked for, because the request goes through
// ref_name_tag.
void ProfileNameTagItem::Setup(const Row<RefHonorNameTag>& refHonorNameTag,
                               std::function<void(ProfileNameTagItem&)> callback) {
    ref_name_tag = refHonorNameTag;
    _callback = std::move(callback);
    ref_name_tag->GetIconSprite(into(img_nameTag));
}

void ProfileEditPageNameTag::ShowPage() {
    ProfileEidtPageBase::ShowPage();
    // Both ids start equal, so leaving the page without a press sends nothing.
    _current_name_tag = _change_name_tag = userData().game_data()->name_tag;
    RefHonorNameTag::getNameTagSprite(_current_name_tag, into(img_current_nameTag));  // who wears none has a plain one
    // The marks may still sit on a tile from an earlier visit. They stay hidden, with the name at
    // "-", if no tile matches the worn tag.
    for (const auto& mark : {txt_selected, eff_outline}) setShown(mark, false);
    txt_user_name->text = league::literal(userData().game_data()->name);
    txt_current_image_name->text = "-";
    // Tiles are made on the first visit only. Possession is checked again on each visit, so a tag
    // won in between appears without new tiles.
    if (_list_tag_item.empty()) makeTiles();
    for (const auto& item : _list_tag_item) {
        const int tag = item->ref_name_tag->name_tag_id;
        setShown(item, userData().honor_system_manager()->CheckNameTagPossession(tag));
        // Runs the same path as a press, which places the marks and fills the name. It leaves the
        // pending id at the worn one, so it causes no request.
        if (tag == _current_name_tag) OnBtnClick(*item);
    }
}

void ProfileEditPageNameTag::HidePage() {
    ProfileEidtPageBase::HidePage();
    // The exchange compares the old id with the choice and adopts the choice in one step. With 3
    // worn and 5 chosen, it yields 3, so 5 is sent; a second HidePage then finds 5 and 5 and
    // returns. This matters because hidePages also reaches pages that are already hidden.
    if (std::exchange(_current_name_tag, _change_name_tag) == _change_name_tag) return;
    const auto refresh = [] { UIProfile::instance()->RefreshUserData(); };
    HttpClient::Honor_NameTag_Change(_change_name_tag, inBackground(this, {.refused = tellFailure, .then = refresh}));
}

// Changes the preview and the pending id only; the request waits for HidePage.
void ProfileEditPageNameTag::OnBtnClick(ProfileNameTagItem& item) {
    _change_name_tag = item.ref_name_tag->name_tag_id;
    item.ref_name_tag->GetIconSprite(into(img_current_nameTag));
    txt_current_image_name->text = item.ref_name_tag->source;
    putOnTile(txt_selected, item.node());
    putOnTile(eff_outline, item.node());
    eff_outline->moveFirst();
}

void ProfileEditPageNameTag::makeTiles() {
    Rows<RefHonorNameTag> tags;
    for (const auto& [id, tag] : allRows<RefHonorNameTag>()) tags.push_back(tag);
    // The id settles ties in the view sequence: (2, 7) comes before (2, 9), and both before (3,
    // 1).
    std::ranges::sort(tags, {}, [](const auto& tag) { return std::pair(tag->view_sequence, tag->name_tag_id); });
    for (const auto& tag : tags)
        _list_tag_item.add(item_source, content_root)->Setup(tag, [this](ProfileNameTagItem& item) {
            OnBtnClick(item);
        });
}

void ProfileIconItem::Setup(const Row<RefHonorPlayerIcon>& refHonorPlayerIcon,
                            std::function<void(ProfileIconItem&)> callback) {
    ref_player_icon = refHonorPlayerIcon;
    _callback = std::move(callback);
    ref_player_icon->GetIconSprite(into(img_icon));
}

void ProfileEditPageProfileIcon::ShowPage() {
    ProfileEidtPageBase::ShowPage();
    _current_player_icon = userData().game_data()->player_icon;
    // Sets the pending id to the current one as well as drawing the preview, so an untouched page
    // has nothing to send.
    choose(_current_player_icon);
    if (_list_icon_item.empty())
        for (const auto& icon : UIHonorShop::iconsInOrder())
            _list_icon_item.add(item_source, content_root)->Setup(icon, [this](ProfileIconItem& item) {
                OnBtnClick(item);
            });
    for (const auto& item : _list_icon_item)
        setShown(item, userData().honor_system_manager()->CheckPlayerIconPossession(item->ref_player_icon->id));
}

void ProfileEditPageProfileIcon::HidePage() {
    ProfileEidtPageBase::HidePage();
    // Same rule as on the name tag page: the choice becomes current before the request leaves, so
    // repeated hiding sends it once. After a refusal the next ShowPage reads the icon from the
    // game data again.
    if (std::exchange(_current_player_icon, _change_player_icon) == _change_player_icon) return;
    // The icon is also shown outside the profile window, so the account display and the guild row
    // are refreshed too.
    const auto refresh = [] {
        UIProfile::instance()->RefreshUserData();
        UIAccount::instance()->UpdatePlayerIcon();
        refreshOwnMemberRow();
    };
    HttpClient::Honor_Icon_Change(_change_player_icon, inBackground(this, {.refused = tellFailure, .then = refresh}));
}

void ProfileEditPageProfileIcon::OnBtnClick(ProfileIconItem& icon_item) {
    choose(icon_item.ref_player_icon->id);
}

void ProfileEditPageProfileIcon::choose(int icon_id) {
    _change_player_icon = icon_id;
    league::showPlayer(img_current_icon, icon_id);
    // An id without a row leaves the previous name text in place.
    if (const auto icon = league::row<RefHonorPlayerIcon>(icon_id)) txt_current_icon_name->text = icon->icon;
}

void ProfileEditPageRename::ShowPage() {
    ProfileEidtPageBase::ShowPage();
    const auto game = userData().game_data();
    // The count is treated as free renames left: 0 selects the button with a price and blanks the
    // count text, while 2 selects the free button and passes 2 to the text. The button must be
    // chosen before UpdateButtnMaterial is called below, as that acts on _current_button.
    _current_button = game->rename_count < 1 ? btn_change_cost : btn_change;
    for (const auto& button : {btn_change, btn_change_cost}) setShown(button, button == _current_button);
    txt_change_cost->text = numberText(UIRename::renameCost());
    txt_free_change_count->text =
        game->rename_count < 1 ? "" : uiText("NAMECARD_FREE_PURCHASE_COUNT", game->rename_count);
    // Starts disabled because the field is filled with the present name; OnValueChanged enables it
    // once the text differs.
    UpdateButtnMaterial(false);
    input_field->changed.add(Ref(this), 0, [this](const std::string& value) { OnValueChanged(value); });
    input_field->setSilently(game->name);
    input_field->limit = UIRename::longestName();
    input_field->validator = InputFieldValidator::normalValidate;
    input_field->select();
}

void ProfileEditPageRename::HidePage() {
    ProfileEidtPageBase::HidePage();
    // Has to come before the pointer is cleared, since UpdateButtnMaterial does nothing without a
    // current button.
    UpdateButtnMaterial(true);
    _current_button = nullptr;
}

void ProfileEditPageRename::OnValueChanged(const std::string& value) {
    // Typing the old name again disables the button. The raw text is compared here; trimming
    // happens only on the press.
    UpdateButtnMaterial(value != userData().game_data()->name);
}

// Cleans the name, checks it, checks the price and only then sends. The checks see the cleaned
// text, which is also what is sent.
void ProfileEditPageRename::OnBtnChangeName() {
    std::string name(trimmed(input_field->get()));
    // The trim leaves inner spaces alone: " Red Fox " becomes "Red Fox", and under this
    // configuration "RedFox".
    if (CDNConfig::IsKelmoraMainLand()) std::erase(name, ' ');
    if (!UIRename::Check_n_Inform(name)) return;
    // The balance counts only when no free rename is left. A balance equal to the cost passes; one
    // below it ends here with the popup, and the button stays enabled.
    if (const auto game = userData().game_data(); game->rename_count < 1 && game->Cash() < UIRename::renameCost()) {
        SoundControl::PlayUISound(Const::UISound_Deck);
        UIPopupRoot::SpawnNotEnoughRuby();
        return;
    }
    // Keeps a second press from sending the name again while the request runs. A refusal enables
    // the button again through tellRefusal.
    UpdateButtnMaterial(false);
    HttpClient::RenameUser(name, inBackground(this, {.refused = [this] { tellRefusal(); }, .then = tellSuccess}));
}

void ProfileEditPageRename::UpdateButtnMaterial(bool usable) {
    if (_current_button) setInteractable(_current_button, usable);
}

// The guild row is refreshed at once, whereas the profile refresh and the closing of the window
// wait for the popup's callback. That callback goes through the singletons and so needs no page.
void ProfileEditPageRename::tellSuccess() {
    UIPopupRoot::SpawnPopup(UIPopupRoot::Ok, uiText("MENU_BUTTON_RENAME"), uiText("MENU_BUTTON_RENAME_SUCCESS"), [] {
        UIProfile::instance()->RefreshUserData();
        UIProfileEdit::instance()->OnBtnClose();
    });
    refreshOwnMemberRow();
}

void ProfileEditPageRename::tellRefusal() {
    UIPopupRoot::SpawnPopup(UIPopupRoot::Ok, uiText("MENU_BUTTON_RENAME"), uiText("MENU_BUTTON_RENAME_FAIL"), [this] {
        // The page may have been hidden while the popup was open. Then _current_button is empty
        // and this does nothing, and the active() test keeps the focus off a hidden field.
        UpdateButtnMaterial(true);
        if (active()) input_field->select();
    });
}

void UIProfileEdit::Show() {
    UIWindow::Show();
    showIndex = 0;
    Setup();
}

// Hiding comes first, so that a pending choice is sent and the selected page is not hidden again
// after being shown.
void UIProfileEdit::Setup() {
    showTabs(tab_btns, showIndex);
    hidePages();
    pageBases.at(showIndex)->ShowPage();
}

void UIProfileEdit::OnBtnTab(int index) {
    // The exchange stores the new index and yields the old one. Going from 0 to 2 compares 2 with
    // 0 and rebuilds; pressing the open tab changes nothing, so its page is not left and nothing
    // is sent.
    if (index != std::exchange(showIndex, index)) Setup();
}

// Also when a tab of the lobby takes it away: the pages send what was chosen on them.
void UIProfileEdit::onDisabled() {
    // The window can be disabled when there is no user data, for instance as the program shuts
    // down. The instance test must come first, before userData() is used.
    if (UserDataManager::is_instance_created() && userData().game_data()) hidePages();
}

void UIProfileEdit::hidePages() {
    // Harmless for pages never shown: their current and pending ids are both 0, and the rename
    // page has no current button.
    for (const auto& page : pageBases) page->HidePage();
}

}  // namespace tarnhold
