/*
 * Turns the script's lists of calls into calls on the director. A list is split at its semicolons,
 * the first word of each piece is looked up in a table of actions, and the reader found there
 * takes typed arguments from the words that follow. The outcome is a function that holds its
 * arguments and only needs a director. A list is read completely before its first call runs, so a
 * mistake in the text throws before anything has happened, while an error inside a running call is
 * left to the guard.
 */
#include "ui/tutorial/lessons/StepActions.h"

#include <map>
#include <sstream>

#include "engine/loop/Guard.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {
namespace {

// Takes the arguments of an action from the words behind its name.
using ActionReader = std::function<StepCall(std::istream& words)>;

// A missing or unreadable word doesn't throw here: it puts the stream into its failed state, which
// readStepCalls checks afterwards. Because of boolalpha a bool must be written as true or false,
// not as 1 or 0. A string is a single word.
template <class T>
T readArgument(std::istream& words) {
    T value{};
    words >> std::boolalpha >> value;
    return value;
}

// The argument types come from the method's own signature, so a new action needs no parsing code.
// Each type must be default constructible and readable from a stream, and the method must not be
// overloaded, or the types couldn't be deduced.
template <class... Argument>
ActionReader readerOf(void (UITutorial_TEST::*action)(Argument...)) {
    return [action](std::istream& words) -> StepCall {
        // The values are read now and kept in the returned function, which can therefore run
        // later, or more than once, when the stream is gone.
        return [action, ... values = readArgument<Argument>(words)](UITutorial_TEST& director) {
            (director.*action)(values...);
        };
    };
}

// Scripts may name these, but they have no effect.
template <class... Argument>
StepCall readIdleAction(std::istream& words) {
    (readArgument<Argument>(words), ...);
    // The words have been consumed all the same, so these calls are checked like the others:
    // CallTrackEvent fails without a word, and also with two.
    return [](UITutorial_TEST&) {};
}

// Built at the first call and kept. ACTION makes the key from the method's name, so the two can't
// drift apart, but renaming a method also changes the word that scripts must use, odd spellings
// included.
const std::map<std::string, ActionReader>& stepActions() {
#define ACTION(name) {#name, readerOf(&UITutorial_TEST::name)}
    // clang-format off
    static const std::map<std::string, ActionReader> actions{
        ACTION(TargetCardInHand),
        ACTION(ClearTutorialUI), ACTION(ClearEffect), ACTION(ClearMessage), ACTION(TargetLockDisable),
        ACTION(ShowProduction), ACTION(SetDisableSkillButtonTutorialHandler),
        ACTION(CheckAndUnlockUnlockboardCloseBtn), ACTION(ReleaseLockExcludeFunction), ACTION(LockExcludeFunc_Camp),
        ACTION(LockExcludeFunc_Mine), ACTION(LockExcludeFunc_Card), ACTION(LockExcludeFunc_Hero),
        ACTION(LockExcludeFunc_OneCard), ACTION(BlockController), ACTION(ReleaseBlockController),
        ACTION(BlockAllController), ACTION(ReleaseAllBlockedController), ACTION(ForceClearDeckSelectedItem),
        ACTION(HoldSpawnPosition), ACTION(ReleaseHoldedSpawnPosition), ACTION(BlockSelection),
        ACTION(TouchLockFieldFingerTarget), ACTION(TouchLockOthersField), ACTION(TouchLockOthersFieldInputData),
        ACTION(TouchLockOthersStage3Aela), ACTION(TouchLockLupineBerserker), ACTION(TouchLockOthersFieldHalf),
        ACTION(TouchLockOthersFieldCenterRight), ACTION(TouchLockOthersFieldCenter), ACTION(TouchLockOthersFieldLeft),
        ACTION(TouchLockOthersFieldCenterDown), ACTION(SpawnLock), ACTION(MoveFingerToTarget),
        ACTION(SetEffectFieldTarget), ACTION(ClearSelectEffect), ACTION(OffCircleFade), ACTION(TargetEnable),
        ACTION(TargetActiveTurnOn), ACTION(TargetActiveTurnOff), ACTION(SetGamePause), ACTION(StunFieldAllActors),
        ACTION(StunOpponentAllActors), ACTION(StunFieldActors), ACTION(StunFieldActorsWhileCurStep),
        ACTION(ResotreStunFieldActors), ACTION(RestoreSturnAllActors), ACTION(RestoreStunOpponentActors),
        ACTION(AddBuffHpActors), ACTION(AddHeroPowerUpEffect), ACTION(RemoveHeroPowerUpEffect),
        ACTION(RemoveOpponentHeroBuff), ACTION(UseOpponentHeroSkill), ACTION(CommandReturnOpponent),
        ACTION(ResetOpponentSpawnTime), ACTION(OnBtnSKipTutorialMatch), ACTION(CheckTierUpgrading),
        ACTION(SetRefillManaActive), ACTION(ShowQuestItem), ACTION(DisableQuestItem),
        ACTION(SetSlotCardUnlockTimeWhileCurStep), ACTION(UnlockSlotTimeControl), ACTION(SetTownHallUpgradeTime),
        ACTION(WaitSpawnUnit), ACTION(CheckSpawnCount), ACTION(CheckOpponentCharacterCount),
        ACTION(CheckOpponentUnitCount), ACTION(CheckPlayerUnitCount), ACTION(WaitUnlockCard), ACTION(PrepareBattleUI),
        ACTION(SetUpBattleUI), ACTION(SetActiveSkillButton), ACTION(SetActiveReturnButton),
        ACTION(DisableUpgradeButton), ACTION(ShowCardTooltip), ACTION(HideCardDeckTooltip), ACTION(ShowTooltipOption),
        ACTION(SetUnlockBoardTabIndex), ACTION(CheckAndCloseUnlockBoard), ACTION(ResetSelectedSkill),
        ACTION(ShowNewUnitAppear), ACTION(HideUnitAppear), ACTION(ShowFieldDomination), ACTION(BlinkFieldDomination),
        ACTION(BlinkOpponentHpBar), ACTION(ProduceZoomOpponentActor), ACTION(PreviewActor), ACTION(ShowRename),
        ACTION(ShowPackage), ACTION(PrepareTutorialQuest), ACTION(WaitOpenMainBattle),
        ACTION(WaitMilestonePageSetting), ACTION(WaitOpenCardInfo), ACTION(WaitMatchRewardCardPackOpen),
        ACTION(WaitCloseCardPack), ACTION(doStepOpenCardPack), ACTION(doStepWaitOpenCardPack),
        ACTION(doStepOpenCardTab), ACTION(doStepWaitHideMatchOverUI), ACTION(doStepWaitOpenMainBattle),
        ACTION(showCircleEffectBattleButton), ACTION(SpawnPopup), ACTION(DelayClearMessage), ACTION(NextSubStep),
        ACTION(StartUpgradeCardTutorial), ACTION(StartNickNameChange), ACTION(StartShowStarterPackage),
        {"SetHalfHpOpponentAllBuilding", readIdleAction<>}, {"AddCureActorList", readIdleAction<int>},
        {"UserPlayerHeroSkill", readIdleAction<>}, {"HideQuestInfoDetail", readIdleAction<>},
        {"CallTrackEvent", readIdleAction<std::string>}, {"CallTrackEventForce", readIdleAction<std::string, int>},
        {"SkipNewUnitAppear", readIdleAction<>}, {"BottomUISetActive", readIdleAction<bool>},
        {"SetActiveActorStatusRoot", readIdleAction<bool>}, {"SelectHeroCard", readIdleAction<>},
        {"SelectUIDeckItem", readIdleAction<>}};
    // clang-format on
#undef ACTION
    return actions;
}

}  // namespace

std::vector<StepCall> readStepCalls(const std::string& calls) {
    std::vector<StepCall> read;
    std::istringstream list(calls);
    for (std::string call; std::getline(list, call, ';');) {
        std::istringstream words(call);
        std::string name, surplus;
        // Skips empty pieces, so a semicolon at the end is allowed and an empty text gives an
        // empty list. The reading also passes over the space after a semicolon.
        if (!(words >> name)) continue;
        const auto action = stepActions().find(name);
        if (action == stepActions().end()) throw Error("the tutorial has no action " + name);
        read.push_back(action->second(words));
        // The failed state must be tested first, since looking for a surplus word changes it.
        // "HoldSpawnPosition x" fails in the first test, "HoldSpawnPosition 1 2" in the second,
        // and so does "HoldSpawnPosition 1.5", where ".5" is left over. Merely reaching the end of
        // the text is no failure.
        if (!words || words >> surplus) throw Error("wrong arguments in the tutorial's call " + call);
    }
    return read;
}

void runStepCalls(UITutorial_TEST& director, const std::string& calls) {
    for (const StepCall& call : readStepCalls(calls)) engine::guard(director, "step action", [&] { call(director); });
}

}  // namespace tarnhold
