#pragma once

#include <string>

#include "ui/framework/views/RenderTransform.h"

namespace tarnhold {

class Item_Skin;
class SkinInfo;
struct RefActor;

// Holds the model of one skin at a time.
class HeroSkin_Pivot : public Component {
public:
    // Places it for a UI context, at once or when it has come. False without such a skin, and then it holds none.
    bool Setup(int ref_id, int skin_id, int ui_type);
    bool Setup(const Shared<SkinInfo>& skin, int ui_type);
    void ChangePivot(int ui_type);
    void PlaySkinAni(std::string_view trigger);
    void RemoveSkinItem();

    Ref<Item_Skin> model() const { return _model; }
    bool isLoading() const { return _loading; }

private:
    void take(Ref<Item_Skin> model, int request);

    Ref<Item_Skin> _model;
    std::string _portrait;
    int _ui_type = 0;
    int _request = 0;
    bool _loading = false;
};

// A hero in front of a preview camera. Operations that answer a bool say whether there is a model, or one on its way.
class UIRenderTexture_Hero_Item : public Component {
public:
    Row<RefActor> ref_actor;

    // In the skin that the player has chosen.
    void Setup(int ref_id);
    bool Show(int context);
    void CheckCurrentSkin();

    bool Show(int skin_id, int context);
    bool ResetItem(int ref_id, int skin_id);
    void ChangePivot(int context);
    void SetSelect();

    // Returns none for a model that isn't in memory.
    std::optional<RenderTransform> GetUITransform(int context) const;
    std::optional<RenderTransform> GetUITransform(int skin_id, int context) const;

private:
    Ref<HeroSkin_Pivot> pivot() const { return node()->getOrAdd<HeroSkin_Pivot>(); }
    int wornSkin() const;

    int _context = 0;
};

}  // namespace tarnhold
