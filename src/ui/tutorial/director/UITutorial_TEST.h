#pragma once

#include <deque>
#include <functional>

#include "ui/shared/UISingletonBattle.h"
#include "ui/tutorial/director/TutorialScript.h"

namespace tarnhold {

class LogicMatchBrain_Tutorial;
class LogicMatchBrain_TutorialAI;
class MatchClientActor;
class MessageBoxManager;
class ProductionManager;
class UITutorial_QuestItem;

// The tutorial's director. It plays the script of its scene file over battle and lobby, and keeps the progress on the
// server. What a step of the script can call lies in lessons/.
class UITutorial_TEST : public UISingletonBattle<UITutorial_TEST> {
public:
    using Callback = std::function<void()>;
    enum MainStep : int { off = -1, first_battle, first_chest, card_upgrade, nickname, starter_package };
    enum class ExcluedeOpenFuncionType : int { Non, Camp, Mine, Card, Hero };

    static constexpr int tutor_hero = 1003;
    static constexpr int controller_index_camp = 0, controller_index_mine = 1, controller_index_tierup = 2,
                         controller_index_hero = 3;

    std::vector<TutorialMainStep> array_tutorial_main_step;
    Ref<MessageBoxManager> message_manager;
    Ref<ProductionManager> production_manager;
    Ref<Node> tr_messaeg_background, tr_skip_button;
    Ref<UITutorial_QuestItem> quest_item;

    // ---- progress, by GameConst::TutorialStepType. Nothing remains for a player without a tutorial row.
    static bool IsRemainTutorialStep();
    static bool isRemainTutorial(int type_flag);
    static bool isRemainTutorialStep(int step_seq) { return isRemainTutorial(step_seq); }
    static bool isRemainCardUnpack();
    static bool isRemainCardUpgradeStep();
    static bool isRemainNickNameChange();
    static bool isRemainShowPackageStep();
    static bool is_start_step();  // the first battle is still ahead
    static int getTutorialBattleCount();
    // The callback comes with the answer, good or bad; not at all for a flag that is unknown or saved already.
    void SaveTutorialStepSequence(int save_step_seq, Callback callback = {});
    void SaveUpgradeCardStep(Callback callback = {});
    void CompleteTutorialBattle();

    // ---- playing the script
    void InitSingleton() override;
    // Goes on where the progress says.
    void Show() override;
    void StartUpgradeCardTutorial() { restartAt(card_upgrade); }
    void StartNickNameChange() { restartAt(nickname); }
    void StartShowStarterPackage() { restartAt(starter_package); }
    // What remains to be asked, whichever way the player has left the match.
    void AskAfterRankedMatch();
    // These two apply nothing.
    void SetStep(int main_step, int sub_step);
    void NextMainStep() { SetStep(_cur_main_step_index + 1, 0); }
    void UpdateCurrentStep();
    void NextSubStep();
    void NextSubStepByHeroMessage();
    void OnClickTargetButton(Ref<Node> target_obj);

    int cur_main_step_index() const { return _cur_main_step_index; }
    int cur_sub_step_index() const { return _cur_sub_step_index; }
    Ptr<TutorialSubStep> GetCurrentSubStep();
    bool isCurrentTarget(Ref<Node> control);
    // The player is led, and Escape must not lead elsewhere.
    static bool holdsScreen();

    void ClearTutorialUI();
    void ClearEffect();
    void ClearMessage();
    void TargetLockDisable();
    // The step's production, for a step that shows a message as well.
    void ShowProduction();

    // ---- targets, and what the player may touch
    void SearchTargetByTargetType(TutorialSubStep& sub_step);
    void SetTargetTutorialHandler(Ref<Node> object);
    void SetTutorialHandler_EventTrigger(Ref<Node> object);
    // Makes the slot of the step's card its target.
    void TargetCardInHand();
    void SetDisableSkillButtonTutorialHandler();
    void CheckAndUnlockUnlockboardCloseBtn();

