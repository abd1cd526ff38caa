/*
 * Binds the tracks of a clip to live nodes, plays them, and makes clips where none is written. The
 * constructor finds the node and component of each track and reads the present value, so it has to
 * run before the first `show`; `restore` writes those values back. `read` and `write` share one
 * form of key, and `ownerOf` decides which component both work on. For states without a written
 * clip, `eachOwner` searches the components around an animator or timeline, and `makeClip` and
 * `hasCues` work with the cues that these ask for.
 */
#include "engine/animation/ClipRun.h"

#include <cmath>

#include "core/base/Error.h"
#include "core/base/Hash.h"
#include "engine/loop/Guard.h"
#include "engine/objects/Node.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/Renderers.h"
#include "engine/widgets/Image.h"

namespace tarnhold::engine {
namespace {

// Where a graphic or renderer keeps these; null when it has none.
Color* colorIn(Component& component) {
    if (auto* graphic = castTo<Graphic>(component)) return &graphic->color;
    if (auto* renderer = castTo<SpriteRenderer>(component)) return &renderer->color;
    auto* renderer = castTo<MeshRenderer>(component);
    return renderer ? &renderer->color : nullptr;
}
Shared<Sprite>* spriteIn(Component& component) {
    if (auto* image = castTo<Image>(component)) return &image->sprite;
    if (auto* renderer = castTo<SpriteRenderer>(component)) return &renderer->sprite;
    auto* renderer = castTo<MeshRenderer>(component);
    return renderer ? &renderer->sprite : nullptr;
}

template <class F>
Ref<Component> firstWith(const Node& node, F&& place) {
    for (const auto& component : node.ownComponents())
        if (place(*component)) return component.get();
    return {};
}

// The component that shows the property; none when the node itself does.
Ref<Component> ownerOf(Moved what, Node& node) {
    switch (what) {
        case Moved::alpha:
            if (const auto group = node.get<CanvasGroup>()) return group;
            // A graphic's own alpha will do while the node has no children, since writing its
            // colour doesn't reach them.
            if (const auto graphic = node.get<Graphic>(); graphic && node.childCount() == 0) return graphic;
            // Constructing a run can thus add a component to the node; `restore` sets its alpha
            // back but leaves it there.
            return node.add<CanvasGroup>();
        case Moved::color:
            return firstWith(node, colorIn);
        case Moved::fill:
            return node.get<Image>();
        case Moved::sprite:
            return firstWith(node, spriteIn);
        default:
            return {};
    }
}

ClipTrack::Key read(Moved what, const Node& node, Component* component) {
    const auto number = [](float value) { return ClipTrack::Key{0, {value, 0, 0, 0}, nullptr}; };
    switch (what) {
        case Moved::x:
            return number(node.position().x);
        case Moved::y:
            return number(node.position().y);
        case Moved::z:
            return number(node.position().z);
        case Moved::turn: {
            // Takes the angle from where the x axis points, in degrees from -180 to 180: a quarter
            // turn points it to (0, 1), which reads as 90, and a turn of 270 reads as -90.
            const Float3 right = node.rotation() * Float3{1, 0, 0};
            return number(std::atan2(right.y, right.x) * 57.29578f);
        }
        case Moved::scale:
            return number(node.scale().x);
        case Moved::active:
            return number(node.active() ? 1 : 0);
        case Moved::alpha:
            if (const auto* group = dynamic_cast<const CanvasGroup*>(component)) return number(group->alpha);
            return number(component ? static_cast<const Graphic*>(component)->color.a : 1);
        case Moved::color: {
            const Color color = component ? *colorIn(*component) : Color();
            return {0, {color.r, color.g, color.b, color.a}, nullptr};
        }
        case Moved::fill:
            return number(component ? static_cast<const Image*>(component)->fill_amount : 1);
        case Moved::sprite:
            return {0, {}, component ? *spriteIn(*component) : nullptr};
    }
    return {};
}

// It stays there, even at 0, where other nodes flow with their neighbours.
void moveTo(Node& node, Float3 position) {
    node.setPosition(position);
    node.stay();
}

void write(Moved what, Node& node, Component* component, const ClipTrack::Key& key) {
    const float number = key.value.x;
    // The other axes are kept from the node, so separate tracks for x and y add up to one
    // position.
    Float3 position = node.position();
    switch (what) {
        case Moved::x:
            position.x = number;
            return moveTo(node, position);
        case Moved::y:
            position.y = number;
            return moveTo(node, position);
        case Moved::z:
            position.z = number;
            return node.setPosition(position);
        case Moved::turn:
            return node.setRotation(Quaternion::Euler(0, 0, number));
        case Moved::scale:
            return node.setScale({number, number, 1});
        case Moved::active:
            return node.setActive(number != 0);
        default:
            break;
    }
    // The remaining properties live in a component; where there is none, nothing is written.
    if (!component) return;
    if (auto* group = dynamic_cast<CanvasGroup*>(component)) {
        group->alpha = number;
    } else if (what == Moved::alpha) {
        static_cast<Graphic*>(component)->color.a = number;
    } else if (what == Moved::color) {
        *colorIn(*component) = {key.value.x, key.value.y, key.value.z, key.value.w};
    } else if (what == Moved::fill) {
        static_cast<Image*>(component)->fill_amount = number;
    } else if (what == Moved::sprite) {
        *spriteIn(*component) = std::dynamic_pointer_cast<Sprite>(key.asset);
    }
}

ClipTrack::Key valueAt(const ClipTrack& track, double time) {
    // `next` is the first key later than `time`, so the keys must be in order of time, and there
    // must be at least one. Of several keys at the same time the last counts, and the division
    // below can't be by 0. With "0:0.8 0.3:1" at 0.15 the share is 0.5 and the value 0.9; from 0.3
    // on it stays 1.
    const auto next = std::upper_bound(track.keys.begin(), track.keys.end(), time,
                                       [](double at, const ClipTrack::Key& key) { return at < key.time; });
    if (next == track.keys.begin()) return track.keys.front();
    const ClipTrack::Key& last = next[-1];
    if (next == track.keys.end() || track.what == Moved::sprite || track.what == Moved::active) return last;
    const auto share = static_cast<float>((time - last.time) / (next->time - last.time));
    return {time, lerp(last.value, next->value, share), nullptr};
}

// Whether a field, one of its members or elements refers to the object.
bool refersTo(const FieldType& type, void* place, const Object& object) {
    if (isReference(type)) return static_cast<Handle*>(place)->object() == &object;
    bool found = false;
    if (type.kind == FieldKind::record) {
        // The callback can't end `each`, so `found` keeps the remaining members from being
        // searched.
        type.record().each(place,
                           [&](const Field& field, void* at) { found = found || refersTo(*field.type, at, object); });
    } else if (type.kind == FieldKind::array || type.kind == FieldKind::list) {
        for (std::size_t i = 0; i < type.count(place) && !found; ++i)
            found = refersTo(*type.element, type.at(place, i), object);
    }
    return found;
}

// The name of the component's field that refers to the object; empty for none.
std::string_view fieldWith(Component& component, const Object& object) {
    for (const ComponentType::Fields& part : component.type().fields)
        for (const Field& field : part.own)
            if (refersTo(*field.type, field.at(part.record(component)), object)) return field.name;
    return {};
}

// Whether files or FIELDS can give the class an animator or timeline.
bool hasFieldForMotions(const ComponentType& type) {
    for (const ComponentType::Fields& part : type.fields)
        for (const Field& field : part.own) {
            const FieldType* held = field.type;
            while (held->element && !isReference(*held)) held = held->element;
            if (isReference(*held) && (held->element->name == "Animator" || held->element->name == "Timeline"))
                return true;
        }
    return false;
}

// visit(component, the field that refers to it)
template <class F>
void eachOwner(const Motion& animated, F&& visit) {
    bool has_owner = false;
    std::vector<Component*> seekers;  // have cues, but no field for what raises them
    std::vector<Ref<Node>> places;
    for (Ref<Node> at = animated.node(); at; at = at->parent()) places.push_back(at);
    // A node in both lists is taken once; otherwise its components would be visited twice and
    // `makeClip` would add their cues twice.
    for (const Ref<Node>& from : animated.linked_from)
        if (from && std::find(places.begin(), places.end(), from) == places.end()) places.push_back(from);
    for (const Ref<Node>& at : places) {
        for (const auto& component : at->ownComponents()) {
            if (component->type().cues.empty()) continue;
            const std::string_view name = fieldWith(*component, animated);
            // On the animation's own node a component with cues counts without any field;
            // elsewhere a field of it must refer to the animation.
            if (!name.empty() || at == animated.node()) {
                has_owner = true;
                visit(*component, name);
            } else if (!hasFieldForMotions(component->type())) {
                seekers.push_back(component.get());
            }
        }
    }
    // One that stands in nobody's field was found by the code of a component above.
    if (has_owner || seekers.empty()) return;
    // This pass includes the components without cues, which the first one skipped: if one of them
    // holds the animation, the seekers aren't visited.
    for (const Ref<Node>& at : places)
        for (const auto& component : at->ownComponents())
            if (!fieldWith(*component, animated).empty()) return;
    for (Component* const seeker : seekers) visit(*seeker, {});
}

// The first in the scene that has such a component.
Ref<Node> nodeOf(const std::string& class_name) {
    const ComponentType* type = findType(class_name);
    if (!type) return {};
    // Inactive nodes count, so a screen that is hidden is found too.
    for (const Ref<Component>& component : sceneTop().below<Component>(Inactive::count))
        if (type->matches(*component)) return component->node();
    return {};
}

}  // namespace

ClipRun::ClipRun(Shared<const AnimationClip> played, Ref<Node> below) : clip(std::move(played)), _below(below) {
    for (const ClipTrack& track : clip->tracks) {
        const Ref<Node> node = track.path.empty() ? below : below->find(track.path);
        const Ref<Component> owner = node ? ownerOf(track.what, *node) : nullptr;
        // One entry for each track, even where the node is missing, so that the same index fits
        // tracks, targets and remembered values.
        _targets.push_back({node, owner});
        _before.push_back(node ? read(track.what, *node, owner.get()) : ClipTrack::Key());
    }
}

void ClipRun::jump(double to) {
    time = std::clamp(to, 0.0, clip->length);
    _next_cue = 0;
    // From the start nothing is left out: a cue at 0 is still sent by the next `advance`.
    if (to <= 0) return;
    // A cue exactly at the target is still to come, except at the end, where all are passed. With
    // cues at 0.2 and 0.4 in a clip of 0.4, a jump to 0.2 leaves both to be sent and a jump to 0.4
    // neither.
    const auto passed = [&](const ClipCue& cue) { return cue.time < time || time >= clip->length; };
    while (_next_cue < clip->cues.size() && passed(clip->cues[_next_cue])) ++_next_cue;
}

void ClipRun::show() const {
    // The size is read anew each round, since writing `active` may hide the animator, whose
    // `rebind` then empties this run.
    for (std::size_t i = 0; i < _targets.size(); ++i)
        if (Node* node = _targets[i].node.get())
            write(clip->tracks[i].what, *node, _targets[i].component.get(), valueAt(clip->tracks[i], time));
}

void ClipRun::restore() const {
    for (std::size_t i = 0; i < _targets.size(); ++i)
        if (Node* node = _targets[i].node.get())
            write(clip->tracks[i].what, *node, _targets[i].component.get(), _before[i]);
}

void ClipRun::send(const ClipCue& cue) const {
    // `cue` refers into this clip's own list, which therefore has to outlive the call.
    const Shared<const AnimationClip> kept = clip;  // a listener may end this run
    // The id tells a cue without a receiver from one whose receiver is gone: the second is
    // dropped, not spread to the whole node.
    if (cue.only.id() == 0) {
        // "UIShop.OnOpened" goes as OnOpened to the first node with a UIShop; a plain "OnHalf"
        // goes to the node that the run was made for.
        const std::size_t dot = cue.operation.find('.');
        const Ref<Node> hears = dot == std::string::npos ? _below : nodeOf(cue.operation.substr(0, dot));
        if (hears) engine::send(hears, cue.operation.substr(dot + 1), cue.value);
        return;
    }
    const Ref<Component> target = cue.only;
    const Operation* call = target ? target->type().findCall(cue.operation) : nullptr;
    if (call) guard(*target, cue.operation, [&] { call->call(*target, cue.value); });
}

void checkClip(const AnimationClip& clip, const Node& below) {
    for (const ClipTrack& track : clip.tracks)
        if (!track.path.empty() && !below.find(track.path))
            throw FormatError(clip.name + ": there is no node " + track.path);
    if (clip.cues.empty()) return;
    const auto types = allTypes();
    for (const ClipCue& cue : clip.cues) {
        const std::size_t dot = cue.operation.find('.');  // none: npos + 1 is 0
        const std::string class_name = dot == std::string::npos ? "" : cue.operation.substr(0, dot);
        const std::string operation = cue.operation.substr(dot + 1);
        // Asks the registered classes, not the nodes present: a cue passes if some class has the
        // operation, even when no such component exists yet.
        const bool heard = std::any_of(types.begin(), types.end(), [&](const ComponentType* type) {
            return (class_name.empty() || type->name == class_name) && type->findCall(operation);
        });
        if (!heard) throw FormatError(clip.name + ": nobody listens to " + cue.operation);
    }
}

Shared<AnimationClip> makeClip(const Motion& animated, const std::string& state, double length) {
    auto clip = std::make_shared<AnimationClip>();
    clip->name = state;
    clip->length = length;
    eachOwner(animated, [&](Component& owner, std::string_view field) {
        const std::vector<Cue> cues = cuesOf(owner.type(), state.empty() ? field : state);
        for (std::size_t i = 0; i < cues.size(); ++i) {
            // The cues of each owner are spread on their own: 3 of them in 0.3 s fall at 0.1, 0.2
            // and 0.3. They carry their owner, so that `send` calls the component that asked and
            // no other with the same operation.
            const double time = length * static_cast<double>(i + 1) / static_cast<double>(cues.size());
            clip->cues.push_back({time, std::string(cues[i].operation),
                                  cues[i].has_number ? MessageValue(cues[i].number) : MessageValue(), &owner});
        }
    });
    // `advance` and `jump` walk the list in order and stop at the first cue that isn't due, so it
    // has to be sorted. Two owners with 1 and 2 cues in 0.3 s give 0.3, 0.15, 0.3, which becomes
    // 0.15, 0.3, 0.3; being stable, the sort keeps the first owner's 0.3 ahead.
    std::stable_sort(clip->cues.begin(), clip->cues.end(),
                     [](const auto& a, const auto& b) { return a.time < b.time; });
    return clip;
}

bool hasCues(const Motion& animated, int state_hash, std::string* name) {
    bool found = false;
    eachOwner(animated, [&](Component& owner, std::string_view) {
        for (const std::string_view state : cueStates(owner.type())) {
            // `eachOwner` goes on after a match, so `found` makes the first one count. Without a
            // match `name` stays as the caller set it.
            if (found || nameHash(state) != state_hash) continue;
            found = true;
            if (name) *name = state;
        }
    });
    return found;
}

}  // namespace tarnhold::engine
