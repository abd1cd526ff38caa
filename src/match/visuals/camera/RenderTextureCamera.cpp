/*
 * Shows hero models to cameras whose pictures the screens use. The first camera makes an item when
 * a hero is first asked for, keeps it by id and afterwards only switches which one is visible. The
 * opponent's camera has one item that it refills when hero or skin changes, and it takes the
 * template from the first camera's instance. The third switches between ready models by their
 * index. The first two publish themselves in onCreated, so instance() needs that to have run.
 */
#include "match/visuals/camera/RenderTextureCamera.h"

#include <algorithm>

#include "engine/picture/Camera.h"
#include "engine/picture/Texture.h"
#include "match/visuals/VisualTools.h"
#include "ui/framework/views/Item_Skin.h"

namespace tarnhold {

void RenderTextureCamera::onCreated() {
    _instance = this;
    // The source is only a template to copy, so it must not be seen itself.
    setShown(item_source, false);
}

bool RenderTextureCamera::AddItem(int ref_id) {
    if (!item_source) return false;
    const Ref<UIRenderTexture_Hero_Item> item = SceneObjectCache::Make(item_source, node());
    _dic_render_item.set(ref_id, item);
    item->Setup(ref_id);
    return true;
}

bool RenderTextureCamera::ShowObject(int ref_id, int index) {
    if (ref_id == -1) {
        // HideAllObj comes before the skin check, and no item is looked up for -1, as itemOf would
        // try to make one.
        HideAllObj();
        ResetChild();
        _cur_ref_id = -1;
    }
    const Ref<UIRenderTexture_Hero_Item> item = ref_id == -1 ? nullptr : itemOf(ref_id);
    node()->setActive(item != nullptr);
    if (!item) return false;

    const bool is_other = std::exchange(_cur_ref_id, ref_id) != ref_id;
    if (is_other) HideObj(ref_id);
    // Show stands first so that it runs even when the hero changed; a change of hero counts as
    // shown whatever Show returns.
    const bool shown = item->Show(index) || is_other;
    if (shown && index == Const::RenderTexture_Hero_UI_Index_Basic) item->SetSelect();
    return shown;
}

// The item is fetched before everything is hidden, so a newly made one is hidden too. It becomes
// visible only once Show has accepted the skin and index.
bool RenderTextureCamera::ShowUI(int ref_id, int skin_id, int ui_index, bool select_ani) {
    const Ref<UIRenderTexture_Hero_Item> item = itemOf(ref_id);
    HideAllObj();
    if (!item) node()->setActive(false);
    if (!item || !item->Show(skin_id, ui_index)) return false;
    node()->setActive(true);
    setShown(item, true);
    if (select_ani) item->SetSelect();
    return true;
}

void RenderTextureCamera::ChangeHeroSkin(int ref_id, int skin_id, int ui_index) {
    // Uses get and not itemOf, so a hero that has no item yet does not get one here.
    const Ref<UIRenderTexture_Hero_Item> item = _dic_render_item.get(ref_id);
    if (!item) return;
    item->Show(skin_id, ui_index);
    HideObj(ref_id);
}

std::optional<RenderTransform> RenderTextureCamera::GetUITransform(int ref_id, int index, std::optional<int> skin_id) {
    constexpr int random_hero = 999;
    // These two cases have fixed places and are answered before itemOf, so no item is made for
    // them.
    if (ref_id == random_hero && index == Const::RenderTexture_Hero_UI_Index_Emotion_Opponent)
        return emotion_random_opponent;
    if (ref_id == Const::ActorID_Soldier && index == Const::RenderTexture_Hero_UI_Index_Quest_Banner)
        return quest_banner_soldier;
    const Ref<UIRenderTexture_Hero_Item> item = itemOf(ref_id);
    if (!item) return {};
    return skin_id ? item->GetUITransform(*skin_id, index) : item->GetUITransform(index);
}

void RenderTextureCamera::HideObj(int ref_id) {
    // With -1 no id matches, as long as no item was added under -1, and so all are hidden.
    for (const auto& [id, item] : _dic_render_item) setShown(item, id == ref_id);
}

void RenderTextureCamera::ResetChild() {
    for (const auto& [id, item] : _dic_render_item) item->CheckCurrentSkin();
}

void RenderTextureCamera::ResetPivot() {
    if (_cur_ref_id == -1) return;
    for (const auto& [id, item] : _dic_render_item) item->ChangePivot(Const::RenderTexture_Hero_UI_Index_Basic);
    // Makes sure that only the current hero is visible after all items have changed their pivot.
    HideObj(_cur_ref_id);
}

// Gives null when there is no item_source, as AddItem then adds nothing.
Ref<UIRenderTexture_Hero_Item> RenderTextureCamera::itemOf(int ref_id) {
    if (!_dic_render_item.contains(ref_id)) AddItem(ref_id);
    return _dic_render_item.get(ref_id);
}

void RenderTextureCamera_Opponent::onCreated() {
    _instance = this;
    node()->setActive(false);
}

bool RenderTextureCamera_Opponent::ShowObject(int ref_id, int skin_id, int ui_index) {
    if (ref_id == -1 || !PrepareSkinItem()) return false;
    const bool is_other = ref_id != _current_ref_id || skin_id != _current_skin_id;
    // The ids are stored only after ResetItem succeeds, so a failed change is tried again at the
    // next call.
    if (is_other && !_skin_item->ResetItem(ref_id, skin_id)) return false;
    _current_ref_id = ref_id;
    _current_skin_id = skin_id;
    node()->setActive(true);
    setShown(_skin_item, true);
    _skin_item->ChangePivot(ui_index);
    return true;
}

void RenderTextureCamera_Opponent::Hide() {
    HideObj();
    node()->setActive(false);
}

void RenderTextureCamera_Opponent::HideObj() {
    setShown(_skin_item, false);
}

Shared<Texture> RenderTextureCamera_Opponent::SnapScreen() const {
    const Ref<Camera> camera = node()->get<Camera>();
    return camera && camera->target ? makeShared<Texture>(*camera->target) : nullptr;
}

// Makes the item at first need. While the main camera or its template is absent it returns false,
// and a later call tries again.
bool RenderTextureCamera_Opponent::PrepareSkinItem() {
    const Ref<RenderTextureCamera> main = RenderTextureCamera::instance();
    if (!_skin_item && main && main->item_source) _skin_item = SceneObjectCache::Make(main->item_source, node());
    return _skin_item != nullptr;
}

void RenderTextureCamera_Work::Show(int index) {
    _cur_index = index;
    node()->setActive(index != -1);
    if (index == -1) return;
    HideObj();
    // An index other than -1 must lie within tr_obj, or at() throws.
    const Ref<Node> model = tr_obj.at(static_cast<std::size_t>(index));
    model->setActive(true);
    SetTransform(model->get<UIHero_Skin_Item>());
}

int RenderTextureCamera_Work::GetIndex(const std::string& skin_name) const {
    // Takes the first model whose name contains the text, so "skin_1" also finds "skin_10" if that
    // comes first.
    const auto found = std::ranges::find_if(
        tr_obj, [&](const Ref<Node>& model) { return model->name().find(skin_name) != std::string::npos; });
    return found == tr_obj.end() ? -1 : static_cast<int>(found - tr_obj.begin());
}

void RenderTextureCamera_Work::SetTransform(Ref<UIHero_Skin_Item> item) {
    // Only the first transform is used, and it goes to the parent of the item's node, not to the
    // node itself.
    if (item && !item->arr_skin_transform.empty()) item->arr_skin_transform.front().applyTo(*item->node()->parent());
}

// Copies the placements of the given item, which must not be null, to the model now shown and
// applies them.
void RenderTextureCamera_Work::SetTransformNewArr(Ref<UIHero_Skin_Item> item) {
    const auto shown =
        _cur_index == -1 ? nullptr : tr_obj.at(static_cast<std::size_t>(_cur_index))->get<UIHero_Skin_Item>();
    if (!shown) return;
    shown->arr_skin_transform = item->arr_skin_transform;
    SetTransform(shown);
}

void RenderTextureCamera_Work::HideObj() {
    showAll(tr_obj, false);
}

}  // namespace tarnhold
