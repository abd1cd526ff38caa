#pragma once

#include <functional>
#include <initializer_list>
#include <vector>

#include "core/time/DateTime.h"
#include "engine/Names.h"
#include "engine/loop/Clocks.h"
#include "engine/scene/SceneObjectCache.h"

namespace tarnhold {

// A moment of game time that a screen waits for, in its onFrame. It starts switched off.
//     if (_next_refresh.isDue()) refresh();  // which ends with _next_refresh.setIn(1)
class ScreenTimer {
public:
    void setIn(double seconds) { setAt(engine::now() + seconds); }
    void setAt(double time) {
        _time = time;
        _on = true;
    }
    void stop() { _on = false; }

    bool isOn() const { return _on; }
    bool isDue() const { return _on && _time <= engine::now(); }

private:
    double _time = 0;
    bool _on = false;
};

// The rows that a screen has taken from the pool.
template <class T>
class PooledRows {
public:
    Ref<T> add(Ref<T> source, Ref<Node> parent) { return _rows.emplace_back(SceneObjectCache::Make(source, parent)); }
    // That row, shown; the next one is made when there is none yet.
    Ref<T> take(int index, Ref<T> source, Ref<Node> parent) {
        if (index >= size()) return add(source, parent);
        at(index)->node()->setActive(true);
        return at(index);
    }
    void hideFrom(int index) {
        for (; index < size(); ++index) at(index)->node()->setActive(false);
    }
    void remove(Ref<T> row) {
        if (std::erase(_rows, row) > 0 && row) SceneObjectCache::Delete(row->node());
    }
    void clear() {
        for (const Ref<T>& row : std::exchange(_rows, {}))
            if (row) SceneObjectCache::Delete(row->node());
    }

    bool empty() const { return _rows.empty(); }
    int size() const { return static_cast<int>(_rows.size()); }
    Ref<T> at(int index) const { return _rows.at(static_cast<std::size_t>(index)); }
    auto begin() const { return _rows.begin(); }
    auto end() const { return _rows.end(); }

private:
    std::vector<Ref<T>> _rows;
};

// Draws all images and texts from the node down in grey, or as usual again. Glows are hidden instead.
void setGray(Ref<Node> node, bool gray);
// These alone, not what lies below them. It is no error to pass none.
void setGrayEach(std::initializer_list<Ref<engine::Graphic>> graphics, bool gray);
// Grey and deaf to touches, or as usual.
void setUsable(Ref<Button> button, bool usable);
// The same, but it still catches the touch, which else goes to what the button lies in.
void setInteractable(Ref<Button> button, bool interactable);
// Switches all buttons from the node down.
void enableButtons(Ref<Node> node, bool enabled);
// The same for the slides of all ShowAnimations: locked, they stand at their end at once.
void lockAppearing(Ref<Node> node, bool locked);

// The only thing that the button does from now on.
void setOnlyClick(Ref<Button> button, std::function<void()> action);
// As the finger goes down on the node, and lifts again.
void onPress(Ref<Node> node, std::function<void()> down, std::function<void()> up = {});

// A moment of the server's in the time of the player's zone.
DateTime inLocalTime(DateTime utc);
// For what is shown once a day: a preference holds the local time from which it may show again.
inline DateTime nextLocalMidnight() {
    return DateTime::localNow().date() + TimeSpan::fromSeconds(24 * 3600);
}

}  // namespace tarnhold
