#pragma once

#include <string_view>
#include <vector>

#include "assets/web/WWWObject.h"

namespace tarnhold {

// One queue of downloads: those that wait, the most urgent first, and those that run.
class WWWLoading {
public:
    // Behind all of the same priority.
    void AddWWWObject(Shared<WWWObject> object);
    void AddWWWObjectFirstPriority(Shared<WWWObject> object);
    // The one that runs from now on; none when nothing waits or enough are running.
    Shared<WWWObject> NextWWWObject();
    void DeleteWWWObject(const Shared<WWWObject>& object);

    // The first running one with exactly this key, and the first waiting one: nobody will hear of them.
    void StopWWW(std::string_view privateKey);
    // bIsDispose makes no difference: a request that nobody holds ends by itself.
    void ClearWWWObject(bool bIsDispose);

    // By the whole address; 1 when it isn't running.
    float GetProgressWithPath(std::string_view wwwPath) const;
    bool IsLoading() const { return !m_vLoadingList.empty(); }
    bool IsFullLoading() const { return static_cast<int>(m_vLoadingList.size()) >= MaxLoadingCount; }
    int IdleCount() const { return static_cast<int>(m_vIdleList.size()); }
    int TotalLoadingCount() const { return m_totalLoadingCount; }  // begun so far

    int MaxLoadingCount = 1;  // so that they don't compete for the line

private:
    int m_totalLoadingCount = 0;
    std::vector<Shared<WWWObject>> m_vLoadingList;
    std::vector<Shared<WWWObject>> m_vIdleList;
};

}  // namespace tarnhold
