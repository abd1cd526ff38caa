/*
 * Keeps the component classes by name and reads their cue texts. registerType() fills the registry
 * that findType() and allTypes() read. A cue text passes through split() into lines, states and
 * single cues, which cuesOf() and cueStates() collect. typeFaults() uses both halves to check the
 * registered classes, so it says something only after registration. Names and cues are views: the
 * texts behind them must outlive their use.
 */
#include "engine/objects/ComponentType.h"

#include <algorithm>
#include <charconv>
#include <unordered_map>

#include "core/base/Error.h"
#include "engine/objects/Component.h"

namespace tarnhold::engine {
namespace {

// Made at the first call, so registration works in whatever order static objects are initialized.
// The keys are views of type.name and the values bare pointers, so a registered type must live on.
std::unordered_map<std::string_view, const ComponentType*>& registered() {
    static std::unordered_map<std::string_view, const ComponentType*> instance;
    return instance;
}

}  // namespace

const Operation* ComponentType::findCall(std::string_view operation) const {
    for (const Operation& call : calls)
        if (call.name == operation) return &call;
    return nullptr;
}

// count is one more than the highest number given so far, so the list has a place for this class,
// and growing keeps the marks already made.
void noteClass(std::vector<bool>& classes, const Component& component) {
    classes.resize(ComponentType::count);
    classes[component.type().number] = true;
}

void registerType(const ComponentType& type) {
    // Registering the same type again changes nothing; only another type under the same name
    // throws.
    const auto [at, is_new] = registered().emplace(type.name, &type);
    if (!is_new && at->second != &type) throw KeyError("two component classes are called " + std::string(type.name));
}

const ComponentType* findType(std::string_view name) {
    const auto found = registered().find(name);
    return found == registered().end() ? nullptr : found->second;
}

std::vector<const ComponentType*> allTypes() {
    std::vector<const ComponentType*> all;
    for (const auto& [name, type] : registered()) all.push_back(type);
    std::sort(all.begin(), all.end(), [](const auto* a, const auto* b) { return a->name < b->name; });
    return all;
}

namespace {

// The parts between separators, without blanks around them.
std::vector<std::string_view> split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        // Without a further separator find gives npos, and min makes that the end of the text. "1
        // 3" gives "1", then "3"; empty parts, as from two blanks in a row, are dropped.
        const std::size_t end = std::min(text.find(separator), text.size());
        std::string_view part = text.substr(0, end);
        while (part.starts_with(' ')) part.remove_prefix(1);
        while (part.ends_with(' ')) part.remove_suffix(1);
        if (!part.empty()) parts.push_back(part);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

// visit(state, its cues)
template <class F>
void eachState(const ComponentType& type, F&& visit) {
    for (const std::string_view text : type.cues) {
        for (const std::string_view line : split(text, ';')) {
            const std::size_t colon = line.find(':');
            if (colon == line.npos) throw FormatError("no state in the cue \"" + std::string(line) + "\"");
            visit(split(line.substr(0, colon), ' ').at(0), line.substr(colon + 1));
        }
    }
}

Cue cueOf(std::string_view text) {
    Cue cue{text};
    // The whole text must be a number: for "3" end reaches the end of the text and the cue becomes
    // OnAnimationProcess with 3; "3a" stops early and stays an operation name.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), cue.number);
    cue.has_number = error == std::errc() && end == text.data() + text.size();
    if (cue.has_number) cue.operation = "OnAnimationProcess";
    return cue;
}

}  // namespace

std::vector<Cue> cuesOf(const ComponentType& type, std::string_view state) {
    std::vector<Cue> cues;
    eachState(type, [&](std::string_view name, std::string_view list) {
        if (name != state) return;
        for (const std::string_view cue : split(list, ' ')) cues.push_back(cueOf(cue));
    });
    return cues;
}

// A state written in two lines appears twice here, while cuesOf() joins the cues of both.
std::vector<std::string_view> cueStates(const ComponentType& type) {
    std::vector<std::string_view> states;
    eachState(type, [&](std::string_view name, std::string_view) { states.push_back(name); });
    return states;
}

std::vector<std::string> typeFaults() {
    std::vector<std::string> faults;
    for (const ComponentType* type : allTypes()) {
        const std::string name(type->name);
        for (const auto& part : type->fields) {
            for (const Field& field : part.own) {
                // Goes from a list or array down to what it holds. It must stop at a Ref, whose
                // element is no held value but names the class it refers to.
                const FieldType* held = field.type;
                while (held->element && !isReference(*held)) held = held->element;
                if (!isReference(*held)) continue;
                const std::string_view wanted = held->element->name;
                if (wanted != "Node" && wanted != "Component" && !findType(wanted))
                    faults.push_back(name + "." + std::string(field.name) + ": the class " + std::string(wanted) +
                                     " isn't registered");
            }
        }
        std::vector<std::string_view> raised;
        for (const std::string_view state : cueStates(*type))
            for (const Cue& cue : cuesOf(*type, state)) {
                // A number counts as OnAnimationProcess here, since cueOf() has put that name in.
                raised.push_back(cue.operation);
                if (!type->findCall(cue.operation))
                    faults.push_back(name + ": the cue " + std::string(cue.operation) + " is none of its CALLS");
            }
        for (const Operation& call : type->calls)
            if ((call.name.starts_with("OnAnim") || call.name.starts_with("OnTime")) &&
                std::find(raised.begin(), raised.end(), call.name) == raised.end())
                faults.push_back(name + ": no cue raises " + std::string(call.name));
    }
    return faults;
}

namespace operations {
void refuse(std::string_view wanted) {
    throw InvalidCast("the message should carry " + std::string(wanted));
}
}  // namespace operations

}  // namespace tarnhold::engine
