/*
 * Checks which language is chosen and how texts, numbers, durations and card names come out in it.
 * The fixture itself plays the device: it reports the system language, supplies the package file
 * and serves as the store for preferences. Texts come from three places, those built in, those of
 * the package file and those of the installed tables, so a test adds its rows first and calls
 * install() before it reads them. Language and system texts are shared static state that
 * InitSystemUIString() sets up again.
 */
#include "refdata/text/StringManager.h"

#include <gtest/gtest.h>

#include "core/base/Log.h"
#include "core/codec/MsgPackUtil.h"
#include "core/constants/Const.h"
#include "core/services/LocalPref.h"
#include "refdata/battle/RefActor.h"
#include "refdata/text/RefString.h"
#include "support/TestTables.h"

namespace tarnhold {
namespace {

using Language = StringManager::LanguageType;

// Stands in for both the host and the preference store, so a test changes the device by assigning
// to the members at the end and calling InitSystemUIString() again.
struct StringManagerTest : testing::Test, TextHost, PrefStore {
    StringManagerTest() {
        setLogSink([](LogLevel, std::string_view) {});
        LocalPref::InitSingleton(this, [] { return std::string(); });
        // The host has to be set before the next call, which asks it for the language and the
        // package file.
        StringManager::host = this;
        StringManager::InitSystemUIString();
        // Gives the units short texts such as {0}d and {0}h. They only take effect once a test
        // calls install().
        for (const std::string unit : {"DAY", "HOUR", "MINUTE", "SECOND"})
            uiText("TIME_STRING_" + unit).en = "{0}" + std::string(1, static_cast<char>(std::tolower(unit[0])));
    }
    ~StringManagerTest() override {
        // The host is this object, so it must not stay registered after the fixture is gone.
        StringManager::host = nullptr;
        setLogSink({});
    }
    // Adds an empty row under the hashed name and returns it, so that the caller fills in just the
    // languages it needs.
    RefUIString& uiText(std::string_view code_name) {
        auto& row = tables.row<RefUIString>();
        row.id = hash31(code_name);
        return row;
    }
    RefString& text(int type, int id) {
        auto& row = tables.row<RefString>();
        row.type = type;
        row.id = id;
        return row;
    }

    std::string systemLanguage() override { return system_language; }
    std::optional<std::string> readPackageFile(std::string_view name) override {
        return name == "system_ui_string.bytes" ? file : std::nullopt;
    }
    // Nothing is stored here; a preference set during a test is read back from what LocalPref
    // itself holds.
    std::string getText(const std::string&) override { return {}; }
    void setText(const std::string&, const std::string&) override {}

