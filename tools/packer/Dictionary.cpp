/*
 * Looks up the translations of one language and keeps account of them. The constructor gathers the
 * entries of all the language's files; translate then marks those it uses and notes the English
 * texts that lack one. What lacking and unused tell is therefore complete only after the last row
 * has been translated.
 */
#include "packer/Dictionary.h"

#include <algorithm>

#include "packer/SourceFiles.h"
#include "packer/TableSource.h"

namespace tarnhold::packer {
namespace {

struct Marks {
    std::vector<std::string> all;  // "{0:0.#%}", "<b>": sorted, since another language may need another order
    bool has_words = false;
};

// "<b>Hi {0}</b>" gives "</b>", "<b>" and "{0}", and has words because of "Hi"; letters inside a
// mark don't count. A bracket that is never closed passes as an ordinary character.
Marks marksOf(std::string_view text) {
    Marks marks;
    while (!text.empty()) {
        const std::size_t end = text[0] == '{' ? text.find('}') : text[0] == '<' ? text.find('>') : text.npos;
        if (end != text.npos)
            marks.all.emplace_back(text.substr(0, end + 1));
        else if (std::isalpha(static_cast<unsigned char>(text[0])))
            marks.has_words = true;
        text.remove_prefix(end == text.npos ? 1 : end + 1);
    }
    std::ranges::sort(marks.all);
    return marks;
}

}  // namespace

Dictionary::Dictionary(const std::filesystem::path& folder) : _language(folder.filename()) {
    for (const std::filesystem::path& file : sourceFilesIn(folder, ".json")) {
        const Shared<JsonValue::Map> texts = readSourceObject(file);
        for (const auto& [name, value] : *texts) {
            const auto* text = std::get_if<std::string>(&value.content);
            if (!text || text->empty()) throw SourceError(file.string() + ": \"" + name + "\" wants a text");
            _entries.emplace(name, Entry{*text, _language + "/" + file.filename().string()});
        }
    }
}

std::vector<Dictionary> Dictionary::allIn(const std::filesystem::path& folder) {
    std::vector<Dictionary> all;
    std::error_code no_folder;
    // With the error code a missing folder gives an empty list instead of an exception.
    for (const auto& entry : std::filesystem::directory_iterator(folder, no_folder))
        if (entry.is_directory()) all.emplace_back(entry.path());
    return all;
}

std::string Dictionary::translate(const std::string& row, const std::string& english) {
    // The row's own entry goes before that of the English text. lower_bound finds the first of
    // equal keys, which is the one read first, from the file that sorts first.
    auto found = _entries.lower_bound(row);
    if (found == _entries.end() || found->first != row) found = _entries.lower_bound(english);
    const Marks marks = marksOf(english);
    if (found == _entries.end() || (found->first != row && found->first != english)) {
        // Each lacking text is noted once, in the order of its first use; "{0}" has no words and
        // isn't noted.
        if (marks.has_words && std::ranges::find(_lacking, english) == _lacking.end()) _lacking.push_back(english);
        return {};
    }
    Entry& entry = found->second;
    entry.used = true;
    if (marksOf(entry.text).all != marks.all)
        throw SourceError(entry.file + ": \"" + entry.text + "\" has other placeholders or markup than \"" + english +
                          "\"");
    return entry.text;
}

std::vector<std::string> Dictionary::unused() const {
    std::vector<std::string> unused;
    for (const auto& [name, entry] : _entries)
        if (!entry.used) unused.push_back(entry.file + ": " + name);
    return unused;
}

}  // namespace tarnhold::packer
