#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <unordered_map>

namespace tarnhold {

// Lines of sight that were computed once, from cell to cell. They depend on the map only, so all rooms on
// it share them, on any thread.
class VisibleLineCache {
    static constexpr int size = 100;  // cells in each direction; lines beyond are computed each time

public:
    // The lines that begin in one cell. The lock is needed to find them, not to use them.
    class Lines {
    public:
        template <class F>
        bool get(int end_x, int end_y, F&& compute) {
            if (end_x < 0 || end_x >= size || end_y < 0 || end_y >= size) return compute();
            const int at = end_x * size + end_y, shift = at % 4 * 2;
            std::atomic<std::uint8_t>& answers = _answers[at / 4];
            const int answer = answers.load(std::memory_order_relaxed) >> shift & 3;
            if (answer != unknown) return answer == visible;
            const bool result = compute();
            answers.fetch_or(static_cast<std::uint8_t>((result ? visible : hidden) << shift),
                             std::memory_order_relaxed);
            return result;
        }

    private:
        static constexpr int unknown = 0, visible = 1, hidden = 2;
        std::array<std::atomic<std::uint8_t>, size * size / 4> _answers{};  // four to a byte
    };

    VisibleLineCache() = default;
    // A copied row starts anew.
    VisibleLineCache(const VisibleLineCache&) {}
    VisibleLineCache& operator=(const VisibleLineCache&) { return *this; }

    // for cells with positive coordinates
    Lines& from(int begin_x, int begin_y) const {
        std::lock_guard lock(_mutex);
        std::unique_ptr<Lines>& lines = _lines[begin_x << 16 | begin_y];
        if (!lines) lines = std::make_unique<Lines>();
        return *lines;
    }

private:
    mutable std::mutex _mutex;
    mutable std::unordered_map<int, std::unique_ptr<Lines>> _lines;
};

}  // namespace tarnhold
