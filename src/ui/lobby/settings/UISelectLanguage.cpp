/*
 * Lists the languages that a table row marks as supported, sorted by name, and passes a tapped one
 * to the settings screen. Show fills the list first and then fits the window to the height of its
 * rows. A row hands its id back through the callback it got in Setup.
 */
#include "ui/lobby/settings/UISelectLanguage.h"

#include "core/constants/PresentationConst.h"
#include "refdata/text/RefString.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/settings/UIOption2.h"

namespace tarnhold {
namespace {

constexpr std::pair<int, const char*> offered_languages[]{
    {1, "LANG_NAME_EN"},    {2, "LANG_NAME_ZH_CN"}, {3, "LANG_NAME_ZH_TW"}, {4, "LANG_NAME_TH"},
    {7, "LANG_NAME_PT_PT"}, {9, "LANG_NAME_RU"},    {10, "LANG_NAME_EN_ID"}};

}  // namespace

void UISelectLanguage::Show() {
    background->SnapScreen();
    UpdateList();
    UIWindow::Show();
    ResizeRoot();
}

void UISelectLanguage::UpdateList() {
    // Without this row no language counts as supported, and the list stays empty.
    const auto support = RefUIString::FindString(hash31("CHECK_LANGUAGE_SUPPORT_NEW"));
    std::vector<std::pair<std::string, int>> languages;
    for (const auto& [language, name] : offered_languages)
        if (support && support->in(language) == "YES") languages.emplace_back(uiText(name), language);
    // Sorts by the displayed name and then by id, so the order depends on the language in use.
    std::ranges::sort(languages);

    item_list.clear();
    for (const auto& [name, language] : languages)
        item_list.add(item_source, item_root)
            ->Setup(language, name, language != StringManager::cur_language_type(), [this](int id) { OnClick(id); });
}

void UISelectLanguage::ResizeRoot() {
    constexpr float margin = 10, tallest = 452;
    engine::rebuild(item_root);
    // The frame is what the window has around the view, so it is measured before the view changes.
    // With a window of 600 and a view of 400 it is 200: rows of 300 give a view of 310 and a
    // window of 510, while rows of 500 stop at 452 and 652.
    const float frame = window->size().y - le_in_base->size().y;
    le_in_base->setHeight(std::min(item_root->size().y + margin, tallest));
    window->setHeight(le_in_base->size().y + frame);
}

void UISelectLanguage::OnClick(int language) {
    Hide();
    UIOption2::instance()->OnSelectLanguage(language);
}

void UISelectLanguage::OnBtnClose() {
    SoundControl::PlayUISound(Const::UISound_Default_Touch03);
    Hide();
}

void UISelectLanguage_Item::Setup(int id, const std::string& name, bool is_other, std::function<void(int)> callback) {
    _id = id;
    _callback = std::move(callback);
    txt_name->text = name;
    setShown(check, !is_other);
    Icons::GetSelUnSelButtonBoard(is_other ? unselect_board : select_board, into(img_button));
    // The language in use is checked and cannot be tapped, so a choice is a change.
    node()->get<Button>()->interactable = is_other;
}

void UISelectLanguage_Item::OnBtnClick() {
    if (_callback) _callback(_id);
}

}  // namespace tarnhold
