#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;
struct Ranker;
struct RefMatchMap;

// The older kind of page: it asks, reads the answer, redraws in the next frame, and asks again when its rows expire.
class UIRankingPageBase : public Component {
public:
    // The last league first, then by rank.
    static bool CompareRanker(const Ranker& x, const Ranker& y);

    virtual void ShowPage() { node()->setActive(true); }
    virtual void HidePage() { node()->setActive(false); }
    virtual void RequestUpdate(int read_rank_index) { ReadyToRequest(); }
    void Callback_RankListRecived(const MsgPackMessage& ack);
    void onFrame() override;

protected:
    virtual void ReadyToRequest();
    virtual void UpdateComplete() { _update_ranking = _requested_page = false; }
    // Whether there is something to show.
    virtual bool ParseMsg(const MsgPackMessage& ack) { return false; }
    virtual void UpdatePage() {}
    virtual void ValidTimeOver() {}
    virtual void RefreshItem() {}

    double _next_update_ranking = 0;  // game time; 0: never

private:
    bool _update_ranking = false, _requested_page = false;
};

// Guilds have no hall of fame, so it asks for nothing.
class UIRankingPage_HOFClan : public UIRankingPageBase {
public:
    Ref<Node> content_root;

    void RequestUpdate(int read_rank_index) override {}

    FIELDS(UIRankingPage_HOFClan, content_root)
};

class UIRankingPage_MapInfoItem : public Component {
public:
    Ref<Image> img_map;
    Ref<Text> txt_name;
    Ref<Node> btn_info;

    void Setup(const Row<RefMatchMap>& ref_map, int league_id);
    const Row<RefMatchMap>& refMatchMap() const { return _ref_match_map; }
    void OnBtnClick();

    FIELDS(UIRankingPage_MapInfoItem, img_map, txt_name, btn_info)
    BUTTONS(UIRankingPage_MapInfoItem, OnBtnClick)

private:
    Row<RefMatchMap> _ref_match_map;
};

}  // namespace tarnhold
