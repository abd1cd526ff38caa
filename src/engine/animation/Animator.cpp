/*
 * Runs one clip per layer through time and puts back what the clips changed when the node is
 * hidden. A trigger waits in `_triggers` until `advance`, where `clipOf` finds or makes its clip
 * and `enter` starts it; `play` enters at once. A layer then sends cues, writes its tracks and may
 * go on into the next state. Cues and listeners can call back into the animator while this
 * happens, so a layer counts its `entries`, and a changed count ends the step under way.
 */
#include "engine/animation/Animator.h"

#include <algorithm>

#include "core/base/Error.h"
#include "engine/objects/Node.h"

namespace tarnhold::engine {
namespace {

// The operation is compared by its end, so a written "UIShop.OnOpened" satisfies an awaited
// "OnOpened". The number matters when one is awaited: an awaited 1 isn't met by 2 or by no number.
bool raises(const AnimationClip& clip, const ClipCue& awaited) {
    const int* const number = std::get_if<int>(&awaited.value);
    return std::any_of(clip.cues.begin(), clip.cues.end(), [&](const ClipCue& cue) {
        const int* const own = std::get_if<int>(&cue.value);
        return cue.operation.ends_with(awaited.operation) && (!number || (own && *own == *number));
    });
}

}  // namespace

void Animator::setTrigger(int id) {
    // With no written states any trigger is taken, and `clipOf` makes a clip for it.
    if (!node()->activeInScene() || (!states.empty() && !has(id))) return;
    if (std::find(_triggers.begin(), _triggers.end(), id) == _triggers.end()) _triggers.push_back(id);
}

void Animator::setFloat(int id, float value) {
    if (node()->activeInScene()) _parameters[id] = value;
}

float Animator::getFloat(int id) const {
    const auto found = _parameters.find(id);
    return found == _parameters.end() ? 0 : found->second;
}

bool Animator::has(int id) const {
    const auto named = [&](const Shared<AnimationClip>& clip) { return nameHash(clip->name) == id; };
    return std::any_of(states.begin(), states.end(), named) || hasCues(*this, id);
}

Shared<AnimationClip> Animator::clipOf(int state) const {
    for (const Shared<AnimationClip>& clip : states)
        if (nameHash(clip->name) == state) return clip;
    std::string name = "default";
    const bool known = hasCues(*this, state, &name);
    if (!known && !states.empty()) return nullptr;
    return makeClip(*this, known ? name : "?", made_length);
}

void Animator::play(int state, int layer, float at) {
    const Shared<AnimationClip> clip = node()->activeInScene() ? clipOf(state) : nullptr;
    if (clip) enter(clip, state, layer, clip->length * at);
}

void Animator::enter(Shared<const AnimationClip> clip, int state, int layer, double at) {
    Playing& playing = _layers[layer];
    // Tells an `advance` further up the call stack that its run has been replaced.
    ++playing.entries;
    playing.run = ClipRun(clip, node());
    playing.run.jump(at);
    const auto same = [&](const ClipRun& run) { return run.clip == clip; };
    // The first run of a clip read the nodes before that clip moved them; a later one may have
    // read the clip's own poses.
    if (!clip->tracks.empty() && std::none_of(_touched.begin(), _touched.end(), same)) _touched.push_back(playing.run);
    entered(state, layer);
}

void Animator::advance(double seconds) {
    const Ref<Animator> self = this;
    // The list is emptied first, so a trigger that a listener sets meanwhile waits for the next
    // call.
    for (const int trigger : std::exchange(_triggers, {}))
        if (const Shared<AnimationClip> clip = clipOf(trigger))
            enter(clip, trigger, std::max(0, layerIndex(clip->layer)), 0);
    // A copy of the keys, as a cue may add a layer; that one starts with the next call.
    std::vector<int> layers;
    for (const auto& [layer, playing] : _layers) layers.push_back(layer);
    for (const int layer : layers)
        if (self && active()) advance(layer, seconds * speed);
}

// What a cue calls may enter another state, hide the node or destroy it: then this way through time ends.
void Animator::advance(int layer, double seconds) {
    const Ref<Animator> self = this;
    // Time left over goes to the following state: 0.5 s in a clip of 0.4 leaves 0.1. The limit of
    // 8 stops states of no length that follow each other in a circle.
    for (int followed = 0; followed < 8; ++followed) {
        const int entry = _layers[layer].entries;
        const auto goes_on = [&] { return self && active() && _layers[layer].entries == entry; };
        ClipRun& run = _layers[layer].run;
        if (!run) return;
        const double left = run.advance(seconds, goes_on);
        if (!goes_on()) return;
        // At weight 0 the cues and the following states still go on; just the writing is left out.
        if (_layers[layer].weight > 0) run.show();
        if (!goes_on() || !run.ended() || run.clip->next.empty()) return;
        const int next = nameHash(run.clip->next);
        const Shared<AnimationClip> clip = clipOf(next);
        if (!clip) return;
        enter(clip, next, layer, 0);
        seconds = left;
    }
}

void Animator::onLoaded() {
    for (const Shared<AnimationClip>& clip : states) {
        checkClip(*clip, *node());
        const Shared<AnimationClip> made = makeClip(*this, clip->name, clip->length);
        for (const ClipCue& awaited : made->cues)
            if (!raises(*clip, awaited)) throw FormatError(clip->name + ": it never raises " + awaited.operation);
        if (!clip->next.empty() && !has(clip->next))
            throw FormatError(clip->name + ": there is no state " + clip->next);
    }
}

void Animator::onEnabled() {
    Motion::onEnabled();
    if (!_layers[0].run) play("default");
}

void Animator::rebind() {
    const std::vector<ClipRun> touched = std::exchange(_touched, {});  // restoring may hide the node
    // Newest first, so that the oldest values win: if one clip took x from 0 to 5 and the next
    // remembered 5, x goes back to 5 and then to 0.
    for (auto run = touched.rbegin(); run != touched.rend(); ++run) run->restore();
    _triggers.clear();
    _parameters.clear();
    for (auto& [layer, playing] : _layers) {
        playing.run = {};
        ++playing.entries;
        if (!active()) playing.weight = 1;
    }
    if (active()) play("default");
}

float Animator::nextLength(int layer) const {
    for (const int trigger : _triggers)
        if (const Shared<AnimationClip> clip = clipOf(trigger); clip && std::max(0, layerIndex(clip->layer)) == layer)
            return static_cast<float>(clip->length);
    const auto found = _layers.find(layer);
    return found == _layers.end() || !found->second.run ? 0 : static_cast<float>(found->second.run.clip->length);
}

int Animator::layerIndex(std::string_view name) const {
    // Layers are numbered by their first appearance in `states`: "", "face", "", "hand" make face
    // 1 and hand 2, so reordering the states can renumber them.
    std::vector<std::string_view> names{""};
    for (const Shared<AnimationClip>& clip : states)
        if (std::find(names.begin(), names.end(), clip->layer) == names.end()) names.push_back(clip->layer);
    const auto found = std::find(names.begin(), names.end(), name);
    return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

void Animator::setLayerWeight(int layer, float weight) {
    _layers[layer].weight = weight;
}

bool Animator::onMember(std::string_view name, const JsonValue& value) {
    states.push_back(readClip(std::string(name), value));
    return true;
}

}  // namespace tarnhold::engine
