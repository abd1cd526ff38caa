#pragma once

#include <map>
#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct UserHonorHeroEdge;

// Celebrates the frames that heroes have earned, one after the other.
class UIHeroWinComplete : public UIWindow<UIHeroWinComplete> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Image> icon_hero, icon_prev_edge_eff, icon_cur_edge_eff;
    Ref<UICardHeroEdge> prev_edge, cur_edge;
    Ref<Text> txt_complete_title;
    Ref<Node> tr_eff_prev, tr_eff_cur, tr_eff_back, tr_ribbon, tr_btn_confirm;
    Ref<Animator> animator_product;

    void InitUserData() override;
    // What the heroes have earned since the last time.
    std::vector<Shared<UserHonorHeroEdge>> takeNewFrames();

    bool is_product() const { return !_list_user_edge.empty(); }
    void Setup(const std::vector<Shared<UserHonorHeroEdge>>& user_edge);
    // As soon as the lobby is free.
    void ShowHeroWinComplete();
    void Show() override;
    void Hide() override;

    void OnBtnConfirm() { _is_confirm = false; }
    void OnBtnBackButton() { OnBtnConfirm(); }
    void OnAnimationProcess(int index);

    FIELDS(UIHeroWinComplete, background, icon_hero, icon_prev_edge_eff, icon_cur_edge_eff, prev_edge, cur_edge,
           txt_complete_title, tr_eff_prev, tr_eff_cur, tr_eff_back, tr_ribbon, tr_btn_confirm, animator_product)
    BUTTONS(UIHeroWinComplete, OnBtnConfirm, OnBtnBackButton)
    CALLS(UIHeroWinComplete, OnAnimationProcess)
    CUES("reward: 0 1 2")

private:
    void SetupEdge();
    Routine present();
    void changeFrame();

    std::map<int, int> _known_levels;  // of heroes' frames
    std::vector<Shared<UserHonorHeroEdge>> _list_user_edge;
    int _show_index = 0;       // of the next one
    bool _is_confirm = false;  // it waits for the button
};

}  // namespace tarnhold
