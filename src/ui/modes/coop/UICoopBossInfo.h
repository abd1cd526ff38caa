/*
 * Declares the co-op boss window and the item for one boss. The window lends its hidden
 * source_stat to the items, and each grows its own pool of stat rows from that one pattern.
 */
#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefActor;
class UICardStatSlot;

class UICoopBossInfo_Item : public Component {
public:
    Ref<Image> img_icon, img_ribbon;
    Ref<Text> txt_name, txt_desc;
    Ref<Node> root_stats;

    // Comes before refreshText, which works on the actor stored here.
    void setup(const Row<RefActor>& boss, Ref<UICardStatSlot> source_stat);
    void refreshText(Ref<UICardStatSlot> source_stat);

    FIELDS(UICoopBossInfo_Item, img_icon, img_ribbon, txt_name, txt_desc, root_stats)

private:
    Row<RefActor> _ref_actor;
    PooledRows<UICardStatSlot> _stats;
};

// The bosses that the waves of co-op may bring.
class UICoopBossInfo : public UIWindow<UICoopBossInfo> {
public:
    Ref<UIBlurredBackground> background;
    Ref<ScrollView> scroll;
    Ref<UICoopBossInfo_Item> source_item;
    Ref<UICardStatSlot> source_stat;

    void InitSingleton() override;
    // Back to the starting value, so that the next Show sees a different revision and builds the
    // list again.
    void InitUserData() override { _ref_data_cs_revision = -1; }
    void Show() override;
    void OnBtnClose();

    FIELDS(UICoopBossInfo, background, scroll, source_item, source_stat)
    BUTTONS(UICoopBossInfo, OnBtnClose)

private:
    void buildList();

    PooledRows<UICoopBossInfo_Item> _items;
    int _ref_data_cs_revision = -1;
};

}  // namespace tarnhold
