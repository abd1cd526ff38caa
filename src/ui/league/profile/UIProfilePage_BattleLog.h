/*
 * Declares the match log page, which holds the filtered logs and serves them to the scroll view by
 * index.
 */
#pragma once

#include <vector>

#include "ui/framework/base/UISingleton.h"
#include "ui/league/profile/UIProfileBase.h"

namespace tarnhold {

struct Profile;
struct UserMatchLog4;

class UIProfilePage_BattleLog : public UIProfileBase {
public:
    Ref<LoopScrollRect> scrollRect;
    Ref<Node> tr_emptyLog, source_1v1, source_co_op;

    void SetupPage(const Shared<Profile>& profile) override;
    virtual void LoadMatchLog(int user_id, std::int64_t match_id);
    // Returns none past the end.
    Shared<UserMatchLog4> GetMatchLog(int index) const;
    // Chooses the cooperative or the one-on-one template, or none past the end.
    Ref<Node> CheckItemIndex(int index) const;

    FIELDS(UIProfilePage_BattleLog, scrollRect, tr_emptyLog, source_1v1, source_co_op)

private:
    void list(const std::vector<Shared<UserMatchLog4>>& logs);

    // Indices given to GetMatchLog refer to this list, after filtering.
    std::vector<Shared<UserMatchLog4>> matchLogList;
};

}  // namespace tarnhold
