/*
 * Pins down small helpers for math, smoothing, texts, files, enumerations and tables by comparing
 * their results for fixed inputs, edge cases beside ordinary ones. Each test builds the objects it
 * needs, and the one for files works inside a temporary folder. The last tests send Subtitle rows
 * through CsvSerializer in both directions and then read its one-line and packed forms.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>

#include "core/base/InheritableEnum.h"
#include "core/codec/CsvSerializer.h"
#include "core/math/MathUtil.h"
#include "core/math/ValueSmoothers.h"
#include "core/time/StoppedClock.h"
#include "core/util/StudioTools.h"
#include "core/util/TOVAUtility.h"
#include "support/TemporaryFolder.h"

namespace tarnhold {
namespace {

// ---- rotations and smoothers

TEST(Quaternion, TurnsAboutZThenXThenY) {
    EXPECT_EQ(Quaternion::Euler(0, 0, 90) * Float3({1, 0, 0}), Float3({0, 1, 0}));
    // The order shows in the path of the vector: Z takes x to y, X takes y to z, and in the next
    // line Y takes z back to x.
    EXPECT_EQ(Quaternion::Euler(90, 0, 90) * Float3({1, 0, 0}), Float3({0, 0, 1}));
    EXPECT_EQ(Quaternion::Euler(90, 90, 90) * Float3({1, 0, 0}), Float3({1, 0, 0}));
    for (float x : {-80.0f, 0.0f, 35.0f, 90.0f})
        for (float y : {0.0f, 100.0f, 300.0f})
            for (float z : {0.0f, 45.0f, 200.0f}) {
                const Quaternion q = Quaternion::Euler(x, y, z);
                // At x = 90 several sets of angles describe one rotation, so rotations are
                // compared instead of angles. The absolute value is needed because q and -q turn
                // alike.
                const Quaternion back = Quaternion::Euler(q.eulerAngles());
                EXPECT_GT(std::fabs(dot(q, back)), 0.99999f) << x << " " << y << " " << z;
                const Quaternion looking = Quaternion::look(q * Float3{0, 0, 1}, q * Float3{0, 1, 0});
                EXPECT_GT(std::fabs(dot(q, looking)), 0.99999f) << x << " " << y << " " << z;
            }
    EXPECT_EQ(Quaternion::look({0, 1, 0}) * Float3({0, 0, 1}), Float3({0, 1, 0}));
}

TEST(ValueSmoothers, ArriveWithoutPassingTheirTarget) {
    auto number = Client::FloatSmoothDamper::create(0, 0.3f, 0.01f);
    number.setTarget(10);
    int steps = 0;
    // update returns false once the number has arrived, which ends the loop; the value must then
    // equal the target exactly, not just nearly.
    for (float before = 0; number.update(0.016f); before = number.getCurrent(), ++steps) {
        ASSERT_LT(steps, 1000);
        EXPECT_GE(number.getCurrent(), before);
        EXPECT_LE(number.getCurrent(), 10);
    }
    EXPECT_EQ(number.getCurrent(), 10);
    EXPECT_GT(steps, 20);

    auto angle = Client::AngleSmoothDamper::create(350, 0.1f, 0.001f);
    angle.setTarget(10);
    for (int i = 0; i < 100; ++i) angle.update(0.016f);
    // The short way from 350 to 10 leads up through 360, and the result isn't wrapped, so it ends
    // near 370.
    EXPECT_NEAR(angle.getCurrent(), 370, 0.1f);

    auto place = Client::Vector2SmoothDamper::create({0, 0}, 0);
    place.setTarget({3, 4});
    for (int i = 0; i < 10; ++i) place.update(0.016f);
    EXPECT_EQ(place.getCurrent(), Float2({3, 4}));
    EXPECT_FALSE(place.update(0.016f));

    auto chaser = Client::Vector2Toward::create({0, 0}, 2, 1);
    chaser.setTarget({10, 0});
    EXPECT_TRUE(chaser.update(0.1f));
    // One update covers the full 2, and the next stops on the target 0.05 further on instead of
    // overshooting it.
    EXPECT_EQ(chaser.getCurrent(), Float2({2, 0}));
    chaser.setTarget({2.05f, 0});
    chaser.update(0.1f);
    EXPECT_EQ(chaser.getCurrent(), Float2({2.05f, 0}));

    auto turning = Client::QuaternionLerper::create({0, 0, 0}, 5);
    turning.setTarget({0, 0, 350});
    EXPECT_TRUE(turning.update(0.5f));
    EXPECT_FALSE(turning.update(0.5f));
}

TEST(MathUtil, CurvesStartAndEndWhereTheyShould) {
    // The second and fourth points are slopes, not places on the curve. A difference over 0.001
    // times 1000 approximates them: 3 in x at the start, -2 in y at the end.
    auto at = [](float t) { return MathUtil::BezierInterpolation<Float2>(t, {1, 2}, {3, 0}, {5, 6}, {0, -2}); };
    EXPECT_EQ(at(0), Float2({1, 2}));
    EXPECT_EQ(at(1), Float2({5, 6}));
    EXPECT_NEAR(((at(0.001f) - at(0)) * 1000).x, 3, 0.02);
    EXPECT_NEAR(((at(1) - at(0.999f)) * 1000).y, -2, 0.02);
}

// ---- callbacks, enumerations

TEST(TOVAUtility, UnsetCallbacksAndWrongFormatsDoNothing) {
    std::function<int(int)> twice;
    EXPECT_EQ(TOVAUtility::SafeInvoke(twice, 4), 0);
    twice = [](int n) { return 2 * n; };
    EXPECT_EQ(TOVAUtility::SafeInvoke(twice, 4), 8);
    TOVAUtility::SafeInvoke(std::function<void()>());
    // The format asks for a second argument that isn't given, which yields an empty text instead
    // of an exception.
    EXPECT_EQ(TOVAUtility::SafeStringFormat("{0} {1}", 1), "");
}

TEST(StudioTools, ConvertAndPick) {
    using namespace TOVAUtility;
    EXPECT_EQ(ToInt("0xffffffff"), -1);
    EXPECT_EQ(ToHexString(255), "ff");
    // Each "0x" goes, not just the leading one, but in a single pass: the "0x" that forms in the
    // result "10x" stays.
    EXPECT_EQ(DeleteHexPrefix("0x100xx"), "10x");
    EXPECT_THROW(ToInt("0xg"), FormatError);
    EXPECT_EQ(ToDateTime(86400.5).ToString("yyyy-MM-dd ss.f"), "1970-01-02 00.5");
    // Without a stopped clock the two readings of the time below could differ.
    const StoppedClock clock;
    EXPECT_EQ(ToUtcTime(DateTime::localNow()), CurrentUtcTime());
    EXPECT_FLOAT_EQ(FloatToPoint2(0.125f), 0.12f);
    // 400 is stored as hundredths, and 40000 exceeds the 16-bit maximum of 32767, so it wraps to
    // -25536.
    EXPECT_EQ(FloatToShort(400), static_cast<std::int16_t>(40000));
    // The second rotation is shifted by full turns towards the first: 10 becomes 370, 20 away from
    // 350. At 180 both ways are equally long, and the negative one is taken.
    EXPECT_EQ(ClosestRot({350, 10, 0}, {10, 350, 180}), Float3({370, -10, -180}));
    EXPECT_FLOAT_EQ(CalculateAngle({0, 0, 1}, {1, 0, 0}), 90);
    EXPECT_FLOAT_EQ(CalculateAngle({0, 0, 1}, {-1, 0, 0}), 270);
    EXPECT_EQ(GetProbIndex({}), -1);
    // A weight of 0 has no share, so index 1 comes out whatever is drawn.
    EXPECT_EQ(GetProbIndex({0, 5}), 1);
}

TEST(StudioTools, HideTextsOnTheirDevice) {
    using namespace TOVAUtility;
    const auto hidden = EncryptTextToMemory("secret", "12345678", "device");
    ASSERT_TRUE(hidden);
    EXPECT_EQ(DecryptTextFromMemory(*hidden, "12345678", "device"), "secret");
    EXPECT_NE(DecryptTextFromMemory(*hidden, "12345678", "other"), "secret");
    EXPECT_FALSE(EncryptTextToMemory("secret", "short", "device"));
    // Just the low 16 bits of the key count: 0x61 ^ 0xD803 is 0xD862. The units needn't form valid
    // UTF-16, so the result has to stay a u16string.
    EXPECT_EQ(XOR_EncryptDecrypt(u"ab", 0x1D803), (std::u16string{0xD862, 0xD861}));  // halves of no pair
    EXPECT_EQ(XOR_EncryptDecrypt({0xD862, 0xD861}, 0x1D803), u"ab");
}

TEST(StudioTools, FindAndDeleteFiles) {
    using namespace TOVAUtility;
    const support::TemporaryFolder home;
    const std::string folder = home.path + "/studio_tools";
    std::filesystem::create_directories(folder + "/a/b");
    std::ofstream(folder + "/a/b/name.more.txt") << "x";
    std::ofstream(folder + "/a/name.png") << "x";
    // The name is compared up to the first dot and in full, the extension from the last dot, and
    // subfolders are searched too.
    EXPECT_EQ(FindFileFullPath(folder, "name", ".txt"), folder + "/a/b/name.more.txt");
    EXPECT_EQ(FindFileFullPath(folder, "nam", ".txt"), "");
    DeleteFolder(folder + "/a/name.png");
    DeleteFolderFile(folder + "/a/name.png");
    EXPECT_TRUE(std::filesystem::exists(folder + "/a/name.png"));  // it is no folder
    DeleteFolderFile(folder + "/a/b");
    EXPECT_FALSE(std::filesystem::exists(folder + "/a/b"));
    // DirectoryDelete empties the folder but leaves it standing; DeleteFolder removes it as well.
    // On a folder that is gone, DirectoryDelete returns false.
    EXPECT_TRUE(DirectoryDelete(folder));
    EXPECT_TRUE(std::filesystem::is_empty(folder));
    DeleteFolder(folder);
    EXPECT_FALSE(DirectoryDelete(folder));
}

struct Server : InheritableEnum {
    explicit Server(int value) : InheritableEnum(value, members()) {}
    static const Members& members() {
        // A local static is built on first use, so WiderServer can extend this table whatever the
        // order of initialization.
        static const Members all{{"Dev", 0}, {"QA", 1}, {"Review", 2}, {"Release", 3}};
        return all;
    }
};
struct WiderServer : InheritableEnum {
    explicit WiderServer(int value) : InheritableEnum(value, members()) {}
    static const Members& members() {
        static const Members all = extended(Server::members(), {{"None", -1}});
        return all;
    }
};

TEST(InheritableEnum, KnowsInheritedMembers) {
    EXPECT_EQ(Server(2).ToString(), "Review");
    EXPECT_EQ(Server(2).NameIndex(), 2);
    // A value without a member is accepted; it has an empty name and the index -1.
    EXPECT_EQ(Server(7).ToString(), "");
    EXPECT_EQ(Server(7).NameIndex(), -1);
    // Max is 5, the number of members including None, and not the largest value, which is 3.
    EXPECT_EQ(WiderServer(0).Max(), 5);
    EXPECT_EQ(WiderServer(0).ValidMax(), 4);
    EXPECT_EQ(InheritableEnum::GetNames<WiderServer>().front(), "None");
}

// ---- comma-separated texts

struct Subtitle {
    std::string Name;
    // The default isn't 0, so that an empty cell, which leaves it alone, can be told from a cell
    // that says 0.
    int Count = 7;
    float Start = 0;
    bool Loud = false;
    FIELDS(Subtitle, Name, Count, Start, Loud)
};

TEST(CsvSerializer, ReadsWhatItWrites) {
    CsvSerializer<Subtitle> csv(false);
    const std::vector<Subtitle> data{{"a;b\nc", 3, 0.5f, true}, {"", -1, 1e-7f, false}};
    EXPECT_EQ(csv.Serialize(data), "RowNumber;Name;Count;Start;Loud\n1;a\u0255b\u0254c;3;0.5;True\n2;;-1;1E-07;False");
    csv.UseTextQualifier = csv.UseEofLiteral = true;
    // The row after the end marker must be ignored; its "y" under Count would otherwise fail as a
    // number.
    const std::vector<Subtitle> back = csv.Deserialize(csv.Serialize(data) + "\n9;x;y;z;w");
    ASSERT_EQ(back.size(), 2u);
    EXPECT_EQ(back[0].Name, "a;b\nc");
    EXPECT_TRUE(back[0].Loud);
    EXPECT_EQ(back[1].Start, 1e-7f);
}

TEST(CsvSerializer, ReadsTablesInOneLineAndPackedOnes) {
    CsvSerializer<Subtitle> csv(true);
    csv.UseLineNumbers = false;
    csv.UseTextQualifier = true;
    // Here ## ends a line. Column names match in any case, the unknown column is skipped, the
    // empty line is dropped, and the empty count keeps its default of 7.
    const auto rows = csv.DeserializeStream("count;other;NAME##1;2;\"x\"####;3; y\" ##EOF##5;5;5");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].Name + rows[1].Name, "xy");
    EXPECT_EQ(rows[0].Count, 1);
    EXPECT_EQ(rows[1].Count, 7);

    // Every four digits index the list of values, and two columns make a row: 0002 0001 gives z
    // and 5, 0000 0001 gives x and 5. Columns map to fields by position, and the incomplete "ff"
    // is ignored.
    const auto packed = csv.DeserializeHash("A;B\nx;5;z\n0002000100000001ff");
    ASSERT_EQ(packed.size(), 2u);
    EXPECT_EQ(packed[0].Name + packed[1].Name, "zx");
    EXPECT_EQ(packed[0].Count, 5);

    csv.IgnoreEmptyLines = false;
    EXPECT_THROW(csv.Deserialize("Name\nx\n\ny"), InvalidCsvFormatException);
    EXPECT_THROW(csv.Deserialize(""), InvalidCsvFormatException);
    EXPECT_THROW(csv.Deserialize("Count\nmany"), FormatError);
    EXPECT_ANY_THROW(csv.Deserialize("Count\n1;2"));
    EXPECT_ANY_THROW(csv.DeserializeHash("A\nx\n0009"));
}

}  // namespace
}  // namespace tarnhold
