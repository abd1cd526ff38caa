/*
 * Checks the texts of the shipped tables against what asks for them: rows that players see, names
 * written in the program's sources, and the formatter. The fixture supplies the loaded tables, and
 * its helpers turn a missing text into a failure that doesn't stop the test, so one run lists them
 * all. The last test reads the table sources instead and compares the Russian dictionary with
 * them.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "balance/HeadlessMatch.h"
#include "core/constants/Const.h"
#include "core/text/Format.h"
#include "packer/TableSource.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/battle/RefRune.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/lobby/RefQuest.h"
#include "refdata/lobby/RefSkin.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/modes/RefSingleMode.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/RefString.h"
#include "refdata/text/StringManager.h"
#include "support/ShippedTables.h"

namespace tarnhold {
namespace {

class TextTablesTest : public support::ShippedTablesTest {
protected:
    static void expectText(int type, int id) {
        EXPECT_NE(StringManager::FindString(type, id), "") << "no text of type " << type << " for " << id;
    }
    template <class Row>
    static void expectTexts(std::initializer_list<int> types) {
        // With no rows the loop below would check nothing and pass, so an empty table is a failure
        // of its own.
        EXPECT_FALSE(allRows<Row>().empty());
        for (const auto& [key, row] : allRows<Row>())
            for (const int type : types) expectText(type, key);
    }
};

TEST_F(TextTablesTest, WhatPlayersMeetHasAName) {
    for (const auto& [id, actor] : allRows<RefActor>()) {
        if (actor->type == Const::ActorType_Random) continue;
        expectText(1, id);
        // Leagues 1 to 98 make an actor a card that needs texts; with 0 or 99 its name is enough,
        // unless it is a hero.
        const bool is_card = actor->unlock_league_ref_id > 0 && actor->unlock_league_ref_id < 99;
        if (actor->type == Const::ActorType_Hero)
            for (const int line : {2, 5, 7, 9, 500, 21, 22, 23, 24, 25, 26, 700, 702, 703, 706, 709})
                expectText(line, id);
        else if (is_card)
            for (const int line : {2, 500}) expectText(line, id);
    }
    expectTexts<RefMatchMap>({30});
    expectTexts<RefLeague>({11, 12});
    expectTexts<RefCardPack>({15});
    expectTexts<RefCardTicket>({89});
    expectTexts<RefRuneBox>({19});
    expectTexts<RefSkin>({70, 71});
    expectTexts<RefQuest>({407});
    for (const auto& [key, stage] : allRows<RefSingleMode>()) expectText(401, stage->StageTitleStringId());
    for (const auto& [key, tip] : allRows<RefSingleModeTooltip>()) expectText(403, tip->string_id);
    for (const auto& [key, mission] : allRows<RefHonorStoryMission>()) expectText(802, mission->ref_id);
    // Ten neighbouring option ids share one text: 120 to 129 all ask for text 12.
    for (const auto& [key, option] : allRows<RefRuneOption>()) expectText(301, option->rune_option_id / 10);
    for (const auto& [key, set] : allRows<RefRuneSetOption>()) expectText(311, key);
    for (const auto& [key, ability] : allRows<RefCoopPvEAbility>()) expectText(601, ability->type);
}

// Whatever the program looks up by name.
TEST_F(TextTablesTest, EveryTextOfTheProgramExists) {
    // The closing quote must follow a letter or digit, so "shop_title" is looked up while a prefix
    // such as "shop_", completed at run time, doesn't match. Names that aren't literals escape the
    // search as well.
    const std::regex lookup(R"re(UIString(?:_en)?\(\s*"([A-Za-z0-9_]*[A-Za-z0-9])")re");
    int found = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(support::sourceFile("src"))) {
        if (file.path().extension() != ".cpp" && file.path().extension() != ".h") continue;
        std::stringstream text;
        text << std::ifstream(file.path()).rdbuf();
        const std::string source = text.str();
        // Repeated lookups of one name are counted each time; group 1 is the name without its
        // quotes.
        for (std::sregex_iterator at(source.begin(), source.end(), lookup), end; at != end; ++at, ++found)
            EXPECT_NE(StringManager::FindUIString((*at)[1].str()), "") << file.path().filename() << ": " << (*at)[1];
    }
    // Guards against a renamed function or a wrong folder, with which nothing would be found and
    // the loop would pass.
    EXPECT_GT(found, 10);
}

// A pattern's brackets are right, and it asks for no more than a screen ever gives.
TEST_F(TextTablesTest, TextsCanBeFormatted) {
    // Formatting throws when a pattern asks for a fifth argument. Here all four are numbers; for
    // the rows of RefString the last one is a text.
    for (const auto& [key, row] : allRows<RefUIString>()) EXPECT_NO_THROW(formatText(row->en, 1, 2, 3, 4)) << row->en;
    for (const auto& [key, row] : allRows<RefString>()) EXPECT_NO_THROW(formatText(row->en, 1, 2, 3, "4")) << row->en;
}

// After adding or changing an English text, write the Russian one into a file of data/texts/ru.
TEST_F(TextTablesTest, RussianIsCompleteAndHasNothingElse) {
    const packer::TableSource source(support::sourceFile("data/tables"));
    // It must stop the test here, since the lines below index the first dictionary.
    ASSERT_EQ(source.dictionaries().size(), 1u);
    EXPECT_EQ(source.dictionaries()[0].lacking(), std::vector<std::string>());
    EXPECT_EQ(source.dictionaries()[0].unused(), std::vector<std::string>());
}

}  // namespace
}  // namespace tarnhold
