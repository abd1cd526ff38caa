/*
 * Looks up an enumeration value in its class's member list by a linear scan on each call; the
 * object holds only a pointer to that list, so the list must outlive it.
 */
#include "core/base/InheritableEnum.h"

#include <algorithm>

namespace tarnhold {

std::int32_t InheritableEnum::ValidMax() const {
    return static_cast<std::int32_t>(std::ranges::count_if(*_members, [](const Member& m) { return m.value >= 0; }));
}

std::int32_t InheritableEnum::NameIndex() const {
    if (std::ranges::find(*_members, Value, &Member::value) == _members->end()) return -1;
    // Counting the smaller values makes the order of the list irrelevant: among 5, 0 and -1, the
    // value 5 gets place 2.
    return static_cast<std::int32_t>(
        std::ranges::count_if(*_members, [&](const Member& m) { return m.value < Value; }));
}

std::string InheritableEnum::ToString() const {
    const auto found = std::ranges::find(*_members, Value, &Member::value);
    return found == _members->end() ? std::string() : std::string(found->name);
}

InheritableEnum::Members InheritableEnum::extended(Members base, const Members& own) {
    base.insert(base.end(), own.begin(), own.end());
    return base;
}

std::vector<std::string_view> InheritableEnum::namesByValue(Members members) {
    // Stable, so members that share a value stay in list order.
    std::ranges::stable_sort(members, {}, &Member::value);
    std::vector<std::string_view> names;
    for (const Member& member : members) names.push_back(member.name);
    return names;
}

}  // namespace tarnhold
