#pragma once

#include <algorithm>
#include <iterator>
#include <type_traits>
#include <vector>

#include "core/util/Util.h"

// The few ways in which the battle AI chooses among actors, cards and cells.
namespace tarnhold::ai {

template <class List, class Test>
auto allThat(const List& list, Test fits) {
    std::vector<std::ranges::range_value_t<List>> found;
    std::ranges::copy_if(list, std::back_inserter(found), fits);
    return found;
}

// The first of those with the greatest value; none of an empty list.
template <class List, class Value>
auto greatest(const List& list, Value value) {
    const auto found = std::ranges::max_element(list, {}, value);
    return found == list.end() ? std::ranges::range_value_t<List>{} : *found;
}
template <class List, class Value>
auto least(const List& list, Value value) {
    const auto found = std::ranges::min_element(list, {}, value);
    return found == list.end() ? std::ranges::range_value_t<List>{} : *found;
}

// Returns none for an empty list.
template <class T>
T anyOf(const std::vector<T>& list) {
    const Ptr<const T> drawn = Util::RandomSelect(list);
    return drawn ? *drawn : T{};
}

template <class List, class Value>
auto sumOf(const List& list, Value value) {
    std::remove_cvref_t<decltype(value(*list.begin()))> sum{};
    for (const auto& element : list) sum += value(element);
    return sum;
}

// Tuning values and costs may be 0: a quotient by 0 counts as 0.
constexpr float quotient(float a, float b) {
    return b == 0 ? 0 : a / b;
}

}  // namespace tarnhold::ai
