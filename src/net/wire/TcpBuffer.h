#pragma once

#include <cstddef>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

namespace tarnhold {

// The bytes of a connection as they arrive, cut into frames: a length, then as many bytes.
class TcpBuffer {
public:
    // Where the next bytes go; never empty.
    std::span<char> freeSpace() { return std::span(_buffer).subspan(_end); }
    void arrived(std::size_t bytes) { _end += bytes; }

    // The next frame behind its length; none until all of it is there. It lies here until makeRoom().
    std::optional<std::string_view> nextFrame();
    // Once no whole frame is left.
    void makeRoom();

    std::size_t getRemainBytes() const { return _end - _begin; }

private:
    static constexpr std::size_t first_capacity = 102400, largest_capacity = 8 * first_capacity;

    std::vector<char> _buffer = std::vector<char>(first_capacity);
    std::size_t _begin = 0;  // of the bytes not yet taken
    std::size_t _end = 0;
};

}  // namespace tarnhold
