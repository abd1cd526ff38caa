#pragma once

#include <string>
#include <string_view>

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// A banned word or phrase. Above slang_filter it is banned in names only.
struct RefBlacklist : RefDataItem {
    int id = 0;
    std::string text;
    FIELDS(RefBlacklist, id, text)

    int GetKey() const override { return id; }
};

// Keeps banned words out of what players write, whatever their case and the spaces in them. It counts
// UTF-16 units. Main thread only.
class RefBlackListManager {
public:
    static constexpr int slang_filter = 100000;

    // After each load: takes the words over, and drops their table.
    static void Setup();

    static bool containsBlacklist(std::string_view text);
    // The text with asterisks for banned words; words that are banned in names only stay as listed.
    static std::string containsBlacklist_change(std::string_view text);
    // The text with the shortest word at each place replaced, letter by letter.
    static std::string replaceBlacklist(std::string_view text, char replacement);
};

}  // namespace tarnhold
