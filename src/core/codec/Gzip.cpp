/*
 * Packs and unpacks whole gzip streams in memory with zlib. Both directions set up a z_stream and
 * hand it to pumpStream, which calls deflate or inflate block by block and gathers the output
 * until the stream ends.
 */
#include "core/codec/Gzip.h"

#define ZLIB_CONST
#include <zlib.h>

#include <array>
#include <memory>

#include "core/base/Error.h"

namespace tarnhold {
namespace {

constexpr int gzip_window_bits = MAX_WBITS + 16;  // with the gzip header and trailer

// Calls step until the stream ends.
template <class Step>
std::string pumpStream(z_stream& stream, std::string_view input, std::size_t size_limit, Step step) {
    stream.next_in = reinterpret_cast<const Bytef*>(input.data());
    stream.avail_in = static_cast<uInt>(input.size());
    std::string output;
    std::array<char, 16384> block;
    for (int status = Z_OK; status != Z_STREAM_END;) {
        stream.next_out = reinterpret_cast<Bytef*>(block.data());
        stream.avail_out = block.size();
        status = step();
        // Input that breaks off, or is empty, ends here too: inflate answers Z_BUF_ERROR when it
        // can't go on, so the loop doesn't spin.
        if (status != Z_OK && status != Z_STREAM_END) throw FormatError("gzip: the stream is damaged");
        output.append(block.data(), block.size() - stream.avail_out);
        // Checked after each block, so the output passes the limit by one block at most before
        // this throws.
        if (output.size() > size_limit) throw FormatError("gzip: the content is too large");
    }
    return output;
}

}  // namespace

std::string gzip(std::string_view bytes) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, gzip_window_bits, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw Error("gzip: no memory");
    // Frees zlib's state on every way out, also when pumpStream throws.
    const std::unique_ptr<z_stream, int (*)(z_streamp)> end(&stream, deflateEnd);
    // All input is there from the start, so Z_FINISH fits every call; deflate answers Z_OK as long
    // as it needs another block.
    return pumpStream(stream, bytes, std::string::npos, [&] { return deflate(&stream, Z_FINISH); });
}

std::string gunzip(std::string_view bytes, std::size_t size_limit) {
    z_stream stream{};
    if (inflateInit2(&stream, gzip_window_bits) != Z_OK) throw Error("gzip: no memory");
    const std::unique_ptr<z_stream, int (*)(z_streamp)> end(&stream, inflateEnd);
    return pumpStream(stream, bytes, size_limit, [&] { return inflate(&stream, Z_NO_FLUSH); });
}

}  // namespace tarnhold
