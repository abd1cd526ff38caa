#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/Names.h"

namespace tarnhold {

// Counts the text of its node up or down, in game time.
class NumberCount : public Component {
public:
    static constexpr Float2 natural_size{140, 20};

    static Ref<NumberCount> of(Ref<Text> text);

    float duration = 1;
    double cur = 0;  // the value that is shown

    // In whole numbers when both ends are. The number is written by the second format inside the first, "{0} gold" and
    // "N0" for example; either may be empty. It replaces a running count, and doesn't start while disabled.
    template <class From, class To>
    void StartCount(From start, To target, std::string str_format = {}, std::string to_string_format = {},
                    std::function<void()> onCampleteCallback = {}) {
        begin({static_cast<double>(start), static_cast<double>(target),
               std::is_integral_v<From> && std::is_integral_v<To>, std::move(str_format), std::move(to_string_format),
               std::move(onCampleteCallback)});
    }
    // Shows the target, without calling back.
    void StopCount();
    bool counting() const { return _counting; }

    void onLoaded() override;
    void onFrame() override;
    void onDisabled() override { StopCount(); }

    FIELDS(NumberCount, duration)

private:
    struct Count {
        double start = 0, target = 0;
        bool whole = true;
        std::string text_format, number_format;
        std::function<void()> done;
    };
    void begin(Count count);
    void show(double value);

    Count _count;
    bool _counting = false;
    double _began = 0;
};

}  // namespace tarnhold
