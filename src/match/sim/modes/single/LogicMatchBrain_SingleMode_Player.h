#pragma once

#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefSingleModeWave;
class LogicMatchRoom_SingleMode;

// The player of a practice stage: they hold the stage's cards from the start, without runes, and every wave
// brings them mana.
class LogicMatchBrain_SingleMode_Player : public LogicMatchBrain {
public:
    void init(LogicMatchRoom& room, const Shared<MatchStartMember>& member) override;
    void startGame() override;
    void doStep() override;
    void hashState(StateHash& hash) const override;

    void ForceSurrendEvent();
    // The card that the stage gives the player for that slot.
    int GetSlotDeckId(int slot_index) const;
    // The stage's next script line is due in so many seconds. No rule waits for it.
    void ResetNextScriptTime(int delay_time) { _next_script_frame = frameAfter(delay_time); }
    int getNextScriptFrame() const { return _next_script_frame; }

    IntFloat getRefillManaDelta() const override;
    float preTranslateDeployDuration(const RefActor& ref_actor) const override;
    int getHeroReviveFrame(const RefHero& ref_hero) const override;
    IntFloat CalcHeroRefillHpRatioInDeck(const RefHero& ref_hero) const override;
    void OnBuildingDestroyed(LogicBuilding& building, Ptr<LogicActor> attacker) override;

protected:
    void InitRuneOption(const Shared<BattleCardItem>& hero_card) override;
    std::unique_ptr<LogicMatchCardDeck> makeCardDeck() override;
    int ProcessSync_Event_SpawnActor_Spell(const Shared<LogicMatchCard_Spell>& card, Vector2 position) override;

private:
    void UnlockCardNow_SelectedCard();
    void ResetNextWaveTime(int delay_time) { _next_wave_frame = frameAfter(delay_time); }
    int frameAfter(int delay_time) const;  // never 0
    void doStep_SingleMode_Step();

    Ptr<LogicMatchRoom_SingleMode> _match_room_singlemode;
    int _next_wave_frame = 0;  // of the next wave's mana; 0: none comes
    int _next_script_frame = 0;
    Rows<RefSingleModeWave> _ref_wave_list;
};

}  // namespace tarnhold
