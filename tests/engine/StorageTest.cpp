/*
 * Checks what reaches the disk and what is refused: files, the package, the key-value store,
 * credentials and the opening of links. Most tests write something, open it a second time from its
 * path and compare, so that they see the file and not what an object still holds in memory.
 * Several damage or block a file on purpose between the two steps. The store writes on commit,
 * when it is destroyed, or at the end of a frame if it is the one set with setStore.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <filesystem>

#include "engine/device/Device.h"
#include "engine/storage/Credentials.h"
#include "engine/storage/Files.h"
#include "engine/storage/Package.h"
#include "engine/storage/Store.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

struct Storage : testing::Test {
    support::World world;
    // Initialised after the world, as the order of the members demands: the folder is asked for
    // once the world exists.
    const std::string folder = folders().persistent;
};
using StoreTest = Storage;

TEST_F(Storage, FilesAreReplacedWholeOrNotAtAll) {
    const std::string path = folder + "/deep/a.log";
    EXPECT_FALSE(files::read(path));
    EXPECT_EQ(files::length(path), -1);
    // No folder can be made under /proc, so the append fails and throws instead of losing the text
    // silently.
    EXPECT_THROW(files::append("/proc/nowhere/a", "x"), FileError);
    files::append(path, "one");
    files::append(path, "two");
    EXPECT_EQ(files::read(path), "onetwo");
    files::replace(path, "new");
    EXPECT_EQ(files::read(path), "new");
    // A folder of that name stands in the way, so replace must throw. The list that follows shows
    // that it leaves no half-written file behind, and that folders aren't listed.
    files::createFolder(folder + "/deep/b.log");
    EXPECT_THROW(files::replace(folder + "/deep/b.log", "x"), FileError);
    EXPECT_EQ(files::list(folder + "/deep"), std::vector<std::string>{"a.log"});
    EXPECT_EQ(files::list(folder + "/deep", "*.txt"), std::vector<std::string>{});
    std::string blocks;
    EXPECT_TRUE(files::readBlocks(path, 2, [&](std::string_view block) {
        (blocks += block) += '|';
        return true;
    }));
    EXPECT_EQ(blocks, "ne|w|");
    files::remove(path);
    // Removing what is no longer there is no error.
    files::remove(path);
    EXPECT_FALSE(files::exists(path));
}

TEST_F(Storage, NamesFromOutsideStayInTheirFolder) {
    EXPECT_EQ(files::plainName("a b.log"), "a b.log");
    for (const char* name : {"", ".", "..", "a/b", "a\\b", "../a", "a?b"})
        EXPECT_THROW(files::plainName(name), ArgumentError);
    files::write(folders().package + "/a.txt", "packed");
    // The file really exists beside the package folder. The refusals below are thus due to the
    // path and not to a missing file.
    files::write(folders().package + "/../secret", "secret");
    EXPECT_EQ(readPackageFile("a.txt"), "packed");
    EXPECT_EQ(readPackageFile("file://" + folders().package + "/a.txt"), "packed");
    EXPECT_FALSE(readPackageFile("../secret"));
    EXPECT_FALSE(readPackageFile("jar:file:///x.apk!/assets/../secret"));
    EXPECT_FALSE(readPackageFile("b.txt"));
}

TEST_F(StoreTest, KeepsItsEntriesAndTheirKinds) {
    const std::string path = folder + "/store.db";
    {
        Store store(path);
        store.setInt("n", -7);
        store.setFloat("f", 2.5f);
        // Quotes, semicolons and dashes have to come back as plain text and may not be taken for a
        // part of a command.
        store.setText("t", "it's; --");
        store.setText("gone", "x");
        store.commit();
        // No commit follows. The removal reaches the file when the store is destroyed at the end
        // of the block.
        store.remove("gone");
    }
    Store store(path);
    EXPECT_EQ(store.getInt("n"), -7);
    EXPECT_EQ(store.getFloat("f"), 2.5f);
    EXPECT_EQ(store.getText("t"), "it's; --");
    // An entry of another kind counts as missing, so the fallback is returned and the number isn't
    // converted.
    EXPECT_EQ(store.getText("n", "other kind"), "other kind");
    EXPECT_FALSE(store.has("gone"));
    store.removeAll();
    store.commit();
    EXPECT_FALSE(Store(path).has("n"));
}

TEST_F(StoreTest, StartsAnewWhenItsFileIsBroken) {
    const std::string path = folder + "/store.db";
    files::write(path, std::string(5000, 'x'));
    support::LogLines log;
    Store store(path);
    store.setInt("n", 1);
    store.commit();
    EXPECT_EQ(Store(path).getInt("n"), 1);
    // The unreadable file is kept beside the new one, at its full 5000 bytes.
    EXPECT_EQ(files::length(path + ".broken"), 5000);
}

TEST_F(StoreTest, KeepsWhatCanBeReadOfADamagedFile) {
    const std::string path = folder + "/store.db";
    {
        Store store(path);
        // 400 entries of 200 bytes take over 80000 bytes, so spoiling the last 4096 leaves most of
        // the file readable, key100 included.
        for (int i = 100; i < 500; ++i) store.setText("key" + std::to_string(i), std::string(200, 'x'));
    }
    std::string bytes = *files::read(path);
    // The replacement is as long as what it replaces, so the size compared at the end is still
    // that of the original file.
    files::write(path, bytes.replace(bytes.size() - 4096, 4096, 4096, '?'));
    support::LogLines log;
    Store(path).setInt("n", 1);
    EXPECT_EQ(log.count("store.db"), 1);
    const Store again(path);
    EXPECT_EQ(again.getInt("n"), 1);
    EXPECT_TRUE(again.has("key100"));
    EXPECT_EQ(files::length(path + ".broken"), static_cast<std::int64_t>(bytes.size()));
}

TEST_F(StoreTest, NeverBeginsAnewOverAFileThatCantBeOpenedNow) {
    const std::string path = folder + "/store.db";
    Store(path).setInt("n", 1);
    struct stat info{};
    ASSERT_EQ(::stat(path.c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 077, 0) << "others can read it";

    // A folder that isn't empty, under the name that the store needs beside its file, makes
    // opening fail although store.db itself is intact. That must throw and leave the data alone;
    // once the folder is gone, the old value is found again.
    files::createFolder(path + "-wal/in the way");
    EXPECT_THROW(Store store(path), FileError);
    std::filesystem::permissions(path + "-wal", std::filesystem::perms::owner_all);  // opening has closed the folder
    std::filesystem::remove_all(path + "-wal");
    EXPECT_EQ(Store(path).getInt("n"), 1);
}

TEST_F(StoreTest, IsWrittenAtTheEndOfTheFrame) {
    // The store has to be set before LocalPref and deviceId use it. Both write into it, but the
    // file gets their entries only with the step: before it device_id is missing there, afterwards
    // it is found.
    setStore(std::make_unique<Store>(folder + "/store.db"));
    LocalPref::InitSingleton(&store(), [] { return std::string(); });
    LocalPref::setInt(5, 7);
    const std::string id = deviceId();
    EXPECT_EQ(id.size(), 32);
    EXPECT_FALSE(Store(folder + "/store.db").has("device_id"));
    world.step();
    EXPECT_EQ(Store(folder + "/store.db").getText("device_id"), id);
    EXPECT_TRUE(Store(folder + "/store.db").has("localpref.shared"));
}

TEST_F(Storage, CredentialsAreUnreadableForOthers) {
    credentials().set({{"key", "secret text"}});
    // A second set adds to the earlier entries and leaves key in place.
    credentials().set({{"other", ""}});
    // Opens the folder anew, so the value has to come from the disk.
    EXPECT_EQ(openCredentialFiles(folder)->get("key"), "secret text");
    EXPECT_EQ(credentials().get("missing"), "");
    for (const std::string& name : files::list(folder)) {
        struct stat info{};
        ASSERT_EQ(::stat((folder + "/" + name).c_str(), &info), 0);
        EXPECT_EQ(info.st_mode & 077, 0) << name;
        EXPECT_EQ(files::read(folder + "/" + name)->find("secret"), std::string::npos);
    }
    std::string sealed = *files::read(folder + "/credentials");
    // One flipped bit in the last byte is enough for the whole file to be refused: a key reads as
    // empty instead of returning altered text. New entries can still be set afterwards.
    sealed.back() ^= 1;
    files::write(folder + "/credentials", sealed);
    EXPECT_EQ(credentials().get("key"), "");
    credentials().set({{"key", "new"}});
    credentials().clear();
    EXPECT_EQ(credentials().get("key"), "");
}

TEST_F(Storage, OnlyWebAndStoreLinksAreOpened) {
    support::LogLines log;
    std::vector<std::string> opened;
    setAddressOpener([&](const std::string& address) { opened.push_back(address); });
    for (const char* address :
         {"HTTPS://a.b/;rm", "market://details", "file:///etc/passwd", "--help", "javascript:x", "http"})
        openAddress(address);
    // The opener refers to a local list, so it has to be taken back before the test ends.
    setAddressOpener(nullptr);
    EXPECT_EQ(opened, (std::vector<std::string>{"HTTPS://a.b/;rm", "market://details"}));
}

}  // namespace
}  // namespace tarnhold::engine
