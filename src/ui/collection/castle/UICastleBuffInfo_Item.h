#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

class UICard;
struct RefActor;
struct RefCastleLevel;

// The cards that come with a level of the castle. Its template is "castle_level_cards".
class UICastleBuffInfo_Item : public Component {
public:
    std::array<Ref<Node>, 3> card_layer;  // rows of six; the last takes all that are left
    Ref<UICard> source_card;
    Ref<Text> txt_levelTitle;
    std::vector<Ref<Text>> txt_buffVal;
    Ref<Node> root_cardUnlockInfo;

    PooledRows<UICard> items;

    void Setup(const RefCastleLevel& refCastleLv, const Rows<RefActor>& leveledActors);
    void Setup(const Rows<RefActor>& leveledActors);
    void RefreshActiveState();
    void RefreshLeagueUnlockState();
    int CastleLevel() const { return castleLevel; }

    FIELDS(UICastleBuffInfo_Item, card_layer, source_card, txt_levelTitle, txt_buffVal, root_cardUnlockInfo)

private:
    int castleLevel = 0;
};

}  // namespace tarnhold
