#pragma once

#include "ui/battle/Forward.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

class GaugeFocusSpliter;
class LogicMatchBrain_SingleMode_AI;

// How far the waves of a practice stage have come, and who is sent next.
class UISingleModeProgress : public UIBase {
public:
    Ref<Node> base_wave, root_next_pick, root_next_card;
    Ref<Text> txt_round;
    Ref<Slider> progress_fill_guage;
    Ref<GaugeFocusSpliter> progress_focus_slpliter;
    Ref<UICoopCard> next_card_source;

    void Setup(Ptr<LogicMatchBrain_SingleMode_AI> ai_brain);
    void StartBattle();
    void UpdateRoundSet(int current_wave);
    void EndBattle();
    void onFrame() override;

    int current_round() const { return _current_round; }

    FIELDS(UISingleModeProgress, base_wave, root_next_pick, root_next_card, txt_round, progress_fill_guage,
           progress_focus_slpliter, next_card_source)

private:
    void resetPanel();
    void showNextPick(int wave_index);
    void clearNextPicks();

    Ptr<LogicMatchBrain_SingleMode_AI> _ai_brain;
    PooledRows<UICoopCard> next_picks;
    int _current_round = 0;
    int apply_wait_wave_index = 0;  // of the card that is shown
    bool battle_start = false;
    bool _is_through = false;  // all waves have gone
};

}  // namespace tarnhold
