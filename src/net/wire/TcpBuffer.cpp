/*
 * Cuts complete frames off the front of the received bytes without copying them, and makes space
 * for more at the back.
 */
#include "net/wire/TcpBuffer.h"

#include <algorithm>

#include "net/wire/NetUtil.h"

namespace tarnhold {

std::optional<std::string_view> TcpBuffer::nextFrame() {
    const std::string_view left(_buffer.data() + _begin, getRemainBytes());
    int length = 0;
    const int header = NetUtil::ReadCompactU16(left, length);
    if (header == 0 || left.size() < static_cast<std::size_t>(header + length)) return std::nullopt;
    _begin += header + length;
    return left.substr(header, length);
}

void TcpBuffer::makeRoom() {
    if (_begin == _end) _begin = _end = 0;
    if (_end < _buffer.size()) return;
    // Doubles from 102400 up to 819200 bytes; after that, pending bytes move to the front instead.
    // Either way, views from nextFrame() become invalid.
    if (_buffer.size() < largest_capacity) return _buffer.resize(2 * _buffer.size());
    // Less than one frame is pending.
    std::copy(_buffer.begin() + _begin, _buffer.begin() + _end, _buffer.begin());
    _end -= _begin;
    _begin = 0;
}

}  // namespace tarnhold
