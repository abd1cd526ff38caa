#pragma once

#include "engine/Names.h"
#include "engine/picture/Canvas.h"
#include "ui/framework/Forward.h"

namespace tarnhold {

// The badge of an offer: its worth, a discount or an event. Its template is "sale_badge".
class UISaleItem : public Component {
public:
    static constexpr int sale_index_off = 0, sale_index_bonus = 1, sale_index_value = 2, sale_index_event = 3;

    std::vector<Ref<Node>> tr_parent_root;
    std::array<Ref<Text>, 4> txt_discount;  // rate, per-cent sign, unit, and one that stays hidden
    std::vector<Ref<Text>> txt_bonus, txt_worth;
    Ref<Text> txt_event;
    Ref<UIAdditiveEffect> effect_additive;

    // Without a text it hides.
    void Setup(const std::string& param);
    void SetupSpecialSaleCard(float discount_rate);
    void Setup_ActiveIndex(int index, std::string_view ui_str_key);
    void SetupMaterial(bool grayscale);
    // A mask clips all that lies below it, the glow too.
    void SetupAdditiveViewport(Ref<engine::Mask> rt_mask) {}
    void HideRoot();
    void SetupUI();

    FIELDS(UISaleItem, tr_parent_root, txt_discount, txt_bonus, txt_worth, txt_event, effect_additive)

private:
    void showRoot(int index);

    bool init = false;
};

}  // namespace tarnhold
