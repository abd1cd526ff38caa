/*
 * Turns a list of entries into the bytes of a zip and back, wholly in memory. Packing adds each
 * entry as a file, writes the manifest last, and can hand out the bytes only once the zip is
 * closed. Unpacking goes the other way: the manifest is read first, and then just the files that
 * it lists, so others in the zip are ignored. Both sides hold a reference to the zip's source next
 * to the zip itself, and report bad content as a FormatError.
 */
#include "engine/archive/ArchiveFile.h"

#include <zip.h>

#include <algorithm>
#include <array>
#include <memory>

#include "core/text/Pieces.h"

namespace tarnhold::engine {
namespace {

// in the order of AssetKind
constexpr std::array<std::string_view, 13> kind_names{"",       "template",  "texture", "sprite",   "atlas",
                                                      "audio",  "animation", "text",    "material", "font",
                                                      "shader", "data",      "scene"};
constexpr const char* manifest_name = "manifest.json";
constexpr std::size_t largest_manifest = 1 << 20;
// Day 1 in the low five bits, month 1 in the four above them (1 << 5 | 1 = 0x21), and zero years
// after 1980.
constexpr std::uint16_t first_day = 0x21;  // 1980-01-01, as zip files write it

using ZipSource = std::unique_ptr<zip_source_t, decltype(&zip_source_free)>;
using Zip = std::unique_ptr<zip_t, decltype(&zip_discard)>;

Zip openZip(const ZipSource& source, int flags) {
    Zip zip(source ? zip_open_from_source(source.get(), flags, nullptr) : nullptr, zip_discard);
    if (!zip) throw FormatError("this is no archive");
    // An opened zip takes over the reference it was given and drops it when closed or discarded.
    // Without a second one, the caller's ZipSource would free the source again, and packArchive
    // couldn't read it after the close.
    zip_source_keep(source.get());  // the archive counts on one reference of its own
    return zip;
}

// The bytes aren't copied: libzip reads them when the zip is closed, so they must stay alive and
// unchanged until then. A name that is already in the zip fails.
void addFile(zip_t* zip, const std::string& name, const std::string& bytes) {
    zip_source_t* const source = zip_source_buffer(zip, bytes.data(), bytes.size(), 0);
    const zip_int64_t index = source ? zip_file_add(zip, name.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
    if (index < 0) {
        // Only a successful add hands the source to the zip, so after a failure it is still ours
        // to free.
        zip_source_free(source);
        throw FormatError(name + ": " + zip_strerror(zip));
    }
    // A fixed date instead of the current time, or the same content would give other bytes each
    // time.
    zip_file_set_dostime(zip, static_cast<zip_uint64_t>(index), 0, first_day, 0);
}

std::string bytesOf(zip_source_t* source) {
    zip_stat_t stat;
    if (zip_source_stat(source, &stat) != 0 || zip_source_open(source) != 0) throw Error("an archive can't be written");
    std::string bytes(stat.size, '\0');
    zip_source_read(source, bytes.data(), bytes.size());
    zip_source_close(source);
    return bytes;
}

// Takes its size from the room that is left, and never unpacks more than the file announces.
std::string unpackFile(zip_t* zip, const std::string& name, std::size_t& room) {
    zip_stat_t stat;
    if (zip_stat(zip, name.c_str(), 0, &stat) != 0) throw FormatError("the archive lacks " + name);
    // Compared before anything is allocated, and before the subtraction, which would wrap around
    // for a larger file. With 1000 bytes left, a file of 400 leaves 600, and one of 601 more is
    // refused.
    if (stat.size > room) throw FormatError("the archive is too large");
    room -= stat.size;
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(zip, stat.index, 0), zip_fclose);
    std::string bytes(stat.size, '\0');
    char beyond = 0;  // the sum is compared when the end is met
    // The one extra byte must give 0, the plain end of the file. A positive result means more data
    // than announced, a negative one an error such as a wrong sum.
    if (!file || zip_fread(file.get(), bytes.data(), bytes.size()) != static_cast<zip_int64_t>(bytes.size()) ||
        zip_fread(file.get(), &beyond, 1) != 0)
        throw FormatError(name + " is damaged in its archive");
    return bytes;
}

AssetKind kindNamed(const std::string& name) {
    // The search starts after the empty name, so a missing kind is an error and not
    // AssetKind::any. "texture" is found at index 2, which is its value in the enum; a new kind
    // needs its name at the same place here.
    const auto found = std::find(kind_names.begin() + 1, kind_names.end(), name);
    if (found == kind_names.end()) throw FormatError("there are no assets of the kind " + name);
    return static_cast<AssetKind>(found - kind_names.begin());
}

}  // namespace

std::string packArchive(const ArchiveContent& content, const std::string& key) {
    const ZipSource source(zip_source_buffer_create(nullptr, 0, 0, nullptr), zip_source_free);
    Zip zip = openZip(source, ZIP_TRUNCATE);
    JsonArray assets, scenes;
    for (const ArchiveEntry& entry : content) {
        const std::string kind(kind_names[static_cast<std::size_t>(entry.kind)]);
        // The kind serves as the ending: a texture "keep" becomes "keep.texture". Entries may
        // share a name if their kinds differ, but two of the same name and kind fail in addFile.
        const std::string file = entry.name + "." + kind;
        addFile(zip.get(), file, entry.bytes);
        if (entry.kind == AssetKind::scene) {
            // A scene is listed by its file alone; unpackArchive takes its name from that file.
            scenes.add(file);
            continue;
        }
        JsonObject asset;
        asset.put("name", entry.name);
        asset.put("kind", kind);
        asset.put("file", file);
        assets.add(asset);
    }
    JsonObject manifest;
    if (!key.empty()) manifest.put("key", key);
    manifest.put("assets", assets);
    manifest.put("scenes", scenes);
    const std::string text = manifest.encode();
    // The text has to be a variable that outlives the close, as the zip reads it only there.
    addFile(zip.get(), manifest_name, text);
    if (zip_close(zip.get()) != 0) throw Error(zip_strerror(zip.get()));
    // A successful close has freed the zip, so the guard must let go of it. After a failed one it
    // is still open, and the guard discards it.
    static_cast<void>(zip.release());
    return bytesOf(source.get());
}

ArchiveContent unpackArchive(std::string_view bytes, std::string_view key) {
    const ZipSource source(zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr), zip_source_free);
    const Zip zip = openZip(source, ZIP_RDONLY);
    // The manifest has an allowance of its own, 1 MB, and doesn't count towards that of the files.
    std::size_t room = largest_manifest;
    const JsonObject manifest(unpackFile(zip.get(), manifest_name, room));
    const JsonArray assets = manifest ? manifest.getJsonArray("assets") : nullptr;
    const JsonArray scenes = manifest ? manifest.getJsonArray("scenes") : nullptr;
    if (!assets || !scenes) throw FormatError("the archive's manifest can't be read");
    // Keys are compared only if the caller names one and the manifest has one; an archive without
    // a key passes for any.
    if (!key.empty() && manifest.contains("key") && manifest.getString("key") != key)
        throw FormatError("this is the archive " + manifest.getString("key"));

    // One allowance for all the files together. A file that is listed twice is unpacked and
    // counted twice.
    room = largest_archive;
    ArchiveContent content;
    for (int i = 0; i < assets.size(); ++i) {
        const JsonObject asset = assets.getJsonObject(i);
        if (!asset) throw FormatError("the archive's manifest lists what is no asset");
        content.push_back({asset.getString("name"), kindNamed(asset.getString("kind")),
                           unpackFile(zip.get(), asset.getString("file"), room)});
    }
    // Scenes come after all assets in the result, whatever their order was when packed.
    for (const JsonValue& scene : *scenes.getList()) {
        const auto* file = std::get_if<std::string>(&scene.content);
        if (!file) throw FormatError("the archive's manifest lists what is no scene");
        content.push_back({fileStem(*file), AssetKind::scene, unpackFile(zip.get(), *file, room)});
    }
    return content;
}

}  // namespace tarnhold::engine
