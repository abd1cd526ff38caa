/*
 * Holds the host's side of a friendly match: pick a map, a rule and a hero, then ask for a room
 * that is either opened with a code or called out to the guild. One window serves both forms, and
 * the visible panel tells which is in use. The request leaves a match client here, and replies are
 * matched against that client. Once the room waits for its guest, UIPrivateMatch_Waiting covers
 * the lobby and hands sharing, cancelling and the start of the match back to this window.
 */
#pragma once

#include <array>
#include <string>

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/modes/rooms/HeroArrows.h"

namespace tarnhold {

class MatchClient;
struct RefMatchMap;
class UIBotTrainingMatch_Member;

// Opens a room for a friendly match: for anybody who gets its code, or as a call in the guild's chat.
class UIPrivateMatch : public UIWindow<UIPrivateMatch> {
public:
    // The index is the rule number. UIPrivateMatch_Waiting gets it by subtracting private_normal
    // from the room's match type, and shows entry 0 when the number lies outside the list. So with
    // one entry, rule 1 still counts as private there but carries the text of rule 0.
    static constexpr std::array<std::string_view, 1> rule_ids{"PRIVATE_MATCH_RULE_NORMAL"};
    static constexpr std::string_view screenShotName = "screenshot.png";

    Ref<UIBlurredBackground> background;
    Ref<Animator> animator;
    Ref<UIBotTrainingMatch_Member> HeroSelector;
    Ref<Text> txt_title, txt_top_desc, txt_map_name, txt_rule, txt_hero_name, txt_share_code, txt_guild_message;
    Ref<Image> img_map, img_hero;
    Ref<UICardHeroEdge> hero_edge;
    std::array<Ref<Button>, 2> map_arrows, rule_arrows;
    Ref<Button> btn_create_room, btn_guild_request, btn_share, btn_back, btn_map_info;
    Ref<Node> root_private_info, root_guild_info, share_code_effect;
    int chat_max_count = 20;

    void InitUserData() override;
    void Show() override;
    void ShowForGuildMatch();

    void InitMatchMapList();
    void UpdateMapInfo();
    void UpdateRule();
    void UpdateHero();
    void OnFrameAni();
    // Left passes -1 and right passes 1, so both arrows of a pair share one step method and its
    // handling of the list's ends.
    void OnBtnLeftSelectMap() { stepMap(-1); }
    void OnBtnRightSelectMap() { stepMap(1); }
    void OnBtnRuleLeft() { stepRule(-1); }
    void OnBtnRuleRight() { stepRule(1); }
    void OnBtnHeroLeft() { stepHero(-1); }
    void OnBtnHeroRight() { stepHero(1); }
    void OnBtnPointerDown();
    void OnBtnMessageModify();
    void CallbackUserScreenKeyboard(const std::string& text);
    void OnAnimEventEnalbeHeroPortrait(bool enabled);

    void OnBtnCreateRoom();
    void OnBtnMakeGuildMatch();
    // True only while the window is open and holds this very client, which lets a reply to an
    // earlier request be told from one to the current request.
    bool awaits(Ref<MatchClient> match_client) const { return isOpen() && match_client == _match_client; }
    // The looser test, for when the caller has no client to compare: whichever client is held will
    // do.
    bool awaitsRoom() const { return isOpen() && _match_client; }
    void onCreateRoomSuccess(Ref<MatchClient> match_client, const std::string& match_code, std::int64_t match_id,
                             int server_id);
    void onCreateRoomFail(int error_code);
    // The guest has come: the room is no longer this screen's to cancel.
    void onMatchStarted();
    // UIPrivateMatch_Waiting forwards its own share button here, so this must also work while that
    // window covers the lobby.
    void OnBtnShare();
    void OnBtnCancelPrivateMatch();
    void OnBtnCancelGuildshipMatch();
    // Whichever of the two the form asks for.
    void cancelRoom();
    void OnBtnJoinRoom();
    void OnBtnClose();

    FIELDS(UIPrivateMatch, background, animator, HeroSelector, txt_title, txt_top_desc, txt_map_name, txt_rule,
           txt_hero_name, txt_share_code, txt_guild_message, img_map, img_hero, hero_edge, map_arrows, rule_arrows,
           btn_create_room, btn_guild_request, btn_share, btn_back, btn_map_info, root_private_info, root_guild_info,
           share_code_effect, chat_max_count)
    BUTTONS(UIPrivateMatch, OnBtnLeftSelectMap, OnBtnRightSelectMap, OnBtnRuleLeft, OnBtnRuleRight, OnBtnHeroLeft,
            OnBtnHeroRight, OnBtnPointerDown, OnBtnMessageModify, OnBtnShare, OnBtnJoinRoom, OnBtnClose)
    CALLS(UIPrivateMatch, OnAnimEventEnalbeHeroPortrait)

private:
    void showForm(bool for_guild);
    // The kind of form is not stored anywhere else: the visibility of this panel is the state, so
    // hiding it also changes the answer.
    bool isGuildForm() const { return root_guild_info->active(); }
    void becomeIdle();
    bool beginMaking();
    void leaveRoom(int cancel_state);
    void stepMap(int step);
    void stepRule(int step);
    void stepHero(int step);
    static const Rows<RefMatchMap>& maps();
    int mapId() const;
    Routine shareScreenshot();

    HeroArrows _heroes;
    int _cur_selected_map = 0, _cur_selected_rule = 0;
    bool _match_room_created = false;
    bool _match_room_created_lock = false;  // it was asked for
    int _server_id = 0;
    std::int64_t _match_id = 0;
    // awaits() and awaitsRoom() both read this, so it has to be set before a reply is expected and
    // emptied once the room is given up.
    Ref<MatchClient> _match_client;
};

}  // namespace tarnhold
