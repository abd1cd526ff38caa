/*
 * Joins a popup window and the listener for a match start in one class, so the result of the join
 * comes back to the object that asked for it. The message given to Show stays in
 * _guildship_message for as long as the window needs it. A join is tracked by _joining and
 * _match_client together, which onFrame compares.
 */
#pragma once

#include <array>
#include <string>

#include "match/client/lobby_link/MatchStarter.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/modes/rooms/HeroArrows.h"

namespace tarnhold {

struct GuildMessageGuildshipMatch;
class MatchClient;
class UIBotTrainingMatch_Member;

// A guild mate's call to a friendly match, and the way into their room.
class UIGuildshipMatch_Confirm : public UIWindow<UIGuildshipMatch_Confirm>, public MatchStarterListener {
public:
    Ref<UIBlurredBackground> background;
    Ref<UIBotTrainingMatch_Member> HeroSelector;
    std::array<Ref<Image>, 2> icon_heros;  // the guest's, the host's
    std::array<Ref<UICardHeroEdge>, 2> heros_edge;
    Ref<Image> icon_opponent_league, icon_opponent_honor, icon_map;
    Ref<Button> icon_info, btn_close, btn_confirm;
    Ref<Text> txt_title, txt_message, txt_map_name, txt_hero_name;

    void InitUserData() override;
    using UIBase::Show;
    // The message must not be null. The using line above keeps the plain Show() callable on this
    // class, where this overload would otherwise hide it.
    void Show(const Shared<GuildMessageGuildshipMatch>& message);
    void HideNLockAni() override;
    void onFrame() override;
    void Setup();
    const Shared<GuildMessageGuildshipMatch>& guildship_message() const { return _guildship_message; }

    void OnBtnStartMatch();
    void OnBtnActiveMinimap();
    void OnBtnClose();
    void OnAnimEventEnalbeHeroPortrait(bool enabled);
    void MatchStarterCallback(int result) override;
    // The buttons, locked when the join began, come back once the connection stands.
    void OnConnectedToBattleServer() override { setButtonsInteractable(true); }
    static void PrepareMatchManager(int match_type);

    // The choice by arrows.
    void SetupMyHero();
    void UpdateHero();
    void OnBtnSelectHero(bool left);
    void SetupEdge(int my_hero_id, bool all_set);

    FIELDS(UIGuildshipMatch_Confirm, background, HeroSelector, icon_heros, heros_edge, icon_opponent_league,
           icon_opponent_honor, icon_map, icon_info, btn_close, btn_confirm, txt_title, txt_message, txt_map_name,
           txt_hero_name)
    BUTTONS(UIGuildshipMatch_Confirm, OnBtnStartMatch, OnBtnActiveMinimap, OnBtnClose)
    CALLS(UIGuildshipMatch_Confirm, OnAnimEventEnalbeHeroPortrait, OnBtnSelectHero)

private:
    void setButtonsInteractable(bool interactable);
    std::string hostHeroIcon() const;

    Shared<GuildMessageGuildshipMatch> _guildship_message;
    // Serves the arrow handlers alone; the join takes its hero from HeroSelector.
    HeroArrows _heroes;
    // True from the press on start until the callback or the next Setup; onFrame does nothing
    // while it is false.
    bool _joining = false;
    Ref<MatchClient> _match_client;
};

}  // namespace tarnhold
