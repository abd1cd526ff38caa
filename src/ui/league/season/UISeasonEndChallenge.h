#pragma once

#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;
struct SnapShotData_Challenge;

class UISeasonEndChallengeHeroItem : public Component {
public:
    Ref<Image> hero_icon, reward_icon;
    Ref<Text> txt_score, txt_rank, txt_reward;

    // False for an unknown hero.
    bool SetUp(const SnapShotData_Challenge& data);
    // False for a rank without reward.
    bool SetRewardInfo(int rank);

    FIELDS(UISeasonEndChallengeHeroItem, hero_icon, reward_icon, txt_score, txt_rank, txt_reward)
};

// How the last season of the challenge has ended. It waits until the lobby is free.
class UISeasonEndChallenge : public UIWindow<UISeasonEndChallenge> {
public:
    Ref<UIBlurredBackground> background;
    Ref<UISeasonEndChallengeHeroItem> challege_hero;
    Ref<Button> btn_screen, btn_skip;
    Ref<Node> tr_hero_root, tr_reward_desc, unit_icon_root;
    Ref<Image> unit_icon_source;

    bool is_product = false;
    int slot_id = 2;  // for the next showing

    void InitSingleton() override;
    void InitUserData() override { is_product = false; }
    void Show() override;
    // What the server says about the season: shown if it has just ended.
    void showIfOver(const MsgPackMessage& answer);

    void OnBtnSkip();
    void OnAnimationProcess(int index);
    void OnBtnScreen();
    void OnBtnBackButton() { OnBtnScreen(); }
    void onDisabled() override;

    FIELDS(UISeasonEndChallenge, background, challege_hero, btn_screen, btn_skip, tr_hero_root, tr_reward_desc,
           unit_icon_root, unit_icon_source)
    BUTTONS(UISeasonEndChallenge, OnBtnScreen, OnBtnSkip, OnBtnBackButton)
    CALLS(UISeasonEndChallenge, OnAnimationProcess)
    CUES("default: 1")

private:
    void fill();
    bool SetUseCardDeck(const std::vector<int>& cards);
    Routine appear();

    PooledRows<Image> array_unit_icon;
    Float3 _desc_place;  // below a record
};

}  // namespace tarnhold
