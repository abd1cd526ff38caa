/*
 * Looks up enumerators by name or by number in the text that enums::printAll produces, where an
 * entry's place in the list is its value. Both lookups share one walk and stop at the first hit;
 * what isn't listed gives nullopt or an empty name.
 */
#include "engine/objects/FieldTypes.h"

namespace tarnhold::engine {
namespace {

// visit(value, name) until it answers true
template <class F>
void eachName(std::string_view printed, F&& visit) {
    std::size_t at = printed.rfind('<') + 1;
    for (int value = 0; at < printed.size() && printed[at - 1] != '>'; ++value) {
        const std::size_t end = printed.find_first_of(",>", at);
        const std::string_view entry = printed.substr(at, end - at);  // "Ease::linear", or "(Ease)2" without a name
        const std::size_t scope = entry.rfind(':');
        if (entry.front() != '(' && visit(value, entry.substr(scope == entry.npos ? 0 : scope + 1))) return;
        // Past ", " to the next entry, or just past '>', where the test of printed[at - 1] ends
        // the loop.
        at = end + (printed[end] == ',' ? 2 : 1);
    }
}

}  // namespace

std::optional<int> enumValue(std::string_view printed, std::string_view name) {
    std::optional<int> found;
    eachName(printed, [&](int value, std::string_view each) {
        if (each == name) found = value;
        return found.has_value();
    });
    return found;
}

std::string_view enumName(std::string_view printed, int value) {
    std::string_view found;
    eachName(printed, [&](int each, std::string_view name) {
        if (each == value) found = name;
        return each == value;
    });
    return found;
}

}  // namespace tarnhold::engine
