#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;
struct RewardDataSetForClient;

// The chest at the end of a run.
class UIArenaReward : public UIWindow<UIArenaReward> {
public:
    Ref<Text> txt_win_count;
    Ref<Image> img_card_pack;

    void InitUserData() override { _reward_info = nullptr; }
    // Of an answer that is merged already.
    void ShowArenaReward(int win_count, const MsgPackMessage& ack);
    void ShowArenaRewardTest(int win_count);
    // Whether the player has left it without opening the chest.
    bool isWaiting() const { return _reward_info != nullptr; }
    void OnBtnClick();

    FIELDS(UIArenaReward, txt_win_count, img_card_pack)
    BUTTONS(UIArenaReward, OnBtnClick)

private:
    void showPackage(int win_count, const Shared<RewardDataSetForClient>& reward);

    Shared<RewardDataSetForClient> _reward_info;
};

}  // namespace tarnhold
