#pragma once

#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "ui/framework/base/UIOverlay.h"

namespace tarnhold {

class MsgPackMessage;

// One line of news that comes and goes by itself, in real time.
class UIToast : public Component {
public:
    Ref<Text> txt_message;
    Ref<Image> img_icon;
    float seconds = 2;

    // As large as its text needs.
    void fit();
    void play();

    FIELDS(UIToast, txt_message, img_icon, seconds)

private:
    engine::Tween _life;
};

// The toasts. A text that is up already starts again instead of doubling. They take no touches.
class UIInform : public UIOverlay<UIInform, TopOrder::toasts> {
public:
    // A warning also sounds.
    static constexpr int Type_Info = 0, Type_Warn = 1, Type_Token = 2, Type_Mana = 3;

    static void Single(int type, const std::string& text, bool single2 = false);
    static void Single(int type, const std::string& text, Color title_color);
    // The error that the server has chosen.
    static void SingleErrorMsg(const MsgPackMessage& answer);
    static void LockCpNotification(int type, const std::string& text);
    static void Notice(int type, const std::string& text);
    // Replaces the one before.
    static void LeagueLimitUnique(const std::string& text);
    static void SuddenDeath();

    // Of those that are up, oldest first.
    static std::vector<std::string> texts();

    void onFrame() override;
    void reset() override { node()->destroyChildren(); }

private:
    static Ref<UIToast> showTyped(const std::string& look, int type, const std::string& text);
    Ref<UIToast> show(const std::string& look, const std::string& text);
    std::vector<Ref<UIToast>> toasts() const;

    Ref<UIToast> _league_limit;
};

}  // namespace tarnhold
