/*
 * Finds ways with A* over points on mesh edges, so that a way can turn at corners and cross open
 * edges in a straight line. A search starts from the edges around the start, takes one open node a
 * step until none is left or the step limit is hit, and is then linked forwards and thinned out. A
 * way that is found does not end it but becomes the bound that open nodes must beat. The work
 * happens in memory shared by a thread's finders, and the resulting nodes are copied into the
 * finder that asked.
 */
#include "match/field/nav/NavMesh2D_PathFinder.h"

#include <array>
#include <deque>

#include "core/base/OrderedMap.h"
#include "match/field/nav/NavMesh2D.h"

namespace tarnhold {
namespace {

// The 500th step still runs and the 501st fails the search, even if a way was found by then, which
// bounds the cost of one call.
constexpr int most_steps = 500;
constexpr IntFloat point_threshold = IntFloat::fromRaw(10);  // nearer points of a path are the same

using Node = NavMesh2D_PathNode;

// Two nodes are the same place when they share the edge and the position.
struct Place {
    int edge = 0;
    Vector2 position;
    friend bool operator==(const Place&, const Place&) = default;
};
struct PlaceHash {
    // The edge alone is enough: equal places have equal edges, and points that share an edge are
    // told apart by operator==.
    std::size_t operator()(const Place& place) const { return static_cast<std::size_t>(place.edge); }
};

}  // namespace

// One search. Its sets are walked in the order of their places, which settles ties on all clients alike. A
// thread keeps their memory for all its agents; only the path goes to the agent's finder.
class NavMesh2D_PathFinder::AStar {
public:
    SearchState state = SearchState::Init;
    int step = 0;
    Node *path_start = nullptr, *path_end = nullptr;

    void PrepareSearch(NavMesh2D& mesh, Vector2 start, Vector2 end, int wall_mask);
    void SearchStep_Internal();
    void PostProcessSearch();

private:
    struct Open {
        Node* node = nullptr;
        IntFloat cost;
    };
    // Where a way reaches an edge: one point of it, or both of its ends.
    struct Advance {
        std::array<Vector2, 2> positions;
        int count = 1;
    };

    static bool moveOntoMesh(NavMesh2D& mesh, Vector2& pos, Ptr<NavMesh2D_Triangle>& triangle);
    Advance AdvanceNode(const NavMesh2D_Edge& edge, Vector2 from) const;
    void TryAdvanceNode(Node& from, NavMesh2D_Edge& edge, Vector2 position);
    Node* PopOpenList();
    void CompleteSearch() { state = path_end ? SearchState::Success : SearchState::Fail; }
    Node* create(Vector2 position, NavMesh2D_Edge* edge, Node* parent, IntFloat path_length);

