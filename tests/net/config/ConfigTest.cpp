/*
 * Checks how the client reads its configuration: the handshake's cipher, the question for
 * resources, the parsed client configuration with its URLs and features, and the maintenance
 * notice. Most of this state is global, so the fixture puts settings in place before each test and
 * resets them afterwards. Tests that change the device's region or the language set them again
 * themselves.
 */
#include <gtest/gtest.h>

#include "core/codec/MsgPackMessage.h"
#include "engine/device/Device.h"
#include "net/config/AppConfig.h"
#include "net/config/CDNConfig.h"
#include "net/config/CEncryptor.h"
#include "net/config/FlagAddress.h"
#include "net/config/NetSettings.h"
#include "net/config/ResourceRequest.h"
#include "net/config/ServerStatus.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {
namespace {

struct ConfigTest : testing::Test {
    ConfigTest() {
        NetSettings settings;
        // The ciphertexts expected in the first test hold for this key only.
        settings.handshake_key = "16 letters only.";
        settings.url_global_static = "http://first";
        settings.url_global_download = "http://second";
        setNetSettings(settings);
        // Comes after setNetSettings, so that the configuration starts from the addresses above.
        AppConfig::InitConfig();
    }
    ~ConfigTest() override {
        setNetSettings({});
        AppConfig::InitConfig();
        // The bases are static and would otherwise reach the next test, whose URLs would then no
        // longer start with the fixture's address.
        CDNConfig::default_url_bases.clear();
    }
};

TEST_F(ConfigTest, TheHandshakesCipherIsThatOfOtherPrograms) {
    EXPECT_EQ(CEncryptor::Encrypt("text 8"), "JI+HeClAahfDq6VPwl79sg==");
    // Decoding a form turns + into a space, so Decrypt has to take a space for a +.
    EXPECT_EQ(CEncryptor::Decrypt("JI HeClAahfDq6VPwl79sg=="), "text 8");  // as a form leaves it
    // The joined text is empty only if both calls return nothing, so one check covers both
    // directions.
    EXPECT_EQ(CEncryptor::Encrypt("") + CEncryptor::Decrypt(""), "");
    // Still 16 bytes after base64, but the last one differs, so the text can't be restored. The
    // next case has only three bytes.
    EXPECT_THROW(CEncryptor::Decrypt("JI+HeClAahfDq6VPwl79sQ=="), FormatError);
    EXPECT_THROW(CEncryptor::Decrypt("JI+H"), FormatError);
}

TEST_F(ConfigTest, ABuildWithoutVersionHasThatOfItsStore) {
    ResourceRequest request;
    request.Initialize("http://r", EStoreType::IOS, "");
    EXPECT_EQ(request.BuildVersion, "1.01.01.000002");
    EXPECT_THROW(request.Initialize("http://r", EStoreType::None, ""), ArgumentError);
    // The refused Initialize has left the version in place, as the question still carries it. The
    // empty last argument is sent as null, and substr(4) skips what stands before the ciphertext.
    const std::string question = request.MakeURL(0, EServerGroupType::QA, "");
    EXPECT_EQ(CEncryptor::Decrypt(question.substr(4)),
              R"({"ForcedServerGroupType":2,"ResourceVersion":0,"StoreType":2,)"
              R"("BuildVersionString":"1.01.01.000002","FastRegion":null})");
}

TEST_F(ConfigTest, TheClientConfigurationNamesServersAndFeatures) {
    AppConfig::ParseConfig(R"({"need_update":false,"server_list":[]})");
    // A feature that isn't configured counts as on for this getter but as absent for hasFeature.
    EXPECT_TRUE(AppConfig::feature_push_test_mode());
    EXPECT_FALSE(AppConfig::hasFeature("push_test_mode"));

    AppConfig::ParseConfig(
        R"({"need_update":false,"suggest_update":true,"market_url":"http://m","has_custom_config":true,
        "custom_config":{"cdn":["http://a"],"feature":{"push_test_mode":false,"x":true},"update":{"v2":true}},
        "server_list":[{"server_id":"s","server_name":{"en":"One"},"address_list":["http://one"],"sync_debug":true,
                        "can_buy_ruby":false,"can_withdraw":true,"skip_tutorial":true}]})");
    // With a single entry in "cdn" the URL falls back to url_global_download of the fixture. The
    // next configuration has two entries, and there the first is used.
    EXPECT_EQ(CDNConfig::makeURL_AIData(false, "x"), "http://second/ai_data/x");  // one base is none
    EXPECT_FALSE(AppConfig::feature_push_test_mode());
    EXPECT_TRUE(AppConfig::hasFeature("x") && AppConfig::isUpdated("v2"));
    EXPECT_EQ(AppConfig::market_url, "http://m");
    EXPECT_EQ(AppConfig::server_list.at(0)->getServerUrl(0), "http://one");
    EXPECT_FALSE(AppConfig::server_list.at(0)->can_buy_ruby);

