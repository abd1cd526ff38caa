#pragma once

#include <string>

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// A text in every language, in the order of StringManager::LanguageType.
struct RefText : RefDataItem {
    std::string ko;
    std::string en;
    std::string zhCN;
    std::string zhTW;
    std::string th;
    std::string de;
    std::string fr;
    std::string ptPT;
    std::string esES;
    std::string ru;
    std::string enID;
    std::string jp;
    FIELDS(RefText, ko, en, zhCN, zhTW, th, de, fr, ptPT, esES, ru, enID, jp)

    // Empty for a language without a column.
    const std::string& in(int language) const;
};

// Names and descriptions of the game's things, by kind and id.
struct RefString : RefText {
    int type = 0;
    int id = 0;
    FIELDS_OF(RefString, RefText, type, id)

    static constexpr int MakeKey(int type, int id) { return type + id * 1000; }
    int GetKey() const override { return MakeKey(type, id); }

    static Row<RefString> FindString(int type, int id);
};

// The texts of the screens, by the 31-hash of their code name.
struct RefUIString : RefText {
    int id = 0;
    std::string category;
    FIELDS_OF(RefUIString, RefText, id, category)

    int GetKey() const override { return id; }
    // Nobody reads the category: it is dropped to save memory.
    void PostLink() override;

    static Row<RefUIString> FindString(int id);
};

}  // namespace tarnhold
