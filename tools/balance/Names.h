#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

namespace tarnhold::balance {

// Those whose names are given, or all of them if none is.
template <class T, class NameOf>
std::vector<T> namedOnes(std::vector<T> all, const std::vector<std::string>& names, NameOf nameOf) {
    const auto isNamed = [&](const T& one) {
        return std::ranges::find(names, std::invoke(nameOf, one)) != names.end();
    };
    if (std::ranges::any_of(all, isNamed)) std::erase_if(all, std::not_fn(isNamed));
    return all;
}

}  // namespace tarnhold::balance