    std::string system_language = "ko";
    // While this is empty the package file counts as absent.
    std::optional<std::string> file;
    support::TestTables tables;
};

TEST_F(StringManagerTest, TheLanguageIsThePlayersChoiceElseTheDevices) {
    struct Case {
        const char* device;
        int chosen, language, lcid;
        const char* postfix;
    };
    // -1 means that the player has not chosen. A choice wins over the device; without one, ko
    // leads to English here. TR and the unknown number 1000 stay as chosen, but use the lcid and
    // postfix of English.
    for (const Case& c : std::initializer_list<Case>{{"ko", -1, Language::EN, 1033, "en"},
                                                     {"id", -1, Language::ID, 1040, "enID"},
                                                     {"pt", -1, Language::PT_PT, 2070, "ptPT"},
                                                     {"ru", Language::KO, Language::KO, 1042, "ko"},
                                                     {"th", Language::TR, Language::TR, 1033, "en"},
                                                     {"th", 1000, 1000, 1033, "en"}}) {
        // Removes the choice of the case before, which would otherwise win over the next device
        // language.
        LocalPref::remove(Const::PrefID_Language);
        if (c.chosen >= 0) LocalPref::setInt(Const::PrefID_Language, c.chosen);
        system_language = c.device;
        StringManager::InitSystemUIString();
        EXPECT_EQ(StringManager::cur_language_type(), c.language) << c.device;
        EXPECT_EQ(StringManager::cur_lcid(), c.lcid);
        EXPECT_EQ(StringManager::cur_language_postfix(), c.postfix);
    }
    StringManager::set_cur_language_type(25);
    EXPECT_EQ(StringManager::cur_language_type(), Language::TR);
}

TEST_F(StringManagerTest, AnUnsupportedLanguageBecomesEnglish) {
    auto validated = [](int language) {
        StringManager::set_cur_language_type(language);
        StringManager::validateCurrentLanguageType();
        return StringManager::cur_language_type();
    };
    // This runs before install(): without the support text KO is not accepted.
    EXPECT_EQ(validated(Language::KO), Language::EN);
    auto& support = uiText("CHECK_LANGUAGE_SUPPORT_NEW");
    support.ko = "YES";
    support.jp = "yes";
    tables.install();
    EXPECT_EQ(validated(Language::KO), Language::KO);
    // Only YES in capitals counts as supported, so yes sends JP back to English. TR stays,
    // although the row has no text for it.
    EXPECT_EQ(validated(Language::JP), Language::EN);
    EXPECT_EQ(validated(Language::TR), Language::TR);
}

TEST_F(StringManagerTest, AnEmptyTextShowsInEnglish) {
    auto& name = text(1, 100);
    name.en = "Goblin";
    name.th = "ก็อบลิน";
    uiText("QUIT_TITLE").th = "ออก";
    tables.install();
    // Korean and Turkish have no name in this row, so the English one is shown.
    for (const auto& [language, expected] :
         {std::pair{Language::TH, "ก็อบลิน"}, {Language::KO, "Goblin"}, {Language::TR, "Goblin"}}) {
        StringManager::set_cur_language_type(language);
        EXPECT_EQ(StringManager::GetName(100), expected);
    }
    // English only fills in for a row that exists; an unknown id or name gives an empty text.
    EXPECT_EQ(StringManager::GetName(101), "");
    EXPECT_EQ(StringManager::FindUIString("NO_SUCH_TEXT"), "");
    StringManager::set_cur_language_type(Language::TH);
    EXPECT_EQ(StringManager::FindUIString("QUIT_TITLE"), "ออก");
}

TEST_F(StringManagerTest, NumbersFollowTheLanguage) {
    // The percent sign in the format multiplies by 100, so 0.025 shows as 2.5%, with a comma in
    // Russian.
    uiText("PRICE").en = "for {0} or {1:0.#%}";
    tables.install();
    for (const auto& [language, expected] :
         {std::pair{Language::RU, "for 1,5 or 2,5%"}, {Language::EN, "for 1.5 or 2.5%"}}) {
        StringManager::set_cur_language_type(language);
        EXPECT_EQ(StringManager::FormatUIString("PRICE", 1.5f, 0.025f), expected);
    }
}

TEST_F(StringManagerTest, SomeTextsAreThereBeforeTheTables) {
    StringManager::set_cur_language_type(Language::JP);
    // No table and no package file is there yet: the text is a built-in one, which has only
    // English to offer for JP.
    EXPECT_EQ(StringManager::FindUIString("QUIT_TITLE"), "Quit");

    std::vector<RefUIString> rows(2);
    rows[0].id = hash31("QUIT_TITLE");
    rows[0].jp = "終了";
    rows[1].id = hash31("NEW_TEXT");
    rows[1].en = "New";
    // The row type has to be registered before it can be packed.
    MsgPackReflectionCache::Register<RefUIString>();
    MsgPackWriter writer(file.emplace());
    MsgPackUtil::PackObject(writer, rows);
    StringManager::InitSystemUIString();
    StringManager::set_cur_language_type(Language::JP);
    // The text of the package file replaces the built-in one, and new names are added.
    EXPECT_EQ(StringManager::FindUIString("QUIT_TITLE"), "終了");
    EXPECT_EQ(StringManager::FindUIString("NEW_TEXT"), "New");

    // Half a file cannot be decoded. The built-in text returns, and the Japanese one read before
    // is not kept.
    file->resize(file->size() / 2);
    StringManager::InitSystemUIString();
    EXPECT_EQ(StringManager::FindUIString("QUIT_TITLE"), "Quit");
}

TEST_F(StringManagerTest, AWrongFormatShowsAsItStands) {
    uiText("WRONG").en = "{0} of {1}";
    text(802, 1).en = "Win {0} times";
    tables.install();
    // One argument is missing, so the text comes back whole, with no placeholder filled.
    EXPECT_EQ(StringManager::FormatUIString("WRONG", 1), "{0} of {1}");
    EXPECT_EQ(StringManager::FormatUIString("WRONG", 1, "2"), "1 of 2");
    // The same text is used with 17 and 18, but only with 17 is the number put in.
    EXPECT_EQ(StringManager::GetStoryMissionCondition(1, 17, 5), "Win 5 times");
    EXPECT_EQ(StringManager::GetStoryMissionCondition(1, 18, 5), "Win {0} times");
}

TEST_F(StringManagerTest, DurationsShowTheirLargestParts) {
    tables.install();
    constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;
    struct Case {
        int seconds;
        const char *two, *one, *digits, *plain, *days_or_clock, *joined, *hours_minutes, *clock, *short_clock;
    };
    // The columns differ mainly in how they treat zeros and days. The two-part form drops a zero
    // second part and does not look further, so a day and 30 minutes is 1d. The joined form keeps
    // zeros, as in 5m0s. The clock forms turn days into hours, 50 * 24 + 2 = 1202. The short clock
    // shows minutes and seconds below one hour, hours and minutes from there on.
    for (const Case& c : std::initializer_list<Case>{
             {0, "0s", "0s", "", "0", "00:00:00", "", "", "", ""},
             {-5, "0s", "0s", "-05", "0", "00:00:-05", "0s", "0m-5s", "00:00", "00:-05"},
             {59, "59s", "59s", "59", "59", "00:00:59", "59s", "0m59s", "00:00", "00:59"},
             {5 * minute, "5m", "5m", "05:00", "5", "00:05:00", "5m0s", "5m0s", "00:05", "05:00"},
             {hour + 45 * minute, "1h 45m", "1h", "01:45:00", "1/45", "01:45:00", "1h45m", "1h45m", "01:45", "01:45"},
             {day + 30 * minute, "1d", "1d", "01:00:30:00", "1", "1d", "1d", "24h30m", "24:30", "24:30"},
             {50 * day + 2 * hour, "50d 2h", "50d", "50:02:00:00", "50/2", "50d", "50d", "1,202h0m", "1202:00",
              "1202:00"}}) {
        const TimeSpan span = TimeSpan::fromSeconds(c.seconds);
        EXPECT_EQ(StringManager::MakeTimeSpanString(c.seconds), c.two);
        EXPECT_EQ(StringManager::MakeTimeSpanString2(span), c.one);
        EXPECT_EQ(StringManager::MakeTimeSpanString3(span), c.digits);
        EXPECT_EQ(StringManager::MakeTimeSpanString4(span, "/"), c.plain);
        EXPECT_EQ(StringManager::MakeTimeSpanString_DaysOrSimpleHMS(span), c.days_or_clock);
        EXPECT_EQ(StringManager::MakeTimeSpanString_DayOr2Att(span, true), c.joined);
        EXPECT_EQ(StringManager::MakeTimeSpanString_HHMM(span), c.hours_minutes);
        EXPECT_EQ(StringManager::MakeTimeSpanString_SimpleHHMM(span), c.clock);
        EXPECT_EQ(StringManager::MakeTimeSpanString_SimpleHHMMSS(span), c.short_clock);
    }
    // Ten frames make a second: 1234 frames are 123.4 seconds, or 2:03 and a small 4.
    EXPECT_EQ(StringManager::MakeTimeString_FromFrame(1234), "2:03.<size=12>4</size>");
    EXPECT_EQ(StringManager::MakeTimeString_MinuteSecond(125), "02:05");
}

TEST_F(StringManagerTest, CardsAreNamedByKindTierAndRarity) {
    for (const char* name : {"CARD_TYPE_UNIT_AIR", "CARD_TYPE_UNIT_ARTIFACT", "CARD_TYPE_SPELL", "CARD_RARITY_HERO"})
        uiText(name).en = name;
    uiText("CARD_RARITY_RARE").en = "Tier {0} rare";
    tables.install();
    RefActor actor;
    // Copies the actor as it is at the moment of the call, so every check sees the fields set just
    // before it.
    auto row = [&] { return Row<RefActor>(std::make_shared<RefActor>(actor)); };
    actor.type = Const::ActorType_Artifact;
    EXPECT_EQ(StringManager::GetUnitTypeText(row()), "CARD_TYPE_UNIT_ARTIFACT");
    actor.is_air_unit = true;
    // The air flag takes precedence over the artifact type. It stays set below, where the spell
    // type takes precedence over it.
    EXPECT_EQ(StringManager::GetUnitTypeText(row()), "CARD_TYPE_UNIT_AIR");
    actor.type = Const::ActorType_Spell;
    EXPECT_EQ(StringManager::GetUnitTypeText(row()), "CARD_TYPE_SPELL");
    EXPECT_EQ(StringManager::GetUnitTypeText(Row<RefActor>()), "");

    actor.rarity = GameConst::RefActor::Rarity::hero;
    // The hero text needs no tier.
    EXPECT_EQ(StringManager::GetTierNRarityText(row()), "CARD_RARITY_HERO");
    actor.rarity = GameConst::RefActor::Rarity::unique;
    // Without a tier the result is empty. With tier 2 this rarity uses the text CARD_RARITY_RARE
    // and shows the tier as a Roman number.
    EXPECT_EQ(StringManager::GetTierNRarityText(row()), "");
    actor.tier = 2;
    EXPECT_EQ(StringManager::GetTierNRarityText(row()), "Tier II rare");
}

TEST_F(StringManagerTest, GameMastersAreKnownByTheirName) {
    // A name counts when it begins with gm in either case, and these two letters alone are enough.
    // A single g or another second letter is not.
    for (const char* name : {"gmAnna", "GM"}) EXPECT_TRUE(StringManager::CheckGM(name));
    for (const char* name : {"", "g", "mg", "Gabi"}) EXPECT_FALSE(StringManager::CheckGM(name));
}

}  // namespace
}  // namespace tarnhold
