/*
 * Shows a list of any length through a few real rows, whose nodes go back to the pool once they
 * are out of view. The rows lie in a deque without gaps, so _first, _upper and the stored heights
 * give the number and place of each. Refills set these anew; when the content moves, the view
 * changes its height or a row its size, fill() drops, makes and places rows. Each frame brings the
 * heights up to date, then either steps towards a target row or leaves the motion to ScrollView.
 */
#include "engine/widgets/LoopScrollRect.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Clocks.h"
#include "engine/loop/Guard.h"
#include "engine/scene/SceneObjectCache.h"
#include "engine/widgets/Layout.h"

namespace tarnhold::engine {
namespace {
constexpr float no_end = 1e7f;     // further than anybody scrolls
constexpr float far_away = 10000;  // from here on the places are counted anew, so that they stay exact
constexpr float reserve = 20;      // rows begin to exist this far outside of the view
}  // namespace

// A copy of a list that is in use starts without the rows that were copied with it.
void LoopScrollRect::onCreated() {
    if (_rows.empty() && content) content->destroyChildren();
}

// The function, when set, goes before source even if it gives no row. Such a row stays as an empty
// entry of height 0, so that numbers still match places in the deque. Measuring comes last,
// because the message may hide or change the node.
LoopScrollRect::Row LoopScrollRect::make(int index) {
    Ref<Node> from = m_check_function ? nullptr : source;
    if (m_check_function) guard(*this, "m_check_function", [&] { from = m_check_function(index); });
    if (!from) return {};
    Row row{SceneObjectCache::Make(from, 1)};
    row.node->setParent(content);
    row.node->setActive(true);
    tell(row, index);
    measure(row);
    return row;
}

void LoopScrollRect::tell(const Row& row, int index) {
    if (row.node) send(row.node, "ScrollCellIndex", index);
}

// The rebuild comes first, so that the size is up to date. A node 50 high at scale 1 with spacing
// 4 counts as 54, a hidden one as 0, without even the spacing.
void LoopScrollRect::measure(Row& row) {
    row.height = 0;
    if (!row.node || !row.node->active()) return;
    rebuild(row.node);
    row.height = row.node->size().y * row.node->scale().y + spacing;
}

void LoopScrollRect::drop(Row& row) {
    if (row.node) SceneObjectCache::Delete(row.node);
}

void LoopScrollRect::ClearCells() {
    for (Row& row : std::exchange(_rows, {})) drop(row);
}

void LoopScrollRect::RefillCells(int offset) {
    ClearCells();
    stop();
    _target = -1;
    _first = std::clamp(offset, 0, std::max(0, totalCount));
    content->setAnchoredPosition({content->anchoredPosition().x, 0});
    _upper = view().high.y - content->position().y;
    fill();
    // Too near to the end: rows from above push the others down until the last one ends at the lower edge.
    const float bottom = view().low.y - content->position().y;
    if (lowerEdge() <= bottom) return;
    while (_first > 0 && lowerEdge() > bottom) _rows.push_front(make(--_first));
    // The loop may overshoot: if the last row ends 30 below the edge, all are lifted by 30. If row
    // 0 was reached with room left, the difference is negative and the list stays at the top.
    _upper += std::max(0.0f, bottom - lowerEdge());
    fill();
}

void LoopScrollRect::RefillCellsFromEnd(int offset) {
    ClearCells();
    stop();
    _target = -1;
    _first = std::clamp(totalCount - offset, 0, std::max(0, totalCount));
    content->setAnchoredPosition({content->anchoredPosition().x, 0});
    // The row above the first one that exists ends at the lower edge.
    _upper = view().low.y - content->position().y - spacing;
    fill();
    moveContent(correction());
}

// Makes the rows that the view needs and gives back the others.
void LoopScrollRect::fill() {
    // Making a row runs code from outside, which may lead back here; the flag turns such a nested
    // call away.
    if (_filling || !viewport || !content) return;
    _filling = true;
    _filled_height = view().height();
    const float pivot = content->position().y, top = view().high.y - pivot, bottom = view().low.y - pivot;
    // A row goes only if the edge left without it still lies beyond the reserve, so the loops
    // below don't make it again at once. With the top at 0, it goes when the next row starts at
    // 21, and stays at 19.
    while (_rows.size() > 1 && _upper - _rows.front().height > top + reserve) {
        _upper -= _rows.front().height;
        drop(_rows.front());
        _rows.pop_front();
        ++_first;
    }
    while (_rows.size() > 1 && lowerEdge() + _rows.back().height < bottom - reserve) {
        drop(_rows.back());
        _rows.pop_back();
    }
    while (end() < totalCount && lowerEdge() > bottom - reserve) _rows.push_back(make(end()));
    while (_first > 0 && _upper < top + reserve) {
        _rows.push_front(make(--_first));
        _upper += _rows.front().height;
    }
    placeRows();
    _filling = false;
}

void LoopScrollRect::placeRows() {
    float at = _upper;
    for (const Row& row : _rows) {
        if (row.node) {
            const Rect rect = row.node->rect();
            row.node->setPosition(
                {row.node->position().x, at - rect.high.y * row.node->scale().y, row.node->position().z});
        }
        at -= row.height;
    }
}

float LoopScrollRect::lowerEdge() const {
    // Each height includes the space below its row, so the last space is taken off again: two rows
    // of 54 with spacing 4 end 104 below _upper.
    return _upper - height() + (_rows.empty() ? 0 : spacing);
}

float LoopScrollRect::height() const {
    float sum = 0;
    for (const Row& row : _rows) sum += row.height;
    return sum;
}

// The present rows; where more would follow, it reaches on without end.
Rect LoopScrollRect::contentBox() const {
    const float pivot = content->position().y, upper = pivot + _upper;
    const Rect view = this->view();
    // The far bounds keep correction() from pulling the list back on a side where rows are still
    // to come.
    return {{view.low.x, end() < totalCount ? -no_end : pivot + lowerEdge()},
            {view.high.x, _first > 0 ? no_end : upper}};
}

void LoopScrollRect::contentMoved() {
    const Float2 at = content->anchoredPosition();
    if (std::abs(at.y) > far_away) {
        content->setAnchoredPosition({at.x, 0});
        // The rows gain what the content loses, so nothing moves on the screen: 10001 with _upper
        // at -9950 becomes 0 with _upper at 51.
        _upper += at.y;
    }
    fill();
}

void LoopScrollRect::RefreshCells() {
    // Rows past a smaller totalCount go first, so that none is told a number that no longer
    // exists.
    while (end() > totalCount && !_rows.empty()) {
        drop(_rows.back());
        _rows.pop_back();
    }
    _first = std::min(_first, totalCount);
    for (std::size_t i = 0; i < _rows.size(); ++i) {
        tell(_rows[i], _first + static_cast<int>(i));
        measure(_rows[i]);
    }
    fill();
}

void LoopScrollRect::SrollToCell(int index, float speed) {
    if (index < 0 || index >= totalCount || speed <= 0) return;
    stop();
    _target = index;
    _speed = speed;
}

void LoopScrollRect::onLateFrame() {
    if (!content || !viewport) return;
    if (!_rows.empty() && view().height() != _filled_height) fill();  // the list has grown or shrunk
    bool row_resized = false;
    for (Row& row : _rows) {
        if (!row.node || !row.node->active()) continue;
        const float height = row.node->size().y * row.node->scale().y + spacing;
        // Stores the new height and compares it with the old one. Since _upper stays, a row that
        // grows pushes down those below it.
        row_resized |= std::abs(height - std::exchange(row.height, height)) > 0.01f;
    }
    if (row_resized) {
        placeRows();
        fill();
    }
    if (dragged()) _target = -1;
    if (_target < 0) return ScrollView::onLateFrame();
    const float step = _speed * static_cast<float>(realDelta()), top = view().high.y - content->position().y;
    // Positive moves the content up, towards later rows. Until the target row exists its distance
    // is unknown, so full steps are taken.
    float way = _target < _first ? -step : step;
    if (_target >= _first && _target < end()) {
        float upper = _upper;
        for (int i = _first; i < _target; ++i) upper -= _rows[static_cast<std::size_t>(i - _first)].height;
        way = std::clamp(top - upper, -step, step);
    }
    const Rect view = this->view(), box = contentBox();
    const float last = std::max(0.0f, view.low.y - box.low.y);  // up to the end
    const float allowed = std::min(way, last);
    if (allowed != 0) moveContent({0, allowed});
    // A step cut short means that the row or the end is reached: with 50 to go at 20 a frame, the
    // steps are 20, 20 and 10.
    if (std::abs(allowed) < step) _target = -1;
}

float LoopScrollRect::above() const {
    return std::max(0.0f, _upper + content->position().y - view().high.y);
}

float LoopScrollRect::verticalPosition() const {
    if (totalCount <= 0 || _rows.empty()) return 0.5f;
    const float all = height(), size = view().height();
    const float lower = lowerEdge() + content->position().y;
    if (_first == 0 && end() >= totalCount && all - spacing <= size) {
        const bool pulled = _upper + content->position().y > view().high.y + 0.5f;
        return pulled ? 1.0f : 0.0f;
    }
    // Rows that don't exist count with the average height of the present ones: if 10 rows measure
    // 540, then 20 rows before them add 1080.
    const float row = std::max(1.0f, all / static_cast<float>(_rows.size()));
    const float before = static_cast<float>(_first) * row + above();
    const float after = static_cast<float>(totalCount - end()) * row + std::max(0.0f, view().low.y - lower);
    if (end() >= totalCount && lower >= view().low.y - 0.01f) return 1;
    return before + after > 0 ? before / (before + after) : 0;
}

// The share picks a row by number, not by height: 0.5 of 200 rows starts with row 100.
void LoopScrollRect::setVerticalPosition(float share) {
    if (share >= 1)
        RefillCellsFromEnd();
    else
        RefillCells(static_cast<int>(std::max(0.0f, share) * static_cast<float>(totalCount)));
}

std::vector<Ref<Node>> LoopScrollRect::rows() const {
    std::vector<Ref<Node>> all;
    for (const Row& row : _rows)
        if (row.node) all.push_back(row.node);
    return all;
}

}  // namespace tarnhold::engine
