#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "assets/web/WWWObject.h"

namespace tarnhold {

// Finished downloads that are kept, by their key in any letter case.
class WWWMemory {
public:
    // False when its key is taken.
    bool AddWWWObject(Shared<WWWObject> object);
    bool IsExistPrivateKey(std::string_view key) const { return GetWWWObjectWithPrivateKey(key) != nullptr; }
    // The empty key has none.
    Shared<WWWObject> GetWWWObjectWithPrivateKey(std::string_view key) const;

    // Those whose request still runs stay.
    bool DeleteWWWObject(std::string_view key);
    bool ClearWWW();

private:
    std::unordered_map<std::string, Shared<WWWObject>> m_dict;
};

}  // namespace tarnhold
