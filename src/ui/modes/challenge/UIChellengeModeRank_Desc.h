#pragma once

#include <array>
#include <vector>

#include "engine/Names.h"
#include "ui/framework/Forward.h"

namespace tarnhold {

struct ChallengeModeBestMatch;
struct Ranker;
struct UserMatchLog4;

// Folds open below a ranker: the cards of their best match, its replay, and their profile.
class UIChellengeModeRank_Desc : public Component {
public:
    std::vector<Ref<Image>> unit_icons;
    std::array<Ref<Node>, 2> button_groups;  // while no match can be replayed, and otherwise
    Ref<Button> btn_play;

    bool Setup(const Shared<ChallengeModeBestMatch>& match, const Shared<Ranker>& ranker);
    void Show();
    void Hide();
    void ResetReplay();
    void OnBtnPlay();
    void OnBtnProfile();
    const Shared<ChallengeModeBestMatch>& best_match() const { return _best_match; }

    FIELDS(UIChellengeModeRank_Desc, unit_icons, button_groups, btn_play)
    BUTTONS(UIChellengeModeRank_Desc, OnBtnPlay, OnBtnProfile)

private:
    void queryMatchLog();
    bool canReplay() const;

    Shared<ChallengeModeBestMatch> _best_match;
    Shared<UserMatchLog4> _user_match_log;
    Shared<Ranker> _ranker;
    bool _call_get_log = false;
};

}  // namespace tarnhold
