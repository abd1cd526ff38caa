/*
 * Finds text rows by key and picks a text's column by language number. The order of the column
 * list gives each number its language. A number outside it gets an empty text that lives as long
 * as the program, so the returned reference stays valid.
 */
#include "refdata/text/RefString.h"

#include <array>

#include "refdata/store/RefDataManager.h"

namespace tarnhold {

const std::string& RefText::in(int language) const {
    static constexpr std::array columns{&RefText::ko,   &RefText::en, &RefText::zhCN, &RefText::zhTW,
                                        &RefText::th,   &RefText::de, &RefText::fr,   &RefText::ptPT,
                                        &RefText::esES, &RefText::ru, &RefText::enID, &RefText::jp};
    static const std::string none;
    return language >= 0 && language < static_cast<int>(columns.size()) ? this->*columns[language] : none;
}

Row<RefString> RefString::FindString(int type, int id) {
    return RefDataManager::GetRefData<RefString>(MakeKey(type, id));
}

Row<RefUIString> RefUIString::FindString(int id) {
    return RefDataManager::GetRefData<RefUIString>(id);
}

void RefUIString::PostLink() {
    // Swapping with an empty temporary frees the buffer, which clear() would usually keep.
    std::string().swap(category);
}

}  // namespace tarnhold
