/*
 * Declares the window that lists rankers of the challenge mode, with the two components its
 * scrolling cells are made of. A cell is an owner that pairs a slot, the ranker's line, with a
 * description that folds open below it; owner and slot are both bound to a row through
 * ScrollCellIndex. The window gathers the fetched rankers in one vector, gives them out by index,
 * and shares the replay version by which the description picks its buttons.
 */
#pragma once

#include <functional>
#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;
struct Ranker;
class UIChellengeModeRank_Desc;

// A ranker's line.
class UIChellengeModeRank_Slot : public Component {
public:
    Ref<Text> txt_rank, txt_name, txt_country, txt_clear_time;
    Ref<Image> img_base, img_rank_shield;
    Ref<Button> btn_desc;
    Ref<UIChellengeModeRank_Desc> challenge_desc;

    void Setup(const Shared<Ranker>& ranker, int text_size);
    void SetupClickEvent(std::function<void()> action);
    void ScrollCellIndex(int index);
    // Refers to the member itself, so copy the Shared to hold on to the ranker after this line
    // changes.
    const Shared<Ranker>& user_ranker() const { return _ranker; }

    FIELDS(UIChellengeModeRank_Slot, txt_rank, txt_name, txt_country, txt_clear_time, img_base, img_rank_shield,
           btn_desc, challenge_desc)
    CALLS(UIChellengeModeRank_Slot, ScrollCellIndex)

private:
    Shared<Ranker> _ranker;
};

// A cell of the ranking: the line, and what folds open below it.
class UIChallengeModeRank_Owner : public Component {
public:
    Ref<UIChellengeModeRank_Slot> slot_item;
    Ref<UIChellengeModeRank_Desc> desc_item;

    void ScrollCellIndex(int index);
    void RefreshSize() {}
    void SendChangeHeight() {}

    FIELDS(UIChallengeModeRank_Owner, slot_item, desc_item)
    CALLS(UIChallengeModeRank_Owner, ScrollCellIndex)
};

// The best times with the season's hero, fetched page by page.
class UIChellengeModeRank : public UIWindow<UIChellengeModeRank> {
public:
    // A full list takes five pages: 100 / 20 = 5.
    static constexpr int rank_cout_per_request = 20, show_max_rank = 100;
    static constexpr int frame_font_size = 26, slot_frame_font_size = 15, rank_font_size = 20;

    Ref<UIBlurredBackground> background;
    LoopOf<UIChallengeModeRank_Owner> list;
    Ref<Text> txt_title, txt_my_name, txt_my_rank, txt_my_best_time;
    Ref<Image> img_hero;
    Ref<Node> img_loading, txt_empty;

    void InitUserData() override;
    void Show() override;
    void Hide() override;
    void onFrame() override;
    // The list is fetched anew at the next chance.
    void AllRefreshTime() { rankers_info.next_update_itme = 0; }
    // Only the time is reset; the rankers held so far stay in the vector.
    void onRefDataReloaded() override { AllRefreshTime(); }
    Shared<Ranker> GetRanker(int index) const;
    // The description offers replays from 1 upwards, so the starting value of 0 offers none.
    int mistrock_replay_version() const { return _replay_version; }

    void OnMoveScroll();
    void OnClickSlotItem(Ref<UIChellengeModeRank_Slot> slot, Ref<UIChellengeModeRank_Desc> desc);
    void OnBtnClose();

    FIELDS(UIChellengeModeRank, background, list, txt_title, txt_my_name, txt_my_rank, txt_my_best_time, img_hero,
           img_loading, txt_empty)
    BUTTONS(UIChellengeModeRank, OnBtnClose)

private:
    struct RankerInfo {
        // Zero is both the starting value and what AllRefreshTime writes to ask for a fetch.
        double next_update_itme = 0;
        std::vector<Shared<Ranker>> _list_rankers;
    };

    // Signed, to match the int indexes that the cells and GetRanker use.
    int rankerCount() const { return static_cast<int>(rankers_info._list_rankers.size()); }
    void requestPage();
    void takePage(const MsgPackMessage& answer);
    void closeDescription();

    RankerInfo rankers_info;
    int _current_hero_id = -5;
    int _replay_version = 0;
    bool _net_call = false;
    Ref<UIChellengeModeRank_Slot> current_slot;
    Ref<UIChellengeModeRank_Desc> current_desc;
};

}  // namespace tarnhold
