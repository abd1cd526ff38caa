#pragma once

#include <functional>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct CardItem;

class UICastleUpgradeStat_Item : public Component {
public:
    Ref<Text> StatName, PreValue, AddValue;
    Ref<Image> BuildingIcon;
    float duration = 1;

    // The gain runs over into the value. Without a sprite it shows the card's icon.
    void SetItem(const std::string& Statname, int prevalue, int nextvalue, const Shared<CardItem>& card,
                 Shared<Sprite> iconSprite);

    FIELDS(UICastleUpgradeStat_Item, StatName, PreValue, AddValue, BuildingIcon, duration)

private:
    void count(int from, int to, std::function<void(int)> show);
};

// What the castle's last level has brought, in a small window.
class UICastleUpgrade : public UIWindow<UICastleUpgrade> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Text> LevelText;
    Ref<UICastleUpgradeStat_Item> SourceStatItem;
    Ref<Node> Statpivot;

    void Show_CastleUpgrade();
    void OnClose() { Hide(); }

    FIELDS(UICastleUpgrade, background, LevelText, SourceStatItem, Statpivot)
    BUTTONS(UICastleUpgrade, OnClose)

private:
    void fill(int level_before);

    PooledRows<UICastleUpgradeStat_Item> statlist;
};

}  // namespace tarnhold
