#pragma once

#include <array>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MatchLog;
class MatchLog_Player;
class UICardItemBase;
struct PlayEvent;
struct UserMatchLog4;

class UIMail_BattleLog_Player : public Component {
public:
    Ref<Image> img_hero, img_league;
    Ref<Text> txt_heroLevel, txt_point, txt_name, txt_clan_name, txt_battle_townhall_level;
    Ref<UICardItemBase> card_source;
    Ref<Node> card_root;
    Ref<Button> btn_profile;
    Shared<Sprite> empty_slot;

    void Setup(const Shared<MatchLog_Player>& player, const MatchLog& log, bool enableProfile);
    void OnBtnProfile();

    FIELDS(UIMail_BattleLog_Player, img_hero, img_league, txt_heroLevel, txt_point, txt_name, txt_clan_name,
           txt_battle_townhall_level, card_source, card_root, btn_profile, empty_slot)
    BUTTONS(UIMail_BattleLog_Player, OnBtnProfile)

private:
    Shared<MatchLog_Player> _matchlog_player;
    PooledRows<UICardItemBase> card_list;
};

// A match whose recording is at hand. Its content waits until the row has been scrolled near the view.
class UIMail_BattleLog_Item : public Component {
public:
    // What the two main players did in one frame.
    struct LogLine {
        int frame = 0;
        std::array<Shared<PlayEvent>, 2> play_event = {};  // own side, opponent
    };

    Ref<Node> root;
    Ref<Image> resurltBoard;
    std::array<Shared<Sprite>, 2> resultBoardSprite;  // victory, defeat
    std::array<Color, 2> clr_battle_result;
    Ref<Text> txt_battle_result, txt_time, txt_battle_Type_with_score, txt_battle_Type_non_score, txt_result_score,
        txt_battle_time;
    std::array<Ref<UIMail_BattleLog_Player>, 2> players;  // own side, opponent

    void Setup(const Shared<UserMatchLog4>& match_log, bool enableProfile, bool show_now);
    const Shared<UserMatchLog4>& UserMatchLog() const { return _user_match_log; }
    // By frame.
    const std::vector<LogLine>& GetEventList() const { return _lines; }

    void OnBtnBattleInfo();
    void OnBtnShare();
    void OnBtnReplay();
    void OnBtnMyProfile();
    void OnBtnOpponentProfile() { players[1]->OnBtnProfile(); }

    void onFrame() override;
    void OnDeleteBySceneObjectCache() { root->setActive(false); }

    FIELDS(UIMail_BattleLog_Item, root, resurltBoard, resultBoardSprite, clr_battle_result, txt_battle_result, txt_time,
           txt_battle_Type_with_score, txt_battle_Type_non_score, txt_result_score, txt_battle_time, players)
    BUTTONS(UIMail_BattleLog_Item, OnBtnBattleInfo, OnBtnShare, OnBtnReplay, OnBtnMyProfile, OnBtnOpponentProfile)
    CALLS(UIMail_BattleLog_Item, OnDeleteBySceneObjectCache)

private:
    void showMatchType(int type);
    void showScore(int change);
    // Each own event has a line. The opponent's last one of a frame joins the first line of that frame.
    void collectLines(const MatchLog_Player& own, const MatchLog_Player& other);
    void CheckVisible();

    Shared<UserMatchLog4> _user_match_log;
    std::vector<LogLine> _lines;
    double _next_check_visible_time = 0;  // 0: none is due
};

}  // namespace tarnhold