    Vector2 _end;
    NavMesh2D_Triangle* _target_triangle = nullptr;
    int _wall_mask = 0;
    OrderedMap<Place, Open, PlaceHash> _open_list;
    OrderedMap<Place, IntFloat, PlaceHash> _closed_list;  // with the cost
    std::vector<Place> _del_list;
    // A deque, because growing it at the back leaves the nodes where they are; the open list and
    // the parent links hold their addresses.
    std::deque<Node> _nodes;
    std::size_t _used = 0;
};

int NavMesh2D_PathNode::wall_mask() const {
    return triangle ? triangle->wall_mask : 3;
}

IntFloat NavMesh2D_PathNode::GetDistance(Vector2 a, Vector2 b) {
    return RVO::squareRoot((b - a).sqrMagnitude());
}

Ptr<Node> NavMesh2D_PathFinder::Search(NavMesh2D& mesh, Vector2 start, Vector2 end, int wall_mask) {
    static thread_local AStar search;
    Reset();
    search.PrepareSearch(mesh, start, end, wall_mask);
    while (search.state == SearchState::Searching) search.SearchStep_Internal();
    state = search.state;
    step = search.step;
    if (state != SearchState::Success) return {};
    search.PostProcessSearch();

    std::size_t count = 0;
    for (const Node* node = search.path_start; node; node = node->child.get()) ++count;
    // The links are addresses into this vector, so it must not grow later. The two spare places
    // are for createNode, which throws rather than reallocate.
    _nodes.reserve(count + 2);
    for (const Node* node = search.path_start; node; node = node->child.get()) _nodes.push_back(*node);
    // The copies still point at neighbours in the shared memory, which the next search on this
    // thread overwrites.
    linkPath();
    return path_start;
}

Ptr<Node> NavMesh2D_PathFinder::SearchForAirUnit(NavMesh2D&, Vector2 start, Vector2 end) {
    Reset();
    createNode(start);
    createNode(end);
    linkPath();
    state = SearchState::Success;
    return path_start;
}

void NavMesh2D_PathFinder::Reset() {
    _nodes.clear();
    path_start = path_end = nullptr;
}

Ptr<Node> NavMesh2D_PathFinder::createNode(Vector2 position) {
    if (_nodes.capacity() == 0) _nodes.reserve(2);
    if (_nodes.size() == _nodes.capacity()) throw ArgumentError("a path has room for two more nodes");
    _nodes.emplace_back().position = position;
    return &_nodes.back();
}

void NavMesh2D_PathFinder::linkPath() {
    for (std::size_t i = 0; i < _nodes.size(); ++i) {
        _nodes[i].parent = i > 0 ? &_nodes[i - 1] : nullptr;
        _nodes[i].child = i + 1 < _nodes.size() ? &_nodes[i + 1] : nullptr;
    }
    path_start = &_nodes.front();
    path_end = &_nodes.back();
}

void NavMesh2D_PathFinder::AStar::PrepareSearch(NavMesh2D& mesh, Vector2 start, Vector2 end, int wall_mask) {
    _open_list.clear();
    _closed_list.clear();
    _used = 0;
    step = 0;
    path_start = path_end = nullptr;
    // Stands until the search is ready, so a start or end that can't be brought onto the mesh
    // counts as a failure.
    state = SearchState::Fail;

    Ptr<NavMesh2D_Triangle> source, target;
    if (!moveOntoMesh(mesh, start, source) || !moveOntoMesh(mesh, end, target)) return;
    // Must be set before the first create, which measures the distance to it.
    _end = end;
    _target_triangle = target.get();
    _wall_mask = wall_mask;
    path_start = create(start, nullptr, nullptr, IntFloat::zero);
    path_start->triangle = source.get();
    // A triangle is convex, so the straight line between two points in it stays inside, and no
    // step is needed.
    if (source == target) {
        path_end = create(end, nullptr, path_start, Node::GetDistance(start, end));
        state = SearchState::Success;
        return;
    }
    for (NavMesh2D_Edge* edge : source->edges) {
        const Advance advance = AdvanceNode(*edge, start);
        for (int i = 0; i < advance.count; ++i) {
            const Vector2 position = advance.positions[i];
            Node* node = create(position, edge, path_start, Node::GetDistance(position, start));
            _open_list.set({edge->index, position}, {node, node->cost});
        }
    }
    state = SearchState::Searching;
}

bool NavMesh2D_PathFinder::AStar::moveOntoMesh(NavMesh2D& mesh, Vector2& pos, Ptr<NavMesh2D_Triangle>& triangle) {
    triangle = mesh.PickTriangle(pos);
    return triangle || mesh.FindClosestSafePosition(pos, triangle, pos);
}

void NavMesh2D_PathFinder::AStar::SearchStep_Internal() {
    if (_open_list.empty()) return CompleteSearch();
    if (++step > most_steps) {
        state = SearchState::Fail;
        return;
    }
    Node& node = *PopOpenList();
    // The node lies on an edge of the target triangle, so the rest is a straight line. It is not
    // expanded further, but the other open nodes are still tried; on equal length the earlier way
    // stays.
    if (node.edge->ContainsTriangle(*_target_triangle)) {
        const IntFloat length = node.path_length + Node::GetDistance(node.position, _end);
        if (!path_end || length < path_end->path_length) path_end = create(_end, nullptr, &node, length);
        return;
    }
    for (NavMesh2D_Edge* edge : node.edge->edges) {
        const Advance advance = AdvanceNode(*edge, node.position);
        for (int i = 0; i < advance.count; ++i) TryAdvanceNode(node, *edge, advance.positions[i]);
    }
    // The cost is kept so that TryAdvanceNode can open the place again when a cheaper way reaches
    // it.
    _closed_list.set({node.edge->index, node.position}, node.cost);
}

// To the corner that the way comes from, to where the straight line to the end crosses the edge, or to its ends.
NavMesh2D_PathFinder::AStar::Advance NavMesh2D_PathFinder::AStar::AdvanceNode(const NavMesh2D_Edge& edge,
                                                                              Vector2 from) const {
    const Vector2 p0 = edge.points[0]->position, p1 = edge.points[1]->position;
    // From a corner of this edge the way changes the edge without walking, which lets it turn
    // around the corner. That is why a Place needs the edge besides the position.
    if (from == p0) return {{p0}};
    if (from == p1) return {{p1}};
    // An edge that is a wall for this mask is not crossed on the straight line and offers only its
    // ends.
    if (!edge.IsWall(_wall_mask)) {
        const NavMesh2D_Edge::Crossing crossing = edge.FindIntersection(from, _end);
        if (crossing.segments_intersect) return {{crossing.intersection}};
    }
    return {{p0, p1}, 2};
}

// Keeps the node unless the same place was reached at less cost, or the end was.
void NavMesh2D_PathFinder::AStar::TryAdvanceNode(Node& from, NavMesh2D_Edge& edge, Vector2 position) {
    const IntFloat length = from.path_length + Node::GetDistance(from.position, position);
    const IntFloat cost = length + Node::GetDistance(position, _end);
    // The end node has no distance left, so its cost is the length of the way found. The cost here
    // counts the rest as a straight line, so a larger one can't lead to a shorter way.
    if (path_end && cost > path_end->cost) return;
    const Place place{edge.index, position};
    if (const Open* open = _open_list.find(place)) {
        // With 40 walked, 10 to this position and 30 from there to the end, the cost is 80: an
        // open entry at 80 stays, one at 85 is replaced.
        if (open->cost <= cost) return;
        _open_list.remove(place);
    }
    if (const IntFloat* closed = _closed_list.find(place)) {
        if (*closed <= cost) return;
        _closed_list.remove(place);
    }
    Node* node = create(position, &edge, &from, length);
    _open_list.set(place, {node, node->cost});
}

// The cheapest node, the earlier place on equal cost. What can't beat the way that was found is dropped.
Node* NavMesh2D_PathFinder::AStar::PopOpenList() {
    _del_list.clear();
    const decltype(_open_list)::Entry* best = nullptr;
    for (const auto& entry : _open_list) {
        if (path_end && entry.value.cost > path_end->cost) {
            // Only noted here, since the list is being walked; the removal follows after the loop.
            _del_list.push_back(entry.key);
            _closed_list.remove(entry.key);
        }
        // Entries over the bound take part too, so there is a best one whenever the list isn't
        // empty, which the caller has checked.
        if (!best || entry.value.cost < best->value.cost) best = &entry;
    }
    const Place place = best->key;
    Node* node = best->value.node;
    for (const Place& dropped : _del_list) _open_list.remove(dropped);
    _open_list.remove(place);
    return node;
}

// Links the way from the start and leaves out points that lie on each other.
void NavMesh2D_PathFinder::AStar::PostProcessSearch() {
    path_end->triangle = _target_triangle;
    for (Node* node = path_end; node != path_start; node = node->parent.get()) {
        // Compares with the last node that was kept, not with the direct neighbour. If the two
        // points before the end lie raw 6 and raw 14 away from it, the first is skipped and the
        // second becomes its parent. The start is kept however near it is.
        Ptr<Node> before = node->parent;
        while (before.get() != path_start && (before->position - node->position).magnitude() < point_threshold)
            before = before->parent;
        node->parent = before;
        before->child = node;
    }
}

Node* NavMesh2D_PathFinder::AStar::create(Vector2 position, NavMesh2D_Edge* edge, Node* parent, IntFloat path_length) {
    // Nodes of earlier searches are used again before the deque grows, so the old content has to
    // be cleared. A node dropped from the open list keeps its slot until the next PrepareSearch.
    if (_used == _nodes.size()) _nodes.emplace_back();
    Node& node = _nodes[_used++];
    node = {};
    node.position = position;
    node.edge = edge;
    node.parent = parent;
    node.path_length = path_length;
    node.distance_to_end = Node::GetDistance(position, _end);
    node.cost = node.path_length + node.distance_to_end;
    return &node;
}

}  // namespace tarnhold
