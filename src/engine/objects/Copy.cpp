/*
 * Copies a subtree of nodes in two passes. copyTree() first makes all nodes and components and
 * notes each original's id with its copy; only then copyFields() assigns the fields, as a
 * reference may point to something further on in the tree. putBelow() last hands the finished tree
 * to its parent, which owns it from then on.
 */
#include <unordered_map>

#include "engine/objects/Node.h"

namespace tarnhold::engine {

// A copy of a subtree in the making.
class Copy {
public:
    explicit Copy(const Node& source) : _top(copyTree(source)) {
        for (const auto& [from, to] : _components) copyFields(*from, *to);
    }

    Node& putBelow(Node& parent) {
        // Hangs the top in as inactive and gives it its own flag through setActive() afterwards,
        // so that activation finds the parent set and the fields filled.
        const bool active = std::exchange(_top->_active, false);
        _top->_parent = &parent;
        Node& node = *parent._children.emplace_back(std::move(_top));
        node.setActive(active);
        return node;
    }

private:
    std::unique_ptr<Node> copyTree(const Node& source) {
        std::unique_ptr<Node> node(new Node(source._name));
        _copies[source.id()] = node.get();
        node->tag = source.tag;
        node->layer = source.layer;
        node->is_static = source.is_static;
        node->_position = source._position;
        node->_flows = source._flows;
        node->_size = source._size;
        node->_pivot = source._pivot;
        node->_anchor_low = source._anchor_low;
        node->_anchor_high = source._anchor_high;
        node->_rotation = source._rotation;
        node->_scale = source._scale;
        node->_active = source._active;
        for (const auto& component : source._components) {
            // Only type, node and enabled are set here: _created, _started and the like keep their
            // defaults, so the copy goes through its own callbacks from the start.
            Component& made = *node->_components.emplace_back(component->_type->make());
            made._type = component->_type;
            made._node = node.get();
            made._enabled = component->_enabled;
            _copies[component->id()] = &made;
            _components.emplace_back(component.get(), &made);
        }
        for (const auto& child : source._children) node->_children.emplace_back(copyTree(*child))->_parent = node.get();
        return node;
    }

    void copyFields(Component& from, Component& to) {
        for (const ComponentType::Fields& part : from._type->fields) {
            for (const Field& field : part.own) {
                void* place = field.at(part.record(to));
                field.type->assign(place, field.at(part.record(from)));
                turnReferences(*field.type, place);
            }
        }
    }

    // References into the source point into the copy, also those inside of records and lists.
    void turnReferences(const FieldType& type, void* place) {
        if (isReference(type)) {
            // A reference to original 7 whose copy is 20 becomes one to 20; one to something
            // outside the subtree isn't found and keeps its target.
            auto& reference = *static_cast<Handle*>(place);
            const auto found = _copies.find(reference.id());
            if (found != _copies.end()) reference = Handle(*found->second);
        } else if (type.kind == FieldKind::record) {
            type.record().each(place, [&](const Field& field, void* at) { turnReferences(*field.type, at); });
        } else if (type.kind == FieldKind::array || type.kind == FieldKind::list ||
                   type.kind == FieldKind::dictionary) {
            for (std::size_t at = 0; at < type.count(place); ++at)
                if (void* element = type.at(place, at)) turnReferences(*type.element, element);
        }
    }

    // This and _components must be declared before _top: members are initialized in this order,
    // and copyTree(), which makes _top, already fills them.
    std::unordered_map<int, Object*> _copies;  // by the id of the original
    std::vector<std::pair<Component*, Component*>> _components;
    std::unique_ptr<Node> _top;
};

Ref<Node> copy(Ref<Node> node, Ref<Node> parent) {
    Node& to = parent.id() == 0 ? sceneTop() : *parent;
    return &Copy(*node).putBelow(to);
}

}  // namespace tarnhold::engine
