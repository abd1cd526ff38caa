#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefEventPanelBurning;

// One boost, and how long it lasts.
class UIBurningTipDesc : public Component {
public:
    Ref<Text> event_desc, event_remain;

    void SetupCoopFreePlay(const RefEventPanelBurning& panel);
    void SetupGold(const RefEventPanelBurning& panel);
    void SetupToken(const RefEventPanelBurning& panel);

    FIELDS(UIBurningTipDesc, event_desc, event_remain)

private:
    void show(std::string description, std::string_view time_key, const RefEventPanelBurning& panel);
};

// Lists the running boosts of a battle button while a finger rests on its badge. Its template is "boost_tooltip".
class UIBurningEventTooltip : public Component {
public:
    enum class TipPart : int { PVP, Coop };

    Ref<Text> title;
    Ref<Node> root_desc;
    Ref<UIBurningTipDesc> desc_item_source;

    void ShowTip(TipPart part);
    void HideTip() { node()->setActive(false); }

    void onCreated() override { desc_item_source->node()->setActive(false); }
    void onLateFrame() override;

    FIELDS(UIBurningEventTooltip, title, root_desc, desc_item_source)

private:
    PooledRows<UIBurningTipDesc> buildeds;
};

}  // namespace tarnhold
