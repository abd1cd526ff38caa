/*
 * Keeps what came in as two ordered maps, one of card counts and one of members, and has a pooled
 * set of rows for each. isNeedShow reads the maps and not the rows, so it can be asked before any
 * row is made.
 */
#pragma once

#include <vector>

#include "core/base/OrderedMap.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UICardItemBase;
struct GuildMember;
struct UserNotifyMessage;

class UIGuildSupportResult_Supporter : public Component {
public:
    Ref<Image> uiUserIconImage, uiUserNameTagImage;
    Ref<Text> uiUserName;

    void Setup(const GuildMember& guildMember);

    FIELDS(UIGuildSupportResult_Supporter, uiUserIconImage, uiUserNameTagImage, uiUserName)
};

// The cards that the player was given since the last look, and who gave them.
class UIGuildSupportResult : public UIWindow<UIGuildSupportResult> {
public:
    Ref<Node> uiSupporterRoot, uiCardItemRoot;
    Ref<UIGuildSupportResult_Supporter> uiSupporterItem;
    Ref<UICardItemBase> uiCardItem;

    void InitUserData() override;
    void CheckNShowUserNotify();
    void AddNotifyMessage(const std::vector<Shared<UserNotifyMessage>>& messages);
    // Either map is enough: a card with no known giver, or a giver with no card, still counts as
    // something to show.
    bool isNeedShow() const { return !_dic_registerRefID.empty() || !_dic_registerGuildMember.empty(); }
    void ShowGuildSupportResult();
    void OnBtnClose();

    FIELDS(UIGuildSupportResult, uiSupporterRoot, uiCardItemRoot, uiSupporterItem, uiCardItem)
    BUTTONS(UIGuildSupportResult, OnBtnClose)

private:
    void SetupRewardCard();
    void SetupSupporterInfo();
    void RemoveItems();

    OrderedMap<int, int> _dic_registerRefID;  // copies by card
    // A key holds one entry, so a member filed twice under the same key is still kept once.
    OrderedMap<int, Shared<GuildMember>> _dic_registerGuildMember;
    PooledRows<UICardItemBase> _list_card_item;
    PooledRows<UIGuildSupportResult_Supporter> _list_supporter_item;
};

}  // namespace tarnhold
