/*
 * Holds the state and button handlers of the training window, where paired left and right buttons
 * pass a step of -1 or 1 to one stepper for the map and one for the difficulty. GetSelectMapList
 * hands the map rows out by reference, so a caller reads this window's list and not one of its
 * own. The difficulty panel is a node that is switched on and off, and whether it is on decides
 * what Back does.
 */
#pragma once

#include <array>

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefBot;
struct RefMatchMap;
class TrainingAIDataLoader;
class UIBotTrainingMatch_Member;

// A match against the computer, with the map, both heroes and the difficulty of the player's choice.
class UIBotTrainingMatch : public UIWindow<UIBotTrainingMatch> {
public:
    Ref<UIBlurredBackground> background;
    Ref<UIBotTrainingMatch_Member> player, opponent;
    Ref<TrainingAIDataLoader> ai_data_loader;
    Ref<Image> img_cur_map;
    Ref<Text> txt_map_name, txt_difficulty;
    Ref<Button> btn_start, btn_map_info;
    std::array<Ref<Button>, 2> btn_select_map;
    Ref<Node> tr_SelectDifficalty;
    std::array<Ref<Image>, 3> icon_check;

    void InitUserData() override;
    void Show() override;
    void Hide() override;
    void HideNLockAni() override;
    void onEnabled() override;

    // The maps of the player's league, which the room screen shares.
    void InitMatchMapList();
    // Drops the rows and leaves _cur_map_index as it is, so the index has to be checked against
    // the next list before it is used.
    void ClearMatchMapList() { _ref_match_map.clear(); }
    const Rows<RefMatchMap>& GetSelectMapList();
    void SetMapInfo();

    void OnBtnSelectMapLeft() { stepMap(-1); }
    void OnBtnSelectMapRight() { stepMap(1); }
    void OnBtndifficultyPopUp() { tr_SelectDifficalty->setActive(true); }
    void OnBtnCloseDifficultyPopUp() { tr_SelectDifficalty->setActive(false); }
    void OnBtnDifficulty(int difficulty);
    void OnBtnDifficulty_Left() { stepDifficulty(-1); }
    void OnBtnDifficulty_Right() { stepDifficulty(1); }
    void OnBtnStartMatch();
    // Back undoes one layer at a time: with the difficulty panel open it closes just the panel,
    // and a further press goes on to OnBtnClose.
    void OnBtnBack() { tr_SelectDifficalty->active() ? OnBtnCloseDifficultyPopUp() : OnBtnClose(); }
    void OnBtnClose();
    // BUTTONS below names this handler, so it has to exist even with an empty body.
    void OnBtnMapInfoPointerDown() {}
    void RefreshMatchBack() {}

    void BindLocalAIData();
    void UnbindLocalAIDAta();
    void OnPlayerEdgeAni();
    void OnAnimEventEnalbeHeroPortrait(bool enabled);
    static bool from_game_mode_();

    FIELDS(UIBotTrainingMatch, background, player, opponent, ai_data_loader, img_cur_map, txt_map_name, txt_difficulty,
           btn_start, btn_map_info, btn_select_map, tr_SelectDifficalty, icon_check)
    BUTTONS(UIBotTrainingMatch, OnBtnSelectMapLeft, OnBtnSelectMapRight, OnBtndifficultyPopUp,
            OnBtnCloseDifficultyPopUp, OnBtnDifficulty, OnBtnDifficulty_Left, OnBtnDifficulty_Right, OnBtnStartMatch,
            OnBtnClose, OnBtnMapInfoPointerDown)
    CALLS(UIBotTrainingMatch, OnAnimEventEnalbeHeroPortrait, OnBtnBack)

private:
    void InitRefBotList();
    void stepMap(int step);
    void stepDifficulty(int step);
    void removeHeroSkins();
    int SelectMapId() const;
    int SelectAIHero() const;
    int SelectAIBotId() const;

    Rows<RefMatchMap> _ref_match_map;
    int _cur_map_index = 0;
    int _cur_difficulty = 0;
    Rows<RefBot> _ref_bot_list;
};

}  // namespace tarnhold
