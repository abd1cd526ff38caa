#pragma once

#include <string>
#include <string_view>

#include "core/base/Error.h"
#include "core/codec/JsonObject.h"

namespace tarnhold::engine {

// "scenes/UIShop.json: btn_buy.size: this is no number"
struct SceneError : Error {
    using Error::Error;
};

// The object in a file of the package, with what each "@like" in it takes over from a style or another file, and its
// parameters filled in. The file may lie in any folder below the first of the path. Returns none when there is none.
Shared<JsonValue::Map> readSceneFile(const std::string& path);
// The same for a file that holds a list.
Shared<JsonValue::List> readSceneList(const std::string& path);

}  // namespace tarnhold::engine
