#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

class UIRuneNotice;

// A button for something that may still be locked. It takes taps either way, to say why.
struct ContentButton {
    Ref<Button> btn;
    Ref<Image> icon_lock;

    bool content_enabled = false;

    void setEnabled(bool enabled);
    // Of the button for runes.
    Ref<UIRuneNotice> notice() const;

    FIELDS(ContentButton, btn, icon_lock)
};

}  // namespace tarnhold
