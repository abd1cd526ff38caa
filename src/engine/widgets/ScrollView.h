#pragma once

#include "engine/objects/HandlerList.h"
#include "engine/objects/Node.h"

namespace tarnhold::engine {

// A window onto content that is larger than it. The content follows the finger, can be pulled past its end and springs
// back. A row that is narrower than the window stands in its middle.
class ScrollView : public Component {
public:
    static constexpr Float2 natural_size{420, 300};

    Ref<Node> content, viewport;
    bool horizontal = false, vertical = true;
    bool inertia = true;

    HandlerList<> moved, dragBegan, dragEnded;
    HandlerList<> scrolledByHand;  // a drag has ended, or the wheel has turned

    // Vertical 1 is the top, horizontal 0 the left.
    virtual float verticalPosition() const;
    virtual void setVerticalPosition(float share);
    float horizontalPosition() const;
    void setHorizontalPosition(float share);
    Float2 normalizedPosition() const { return {horizontalPosition(), verticalPosition()}; }
    void stop() { _velocity = {}; }
    bool dragged() const { return _dragged; }

    bool scrollsAlong(Float2 way) const;
    // All there is can be seen, in this direction.
    virtual bool fits(Float2 way) const;
    void beginDrag();
    void drag(Float2 way);
    void endDrag();
    bool scrollBy(Float2 way);  // at once, but never past the end; false when it is there already

    void onLoaded() override;
    void onLateFrame() override;

    using MakesParts = ScrollView;
    FIELDS(ScrollView, content, viewport, horizontal, vertical, inertia)

protected:
    // The content in the viewport's space. It may reach further than what is there.
    virtual Rect contentBox() const;
    virtual void contentMoved() {}
    void moveContent(Float2 way);
    Rect view() const { return viewport->rect(); }
    // How far the content must move so that no gap is left.
    Float2 correction() const;

private:
    Float2 _velocity, _seen;
    bool _dragged = false, _pulled = false;
};

// Pages side by side: after a drag it comes to rest on one of them.
class ScrollSnap : public Component {
public:
    static constexpr Float2 natural_size{420, 300};

    Ref<ScrollView> scroll;
    HandlerList<int> onPageChange;

    int page() const { return _page; }
    int pageCount() const;
    // Pages that don't exist are ignored.
    void ChangePage(int page);
    // After the content was exchanged or has got other pages.
    void ReconnectScroll();

    void onLoaded() override;
    void onEnabled() override;
    void onLateFrame() override;

    using MakesParts = ScrollSnap;
    FIELDS(ScrollSnap, scroll)

private:
    float distanceTo(int page) const;
    void choose(int page);

    int _page = 0;
    bool _moving = false;
};

}  // namespace tarnhold::engine
