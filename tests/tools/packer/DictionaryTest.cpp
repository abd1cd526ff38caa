/*
 * Packs a few small tables with Russian dictionaries and checks which texts come out, which are
 * lacking and which are refused. The fixture writes the tables to a temporary folder, and each
 * test adds dictionaries. Each pack() makes a new TableSource from that folder, so a file written
 * between two calls counts in the second.
 */
#include "packer/Dictionary.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "packer/TableSource.h"
#include "refdata/store/RefDataFile.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/RefString.h"
#include "support/TemporaryFolder.h"

namespace tarnhold::packer {
namespace {

struct DictionaryTest : testing::Test {
    DictionaryTest() {
        RefDataManager::InitRefDatas();
        // An ofstream makes no folders and fails silently without them, so they must exist before
        // the first write.
        for (const char* folder : {"/tables", "/texts/ru"}) std::filesystem::create_directories(data + folder);
        write("tables/RefUIString", R"({ "columns": ["id", "en"], "rows": [
            ["#CHECK_LANGUAGE_SUPPORT_NEW", "YES"], ["#TAKE", "Take {0}"], ["#LEAVE", "Leave"], ["#EXIT", "Leave"],
            ["#PAIR", "{0}/{1}"] ] })");
        write("tables/RefString", R"({ "columns": ["type", "id", "en"], "rows": [[1, 100, "Leave"]] })");
        write("system_ui_string", R"({ "columns": ["id", "en"], "rows": [["#WAIT", "Wait"]] })");
    }

    void write(const std::string& file, const std::string& text) { std::ofstream(data + "/" + file + ".json") << text; }
    TableSource pack() const { return TableSource(data + "/tables"); }
    // Looks a text up in the packed JSON through the game's own table classes. The key is given
    // without its # and must exist, since the row is used unchecked.
    std::string russian(const char* key) const {
        const auto table = RefDataFile::loadTable(refClass<RefUIString>(), pack().table("RefUIString").json);
        return RefDic<RefUIString>(table.get()).get(hash31(key))->ru;
    }

    // Must stay above data, which refers to its path.
    const support::TemporaryFolder home;
    const std::string& data = home.path;
};

TEST_F(DictionaryTest, ALanguageIsOfferedOnceItLacksNothing) {
    // A key is either an English text or the id of a single row. LEAVE and EXIT are both "Leave"
    // in English, but EXIT has its own entry and gets that one; "#1 100" names the RefString row
    // by type and id.
    write("texts/ru/a", R"({ "Take {0}": "Взять {0}", "Leave": "Уйти", "#EXIT": "Выйти", "#1 100": "Уход" })");
    // PAIR isn't lacking although it stays empty, because it holds nothing but placeholders and a
    // slash.
    EXPECT_EQ(pack().dictionaries().at(0).lacking(), std::vector<std::string>{"Wait"});
    for (const auto& [key, text] : {std::pair{"TAKE", "Взять {0}"}, {"LEAVE", "Уйти"}, {"EXIT", "Выйти"}, {"PAIR", ""}})
        EXPECT_EQ(russian(key), text);
    EXPECT_NE(pack().table("RefString").json.find("Уход"), std::string::npos);
    EXPECT_EQ(russian("CHECK_LANGUAGE_SUPPORT_NEW"), "");

    // "Wait" fills the last gap, so the language is now offered. "Go" is in no table and "Leave"
    // is already translated in the first file, so both are reported as unused.
    write("texts/ru/b", R"({ "Wait": "Ждать", "Leave": "Прочь", "Go": "Идти" })");
    EXPECT_EQ(russian("CHECK_LANGUAGE_SUPPORT_NEW"), "YES");
    EXPECT_NE(pack().earlyTexts().find("Ждать"), std::string::npos);
    EXPECT_EQ(pack().dictionaries()[0].unused(), (std::vector<std::string>{"ru/b.json: Go", "ru/b.json: Leave"}));
}

TEST_F(DictionaryTest, PlaceholdersAndMarkupMustBeTheSame) {
    // A lost placeholder, a different one, and added markup. Each text overwrites the file of the
    // one before, so each is refused on its own account.
    for (const char* text : {"Взять", "Взять {1}", "Взять <b>{0}</b>"}) {
        write("texts/ru/a", std::string(R"({ "Take {0}": ")") + text + "\" }");
        EXPECT_THROW(pack(), SourceError) << text;
    }
}

}  // namespace
}  // namespace tarnhold::packer
