#pragma once

#include "engine/Names.h"
#include "engine/animation/Tween.h"

namespace tarnhold {

// Opens and closes its node by sliding it, in real time. It opens at each activation; a close ends with the message
// "OnHideComplete" to the node and its deactivation, whatever comes in between.
class UIAnimation : public Component {
public:
    static constexpr bool acts_below = true;
    static constexpr double duration = 0.2;
    enum class State : int { Open, Opening, Close, Closing };

    Float2 end_position;  // anchored, when open; closed it stands where its scene has put it

    State state() const { return _state; }
    void Open() { openAfter(0); }
    // False when it is refused or under way already.
    virtual bool Close();
    // Opens again what is closing.
    void undoClose();

    void onEnabled() override { Open(); }
    void onHidden() override;

    FIELDS(UIAnimation, end_position)

protected:
    // 0 is closed, 1 open.
    virtual void pose(float openness);
    void openAfter(double delay);
    void standOpen();
    void standClosed();

private:
    void move(float openness);
    void endClose();

    State _state = State::Close;
    float _openness = 0;
    engine::Tween _tween;
    Float2 _closed_position;
    bool _placed = false;
    bool _telling_end = false;
};

// The same by scaling and fading. While it closes, its controls take no more taps.
class PopupAnimation : public UIAnimation {
public:
    bool auto_open_n_close = true;  // opens startDelay after each activation
    bool only_hide = false;         // it is there at once, and only the close is seen
    bool locked = false;            // refuses to close
    float startDelay = 0;
    float closed_scale = 1.08f;  // above 1, so that a backing never bares the edges of the screen

    void open();
    void close() { Close(); }
    bool Close() override { return !locked && UIAnimation::Close(); }
    void ResetScale() { standOpen(); }
    void ResetCloseTween();
    bool IsOpen() const { return state() == State::Opening; }

    void onEnabled() override;

    FIELDS(PopupAnimation, auto_open_n_close, only_hide, locked, startDelay, closed_scale)

private:
    void pose(float openness) override;
};

}  // namespace tarnhold
