/*
 * Shows what a castle upgrade has gained as numbers that climb from the old value to the new.
 * ShowUp loads the four slots, and a routine then starts them one after another. From there each
 * counter runs on its own from onFrame until ForceFinal sets the end value and reports it. A
 * counter has to be readied before it is started, because ReadyValue sets the time it has left.
 */
#include "ui/collection/castle/UIUpgrade_Castle.h"

#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UpgradeInfo.h"
#include "ui/tutorial/unlocks/UIUnlockContents.h"

namespace tarnhold {

using namespace collection;

void UIUpgradeStatCounter::ReadyValue(float start, float final_value, std::string pattern,
                                      std::function<void()> ended) {
    // A reused counter may still be running, so it is halted before its values change and waits
    // for StartCount.
    _running = false;
    start_value = start;
    end_value = final_value;
    format = std::move(pattern);
    end_callback = std::move(ended);
    remain_duration = duration;
    show(0, 0);
}

void UIUpgradeStatCounter::StartCount() {
    _running = true;
    playOutgame("card_number_up", node());
}

void UIUpgradeStatCounter::onFrame() {
    if (!_running) return;
    remain_duration -= static_cast<float>(engine::delta());
    if (remain_duration <= 0) return ForceFinal();
    const float progress = (duration - remain_duration) / duration;
    // Each pulse swells and shrinks once. With a count of 3, progress 0.5 gives 1.5, so in_pulse
    // is 0.5 and the pulse is at its full 1; at progress 0 it is 0.
    const float in_pulse = std::fmod(progress * tweenkle_count, 1.0f);
    show(progress, 1 - std::abs(2 * in_pulse - 1));
}

void UIUpgradeStatCounter::ForceFinal() {
    remain_duration = 0;
    _running = false;
    SoundControl::StopGroupSound("snd_ui_outgame.card_number_up", node());
    show(1, 0);
    // The callback is taken out before it runs, so forcing a finished counter again does not call
    // it twice, and the callback may ready this counter anew.
    if (const auto ended = std::exchange(end_callback, {})) ended();
}

void UIUpgradeStatCounter::show(float progress, float pulse) {
    const Ref<Text> label = node()->get<Text>();
    const float scale = lerp(basic_scale, tweenkle_scale, pulse);
    node()->setScale({scale, scale, 1});
    label->color = lerp(default_color, end_color, progress);
    label->text = formatText(format, lerp(start_value, end_value, progress));
}

const std::string& UIUpgradeStatCounter::txt() const {
    return node()->get<Text>()->text;
}

void UIUpgrade_Castle::UIStatSlot::SetupSingle(float value1, float final_value1, const std::string& format,
                                               std::function<void()> callback) {
    stat_01->ReadyValue(value1, final_value1, format, std::move(callback));
}

void UIUpgrade_Castle::UIStatSlot::SetupMultiValue(float value1, float final_value1, float value2, float final_value2,
                                                   const std::string& format, std::function<void()> callback) {
    // Only the first counter carries the callback, just as is_counting asks the first alone.
    SetupSingle(value1, final_value1, format, std::move(callback));
    stat_02->ReadyValue(value2, final_value2, format);
}

void UIUpgrade_Castle::UIStatSlot::StartCounting() {
    stat_01->StartCount();
    if (stat_02) stat_02->StartCount();
}

void UIUpgrade_Castle::UIStatSlot::ForceComplete() {
    stat_01->ForceFinal();
    if (stat_02) stat_02->ForceFinal();
}

void UIUpgrade_Castle::ShowUp(const UpgradCastleInfo& castle_upgarde_info) {
    const UpgradCastleInfo& info = castle_upgarde_info;
    node()->setActive(true);
    _level->text = numberText(info.after_level);
    // The hero's values are fractions, so 1.25 is shown as 125%.
    stat_slots[0].SetupMultiValue(info.pre_hero_attack_power * 100, info.after_hero_attack_power * 100,
                                  info.pre_hero_hp * 100, info.after_hero_hp * 100, "{0:F0}%");
    stat_slots[1].SetupMultiValue(info.pre_castle_attack_power, info.after_castle_attack_power, info.pre_castle_hp,
                                  info.after_castle_hp, "{0:N0}");
    stat_slots[2].SetupSingle(info.pre_camp_hp, info.after_camp_hp, "{0:N0}");
    stat_slots[3].SetupSingle(info.pre_mine_hp, info.after_mine_hp, "{0:N0}");
    UIUnlockContents::instance()->CheckUnlockContents();
    start(this, countInTurn());
}

Routine UIUpgrade_Castle::countInTurn() {
    // The slots start 0.7, 0.8, 0.9 and 1.0 seconds after ShowUp.
    co_await Seconds{0.7f};
    for (UIStatSlot& slot : stat_slots) {
        slot.StartCounting();
        co_await Seconds{0.1f};
    }
}

bool UIUpgrade_Castle::is_counting() const {
    return node()->active() && std::ranges::any_of(stat_slots, &UIStatSlot::is_counting);
}

void UIUpgrade_Castle::ForceComplete() {
    // The routine goes first, or it would start slots again that have just been completed.
    engine::stopAll(this);
    for (UIStatSlot& slot : stat_slots) slot.ForceComplete();
}

}  // namespace tarnhold
