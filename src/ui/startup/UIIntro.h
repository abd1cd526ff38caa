#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// The tale that a new player is told: the subtitles of intro.csv over the scene's pictures.
class UIIntro : public UIWindow<UIIntro> {
public:
    Ref<Text> txt_subtitle;

    void Play(std::function<void(bool skipped)> ended);
    void OnBtnSkip() { end(true); }

    FIELDS(UIIntro, txt_subtitle)
    BUTTONS(UIIntro, OnBtnSkip)

private:
    Routine tell();
    void end(bool skipped);

    std::function<void(bool)> _ended;
};

}  // namespace tarnhold
