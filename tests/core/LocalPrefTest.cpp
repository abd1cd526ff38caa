/*
 * Tests the local preferences against a store held in memory. The fixture is itself the PrefStore:
 * setters change the singleton, frame lets it save through setText, and restart builds it anew
 * from the saved texts. A value therefore survives restart only if a frame has written it first.
 * The time and the account are plain members that a test changes between calls.
 */
#include "core/services/LocalPref.h"

#include <gtest/gtest.h>

#include <map>

#include "core/base/Log.h"

namespace tarnhold {
namespace {

struct LocalPrefTest : testing::Test, PrefStore {
    LocalPrefTest() {
        setLogSink([](LogLevel, std::string_view) {});
        restart();
    }
    // The sink is global, so it is reset here for the tests that follow.
    ~LocalPrefTest() override { setLogSink({}); }

    void restart() {
        LocalPref::InitSingleton(this, [this] { return account; });
    }
    void frame() { LocalPref::instance()->update(now); }

    // The lookup creates an empty entry for a name that is asked for but not stored.
    std::string getText(const std::string& name) override { return texts[name]; }
    void setText(const std::string& name, const std::string& text) override {
        // Counted before the failure, so writes is the number of attempts and not of successes.
        ++writes;
        if (full) throw Error("no room");
        texts[name] = text;
    }

    std::map<std::string, std::string> texts;
    int writes = 0;
    bool full = false;
    std::string account;
    double now = 10;
};

// Entries of earlier versions must be found again.
TEST_F(LocalPrefTest, KeepsItsStoredForm) {
    LocalPref::setInt(7, 1);
    frame();
    EXPECT_EQ(texts["localpref.shared"], "gtLgbJ6A0qIPGY3SdHveqpSlSW50MzKmT2JqZWN0kQeRAQ==");
}

TEST_F(LocalPrefTest, EveryKindSurvivesARestart) {
    const DateTime date = DateTime::of(2024, 2, 29, 12, 30, 15, 250);
    LocalPref::setInt(1, -5);
    LocalPref::setString(2, "Größe");
    LocalPref::setFloat(3, 0.1f);
    LocalPref::setBool(4, true);
    LocalPref::setDateTime(5, date);
    LocalPref::setDateTime(6, DateTime::of(1970, 1, 1));
    LocalPref::setInt(7, 2);
    // The later value wins together with its type: key 7 was a number and must come back as an
    // empty text, not as the default "other".
    LocalPref::setString(7, "");
    frame();
    // Nine changes before one frame are saved in a single write.
    EXPECT_EQ(writes, 1);
    restart();
    EXPECT_EQ(LocalPref::getInt(1, 0), -5);
    EXPECT_EQ(LocalPref::getString(2, ""), "Größe");
    EXPECT_EQ(LocalPref::getFloat(3, 0), 0.1f);
    EXPECT_TRUE(LocalPref::getBool(4, false));
    EXPECT_EQ(LocalPref::getDateTime(5, {}), date);
    EXPECT_EQ(LocalPref::getDateTime(6, date), DateTime::of(1970, 1, 1));
    EXPECT_EQ(LocalPref::getString(7, "other"), "");
    EXPECT_EQ(LocalPref::getInt(8, 42), 42);
    EXPECT_THROW(LocalPref::getInt(2, 0), InvalidCast);
}

TEST_F(LocalPrefTest, ARemovedEntryStaysAway) {
    LocalPref::setInt(1, 1);
    frame();
    LocalPref::remove(1);
    frame();
    // The entry was saved before its removal, so the removal has to be written as well or it would
    // come back here.
    restart();
    EXPECT_FALSE(LocalPref::contains(1));
}

TEST_F(LocalPrefTest, AFailedSaveIsTriedAgainASecondLater) {
    LocalPref::setInt(1, 1);
    full = true;
    frame();
    full = false;
    // The save fails at 10. At 10.5 it is too early for another attempt; at 11.1 the second one
    // succeeds, and the frame after it has nothing left to write.
    now += 0.5;
    frame();
    EXPECT_EQ(writes, 1);
    now += 0.6;
    frame();
    frame();
    EXPECT_EQ(writes, 2);
    restart();
    EXPECT_TRUE(LocalPref::contains(1));
}

TEST_F(LocalPrefTest, UnreadableTextsCountAsEmptyUntilTheNextChange) {
    for (const char* text : {"no Base64!", "AAAA", "gtLgbJ6A"}) {
        texts["localpref.shared"] = text;
        restart();
        EXPECT_FALSE(LocalPref::contains(7));
        // Loading a bad text changes nothing in the store: a frame without a change leaves it as
        // it was, and the next set replaces it.
        frame();
        EXPECT_EQ(texts["localpref.shared"], text);
        LocalPref::setInt(7, 1);
        frame();
        restart();
        EXPECT_TRUE(LocalPref::contains(7));
    }
}

TEST_F(LocalPrefTest, EachAccountHasItsOwnMap) {
    LocalPref::setIntPrivate(1, 100);
    account = "10.0.0.1:80.5";
    // The account is asked for again at this call, with no restart in between, so the private map
    // changes with it.
    EXPECT_FALSE(LocalPref::containsPrivate(1));
    LocalPref::setIntPrivate(1, 200);
    account = "";
    EXPECT_EQ(LocalPref::getIntPrivate(1, 0), 100);
    account = "10.0.0.1:80.5";
    EXPECT_EQ(LocalPref::getIntPrivate(1, 0), 200);
    // Pins the name used for the empty account.
    EXPECT_TRUE(texts.contains("loadpref.private.null"));
    EXPECT_FALSE(LocalPref::contains(1));
}

}  // namespace
}  // namespace tarnhold
