#pragma once

#include <vector>

#include "ui/framework/Forward.h"
#include "ui/modes/tab/MainBattleShorCut.h"

namespace tarnhold {

// The battle tab's way to the quests. It lights up while a reward waits. Its template is "shortcut_quest".
class UISC_Quest : public MainBattleShorCut {
public:
    Ref<Image> img_board;
    Ref<DText> txt_title;
    Color font_color_normal, font_color_rewardable{0, 1, 0, 1};
    std::vector<Ref<Node>> active_decos;
    Ref<Animator> animator;

    static void refreshOnBattleTab();

    bool has_notice() const override { return _has_notice; }
    void set_has_notice(bool notice) override;

    void InitUI() override;
    void onFrame() override;
    void RefreshNotice() override;
    void OnBtnSelect() override;
    void OnChangeLanguage();

    FIELDS(UISC_Quest, img_board, txt_title, font_color_normal, font_color_rewardable, active_decos, animator)
    BUTTONS(UISC_Quest, OnBtnSelect)

private:
    void OnChangeNoticeState();

    bool _has_notice = false;
    int _quest_revision = 0;
};

}  // namespace tarnhold
