/*
 * Lists the season's rewards, one pooled item for each row of the table, and writes for each the
 * ranks it covers and what it pays. Ranks are given as places or as a percentage, by the type of
 * the row. The first place of a range isn't stored: it follows from the cutline of the row whose
 * id is one lower, so neighbouring ids must belong to neighbouring ranks.
 */
#include "ui/modes/challenge/UIChellengeModeSeason_Info.h"

#include <cmath>

#include "core/constants/PresentationConst.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/modes/RefChallengeMode.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/base/UIBase.h"
#include "ui/modes/ModeKit.h"

namespace tarnhold {

namespace {

std::string absoluteRanks(const RefChallengeModeSeasonRewards& row, bool has_end) {
    const auto ordinal = [](int rank) {
        return RefLeague::GetChampionsLeaguePointString(UIChellengeModeSeason_Info_Item::font_size, rank);
    };
    const auto better = RefDataManager::GetRefData<RefChallengeModeSeasonRewards>(row.rate_id - 1);
    // Cutlines 2 and 3 leave no place between them, so only 3 is written; cutlines 3 and 10 give 4
    // ~ 10.
    if (!better || std::abs(better->cutline - row.cutline) < 2) return ordinal(toInt32(row.cutline));
    const std::string from = ordinal(toInt32(better->cutline) + 1);
    // The last row stays open at the end: after a cutline of 10 it reads 11 ~.
    return has_end ? from + " ~ " + ordinal(toInt32(row.cutline)) : from + " ~";
}

}  // namespace

void UIChellengeModeSeason_Info_Item::Setup(const RefChallengeModeSeasonRewards& row, bool has_line) {
    // The table holds shares.
    txt_rank->text = row.type == GameConst::ChallengeMode::RatingType::AbsoluteRate
                         ? absoluteRanks(row, has_line)
                         : formatText(str_relative_ranking_format, row.cutline * 100);
    txt_amount->text = grouped(row.reward_amount);
    Icons::GetPaymentIcon(row.reward_type, row.reward_ref_id, into(img_reward));
    setShown(line, has_line);
}

void UIChellengeModeSeason_Info::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(source_item, false);
}

void UIChellengeModeSeason_Info::Show() {
    background->SnapScreen();
    const auto rewards = allRows<RefChallengeModeSeasonRewards>();
    int shown = 0;
    for (const auto& [id, row] : rewards) {
        const auto item = _list_info_item.take(shown++, source_item, content_root);
        // The count has already gone up here: of three rows, the third compares 3 < 3 and gets no
        // line.
        item->Setup(*row, shown < static_cast<int>(rewards.size()));
    }
    _list_info_item.hideFrom(shown);
    UIBase::Show();
    SoundControl::PlayUISound(Const::UISound_Deck);
}

void UIChellengeModeSeason_Info::OnBtnClose() {
    Hide();
    TurnOnManager::Show_UI();
}

}  // namespace tarnhold
