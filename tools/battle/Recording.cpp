/*
 * Writes a battle to a file and reads it back, checking that it arrives whole and fits the loaded
 * design tables. save packs the body in memory first, since the digest in front of it covers all
 * of it. load goes the other way: mark, digest, revision, and only then the log. The design tables
 * must be loaded before either is called, as both ask for their revision.
 */
#include "battle/Recording.h"

#include <fstream>
#include <iterator>

#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackWriter.h"
#include "core/util/Util.h"
#include "match/sim/log/MatchLog.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold::battle {
namespace {

// mark, digest of the rest, then MessagePack: revision of the design tables, stage, state hash, log
constexpr std::string_view mark = "tarnhold battle 1\n";
// Has to equal the length of what Util::ComputeHash returns: nothing separates digest and body,
// and load cuts at this length.
constexpr std::size_t digest_size = 28;

}  // namespace

void save(const Recording& recording, const std::string& file) {
    std::string body;
    MsgPackWriter writer(body);
    // load reads these values in the same order.
    writer.Write(RefDataManager::getCSRevision());
    writer.Write(recording.stage);
    writer.Write(recording.state_hash);
    recording.log->Pack(writer);
    std::ofstream out(file, std::ios::binary);
    // Without the flush a full disk could go unnoticed, as the last bytes would be written only
    // when the stream closes.
    if (!(out << mark << Util::ComputeHash(body) << body).flush()) throw RecordingError(file + " can't be written.");
}

Recording load(const std::string& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw RecordingError(file + " can't be read.");
    // 16 << 20 is 16,777,216 bytes. Reading one byte more tells a file of just this size from a
    // larger one.
    constexpr std::size_t largest = 16 << 20;  // far beyond any battle
    std::string bytes(largest + 1, 0);
    bytes.resize(static_cast<std::size_t>(in.read(bytes.data(), largest + 1).gcount()));
    if (bytes.size() > largest || !bytes.starts_with(mark)) throw RecordingError(file + " is no recorded battle.");
    const std::string_view rest = std::string_view(bytes).substr(mark.size());
    // The minimum keeps substr from throwing when the file ends inside the digest; the comparison
    // below then reports the damage.
    const std::string_view body = rest.substr(std::min(digest_size, rest.size()));
    if (rest.substr(0, digest_size) != Util::ComputeHash(body)) throw RecordingError(file + " is damaged.");

    MsgPackReader reader(body);
    std::int64_t revision = 0, stage = 0, state_hash = 0;
    reader.ReadInt64(revision);
    reader.ReadInt64(stage);
    reader.ReadInt64(state_hash);
    // Compared before the log is unpacked, so that a battle from other tables is refused with its
    // reason.
    if (revision != RefDataManager::getCSRevision())
        throw RecordingError(file + " was recorded with other design tables: it would play differently now.");
    return {MatchLog::Create(reader), static_cast<int>(stage), static_cast<std::uint64_t>(state_hash)};
}

}  // namespace tarnhold::battle
