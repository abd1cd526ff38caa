#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct CardItem;
struct RefActor;

// A small card, whose level follows the player's data.
class UICardItemBase : public Component {
public:
    Ref<Text> cost, level;
    Ref<Image> icon, image_tier;

    virtual void Setup(const Shared<CardItem>& card);
    virtual void Setup(const Row<RefActor>& actor);
    virtual void Setup(const Row<RefActor>& actor, int count);
    void SetupEmpty(Shared<Sprite> sprite);
    void SetLockUpdate(bool locked) { _lock_update = locked; }
    void onFrame() override;

    FIELDS(UICardItemBase, cost, level, icon, image_tier)

protected:
    Shared<CardItem> _card_item;

private:
    void showIcon(float alpha);

    int revision = -1;  // of the card, when it was last shown
    bool _lock_update = false;
};

}  // namespace tarnhold
