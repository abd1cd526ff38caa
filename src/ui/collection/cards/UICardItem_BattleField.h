#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/collection/cards/UICardItemBase.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct CardItem;
struct RefActor;

// A card on the league road; a tap tells more. Its template is "card_battlefield".
class UICardItem_BattleField : public UICardItemBase {
public:
    Ref<Node> obj_legend_effect;
    Ref<Image> img_cardFrame, img_unitType;
    Ref<Text> txt_name;

    using UICardItemBase::Setup;
    void Setup(const Shared<CardItem>& card) override;
    // Passing none hides it.
    void Setup(const Row<RefActor>& actor) override;
    // After a change of the language.
    void RefreshName();
    void OnBtnShowCardInfo();

    FIELDS(UICardItem_BattleField, obj_legend_effect, img_cardFrame, img_unitType, txt_name)
    BUTTONS(UICardItem_BattleField, OnBtnShowCardInfo)

private:
    void showActor(const Row<RefActor>& actor);

    Row<RefActor> _refActor;
};

}  // namespace tarnhold
