#pragma once

#include <deque>
#include <functional>

#include "engine/widgets/Forward.h"
#include "engine/widgets/ScrollView.h"

namespace tarnhold::engine {

// A list of any length: only the rows in view exist, taken from the pool. Each is told its number by the message
// ScrollCellIndex and may hide itself.
class LoopScrollRect : public ScrollView {
public:
    // Which template row index has; none: there is no such row.
    using MakeItemPrevCheck = std::function<Ref<Node>(int index)>;

    Ref<Node> source;                    // the template of all rows,
    MakeItemPrevCheck m_check_function;  // or what tells it
    int totalCount = 0;                  // takes effect with the next refill
    float spacing = 4;

    // Starts with row offset at the top. The view stays filled as far as there are rows.
    void RefillCells(int offset = 0);
    // Leaves offset rows below the bottom edge.
    void RefillCellsFromEnd(int offset = 0);
    void RefillCellsFromEndBottom(int offset = 0) { RefillCellsFromEnd(offset); }
    // Tells the present rows their numbers again.
    void RefreshCells();
    void ClearCells();
    // Moves row index to the top, or as near as the end allows, at this speed in units a second.
    void SrollToCell(int index, float speed);
    bool scrolling() const { return _target >= 0; }

    // 0 is the first row, 1 the end; 0.5 without rows. When all rows fit it is 0, and 1 while they are pulled past
    // the end.
    float verticalPosition() const override;
    void setVerticalPosition(float share) override;

    // Those that exist now, from the top; hidden ones too.
    std::vector<Ref<Node>> rows() const;
    int firstRow() const { return _first; }

    bool fits(Float2) const override { return _rows.empty(); }  // a short list can be pulled as well

    void onCreated() override;
    void onLateFrame() override;
    void onDestroyed() override { _rows.clear(); }

    using MakesParts = LoopScrollRect;
    FIELDS(LoopScrollRect, source, totalCount, spacing)

private:
    struct Row {
        Ref<Node> node;
        float height = 0;  // with the space below it; 0 when there is none to see
    };

    Rect contentBox() const override;
    void contentMoved() override;

    Row make(int index);
    void measure(Row& row);
    void tell(const Row& row, int index);
    void fill();
    void placeRows();
    void drop(Row& row);
    int end() const { return _first + static_cast<int>(_rows.size()); }
    float height() const;
    float lowerEdge() const;  // of the last row
    float above() const;      // rows above the upper edge, in units

    std::deque<Row> _rows;
    int _first = 0;    // the number of the first of them
    float _upper = 0;  // its upper edge, above the content's pivot
    int _target = -1;
    float _speed = 0;
    float _filled_height = 0;  // of the view, when it was last filled
    bool _filling = false;
};

}  // namespace tarnhold::engine
