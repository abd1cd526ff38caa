/*
 * Declares the waiting window, which keeps the match client only to notice when it is gone; the
 * room itself is cancelled or handed over through UIPrivateMatch.
 */
#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct CardItem;
class MatchClient;

// Covers the lobby while a room waits for its guest.
class UIPrivateMatch_Waiting : public UIWindow<UIPrivateMatch_Waiting> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Image> img_hero, img_map;
    Ref<UICardHeroEdge> hero_edge;
    Ref<Text> txt_map_name, txt_rule, txt_code;
    Ref<Node> root_code, root_guild_call;
    // Its interactable flag also records that the window has not been closed yet: Show() sets it
    // and close() clears it.
    Ref<Button> btn_cancel;

    using UIBase::Show;
    void Show(Ref<MatchClient> match_client, const Shared<CardItem>& hero_card);
    void Hide() override;
    void onFrame() override;
    void OnBtnCancel();
    // Leaving this window means giving up the room, so going back runs the whole cancel.
    void OnBtnBack() { OnBtnCancel(); }
    void OnBtnShare();
    void onMatchStarted();

    FIELDS(UIPrivateMatch_Waiting, background, img_hero, img_map, hero_edge, txt_map_name, txt_rule, txt_code,
           root_code, root_guild_call, btn_cancel)
    BUTTONS(UIPrivateMatch_Waiting, OnBtnBack, OnBtnShare)

private:
    void close();

    Ref<MatchClient> _match_client;
};

}  // namespace tarnhold
