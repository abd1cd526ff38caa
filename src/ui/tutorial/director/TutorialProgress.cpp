// The director's flags on the server, and its reports.
#include <algorithm>
#include <map>

#include "app/bridges/AdJustManager.h"
#include "app/root/MainControl.h"
#include "net/api/HttpClient.h"
#include "ui/framework/Kit.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/shop/PremiumShopManager.h"

namespace tarnhold {
namespace {

namespace TutorialFlag = GameConst::TutorialStepType;

// Null while there is no user data yet, which the checks below read as nothing remaining.
Shared<UserTutorial> progressRow() {
    return UserDataManager::instance() ? userData().tutorial() : nullptr;
}

}  // namespace

// A step remains while its bit is missing from step_seq: with step_seq 5, flag 2 remains (5 & 2 is
// 0) and flag 4 doesn't. Without a row the answer is false, so no tutorial starts before the data
// is there.
bool UITutorial_TEST::isRemainTutorial(int type_flag) {
    const auto row = progressRow();
    return row && (row->step_seq & type_flag) == 0;
}

bool UITutorial_TEST::IsRemainTutorialStep() {
    return std::ranges::any_of(TutorialFlag::AllStep, isRemainTutorial);
}

bool UITutorial_TEST::isRemainCardUnpack() {
    return isRemainTutorial(TutorialFlag::CardPackOpen);
}

bool UITutorial_TEST::isRemainCardUpgradeStep() {
    return instance() && isRemainTutorial(TutorialFlag::CardUpgrade);
}

bool UITutorial_TEST::isRemainNickNameChange() {
    return instance() && isRemainTutorial(TutorialFlag::NickNameChange);
}

bool UITutorial_TEST::is_start_step() {
    return instance() && isRemainTutorial(TutorialFlag::StartBattle);
}

bool UITutorial_TEST::isRemainShowPackageStep() {
    constexpr int on_sale = 1;
    // Asked first, since a true answer also means that the user data exists, which the next lines
    // read without a check.
    if (!isRemainTutorial(TutorialFlag::ShowPackage)) return false;
    const auto& package = userData().premidum_shop_manager()->LegendStarterPackage();
    return package && package->status == on_sale && package->remainTime() >= TimeSpan();
}

int UITutorial_TEST::getTutorialBattleCount() {
    // Needed because isRemainTutorial answers false without a row, and its negation below would
    // then count each battle as done.
    if (!progressRow()) return 0;
    return static_cast<int>(std::ranges::count_if(TutorialFlag::BattleSteps, std::not_fn(isRemainTutorial)));
}

// ---- saving

void UITutorial_TEST::SaveTutorialStepSequence(int save_step_seq, Callback callback) {
    // A flag that is already set, or isn't listed in AllStep, ends here without its callback being
    // called.
    if (!isRemainTutorial(save_step_seq) || std::ranges::count(TutorialFlag::AllStep, save_step_seq) == 0) return;
    _saves.push_back({save_step_seq, std::move(callback)});
    // With an entry already waiting, a request is under way, and its answer will send this one.
    if (_saves.size() == 1) sendNextSave();
}

// One at a time: each request holds the whole set, so two that overlap would lose a flag.
void UITutorial_TEST::sendNextSave() {
    while (!_saves.empty() && !isRemainTutorial(_saves.front().flag)) _saves.pop_front();
    if (_saves.empty()) return;
    // The entry stays at the front until the answer comes, so that SaveTutorialStepSequence sees a
    // busy queue. With step_seq 3 and flag 8, the request carries 11.
    HttpClient::SaveTutorialStepSequence(progressRow()->step_seq | _saves.front().flag,
                                         whileAlive(this, [this, showing = _showings](const MsgPackMessage& answer) {
                                             if (showing != _showings) return;
                                             // Taken in before sendNextSave, which reads step_seq
                                             // again to build the next set.
                                             userData().PostProcess(answer);
                                             // Moved out before the entry is popped, and called
                                             // last, so that a save it asks for meets a queue that
                                             // has already moved on.
                                             const Callback callback = std::move(_saves.front().callback);
                                             _saves.pop_front();
                                             sendNextSave();
                                             if (callback) callback();
                                         }));
}

void UITutorial_TEST::SaveUpgradeCardStep(Callback callback) {
    ClearTutorialUI();
    SaveTutorialStepSequence(TutorialFlag::CardUpgrade, [this, callback] {
        showCircleEffectBattleButton();
        if (callback) callback();
    });
}

void UITutorial_TEST::CompleteTutorialBattle() {
    // Takes the first unsaved step in the order of BattleSteps, so each call completes one battle
    // at most. Once all are saved, only the skip button is hidden.
    const auto next = std::ranges::find_if(TutorialFlag::BattleSteps, isRemainTutorial);
    if (next != TutorialFlag::BattleSteps.end()) {
        AdJustManager::Instance()->AJTutorial001AI();
        SaveTutorialStepSequence(*next);
    }
    setShown(tr_skip_button, false);
}

// How far new players get in their first battle, by the sub step that they leave.
void UITutorial_TEST::reportProgress() const {
    using namespace LogConst::ClientLog::LogParam1;
    static const std::map<int, int> funnel{
        {7, TutorialStepComplete_BuildCamp},      {15, TutorialStepComplete_BuildMine},
        {24, TutorialStepComplete_RegistArcher},  {27, TutorialStepComplete_DeployArcher},
        {37, TutorialStepComplete_UpgradeCastle}, {42, TutorialStepComplete_RegistDrakan},
        {48, TutorialStepComplete_DeployDrakan},  {58, TutorialStepComplete_DeployHero},
        {62, TutorialStepComplete_UseHeroSkill}};
    // Sub steps that aren't in the map report nothing: leaving 7 sends a log, leaving 8 doesn't.
    if (_cur_main_step_index != first_battle || !MainControl::instance()->is_new_user) return;
    if (const auto step = funnel.find(_cur_sub_step_index); step != funnel.end())
        MainControl::SendClientLog(step->second);
}

}  // namespace tarnhold
