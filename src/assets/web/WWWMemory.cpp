/*
 * Keeps downloads in a map under their lower-case key. Removing one first takes the request from
 * the object itself, so others who still hold that object lose its body too.
 */
#include "assets/web/WWWMemory.h"

#include "core/text/LowerCase.h"

namespace tarnhold {
namespace {

// False while it runs.
bool release(WWWObject& object) {
    if (object.www && !object.www->done()) return false;
    object.www = nullptr;
    return true;
}

}  // namespace

bool WWWMemory::AddWWWObject(Shared<WWWObject> object) {
    // If the key is taken, the older object stays untouched.
    return m_dict.try_emplace(lowerCase(object->privateKey), object).second;
}

Shared<WWWObject> WWWMemory::GetWWWObjectWithPrivateKey(std::string_view key) const {
    const auto found = m_dict.find(lowerCase(key));
    return key.empty() || found == m_dict.end() ? nullptr : found->second;
}

bool WWWMemory::DeleteWWWObject(std::string_view key) {
    const auto found = m_dict.find(lowerCase(key));
    if (found == m_dict.end() || !release(*found->second)) return false;
    m_dict.erase(found);
    return true;
}

bool WWWMemory::ClearWWW() {
    // erase returns the next entry, which keeps the walk valid while it removes.
    for (auto at = m_dict.begin(); at != m_dict.end();) at = release(*at->second) ? m_dict.erase(at) : std::next(at);
    return true;
}

}  // namespace tarnhold
