#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "core/base/Error.h"
#include "core/text/Format.h"

// Small helpers that all rooms call. StudioTools.h has the rarer ones, engine/scene/SceneUtility.h those for scenes.
namespace tarnhold::TOVAUtility {

// Calls a callback when it is set; without one, the result is the type's empty value.
template <class Callback, class... Args>
auto SafeInvoke(const Callback& callback, Args&&... args) -> decltype(callback(std::forward<Args>(args)...)) {
    using Result = decltype(callback(std::forward<Args>(args)...));
    return callback ? callback(std::forward<Args>(args)...) : Result();
}

// Empty when the format doesn't fit its arguments.
template <class... Args>
std::string SafeStringFormat(std::string_view msg, const Args&... objs) {
    try {
        return formatText(msg, objs...);
    } catch (const Error&) {
        return {};
    }
}

}  // namespace tarnhold::TOVAUtility
