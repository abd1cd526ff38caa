#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIRuneInventory;
class UIRuneItem;
struct RefRuneCompositePer;

// Asks once more, with the chances and the price.
class UIRuneSynthesis_Confirm : public Component {
public:
    Ref<PopupAnimation> popup_anim;
    std::array<Ref<Text>, 4> txt_rarity_ratings;
    Ref<Image> payment_icon;
    Ref<Text> payment_amount;

    void Show(const RefRuneCompositePer& rating, int payment, int cost, std::function<void()> confirm_callback);
    void OnBtnOk();
    void OnBtnClose();
    void OnCompleteClose() { node()->setActive(false); }

    FIELDS(UIRuneSynthesis_Confirm, popup_anim, txt_rarity_ratings, payment_icon, payment_amount)
    BUTTONS(UIRuneSynthesis_Confirm, OnBtnOk, OnBtnClose)
    CALLS(UIRuneSynthesis_Confirm, OnCompleteClose)

private:
    int payment_type = 0, cost_amount = 0;
    std::function<void()> confirm_callack;
    bool close_to_close_account_layer = false;  // it has shown the account bar itself
};

// Makes a new rune of three, for gold.
class UIRuneSynthesis : public UIWindow<UIRuneSynthesis> {
public:
    enum class SlotEffState : int { Empty, Filled, Processed };

    struct SlotEffect {
        Ref<Node> eff_arrow, eff_empty, eff_filled;

        void set_eff_state(SlotEffState state);

        FIELDS(SlotEffect, eff_arrow, eff_empty, eff_filled)
    };

    Ref<CanvasGroup> raycaster;
    Ref<Animator> anim;
    std::array<Ref<UIRuneItem>, 3> material_slots;
    std::array<SlotEffect, 3> eff_materials;
    Ref<UIRuneItem> result_slots;
    Ref<Node> root_rating_preview, root_synthesis_effect, eff_result_blank_slot;
    Ref<Text> rating_preview_source, txt_synthesis_cost;
    Ref<Button> btn_reset_material, btn_synthesis;
    Ref<Image> icon_cost_type;
    Ref<UIRuneInventory> container;
    Ref<UIRuneSynthesis_Confirm> popup_confirm;

    void InitSingleton() override;
    void Show() override;
    void RefreshNewState();

    void OnSelectMaterial(Ref<UIRuneItem> item);
    void OnBtnRuneInfo(Ref<UIRuneItem> slot);
    void UnregistMaterial(Ref<UIRuneItem> item);
    void OnBtnResetMaterial();
    void OnBtnSynthesis();
    // Whether the player lacks so much. If so, the shop is offered, for which the screens of runes make way.
    bool NotEouughMoney(int payment_type, int cost);

    void OnBtnClose();
    void OnBtnBackToRune() { OnBtnClose(); }
    void OnBtnAccountLayer();

    void OnAnimationEvent_ShowResult();
    void OnAnimationEvent_ShowComplete();

    FIELDS(UIRuneSynthesis, raycaster, anim, material_slots, eff_materials, result_slots, root_rating_preview,
           root_synthesis_effect, eff_result_blank_slot, rating_preview_source, txt_synthesis_cost, btn_reset_material,
           btn_synthesis, icon_cost_type, container, popup_confirm)
    BUTTONS(UIRuneSynthesis, OnBtnResetMaterial, OnBtnSynthesis, OnBtnClose)
    CALLS(UIRuneSynthesis, OnAnimationEvent_ShowResult, OnAnimationEvent_ShowComplete, OnBtnAccountLayer)
    CUES("process: OnAnimationEvent_ShowResult OnAnimationEvent_ShowComplete")

private:
    static constexpr std::string_view synthesis_trigger = "process", synthesis_anim_layer_name = "Effect_Process";

    // The first empty slot; past the last when there is none.
    int material_target_index() const;
    bool isFull() const { return material_target_index() == std::ssize(material_slots); }
    void ResetSlots();
    void RefreshRarityDependenceValues();
    void reveal(int slot_id);
    void showProcess(bool running);

    int synthesis_cost = 0;
    Row<RefRuneCompositePer> ref_composit_rating;
    PooledRows<Text> desc_values;
    int composited_rune_slot_id = 0;
};

}  // namespace tarnhold