    void LockExcludeFunction(ExcluedeOpenFuncionType type);
    void ReleaseLockExcludeFunction() { LockExcludeFunction(ExcluedeOpenFuncionType::Non); }
    void LockExcludeFunc_Camp() { LockExcludeFunction(ExcluedeOpenFuncionType::Camp); }
    void LockExcludeFunc_Mine() { LockExcludeFunction(ExcluedeOpenFuncionType::Mine); }
    void LockExcludeFunc_Card() { LockExcludeFunction(ExcluedeOpenFuncionType::Card); }
    void LockExcludeFunc_Hero() { LockExcludeFunction(ExcluedeOpenFuncionType::Hero); }
    // Of the row only this card stays open, so that no others use up the population that the lesson needs.
    void LockExcludeFunc_OneCard(int ref_id);
    void BlockController(int index) { blockController(index, true); }
    void ReleaseBlockController(int index) { blockController(index, false); }
    void BlockAllController();
    void ReleaseAllBlockedController();
    void ForceClearDeckSelectedItem();
    void HoldSpawnPosition(int hold_index);
    void ReleaseHoldedSpawnPosition();
    virtual void BlockSelection(bool block);

    void TouchLockFieldFingerTarget();
    void TouchLockOthersField();
    void TouchLockOthersFieldInputData();
    void TouchLockOthersStage3Aela();
    void TouchLockLupineBerserker();
    void TouchLockOthersFieldHalf(bool left);
    void TouchLockOthersFieldCenterRight();
    void TouchLockOthersFieldCenter();
    void TouchLockOthersFieldLeft();
    void TouchLockOthersFieldCenterDown();
    void SpawnLock();

    void MoveFingerToTarget();
    void SetEffectFieldTarget(int effect_index);
    void ClearSelectEffect(int index);
    void OffCircleFade();
    void TargetEnable(bool enabled);
    void TargetActiveTurnOn(float delay) { run(switchTarget(true, delay)); }
    void TargetActiveTurnOff(float delay) { run(switchTarget(false, delay)); }

    // ---- steering the battle
    Ptr<LogicMatchBrain_Tutorial> getPlayerBrain() const;
    Ptr<LogicHero> getPlayerLogicHero() const { return nullptr; }
    void SetGamePause(bool active) { active ? StunFieldAllActors() : RestoreSturnAllActors(); }
    void StunFieldAllActors();
    void StunOpponentAllActors();
    void StunFieldActors(int ref_id);
    void StunFieldActorsWhileCurStep(int ref_id) { run(keepStunned(ref_id)); }
    void ResotreStunFieldActors(int ref_id);
    void RestoreSturnAllActors();
    void RestoreStunOpponentActors();
    void AddBuffHpActors(int ref_id);
    void AddHeroPowerUpEffect(int power_multiplier);
    void RemoveHeroPowerUpEffect();
    void RemoveOpponentHeroBuff();
    void zoomToOwnActor(int ref_id);

    void UseOpponentHeroSkill();
    void CommandReturnOpponent();
    void ResetOpponentSpawnTime(int spawn_delay_time);
    void OnBtnSKipTutorialMatch();
    void CheckTierUpgrading();
    void SetRefillManaActive(bool active);
    void ShowQuestItem(int need_spawn_count);
    void DisableQuestItem();
    void SetSlotCardUnlockTimeWhileCurStep(int slot_index);
    void UnlockSlotTimeControl(int slot_index);

    // These advance when what they wait for has happened.
    void SetTownHallUpgradeTime(float time) { run(awaitCastleUpgrade(time)); }
    void WaitSpawnUnit() { CheckSpawnCount(0); }
    void CheckSpawnCount(int need_spawn_count);
    void CheckOpponentCharacterCount(int condition_count);
    void CheckOpponentUnitCount(int condition_count) { awaitUnitCount(Side::opponent, condition_count); }
    void CheckPlayerUnitCount(int condition_count) { awaitUnitCount(Side::player, condition_count); }
    void WaitUnlockCard(int slot_index);

