/*
 * Follows the wave of a co-op match and leads the player from one wave to the next. onFrame polls
 * the room; a new wave number starts a delayed announcement, which plays the panel's animation and
 * has UIMatchStatus2 go on to the next wave. The number itself is written later, when an animation
 * event reaches refreshWaveSeq. Replays skip all this and write the number at once.
 */
#include "ui/battle/status/UIMatchStatus_ModeWave.h"

#include "core/constants/ConfigKeys.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/battle/status/UIMatchStatus_CoopWave.h"
#include "ui/modes/tab/MainBattleCoopTicket.h"

namespace tarnhold {

void UIMatchStatus_ModeWave::setup(Ref<MatchClient> match_client) {
    if (!match_client) return;
    _match_client = match_client;
    // No wave is numbered -1, so the first poll always finds a change, even at wave 0.
    _wave_revision = _coop_skip_seq = -1;
    _next_update_time = engine::now() + 0.1;
    sl_mask->set(1);

    const bool is_coop = match_client->getMatchType() == GameConst::MatchType::co_op_pve;
    setShown(tr_back_frame, is_coop);
    setShown(root_reward_info,
             is_coop && !match_client->getCreateInfo().isReplay() && MainBattleCoopTicket::paysForWaves());
    showWave(is_coop ? "0" : "-/-");
    if (is_coop) ResetWavePoints();
    node()->setActive(true);
}

void UIMatchStatus_ModeWave::onFrame() {
    if (_match_client && takeTurn(_next_update_time, 0.1)) _update_Coop();
}

void UIMatchStatus_ModeWave::_update_Coop() {
    const auto room = _match_client->getLogicMatchRoom<LogicMatchRoom_Coop_Pve_Re>();
    if (!room) return;
    if (room->getWaveSequence() != _wave_revision) {
        // Going from wave 3 to 6 gives 3. Anything above 1 is a leap, for which the row at the top
        // is refilled and the number counts up. This has to be worked out before the old wave is
        // overwritten.
        _coop_skip_seq = room->getWaveSequence() - _wave_revision;
        _wave_revision = room->getWaveSequence();
        if (room->getCreateInfo().isReplay())
            showWave(std::to_string(_wave_revision));
        else if (_wave_revision != 0)
            announceWave();
    }
    const auto frames = static_cast<float>(room->getNextWaveRemainFrameMax());
    // With 300 of 1200 frames left the slider stands at 1 - 300 / 1200 = 0.75. Without a maximum
    // it stays at 0, which avoids dividing by zero.
    sl_mask->set(frames > 0 ? 1 - static_cast<float>(room->getNextWaveRemainFrame()) / frames : 0);
}

void UIMatchStatus_ModeWave::announceWave() {
    // The row shows what was planned as the next wave, which after a leap is another.
    if (_wave_revision == 1 || _coop_skip_seq > 1)
        UIMatchStatus2::instance()->item_root_coop_wave->refreshTopItem(true);
    engine::after(this, RefCoopPvEConfig::GetValue(GameConst::CoopPvE::Config::ingame_delay_update_wave_seq),
                  "_delayUpdateCoop");
}

void UIMatchStatus_ModeWave::_delayUpdateCoop() {
    fire(animator_wave, "new_wave");
    UIMatchStatus2::instance()->updateNextWave();
}

void UIMatchStatus_ModeWave::refreshWaveSeq() {
    if (!_match_client || _match_client->getMatchType() != GameConst::MatchType::co_op_pve) return;
    if (_coop_skip_seq < 2) return showWave(std::to_string(_wave_revision));
    // After a leap from 3 to 6 the number runs from 6 - 3 = 3 up to 6 within half a second.
    engine::tween(node(), static_cast<float>(_wave_revision - _coop_skip_seq), static_cast<float>(_wave_revision), 0.5,
                  engine::Ease::linear, [this](float wave) { showWave(std::to_string(toInt32(wave))); });
}

void UIMatchStatus_ModeWave::OnAnimationProcess(int index) {
    if (index == 5) refreshWaveSeq();
}

// Both counters run from the stored points to the new ones, so the fields may change only after
// the counts have started.
void UIMatchStatus_ModeWave::SetPoints(int reserved_point, int acc_point) {
    if (txt_acc_reward_amount)
        NumberCount::of(txt_acc_reward_amount)->StartCount(current_acc_point, acc_point, "{0}", "N0");
    if (txt_next_rewardable_amount)
        NumberCount::of(txt_next_rewardable_amount)->StartCount(reserved_reward_point, reserved_point, "+{0}", "N0");
    reserved_reward_point = reserved_point;
    current_acc_point = acc_point;
}

void UIMatchStatus_ModeWave::ResetWavePoints() {
    reserved_reward_point = current_acc_point = 0;
    if (txt_acc_reward_amount) {
        NumberCount::of(txt_acc_reward_amount)->cur = 0;
        txt_acc_reward_amount->text = "0";
    }
    if (txt_next_rewardable_amount) txt_next_rewardable_amount->text.clear();
}

void UIMatchStatus_ModeWave::showWave(const std::string& text) {
    if (txt_wave_seq) txt_wave_seq->text = text;
}

}  // namespace tarnhold
