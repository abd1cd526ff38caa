/*
 * Declares the adventure tab as a single window with one handler for each of its doors. Its text
 * is filled by Setup, which both Show and onEnabled reach, so Setup must bear being run twice in a
 * row.
 */
#pragma once

#include <string>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// The adventure tab: the doors to training, practice, the challenge, the arena and private rooms.
class UIExpeditonMode : public UIWindow<UIExpeditonMode> {
public:
    // {0} takes the points reached and {1} the total, in the order in which Setup passes them.
    static constexpr std::string_view clear_count_format = "<size=18>{0}</size><color=#ffffff>/{1}</color>";

    Ref<Node> tr_btn_arenamode, trPrivateMatchButton;
    Ref<Text> txt_practice_clear_count;

    void InitSingleton() override;
    void Show() override;
    void Hide() override;
    void HideNLockAni() override;
    // Brings the count up to date when the node is switched on without a call of Show.
    void onEnabled() override { Setup(); }
    void Setup();
    void LockShowAnimation(bool lock_ani);

    void OnBtnTrainningMode();
    void OnBtnChallengeMode();
    void OnBtnSingleMode();
    void OnBtnArenaMode() {}
    void OnBtnArenaTicket();
    void OnBtnMakePrivateMatch();
    void OnBtnJoinPrivateMatch();
    void OnBtnBackToCastle();

    FIELDS(UIExpeditonMode, tr_btn_arenamode, trPrivateMatchButton, txt_practice_clear_count)
    BUTTONS(UIExpeditonMode, OnBtnTrainningMode, OnBtnChallengeMode, OnBtnSingleMode, OnBtnArenaMode, OnBtnArenaTicket,
            OnBtnMakePrivateMatch, OnBtnJoinPrivateMatch, OnBtnBackToCastle)
};

}  // namespace tarnhold