    // ---- staging the battle's screen
    void PrepareBattleUI();
    void SetUpBattleUI();
    void SetActiveSkillButton(bool active);
    void SetActiveReturnButton(bool active);
    void DisableUpgradeButton();
    void ShowCardTooltip(int index);
    void HideCardDeckTooltip();
    void ShowTooltipOption(bool active);
    void SetUnlockBoardTabIndex(int index);
    void CheckAndCloseUnlockBoard();
    void ResetSelectedSkill();
    void ShowNewUnitAppear(int ref_id);
    void HideUnitAppear();
    void ShowFieldDomination();
    void BlinkFieldDomination() { run(blinkTerritory()); }
    void BlinkOpponentHpBar() { run(blinkOpponentBar()); }
    void ProduceZoomOpponentActor(int ref_id);
    void PreviewActor();

    // ---- leading through the lobby
    void ShowRename();
    void ShowPackage() { run(offerStarterPackage()); }
    void PrepareTutorialQuest() { result_quest = false; }
    void WaitOpenMainBattle() { run(awaitBattleTab()); }
    void WaitMilestonePageSetting();
    void WaitOpenCardInfo();
    void WaitMatchRewardCardPackOpen();
    void WaitCloseCardPack();
    void doStepOpenCardPack();
    void doStepWaitOpenCardPack();
    void doStepOpenCardTab();
    void doStepWaitHideMatchOverUI();
    void doStepWaitOpenMainBattle();
    void showCircleEffectBattleButton();
    void SpawnPopup();
    void DelayClearMessage(float delay);

    FIELDS(UITutorial_TEST, array_tutorial_main_step, message_manager, production_manager, tr_messaeg_background,
           tr_skip_button, quest_item)
    BUTTONS(UITutorial_TEST, OnBtnSKipTutorialMatch)

private:
    using Actors = std::vector<Ptr<LogicActor>>;
    using Condition = std::function<bool()>;
    enum class Side { player, opponent };
    struct Save {
        int flag;
        Callback callback;
    };

    void sendNextSave();
    void reportProgress() const;

    void checkScript() const;
    void restartAt(int main_step, int sub_step = 0);
    void run(Routine routine);
    void stopRoutines();
    Routine beginFirstBattle();
    Routine beginInLobby(int sub_step);
    Routine advance();
    Routine applyStep();
    void showStep(const TutorialSubStep& step);
    void lockTarget(const TutorialSubStep& step);
    Routine stayWithTarget(const TutorialSubStep& step);
    // Tested at once, and then at the interval. The second holds the director meanwhile.
    Routine awaitUnlock(int slot_index);
    Routine advanceWhen(Condition holds, float interval = 0);
    Routine holdUntil(Condition holds, float interval = 0);

    Ptr<LogicMatchBrain_TutorialAI> getOpponentBrain() const;
    Ref<MatchClientActor> getClientActor(Ptr<LogicActor> actor) const;
    Ref<MatchClientActor> getPlayerMatchClientHero() const;
    Ptr<LogicActor> getOpponentLogicHero() const;
    Ref<MatchClientActor> getOpponentMatchClientHero() const { return getClientActor(getOpponentLogicHero()); }
    Actors getActorList(Side side) const;
    Actors getAllActors() const;
    static Actors ofKind(Actors actors, int ref_id);
    std::optional<Float2> castleAnchor() const;
    std::vector<Float2> fieldPositions();

    bool searchField(TutorialSubStep& step) const;
    Ref<Node> searchControl(const TutorialSubStep& step) const;
    void blockController(int index, bool block);
    Routine dragFinger(Float2 from, Float2 to);
    Routine switchTarget(bool active, float delay);

    Routine keepStunned(int ref_id);
    Routine awaitCastleUpgrade(float time);
    void awaitUnitCount(Side side, int count);
    void zoomTo(Ptr<LogicActor> actor);
    Routine blinkTerritory();
    Routine blinkOpponentBar();
    Routine previewDeployment(std::vector<int> cards, std::vector<Float2> places);
    Routine offerStarterPackage();
    Routine awaitBattleTab();

    int _cur_main_step_index = off, _cur_sub_step_index = 0;
    bool _waiting = false;  // no tap counts, and nothing advances
    bool _spawn_unit = false;
    bool result_quest = false;
    Ref<Node> _prev_target_obj;

    std::deque<Save> _saves;  // the first is under way
    int _showings = 0;        // tells answers that belong to an earlier login
};

}  // namespace tarnhold
