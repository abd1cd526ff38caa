/*
 * Moves downloads from a waiting list, sorted by falling priority, to a running list that holds at
 * most MaxLoadingCount when it takes one more. Whoever takes one from NextWWWObject must give it
 * to DeleteWWWObject at its end, or its place stays taken and those behind it wait.
 */
#include "assets/web/WWWLoading.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace tarnhold {

void WWWLoading::AddWWWObject(Shared<WWWObject> object) {
    const auto less_urgent = [&](const Shared<WWWObject>& other) { return other->priority < object->priority; };
    // Before the first that is strictly lower: with 5, 3, 3, 0 waiting, a new 3 goes in front of
    // the 0.
    const auto place = std::ranges::find_if(m_vIdleList, less_urgent);
    m_vIdleList.insert(place, std::move(object));
}

void WWWLoading::AddWWWObjectFirstPriority(Shared<WWWObject> object) {
    // No later AddWWWObject can get in front of this priority.
    object->priority = std::numeric_limits<int>::max();
    m_vIdleList.insert(m_vIdleList.begin(), std::move(object));
}

Shared<WWWObject> WWWLoading::NextWWWObject() {
    if (IsFullLoading() || m_vIdleList.empty()) return nullptr;
    m_vLoadingList.push_back(std::move(m_vIdleList.front()));
    m_vIdleList.erase(m_vIdleList.begin());
    ++m_totalLoadingCount;
    return m_vLoadingList.back();
}

void WWWLoading::DeleteWWWObject(const Shared<WWWObject>& object) {
    // A stopped download has left both lists before its load gets here; then nothing is erased.
    std::erase(m_vLoadingList, object);
    std::erase(m_vIdleList, object);
}

void WWWLoading::StopWWW(std::string_view privateKey) {
    for (auto* list : {&m_vLoadingList, &m_vIdleList}) {
        const auto found = std::ranges::find(*list, privateKey, &WWWObject::privateKey);
        if (found == list->end()) continue;
        (*found)->isStop = true;
        (*found)->onCallback = nullptr;
        // Its place is free at once, so another may start while the stopped request still runs.
        list->erase(found);
    }
}

void WWWLoading::ClearWWWObject(bool /*bIsDispose*/) {
    for (auto* list : {&m_vLoadingList, &m_vIdleList}) {
        for (const Shared<WWWObject>& object : std::exchange(*list, {})) {
            object->isStop = true;
            object->www = nullptr;
        }
    }
}

float WWWLoading::GetProgressWithPath(std::string_view wwwPath) const {
    float progress = 1;
    for (const Shared<WWWObject>& object : m_vLoadingList)
        if (object->www && object->www->address() == wwwPath) progress = object->www->progress();
    return progress;
}

}  // namespace tarnhold
