#pragma once

#include "engine/loop/Routine.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct UpgradCastleInfo;

// The text of its node counts, throbs and turns green.
class UIUpgradeStatCounter : public Component {
public:
    float duration = 0.7f;
    float tweenkle_scale = 1.45f;
    int tweenkle_count = 3;
    Color default_color, end_color{0, 1, 0, 1};

    // It counts as counting from here on.
    void ReadyValue(float start, float final_value, std::string pattern, std::function<void()> ended = {});
    void StartCount();
    void ForceFinal();
    bool is_counting() const { return remain_duration > 0 || _running; }
    const std::string& txt() const;
    void onFrame() override;

    FIELDS(UIUpgradeStatCounter, duration, tweenkle_scale, tweenkle_count, default_color, end_color)

private:
    static constexpr float basic_scale = 1;

    void show(float progress, float pulse);

    float start_value = 0, end_value = 0, remain_duration = 0;
    std::string format = "{0}";
    std::function<void()> end_callback;
    bool _running = false;
};

// The page of the upgrade screen that shows the castle.
class UIUpgrade_Castle : public Component {
public:
    struct UIStatSlot {
        Ref<UIUpgradeStatCounter> stat_01, stat_02;  // not all have the second

        void SetupSingle(float value1, float final_value1, const std::string& format,
                         std::function<void()> callback = {});
        void SetupMultiValue(float value1, float final_value1, float value2, float final_value2,
                             const std::string& format, std::function<void()> callback = {});
        void StartCounting();
        void ForceComplete();
        bool is_counting() const { return stat_01->is_counting(); }

        FIELDS(UIStatSlot, stat_01, stat_02)
    };

    Ref<Text> _level;
    std::array<UIStatSlot, 4> stat_slots;  // hero, castle, camp, mine

    void ShowUp(const UpgradCastleInfo& castle_upgarde_info);
    bool is_counting() const;
    void ForceComplete();

    FIELDS(UIUpgrade_Castle, _level, stat_slots)

private:
    Routine countInTurn();
};

}  // namespace tarnhold
