/*
 * Fills the panel that folds open below a ranker, and leads from there to the replay of the best
 * match or to the ranker's profile. Setup stores match and ranker, draws the cards and asks for
 * the match log; the play button stays disabled until the answer brings a log that can be
 * replayed. Show and Hide only run the folding, so the content has to come from Setup.
 */
#include "ui/modes/challenge/UIChellengeModeRank_Desc.h"

#include "match/client/MatchClientFactory.h"
#include "net/api/HttpClient.h"
#include "net/wire/ApiRecords.h"
#include "refdata/battle/RefActor.h"
#include "ui/framework/widgets/Transitions.h"
#include "ui/league/logs/BattleLogMember.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/challenge/UIChellengeModeRank.h"
#include "userdata/history/UserMatchLog4.h"
#include "userdata/history/UserMatchLogManager.h"
#include "userdata/social/Ranker.h"

namespace tarnhold {

// Returns false if match or ranker is missing. The stored log is dropped even then, which is how
// ResetReplay empties the panel.
bool UIChellengeModeRank_Desc::Setup(const Shared<ChallengeModeBestMatch>& match, const Shared<Ranker>& ranker) {
    _best_match = match;
    _ranker = ranker;
    _user_match_log = nullptr;
    _call_get_log = false;
    if (!match || !ranker) return false;
    const auto& cards = match->array_unlock_card_ref_id;
    // Goes through the icons, not the cards: with 8 icons and 5 cards the last three are hidden,
    // and cards beyond the icons are passed over.
    for (std::size_t index = 0; index < unit_icons.size(); ++index) {
        const auto card = index < cards.size() ? RefActor::GetActor(cards[index]) : nullptr;
        setShown(unit_icons[index], card != nullptr);
        if (card) setSprite(unit_icons[index], card->icon);
    }
    const bool has_replays = UIChellengeModeRank::instance()->mistrock_replay_version() >= 1;
    button_groups[0]->setActive(!has_replays);
    button_groups[1]->setActive(has_replays);
    queryMatchLog();
    return true;
}

void UIChellengeModeRank_Desc::queryMatchLog() {
    _call_get_log = true;
    btn_play->interactable = false;
    UserMatchLogManager::instance()->queryMatchLog_Challenge(
        _ranker->user_id, _best_match->best_match_id,
        whileAlive(this, [this, asked = _best_match](const Shared<UserMatchLog4>& log) {
            // The panel may have been set up for another match while the request ran; a late
            // answer must not enable the button with the wrong log.
            if (asked != _best_match) return;
            _call_get_log = false;
            _user_match_log = log;
            btn_play->interactable = canReplay();
        }));
}

void UIChellengeModeRank_Desc::Show() {
    node()->setActive(true);
    node()->get<UIArcodianEffect>()->Expand(true);
}

void UIChellengeModeRank_Desc::Hide() {
    // The node stays active so that the collapse can be seen; ResetReplay switches it off at once
    // instead.
    node()->get<UIArcodianEffect>()->Collapse(true);
}

void UIChellengeModeRank_Desc::ResetReplay() {
    Setup(nullptr, nullptr);
    node()->setActive(false);
}

bool UIChellengeModeRank_Desc::canReplay() const {
    return _user_match_log && _user_match_log->canReplay();
}

void UIChellengeModeRank_Desc::OnBtnPlay() {
    if (_call_get_log || !canReplay()) return;
    // The callback gets its own copies of log and user id, since a new Setup may replace the
    // members before the replay arrives.
    fetchReplay(_user_match_log, [log = _user_match_log, ranker = _ranker->user_id](bool readable) {
        if (readable && UIChellengeModeRank::isShown()) MatchClientFactory::getSingleton()->createReplay(log, ranker);
    });
}

void UIChellengeModeRank_Desc::OnBtnProfile() {
    // The copy keeps the ranker alive should the calls below reset this panel.
    const Shared<Ranker> ranker = _ranker;
    if (!ranker) return;
    const auto profile = UIProfile::instance();
    profile->Show();
    UIChellengeModeRank::instance()->PushTurnOn();
    if (ranker->user_id == HttpClient::instance()->client_id())
        profile->SetMyInfo(0);
    else
        profile->SetOtherInfo(ranker->name, ranker->point, ranker->user_id, 0, 0);
}

}  // namespace tarnhold
