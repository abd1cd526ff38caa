#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <mutex>
#include <unordered_map>

namespace tarnhold {

// Lines of sight that were computed once, from cell to cell. They depend on the map only, so all rooms on
// it share them, on any thread.
class VisibleLineCache {
    static constexpr int reach = 15;      // cells in each direction, more than anybody sees
    static constexpr unsigned size = 32;  // of the square that holds them; a power of two

public:
    // The lines that begin in one cell. The lock is needed to find them, not to use them.
    class Lines {
    public:
        Lines(int begin_x, int begin_y) : _low_x(begin_x - reach), _low_y(begin_y - reach) {}

        // Lines beyond the reach are computed each time.
        template <class F>
        bool get(int end_x, int end_y, F&& compute) {
            const auto x = static_cast<unsigned>(end_x - _low_x), y = static_cast<unsigned>(end_y - _low_y);
            if ((x | y) >= size) return compute();
            const unsigned shift = x % 4 * 2;
            std::atomic<std::uint8_t>& answers = _answers[y][x / 4];
            const int answer = answers.load(std::memory_order_relaxed) >> shift & 3;
            if (answer != unknown) return answer == visible;
            const bool result = compute();
            answers.fetch_or(static_cast<std::uint8_t>((result ? visible : hidden) << shift),
                             std::memory_order_relaxed);
            return result;
        }

    private:
        static constexpr int unknown = 0, visible = 1, hidden = 2;
        int _low_x, _low_y;
        std::array<std::array<std::atomic<std::uint8_t>, size / 4>, size> _answers{};  // four to a byte
    };

    VisibleLineCache() = default;
    // A copied row starts anew.
    VisibleLineCache(const VisibleLineCache&) {}
    VisibleLineCache& operator=(const VisibleLineCache&) { return *this; }

    // Takes the memory for a whole grid now, not cell by cell as a match goes on.
    void reserve(int count_x, int count_y) const {
        for (int x = 0; x < count_x; ++x)
            for (int y = 0; y < count_y; ++y) from(x, y);
    }

    // for cells with positive coordinates
    Lines& from(int begin_x, int begin_y) const {
        std::lock_guard lock(_mutex);
        return _lines.try_emplace(begin_x << 16 | begin_y, begin_x, begin_y).first->second;
    }

private:
    mutable std::mutex _mutex;
    mutable std::unordered_map<int, Lines> _lines;
};

}  // namespace tarnhold
