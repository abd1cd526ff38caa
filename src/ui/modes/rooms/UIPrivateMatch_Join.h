/*
 * Declares the window for joining a room by code, with two ways to open it: one lets the player
 * choose a hero in the selector, the other fixes the hero beforehand.
 */
#pragma once

#include <string>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct CardItem;
class UIBotTrainingMatch_Member;

// Enters a friend's room by its code.
class UIPrivateMatch_Join : public UIWindow<UIPrivateMatch_Join> {
public:
    Ref<UIBlurredBackground> background;
    Ref<UIBotTrainingMatch_Member> HeroSelector;
    Ref<InputField> input_code;
    Ref<Image> img_hero;
    Ref<UICardHeroEdge> hero_edge;
    Ref<Button> btn_close, btn_enter;

    // Runs for a single typed unit and returns the one to put in its place.
    static char16_t codeValidate(const std::string& text, char16_t unit);

    void InitSingleton() override;
    void InitUserData() override;
    void Show() override;
    // Joins with this hero, and offers no other.
    void Show(const Shared<CardItem>& hero_card);
    void OnShowComplete();
    void OnBtnJoin();
    void OnBtnClose();
    void onJoinRoomFail(int error_code);
    void onJoinRoomSuccess() { Hide(); }

    FIELDS(UIPrivateMatch_Join, background, HeroSelector, input_code, img_hero, hero_edge, btn_close, btn_enter)
    BUTTONS(UIPrivateMatch_Join, OnBtnJoin, OnBtnClose)
    CALLS(UIPrivateMatch_Join, OnShowComplete)

private:
    void open(bool with_selector);

    // Filled by both forms of Show, and replaced at the moment of joining if the selector is
    // visible. It may be null, which joins with hero id 0.
    Shared<CardItem> _hero_card;
};

}  // namespace tarnhold