    AppConfig::ParseConfig(
        R"({"need_update":false,"has_custom_config":true,"custom_config":{"cdn":["http://a","http://b"],"update":{"v2":true}},
            "server_list":[]})");
    EXPECT_EQ(CDNConfig::makeURL_Flag(true, "kr"), "http://a/flags/kr.png");
    // The country code arrives in capitals and is put into the URL in small letters.
    EXPECT_EQ(Const::makeFlagUrl("KR"), "http://a/flags/kr.png");
    EXPECT_EQ(Const::makeFlagUrl("TW"), "http://a/flags/tw.png");
    // A device in CN gets another picture for TW: tw_cn.png in place of tw.png.
    engine::device().region = "CN";
    EXPECT_EQ(Const::makeFlagUrl("TW"), "http://a/flags/tw_cn.png");
    engine::device().region = "US";
    // Neither code has two letters, and the result is an empty URL instead of an address without a
    // picture.
    for (const char* const no_code : {"", "KOR"}) EXPECT_EQ(Const::makeFlagUrl(no_code), "");
    // The "v2" entry is the same as in the first configuration, but "suggest_update" is absent
    // here.
    EXPECT_FALSE(AppConfig::isUpdated("v2"));  // no update is suggested
    EXPECT_ANY_THROW(AppConfig::ParseConfig("{}"));
}

TEST_F(ConfigTest, MaintenanceIsToldInThePlayersLanguage) {
    EXPECT_EQ(ServerStatus::parse(R"({"server_id":"s","url":"u","status":1})")->status, ServerStatus::open);
    EXPECT_ANY_THROW(ServerStatus::parse(R"({"server_id":"s","url":"u","status":2})"));

    ServerStatus status;
    MsgPackMessage answer;
    answer.put("maintenance_end_time", "2026-12-24T18:00:00Z");
    answer.put("maintenance_message_ko", "ko");
    answer.put("maintenance_message_en", "en");
    status.setMaintenanceFromMsg(answer);
    EXPECT_EQ(status.maintenance_end_time, DateTime::of(2026, 12, 24, 18));
    // All of these are 18:00 UTC: 03:00 at +09:00 is 18:00 of the day before, and 14:30 at -03:30
    // is 14:30 + 3:30. A time without a zone counts as UTC.
    for (const char* same :
         {"2026-12-25T03:00:00+09:00", "2026-12-24T14:30-0330", "2026-12-24 18:00", "2026-12-24T18:00:00.000000000Z"}) {
        MsgPackMessage other;
        other.put("maintenance_end_time", same);
        // A new object each time, so that a time left from the spelling before can't hide one that
        // wasn't read.
        ServerStatus read;
        read.setMaintenanceFromMsg(other);
        EXPECT_EQ(read.maintenance_end_time, status.maintenance_end_time) << same;
    }
    StringManager::set_cur_language_type(StringManager::LanguageType::DE);
    // There is no German message, so the English one stands in.
    EXPECT_EQ(status.current_maintenance_message_content().get("msg"), "en");
    StringManager::set_cur_language_type(StringManager::LanguageType::KO);
    EXPECT_EQ(status.current_maintenance_message_content().get("msg"), "ko");
    // The language is global and would otherwise stay Korean for later tests.
    StringManager::set_cur_language_type(StringManager::LanguageType::EN);
}

}  // namespace
}  // namespace tarnhold
