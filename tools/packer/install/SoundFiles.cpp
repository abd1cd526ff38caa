/*
 * Renders each sound recipe to samples and stores them as an Ogg Vorbis file. renderSounds takes
 * the recipes in turn, and oggFile feeds the samples to an OggWriter in pieces and closes with an
 * empty one. The writer passes them through the encoder, packs the packets into pages and collects
 * these in memory, so a file is opened only when its sound has been rendered and encoded.
 */
#include "packer/install/SoundFiles.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <span>

#include "core/base/Error.h"
#include "packer/sound/Synthesizer.h"

namespace tarnhold::packer {
namespace {

// The library's structures refer to each other by address: _state to _info, and _block to _state.
// That is why the writer can't be copied and why the order of setting up and clearing matters.
class OggWriter {
public:
    explicit OggWriter(int sides) {
        constexpr float quality = 0.4f;
        vorbis_info_init(&_info);
        vorbis_comment_init(&_comment);
        if (vorbis_encode_init_vbr(&_info, sides, sample_rate, quality) != 0) throw Error("no encoder for this sound");
        vorbis_analysis_init(&_state, &_info);
        vorbis_block_init(&_state, &_block);
        // The file holds a single stream, so a fixed serial number can't clash with another.
        ogg_stream_init(&_stream, 1);
        std::array<ogg_packet, 3> headers;
        vorbis_analysis_headerout(&_state, &_comment, &headers[0], &headers[1], &headers[2]);
        for (ogg_packet& header : headers) ogg_stream_packetin(&_stream, &header);
        while (ogg_stream_flush(&_stream, &_page) != 0) takePage();  // the sound begins on a page of its own
    }
    ~OggWriter() {
        // In the reverse order of the constructor; _info goes last, as the encoder's state still
        // refers to it.
        ogg_stream_clear(&_stream);
        vorbis_block_clear(&_block);
        vorbis_dsp_clear(&_state);
        vorbis_comment_clear(&_comment);
        vorbis_info_clear(&_info);
    }
    OggWriter(const OggWriter&) = delete;
    OggWriter& operator=(const OggWriter&) = delete;

    // No samples mean the end.
    void write(std::span<const float> samples) {
        // The samples of the sides alternate, while the encoder wants a row for each side. With
        // two sides, sample 5 goes to side 1, moment 2. The number of samples has to be a multiple
        // of the sides.
        const auto sides = static_cast<std::size_t>(_info.channels), moments = samples.size() / sides;
        float** const sheet = vorbis_analysis_buffer(&_state, static_cast<int>(moments));
        for (std::size_t i = 0; i < samples.size(); ++i) sheet[i % sides][i / sides] = samples[i];
        // A count of 0 tells the encoder that the sound is over, and it then gives out what it has
        // held back.
        vorbis_analysis_wrote(&_state, static_cast<int>(moments));
        // The encoder answers 1 only when it has a whole block, so a call may add no bytes; the
        // samples wait for later ones.
        while (vorbis_analysis_blockout(&_state, &_block) == 1) {
            // No packet is asked for here, because the packets come from the bitrate management
            // below.
            vorbis_analysis(&_block, nullptr);
            vorbis_bitrate_addblock(&_block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&_state, &packet) != 0;) {
                // pageout waits until a page is full, but gives out the rest after the last
                // packet, so the end needs no flush.
                ogg_stream_packetin(&_stream, &packet);
                while (ogg_stream_pageout(&_stream, &_page) != 0) takePage();
            }
        }
    }

    // Complete only after the call of write without samples.
    std::string bytes;

private:
    void takePage() {
        // The page points into buffers of the stream, which later calls reuse, so it is copied at
        // once.
        bytes.append(reinterpret_cast<const char*>(_page.header), static_cast<std::size_t>(_page.header_len));
        bytes.append(reinterpret_cast<const char*>(_page.body), static_cast<std::size_t>(_page.body_len));
    }

    vorbis_info _info;
    vorbis_comment _comment;
    vorbis_dsp_state _state;
    vorbis_block _block;
    ogg_stream_state _stream;
    ogg_page _page;
};

std::string oggFile(std::span<const float> samples, std::size_t sides) {
    OggWriter writer(static_cast<int>(sides));
    // Pieces of 1024 moments keep the encoder's buffer small and never split a moment. With two
    // sides, 5000 samples go in as 2048, 2048 and 904.
    for (const std::size_t some = 1024 * sides; !samples.empty();
         samples = samples.subspan(std::min(some, samples.size())))
        writer.write(samples.first(std::min(some, samples.size())));
    writer.write({});
    return writer.bytes;
}

}  // namespace

void renderSounds(const std::string& data_folder, const std::string& out_folder) {
    std::filesystem::create_directories(out_folder + "/sounds");
    for (const auto& [name, recipe] : readRecipes(data_folder + "/sounds")) {
        const std::string path = out_folder + "/sounds/" + name + ".ogg";
        // The flush brings a failed write, such as on a full disk, to light before the stream is
        // tested. Left to the destructor, it would go unnoticed.
        if (!(std::ofstream(path, std::ios::binary) << oggFile(render(recipe), recipe.sides()) << std::flush))
            throw Error(path + " can't be written");
    }
}

}  // namespace tarnhold::packer
