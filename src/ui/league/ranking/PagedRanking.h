#pragma once

#include <functional>

#include "net/api/HttpClient.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/league/ranking/UIRanking2.h"

namespace tarnhold {

class MsgPackMessage;
struct SeasonSequence;

// The rank of a row: a badge for the first three, a plain number for the others.
class RankedRow : public Component {
public:
    Ref<Image> img_top_badge;
    Ref<Text> txt_top_rank, txt_rank;

    FIELDS(RankedRow, img_top_badge, txt_top_rank, txt_rank)

protected:
    void showRank(int rank);
};

// A ranking of the season whose rows come 20 at a time, as the player drags to its end.
class PagedRanking : public UIRanking2_PageBase {
public:
    void HidePage() override;

protected:
    using AnswerUse = std::function<void(const MsgPackMessage&)>;

    // The callback of a request under the screen's indicator.
    AnswerCallback awaiting(AnswerUse use, std::function<void()> failed = {});
    // Their answers belong to a view that is gone.
    void dropRequests();
    // At the end of a drag.
    bool wantsMore(const LoopScrollRect& list, int held) const;
    // New rows come into view below the last five of the old ones.
    static void showRows(LoopScrollRect& list, std::size_t rows, int held_before = 0);
    // The season may be none.
    static void SetupUITitle(Ptr<const SeasonSequence> seq, const std::string& desc);
    static void showRunningSeason();

private:
    void setWaiting(bool waiting);

    int _view = 0;
    bool call_protocol = false;  // a request is under way
};

}  // namespace tarnhold
