#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace tarnhold::packer {

// What the tables say in another language: the files of data/texts/<column>/, from English texts to that language's.
// Where one English text needs two translations, an entry names a row in its place: "#QUEST_TITLE", or "#1 100" for the
// name (kind 1) of the card 100.
class Dictionary {
public:
    // Throws SourceError, also when a translation has other placeholders or markup than its English text.
    explicit Dictionary(const std::filesystem::path& folder);
    static std::vector<Dictionary> allIn(const std::filesystem::path& folder);

    const std::string& language() const { return _language; }

    // Empty when it lacks, which is noted, and when it is the same in every language, such as "{0}".
    std::string translate(const std::string& row, const std::string& english);

    const std::vector<std::string>& lacking() const { return _lacking; }
    // Entries that no row needed, with their files.
    std::vector<std::string> unused() const;

private:
    struct Entry {
        std::string text, file;
        bool used = false;
    };

    std::string _language;
    std::multimap<std::string, Entry> _entries;  // of alike ones the first counts
    std::vector<std::string> _lacking;
};

}  // namespace tarnhold::packer
