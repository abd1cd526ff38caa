#pragma once

#include <optional>

#include "core/base/OrderedMap.h"
#include "match/visuals/Forward.h"
#include "ui/framework/views/HeroSkin_Pivot.h"

namespace tarnhold {

class UIHero_Skin_Item;

// Draws the player's heroes into a texture for the screens, one at a time. It keeps an item for each that it has shown.
class RenderTextureCamera : public Component {
public:
    Ref<UIRenderTexture_Hero_Item> item_source;
    RenderTransform emotion_random_opponent, quest_banner_soldier;
    FIELDS(RenderTextureCamera, item_source, emotion_random_opponent, quest_banner_soldier)

    static Ref<RenderTextureCamera> instance() { return _instance; }
    void onCreated() override;

    bool AddItem(int ref_id);
    // In the skin that the player has chosen, placed for a context of the screens; -1 hides all.
    bool ShowObject(int ref_id, int index);
    void EndMatchStart() { ShowObject(-1, 0); }
    bool ShowUI(int ref_id, int skin_id, int ui_index, bool select_ani);
    void ChangeHeroSkin(int ref_id, int skin_id, int ui_index);
    std::optional<RenderTransform> GetUITransform(int ref_id, int index, std::optional<int> skin_id = {});
    void HideAllObj() { HideObj(-1); }
    void HideObj(int ref_id);  // all but this one
    void ResetChild();
    void ResetPivot();

private:
    Ref<UIRenderTexture_Hero_Item> itemOf(int ref_id);

    static inline Ref<RenderTextureCamera> _instance;
    OrderedMap<int, Ref<UIRenderTexture_Hero_Item>> _dic_render_item;
    int _cur_ref_id = -1;
};

// The same for the opponent's hero, with a single item.
class RenderTextureCamera_Opponent : public Component {
public:
    static Ref<RenderTextureCamera_Opponent> instance() { return _instance; }
    void onCreated() override;

    bool ShowObject(int ref_id, int skin_id, int ui_index);
    void Hide();
    void HideObj();
    // A copy of what it shows; none without a camera that draws into a texture.
    Shared<Texture> SnapScreen() const;

private:
    bool PrepareSkinItem();

    static inline Ref<RenderTextureCamera_Opponent> _instance;
    Ref<UIRenderTexture_Hero_Item> _skin_item;
    int _current_ref_id = -1, _current_skin_id = -1;
};

// For those who place skins: shows one of the models that its scene holds.
class RenderTextureCamera_Work : public Component {
public:
    std::vector<Ref<Node>> tr_obj;
    Shared<Texture> rt_work_texture;
    FIELDS(RenderTextureCamera_Work, tr_obj, rt_work_texture)

    void Show(const std::string& skin_name) { Show(GetIndex(skin_name)); }
    void Show(int index);
    int GetIndex(const std::string& skin_name) const;  // -1: none
    void SetTransform(Ref<UIHero_Skin_Item> item);
    void SetTransformNewArr(Ref<UIHero_Skin_Item> item);
    void HideObj();

private:
    int _cur_index = -1;
};

}  // namespace tarnhold
