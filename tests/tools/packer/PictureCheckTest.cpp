/*
 * Tests the check that finds pictures the game couldn't show. One test feeds it small SVG texts
 * and compares the complete list of faults. The other expects no faults in the game's own data,
 * then points the same tables at a nearly empty folder and looks for particular losses.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "packer/TableSource.h"
#include "packer/pictures/PictureCheck.h"
#include "refdata/store/RefDataManager.h"
#include "support/SourceFolder.h"
#include "support/TemporaryFolder.h"

namespace tarnhold::packer {
namespace {

TEST(PictureCheck, RefusesWhatWouldBeDropped) {
    // The first case must pass: a use element inside a comment doesn't count, single quotes are
    // read, and the gradient is defined in the same text. Opacity is accepted on its path but not
    // on a group. A colour with eight digits is refused, and so is a gradient that is defined
    // nowhere.
    const std::pair<std::string, std::vector<std::string>> cases[]{
        {R"x(<!-- <use> --><radialGradient id="a"/><path fill='url(#a)' stroke="#1c1b2e" opacity=".5"/>)x", {}},
        {R"(<use href="#a"/>)", {"<use> isn't drawn"}},
        {R"(<g opacity=".5"></g>)", {"opacity of <g> isn't drawn"}},
        {"<rect\n clip-path=\"url(#c)\"/>", {"clip-path of <rect> isn't drawn"}},
        {R"(<rect fill="tomato"/>)", {"tomato is no #colour or gradient"}},
        {R"(<rect fill="#11223380"/>)", {"#11223380 is no #colour or gradient"}},
        {R"x(<rect fill="url(#b)"/>)x", {"url(#b) is no #colour or gradient"}},
    };
    for (const auto& [shapes, faults] : cases)
        EXPECT_EQ(faultsOfSvg(R"(<svg width="4" height="4">)" + shapes + "</svg>"), faults);
}

TEST(PictureCheck, TheGameHasEveryPictureAndALostOneIsFound) {
    RefDataManager::InitRefDatas();
    const TableSource tables(support::sourceFile("data/tables"));
    EXPECT_EQ(faultsOfPictures(support::sourceFile("data"), tables), std::vector<std::string>());

    // A folder with an empty palette, no drawings, and one name that stands for a picture that
    // doesn't exist.
    const support::TemporaryFolder folder;
    const std::string& bare = folder.path;
    std::filesystem::create_directories(bare + "/pictures");
    std::ofstream(bare + "/palette.json") << "{}";
    std::ofstream(bare + "/pictures/names.json") << R"({ "icon_keep": { "of": "nothing" } })";
    std::filesystem::create_directories(bare + "/pushed");
    // Lies outside the tables, to show that the icons of pushed rows are checked too.
    std::ofstream(bare + "/pushed/RefShop.json") << R"({ "rows": [{ "id": 1, "icon": "no_ware" }] })";
    // The tables are still the game's own, so many icons are lost at once. That is why single
    // messages are counted below instead of comparing the whole list.
    const auto faults = faultsOfPictures(bare, tables);
    EXPECT_EQ(std::ranges::count(faults, "RefActor.icon: there is no picture icon_mine"), 1);
    // Being listed in names.json is enough for the table's icon. The missing target is reported
    // once, against names.json itself.
    EXPECT_EQ(std::ranges::count(faults, "RefActor.icon: there is no picture icon_keep"), 0);
    EXPECT_EQ(std::ranges::count(faults, "RefShop.icon: there is no picture no_ware"), 1);
    EXPECT_EQ(std::ranges::count(faults, bare + "/pictures/names.json: icon_keep: there is no picture nothing"), 1);
}

}  // namespace
}  // namespace tarnhold::packer
