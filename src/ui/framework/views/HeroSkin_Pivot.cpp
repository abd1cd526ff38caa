/*
 * Keeps one hero model below a node and swaps it as skins change. The preview item resolves the
 * hero and the worn skin, then passes them to its pivot, which asks the pool for a model and takes
 * it when the callback comes. A request number, raised whenever the current model is dropped,
 * tells a late answer from the one still wanted. The last UI context is remembered, so a model
 * that arrives later is placed for it.
 */
#include "ui/framework/views/HeroSkin_Pivot.h"

#include "assets/bundles/AssetBundleManager.h"
#include "engine/animation/Animator.h"
#include "engine/scene/SceneObjectCache.h"
#include "refdata/battle/RefActor.h"
#include "ui/framework/views/Item_Skin.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

bool HeroSkin_Pivot::Setup(int ref_id, int skin_id, int ui_type) {
    return Setup(SkinManager_Client::instance()->GetSkinInfo(ref_id, skin_id), ui_type);
}

bool HeroSkin_Pivot::Setup(const Shared<SkinInfo>& skin, int ui_type) {
    // The portrait stays set after a removal or a failed load, so it must be paired with a model
    // or a running load. If both hold, the model is just placed anew.
    const bool at_hand = skin && skin->portrait() == _portrait && (_model || _loading);
    if (!at_hand) RemoveSkinItem();
    ChangePivot(ui_type);
    if (!skin || at_hand) return at_hand;
    _portrait = skin->portrait();
    // Set before the request, since getSkin calls back at once for an empty name and take() must
    // be the last to touch the flag.
    _loading = true;
    ItemSkinManager::getSkin(_portrait, node(), [self = Ref(this), request = _request](Ref<Item_Skin> model) {
        if (self) self->take(model, request);
    });
    return true;
}

void HeroSkin_Pivot::take(Ref<Item_Skin> model, int request) {
    // If skin A was asked for as request 1 and B then raised the count to 2, A's model arrives
    // with 1 and goes back here.
    if (request != _request) {
        if (model) SceneObjectCache::Delete(model->node());
        return;
    }
    _loading = false;
    _model = model;
    ChangePivot(_ui_type);
}

void HeroSkin_Pivot::ChangePivot(int ui_type) {
    _ui_type = ui_type;
    if (const auto placements = _model ? _model->node()->get<UIHero_Skin_Item>() : nullptr) placements->place(ui_type);
}

void HeroSkin_Pivot::PlaySkinAni(std::string_view trigger) {
    if (_model) fire(_model->animator, trigger);
}

void HeroSkin_Pivot::RemoveSkinItem() {
    // Makes the answer of any load still running stale, so it can't bring back a model after the
    // removal.
    ++_request;
    _loading = false;
    if (const Ref<Item_Skin> model = std::exchange(_model, nullptr)) SceneObjectCache::Delete(model->node());
}

void UIRenderTexture_Hero_Item::Setup(int ref_id) {
    ref_actor = RefActor::GetActor(ref_id);
    CheckCurrentSkin();
}

bool UIRenderTexture_Hero_Item::Show(int context) {
    return Show(wornSkin(), context);
}

void UIRenderTexture_Hero_Item::CheckCurrentSkin() {
    Show(_context);
}

bool UIRenderTexture_Hero_Item::Show(int skin_id, int context) {
    _context = context;
    const Ref<HeroSkin_Pivot> holder = pivot();
    // Setup says true once it has made a request, but that request may already have been answered
    // with none, so the holder is asked as well.
    return holder->Setup(ref_actor ? ref_actor->id : 0, skin_id, context) && (holder->model() || holder->isLoading());
}

bool UIRenderTexture_Hero_Item::ResetItem(int ref_id, int skin_id) {
    ref_actor = RefActor::GetActor(ref_id);
    return Show(skin_id, _context);
}

void UIRenderTexture_Hero_Item::ChangePivot(int context) {
    _context = context;
    pivot()->ChangePivot(context);
}

void UIRenderTexture_Hero_Item::SetSelect() {
    pivot()->PlaySkinAni("select");
}

std::optional<RenderTransform> UIRenderTexture_Hero_Item::GetUITransform(int context) const {
    return GetUITransform(wornSkin(), context);
}

std::optional<RenderTransform> UIRenderTexture_Hero_Item::GetUITransform(int skin_id, int context) const {
    const auto skin = ref_actor ? SkinManager_Client::instance()->GetSkinInfo(ref_actor->id, skin_id) : nullptr;
    const auto source =
        skin ? AssetBundleManager::instance()->LoadActorSkin<UIHero_Skin_Item>(skin->portrait()) : nullptr;
    return source ? source->GetUITransform(context) : std::nullopt;
}

int UIRenderTexture_Hero_Item::wornSkin() const {
    const auto skin = ref_actor ? SkinManager_Client::instance()->GetCurrentSkinInfo(ref_actor->id) : nullptr;
    return skin ? skin->skin_id() : 0;
}

}  // namespace tarnhold
