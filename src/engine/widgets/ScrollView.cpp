/*
 * Moves a content node behind a viewport by finger, wheel or code, and lets pages side by side
 * come to rest on one of them. Drags, wheel turns and new positions go through moveContent(),
 * which shifts the content and then tells the listeners. correction() measures the gap between
 * content and view; while no finger is down, onLateFrame() closes it or lets the content glide on.
 * The pager builds on this: when a drag ends it chooses the nearest page, then stops the scroll's
 * own speed and moves the content itself.
 */
#include "engine/widgets/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Clocks.h"
#include "engine/picture/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Layout.h"

namespace tarnhold::engine {
namespace {

constexpr float kept_speed = 0.135f;  // of the speed, after a second
constexpr float spring = 12;          // of the way back, each second
constexpr float slowest = 4;          // units a second

// The further it is pulled past the end, the less it follows.
float withResistance(float way, float past, float size) {
    // past is the way back, so an opposite sign means pulling further out. In a view of 300, being
    // 75 past the end halves the movement; from 135 on a tenth is left, so it never stands still.
    return past * way < 0 && size > 0 ? way * std::max(0.1f, 1 - std::abs(past) / size * 2) : way;
}

}  // namespace

void ScrollView::onLoaded() {
    if (!viewport) {
        viewport = Node::make("viewport", node());
        viewport->setAnchors({0, 0}, {1, 1});
        viewport->setOffsets({0, 0}, {0, 0});
        viewport->add<Mask>();
        const Ref<Image> backing = viewport->add<Image>();  // also catches the finger between the parts
        backing->color = {0, 0, 0, 0.2f};
        backing->round = 6;
    }
    if (!content) {
        content = Node::make("content", viewport);
        // Anchored and pivoted at the upper edge, so that the content grows downwards when its
        // height changes.
        content->setAnchors({0, 1}, {1, 1});
        content->setPivot({0.5f, 1});
        content->setOffsets({0, 0}, {0, 0});
    }
}

Rect ScrollView::contentBox() const {
    const Rect rect = content->rect();
    const Float3 at = content->position(), scale = content->scale();
    return {{at.x + rect.low.x * scale.x, at.y + rect.low.y * scale.y},
            {at.x + rect.high.x * scale.x, at.y + rect.high.y * scale.y}};
}

Float2 ScrollView::correction() const {
    // Content that is smaller than the view is centred across but goes to the top in height. An
    // axis that doesn't scroll is left at 0.
    const Rect view = this->view(), box = contentBox();
    Float2 way;
    if (horizontal) {
        if (box.width() <= view.width())
            way.x = view.center().x - box.center().x;
        else if (box.low.x > view.low.x)
            way.x = view.low.x - box.low.x;
        else if (box.high.x < view.high.x)
            way.x = view.high.x - box.high.x;
    }
    if (vertical) {
        if (box.height() <= view.height() || box.high.y < view.high.y)
            way.y = view.high.y - box.high.y;
        else if (box.low.y > view.low.y)
            way.y = view.low.y - box.low.y;
    }
    return way;
}

float ScrollView::verticalPosition() const {
    const Rect view = this->view(), box = contentBox();
    const float hidden = box.height() - view.height();
    // With a view of 300 and content of 500, 200 are hidden; if 50 of them lie below the view, the
    // answer is 0.25. Content that fits counts as being at the top, which also avoids dividing by
    // 0.
    return hidden > 0.01f ? (view.low.y - box.low.y) / hidden : 1;
}

void ScrollView::setVerticalPosition(float share) {
    const Rect view = this->view(), box = contentBox();
    const float hidden = std::max(0.0f, box.height() - view.height());
    // When nothing is hidden, the last term turns aligning the lower edges into aligning the upper
    // ones, whatever the share.
    moveContent({0, view.low.y - hidden * share - box.low.y + (hidden == 0 ? view.height() - box.height() : 0)});
}

float ScrollView::horizontalPosition() const {
    const Rect view = this->view(), box = contentBox();
    const float hidden = box.width() - view.width();
    return hidden > 0.01f ? (view.low.x - box.low.x) / hidden : 0;
}

void ScrollView::setHorizontalPosition(float share) {
    const Rect view = this->view(), box = contentBox();
    const float hidden = box.width() - view.width();
    moveContent({hidden > 0 ? view.low.x - hidden * share - box.low.x : view.center().x - box.center().x, 0});
}

bool ScrollView::scrollsAlong(Float2 way) const {
    return std::abs(way.x) > std::abs(way.y) ? horizontal : vertical;
}

bool ScrollView::fits(Float2 way) const {
    if (!content || !viewport) return true;
    const Rect view = this->view(), box = contentBox();
    return std::abs(way.x) > std::abs(way.y) ? box.width() <= view.width() : box.height() <= view.height();
}

void ScrollView::moveContent(Float2 way) {
    if (way == Float2()) return;
    content->setAnchoredPosition(content->anchoredPosition() + way);
    // Comes before the listeners, so that a derived list has its rows in place when they look.
    contentMoved();
    moved();
}

void ScrollView::beginDrag() {
    _dragged = _pulled = true;
    _velocity = {};
    _seen = content->anchoredPosition();
    dragBegan();
}

void ScrollView::drag(Float2 way) {
    const Float2 past = correction(), size = view().size();
    moveContent(
        {horizontal ? withResistance(way.x, past.x, size.x) : 0, vertical ? withResistance(way.y, past.y, size.y) : 0});
}

void ScrollView::endDrag() {
    _dragged = false;
    dragEnded();
    scrolledByHand();
}

bool ScrollView::scrollBy(Float2 way) {
    stop();
    way = {horizontal ? way.x : 0, vertical ? way.y : 0};
    // Goes the whole way first, so that a list can make the rows it meets there, and then back by
    // what was too much. With 30 left, a way of 100 returns by 70, and the remaining 30 answer
    // true.
    moveContent(way);
    const Float2 back = correction();
    moveContent(back);
    scrolledByHand();
    return length(way + back) > 0.5f;
}

// In real time, so that lists also scroll while the game stands still.
void ScrollView::onLateFrame() {
    if (!content || !viewport) return;
    const auto seconds = static_cast<float>(realDelta());
    if (seconds <= 0) return;
    if (_dragged) {
        const Float2 now = content->anchoredPosition(), speed = (now - _seen) * (1 / seconds);
        _velocity = inertia ? lerp(_velocity, speed, seconds * 20) : Float2();
        _seen = now;
        return;
    }
    const Float2 back = correction();
    // Stays set after the finger has left, until the content is back in its place across and has
    // no speed there.
    _pulled = _pulled && (std::abs(back.x) > 0.01f || _velocity.x != 0);
    const auto step = [&](float& velocity, float gap) {
        // A gap takes the place of the speed. In a frame of 0.02 seconds a gap of 100 closes by
        // 24; the cap at 1 keeps a long frame from overshooting, and the last half unit goes at
        // once.
        if (std::abs(gap) > 0.01f) {
            velocity = 0;
            return std::abs(gap) < 0.5f ? gap : gap * std::min(1.0f, spring * seconds);
        }
        // The power makes the slowing depend on the time passed, not on the number of frames.
        velocity *= std::pow(kept_speed, seconds);
        if (std::abs(velocity) < slowest) velocity = 0;
        return velocity * seconds;
    };
    // A row stands in its place from the start. Only where a finger has moved it does it glide back.
    moveContent({_pulled ? step(_velocity.x, back.x) : back.x, step(_velocity.y, back.y)});
}

void ScrollSnap::onLoaded() {
    if (!scroll) {
        scroll = Node::make("scroll", node())->add<ScrollView>();
        scroll->node()->setAnchors({0, 0}, {1, 1});
        scroll->node()->setOffsets({0, 0}, {0, 0});
        // Called by hand because the next lines need the content that it makes. A second call does
        // no harm, since it only makes parts that are absent.
        scroll->onLoaded();
        scroll->content->setAnchors({0, 1}, {0, 1});
        scroll->content->setPivot({0, 1});
        const Ref<HorizontalGroup> pages = scroll->content->add<HorizontalGroup>();
        pages->fit_width = pages->fit_height = true;
    }
    scroll->horizontal = true;
    scroll->vertical = false;
}

void ScrollSnap::onEnabled() {
    ReconnectScroll();
}

void ScrollSnap::ReconnectScroll() {
    if (!scroll) return;
    const Ref<ScrollSnap> self = this;
    scroll->dragEnded.add(self, 1, [self] {
        // Starting with the current page and asking for a smaller distance keeps that page when
        // two are equally near.
        int nearest = self->_page;
        for (int page = 0; page < self->pageCount(); ++page)
            if (std::abs(self->distanceTo(page)) < std::abs(self->distanceTo(nearest))) nearest = page;
        self->choose(nearest);
    });
    _page = std::clamp(_page, 0, std::max(0, pageCount() - 1));
    _moving = true;
}

int ScrollSnap::pageCount() const {
    int count = 0;
    if (scroll && scroll->content)
        for (const auto& child : scroll->content->children()) count += child->active();
    return count;
}

// From the middle of the view to the middle of the page.
float ScrollSnap::distanceTo(int page) const {
    for (const auto& child : scroll->content->children()) {
        // Hidden children have no number: if the second of three is hidden, page 1 is the third. A
        // page that doesn't exist gives 0, so nothing moves.
        if (!child->active() || page-- > 0) continue;
        return child->worldRect().center().x - scroll->viewport->worldRect().center().x;
    }
    return 0;
}

void ScrollSnap::ChangePage(int page) {
    if (page >= 0 && page < pageCount()) choose(page);
}

void ScrollSnap::choose(int page) {
    // Set even if the page stays the same, because a short drag has still moved it out of the
    // middle.
    _moving = true;
    if (page == _page) return;
    _page = page;
    onPageChange(page);
}

void ScrollSnap::onLateFrame() {
    if (!_moving || !scroll || scroll->dragged()) return;
    scroll->stop();
    const float way = distanceTo(_page);
    // Decided before the step: within half a unit the rest is taken whole and the motion ends,
    // otherwise a share of the way is taken.
    _moving = std::abs(way) > 0.5f;
    const float step = _moving ? way * std::min(1.0f, spring * static_cast<float>(realDelta())) : way;
    const Ref<Node> content = scroll->content;
    content->setAnchoredPosition(content->anchoredPosition() - Float2{step, 0});
}

}  // namespace tarnhold::engine
