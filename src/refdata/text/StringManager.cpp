/*
 * Turns ids, code names, game values and time spans into text in the player's language. Many
 * methods choose a code name and end in FindUIString, which looks in the loaded table first and
 * then among the start-up texts, while currentText picks the language and falls back to English.
 * The language number and the start-up texts are shared state: InitSystemUIString resets both and
 * belongs before the first look-up, and validateCurrentLanguageType needs the loaded table. The
 * language is worked out on its first use after a reset.
 */
#include "refdata/text/StringManager.h"

#include <algorithm>
#include <array>

#include "core/base/Log.h"
#include "core/codec/MsgPackUtil.h"
#include "core/constants/Const.h"
#include "core/services/LocalPref.h"
#include "core/text/NumberSigns.h"
#include "core/time/FrameTime.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/LocalText.h"
#include "refdata/text/RefString.h"

namespace tarnhold {
namespace {

// An entry that leaves out signs takes the defaults of NumberSigns.
struct Language {
    std::string_view name;
    std::string_view postfix;
    int lcid;
    NumberSigns signs = {};
};
constexpr int english_lcid = 1033;
constexpr NumberSigns space_between{",", "\u00a0"}, point_between{",", "."};

// By language number. The server knows Indonesian as 1040.
constexpr std::array<Language, 15> languages{{
    {"KO", "ko", 1042},
    {"EN", "en", english_lcid},
    {"ZH_CN", "zhCN", 2052},
    {"ZH_TW", "zhTW", 1028},
    {"TH", "th", 1054},
    {"DE", "de", 1031, point_between},
    {"FR", "fr", 1036, space_between},
    {"PT_PT", "ptPT", 2070, point_between},
    {"ES_ES", "esES", 1034, point_between},
    {"RU", "ru", 1049, space_between},
    {"ID", "enID", 1040, point_between},
    {"JP", "jp", 1041},
    {"TR", "en", english_lcid},
    {"Unknown", "tr", english_lcid},
    {"", "en", english_lcid},
}};

// Stored numbers may be any.
const Language& languageOf(int number) {
    // The last entry, nameless and English, stands in for a number without one, so the reference
    // is valid whatever number was stored.
    const bool known = number >= 0 && number < static_cast<int>(languages.size());
    return known ? languages[number] : languages.back();
}

struct BuiltInText {
    std::string_view code_name;
    const char* ko;
    const char* en;
};

// What start-up may have to say before any table is loaded.
constexpr BuiltInText built_in_texts[] = {
    {"STARTUP_SELECT_SERVER_TITLE", "서버 선택", "Select Server"},
    {"STARTUP_FAIL_TITLE", "로그인 실패", "Login Failed"},
    {"STARTUP_FAIL_REFDATA", "게임 데이터 로딩에 실패하였습니다", "Failed to load game data"},
    {"STARTUP_FAIL_LOGIN", "접속 중에 오류가 발생하였습니다", "Connection Error"},
    {"STARTUP_FAIL_LOAD_ASSETBUNDLE",
     "게임 리소스 로딩에 실패하였습니다.\n문제가 지속될 경우 게임을 재설치하시기 바랍니다.\n에러 코드: {0}",
     "Failed to Load the Game Resources.\nPlease reinstall the Game if the problem persists.\nError Code: {0}"},
    {"STARTUP_FAIL_LOAD_CONFIG", "접속 중에 오류가 발생하였습니다.\n에러 코드: 1",
     "An error occurred while connecting.\nError Code: 1"},
    {"STARTUP_FAIL_LOAD_SERVER_STATUS", "접속 중에 오류가 발생하였습니다.\n에러 코드: 2",
     "An error occurred while connecting.\nError Code: 2"},
    {"STARTUP_FAIL_NEED_UPDATE", "Tarnhold가 업데이트되었습니다.\n최신 버전을 다운로드 하세요.",
     "Tarnhold has been updated.\nDownload the latest version."},
    {"STARTUP_FAIL_NEED_UPDATE_BTN", "업데이트", "Update"},
    {"STARTUP_FAIL_UPDATE_INFO_BTN", "문제 해결", "TroubleShooting"},
    {"STARTUP_CONNECTING", "접속중 ...", "Connecting..."},
    {"QUIT_TITLE", "종료", "Quit"},
    {"QUIT_DESC", "Tarnhold를 종료하시겠습니까?", "Are you sure you want to quit Tarnhold?"},
    {"POPUP_COMMON_BUTTON_OK", "확인", "Ok"},
    {"POPUP_COMMON_BUTTON_NO", "아니오", "No"},
    {"POPUP_MAINTENANCE_BUTTON_URL", "추가 정보", "More\nInformation"},
    {"POPUP_MAINTENANCE_BUTTON_COMMUNITY", "커뮤니티 가기", "Community"},
    {"STARTUP_LOADING_CLIENT_CONFIG", "클라이언트 정보 확인중…", "Loading Client Config…"},
    {"STARTUP_LOADING_SERVER_CONFIG", "서버 상태 확인중…", "Loading Service Status…"},
    {"STARTUP_LOADING_GAMECENTER", "게임센터 접속중…", "Logging into GameCenter…"},
    {"STARTUP_LOADING_GOOGLEPLAY", "구글 플레이 접속중…", "Logging into Google Play…"},
    {"STARTUP_LOADING_REFDATA", "설정 데이터 로딩중…", "Loading Game Config…"},
    {"STARTUP_LOADING_LOGIN", "서버 접속중…", "Logging into Server…"},
    {"STARTUP_LOADING_ASSETBUNDLE", "리소스 로딩중…", "Loading Resources…"},
    {"INFO_INTERNET_CONNECTION_ERROR",
     "Tarnhold를 즐기기 위해서는 인터넷 연결을 필요로 합니다.\n인터넷 연결을 확인 후 다시 시도해주세요.",
     "Tarnhold needs the internet.\nPlease check your connection and try again."},
};

int languageOfDevice(std::string_view system_language) {
    using Type = StringManager::LanguageType;
    // The code must match exactly: "pt" gives Portuguese, but "pt-BR" or "de" ends in English.
    if (system_language == "id") return Type::ID;
    if (system_language == "pt") return Type::PT_PT;
    if (system_language == "ru") return Type::RU;
    if (system_language == "th") return Type::TH;
    return Type::EN;
}

// The text of a screen named by a number that counts from 1.
std::string pick(int number, std::initializer_list<std::string_view> code_names, std::string_view otherwise = {}) {
    // Number 1 takes the first code name. A number outside the list takes otherwise, and where
    // that is empty too the result is empty without a look-up.
    const bool known = number >= 1 && number <= static_cast<int>(code_names.size());
    const std::string_view code_name = known ? code_names.begin()[number - 1] : otherwise;
    return code_name.empty() ? std::string() : StringManager::FindUIString(code_name);
}

}  // namespace

// Languages

int StringManager::cur_language_type() {
    // Unknown means that the language isn't worked out yet; another value was kept earlier and is
    // the answer.
    if (_cur_language_type != LanguageType::Unknown) return _cur_language_type;
    // A stored choice goes before the device's language. Nothing is written back here, so a
    // language taken from the device is kept in memory alone.
    if (LocalPref::instance() && LocalPref::contains(Const::PrefID_Language))
        _cur_language_type = LocalPref::getInt(Const::PrefID_Language, LanguageType::EN);
    else
        _cur_language_type = languageOfDevice(host ? host->systemLanguage() : "");
    // The number signs follow the language and must change with it, or amounts would keep the
    // separators of the old one.
    setReadersSigns(languageOf(_cur_language_type).signs);
    return _cur_language_type;
}

void StringManager::set_cur_language_type(int value) {
    // The remainder can't equal Unknown, which would make cur_language_type choose afresh; Unknown
    // itself turns into 0. A value of -1 stays -1 and reads as the nameless English entry.
    _cur_language_type = value % LanguageType::Unknown;
    setReadersSigns(languageOf(_cur_language_type).signs);
}

std::string StringManager::cur_language_name() {
    return FindUIString("LANG_NAME_" + std::string(languageOf(cur_language_type()).name));
}

std::string_view StringManager::cur_language_postfix() {
    return languageOf(cur_language_type()).postfix;
}

int StringManager::cur_lcid() {
    return languageOf(cur_language_type()).lcid;
}

void StringManager::validateCurrentLanguageType() {
    // This row says "YES" in the column of each language that may be used. Without the row the
    // language becomes English, so the tables must be loaded first.
    const auto support = RefUIString::FindString(hash31("CHECK_LANGUAGE_SUPPORT_NEW"));
    const int language = cur_language_type();
    // A language without a column of its own, such as TR, can't be asked about and is kept as long
    // as the row exists.
    const bool has_column = language >= LanguageType::KO && language <= LanguageType::JP;
    if (!support || (has_column && support->in(language) != "YES")) set_cur_language_type(LanguageType::EN);
}

// Look-ups

std::string StringManager::currentText(const RefText& row) {
    const std::string& text = row.in(cur_language_type());
    // The text is empty both for an unfilled column and for a language without one, so TR reads
    // English here.
    return text.empty() ? row.en : text;
}

std::string StringManager::FindString(int type, int id) {
    const auto row = RefString::FindString(type, id);
    return row ? currentText(*row) : std::string();
}

std::string StringManager::FindUIString(std::string_view code_name) {
    std::string text = FindUIString(hash31(code_name));
    // Reports a code name that led to no text, be it for want of a row or because the row is
    // empty. The look-up by number below reports nothing.
    if (text.empty() && !code_name.empty() && on_missing) on_missing(code_name);
    return text;
}

std::string StringManager::FindUIString(int id) {
    const auto row = RefUIString::FindString(id);
    // A row of the table hides the start-up text with the same hash, even when the row's text is
    // empty.
    return row ? currentText(*row) : FindSystemUIString(id);
}

std::string StringManager::FindSystemUIString(int id) {
    const auto* row = system_ui_string.find(id);
    return row ? currentText(**row) : std::string();
}

std::string StringManager::FindUIString_en(std::string_view code_name) {
    // Asks the table alone, without the start-up texts.
    const auto row = RefUIString::FindString(hash31(code_name));
    return row ? row->en : std::string();
}

std::vector<int> StringManager::GetStringGroupID(int type) {
    std::vector<int> ids;
    // Goes through the whole table, so the cost grows with all texts and not with those of the
    // type.
    for (const auto& [key, row] : allRows<RefString>())
        if (row->type == type) ids.push_back(row->id);
    return ids;
}

std::string StringManager::format(const std::string& pattern, std::initializer_list<FormatArgument> arguments) {
    try {
        return formatForReaders(pattern, arguments);
    } catch (const FormatError& error) {
        logError("text \"" + pattern + "\": " + error.what());
        // A text with faulty placeholders is logged and shown unfilled, so a mistake in one
        // translation doesn't stop the caller.
        return pattern;
    }
}

// Texts before the tables

void StringManager::InitSystemUIString() {
    // Back to Unknown, so that the next use picks the language again with the host and preferences
    // as they are then.
    _cur_language_type = LanguageType::Unknown;
    system_ui_string.clear();
    // The built-in texts go in first and don't depend on the file, which may be missing. The
    // file's rows are set after them under their own ids.
    for (const BuiltInText& text : built_in_texts) AddSystemUIString(text.code_name, text.ko, text.en);
    const auto file = host ? host->readPackageFile("system_ui_string.bytes") : std::nullopt;
    if (!file) return;
    MsgPackReflectionCache::Register<RefUIString>();
    guarded("system_ui_string.bytes", [&] {
        MsgPackReader reader(*file);
        for (const auto& row : MsgPackUtil::UnpackObject<std::vector<Shared<RefUIString>>>(reader))
            system_ui_string.set(row->id, row);
    });
}

void StringManager::AddSystemUIString(std::string_view code_name, std::string ko, std::string en) {
    auto row = makeShared<RefUIString>();
    // The same hash that FindUIString takes of the code name, so the row is found by it. The
    // columns not filled here stay empty and fall back to English.
    row->id = hash31(code_name);
    row->ko = std::move(ko);
    row->en = std::move(en);
    system_ui_string.set(row->GetKey(), row);
}

// Modes, missions and roles

std::string StringManager::GetStoryMissionCondition(int mission_id, int mission_type, int target_count) {
    // the missions whose text names how often
    static constexpr std::array counted{2, 3, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 19, 21, 25, 28, 29, 30, 31};
    const std::string text = FindString(802, mission_id);
    // For other types the text is returned as written, with no placeholders filled in.
    return std::ranges::find(counted, mission_type) != counted.end() ? format(text, {target_count}) : text;
}

std::string StringManager::GetSingleChapterName(int chapter_id) {
    return FormatUIString("TRIAL_CHAPTER_TITLE", chapter_id);
}

std::string StringManager::GetSingleChapterSubTitle(int chapter_id) {
    // Two digits: chapter 3 looks up "TRIAL_CHAPTER_03".
    return FindUIString("TRIAL_CHAPTER_" + numberText(chapter_id, "D2"));
}

std::string StringManager::GetSingleResultTitleString(int chapter_id, int stage_id, bool win) {
    return GetSingleChapterName(chapter_id) + " " + FormatUIString("MODE_PRACTICE_STAGE_TITLE", stage_id) + " " +
           FormatUIString(win ? "BATTLE_MATCH_OVER_WIN_TITLE" : "BATTLE_MATCH_OVER_LOSE_TITLE");
}

std::string StringManager::GetCastleTier(int tier) {
    // The spelling TIRE is part of the key, and the table must use the same letters for the hash
    // to match.
    return FindUIString("CASTLE_TIRE_" + std::to_string(tier));
}

std::string StringManager::GetGuildUserGrade(int grade) {
    return pick(grade, {"GUILD_ROLE_1", "GUILD_ROLE_2", "GUILD_ROLE_3", "GUILD_ROLE_4"});
}

std::string StringManager::GetGuildRecruitmentType(int type) {
    return pick(type, {"GUILD_INFO_TYPE_1", "GUILD_INFO_TYPE_2", "GUILD_INFO_TYPE_3"});
}

// GameConst::Skin::State: possession, wearing

std::string StringManager::GetHeroSkinState(int state) {
    return pick(state, {"SKIN_HERO_EQUIP", "SKIN_HERO_EQUIPPED"});
}

std::string StringManager::GetCastleSkinState(int state) {
    return pick(state, {"SKIN_CASTLE_EQUIP", "SKIN_CASTLE_EQUIPPED"});
}

std::string StringManager::GetEmoticonState(int state) {
    return pick(state, {"SKIN_EMOTICON_EQUIP", "SKIN_EMOTICON_EQUIPPED"});
}

// What the player buys and gets

std::string StringManager::GetPackageName(int product_type, int product_id) {
    using namespace GameConst::Purchase::ProductType;
    // The product id matters just for the kinds with a name for each product; the others share one
    // title. A kind not listed gives an empty name.
    switch (product_type) {
        case Normal:
            return FindUIString("SHOP_CASHSHOP_TAB_RUBY");
        case LeaguePackage:
        case CrownPackage:
        case BeginnerPackage:
        case CommonPackage:
        case LegendStarterPackage:
        case SeasonalPackage_Krakan:
        case SeasonalPackage_Saint:
        case SeasonalPackage_Legend:
        case SeasonalPackage_Legend_StepUp:
            return GetPacakgeName(product_id);
        case ScheduledPackage:
            return GetScheduledPackageName(product_id);
        case CommonShopPackage:
            return GetCommonShopProductName(product_id);
        case MonthlyAmount:
            return FindUIString("SHOP_MONTH_TITLE");
        case SeasonPackage:
            return GetSeasonPackageName(product_id);
        case Skin_OutGame:
        case Skin_OutGameDiscount:
            return GetSkinName(product_id);
        case Emoticon_OutGame:
        case Emoticon_OutGameDiscount:
            return FindUIString("SKIN_EMOTICON_TITLE");
        case VIP_Package:
            return FindUIString("SHOP_MONTH_VIP1");
        case BattlePass:
            return FindUIString("BATTLEPASS_COMMON_TITLE");
        case DailyPackage:
            return FindUIString("PACKAGE_DAILY_SALE_ITEM");
        case Membership_Ruby:
            return FindUIString("MEMBERSHIP_RUBY_TITLE");
        case StepupPackage:
            return FindUIString("PACKAGE_BANNER_STEP_TITLE");
        default:
            return {};
    }
}

std::string StringManager::GetRewardString(int reward_type, int reward_id) {
    using namespace GameConst::RewardType;
    // What reward_id means depends on the type: a rarity for card pieces, a pack for
    // unpack_card_pack, and for card tickets the id among the texts whose type equals the reward
    // type. Gold and cash ignore it, and "attendance" and "buff" are returned as plain words
    // without a look-up.
    switch (reward_type) {
        case gold:
        case gold_by_league:
            return FindUIString("SHOP_CASHSHOP_TAB_GOLD");
        case event_coin:
            return GetEventCoinName(reward_id);
        case event_treasure:
            return GetEventPlateName(reward_id);
        case cash:
        case cash_by_league:
            return FindUIString("SHOP_CASHSHOP_TAB_RUBY");
        case card_ticket:
        case card_by_rarity:
            return FindString(reward_type, reward_id);
        case card:
        case card_by_league:
            return GetName(reward_id);
        case unpack_card_pack:
            return GetCardPackName(reward_id);
        case attendance:
            return "attendance";
        case card_piece:
        case card_piece_by_league:
            return GetEssenceName(reward_id);
        case buff:
            return "buff";
        case vip_package_piece:
        case vip_package_piece_mail:
            return GetVIPPieceItemTitle(reward_id);
        default:
            return {};
    }
}

std::string StringManager::GetEssenceName(int rarity) {
    // pick counts from 1 and these rarities from 0, so 0 gives the plain material, 5 the hero's,
    // and 6 or -1 an empty text.
    return pick(rarity + 1, {"GOBLINSHOP_MAKING_MATERIAL", "GOBLINSHOP_MAKING_MATERIAL_COMMON",
                             "GOBLINSHOP_MAKING_MATERIAL_UNCOMMON", "GOBLINSHOP_MAKING_MATERIAL_RARE",
                             "GOBLINSHOP_MAKING_MATERIAL_LEGENDARY", "GOBLINSHOP_MAKING_MATERIAL_HERO"});
}

// Cards and runes, by rarity

std::string StringManager::GetRarity(int rarity) {
    // Rarity 0, or one above 5, gets the TOTAL text.
    return pick(rarity,
                {"CARD_RARITYONLY_SHOP_COMMON", "CARD_RARITYONLY_SHOP_UNCOMMON", "CARD_RARITYONLY_SHOP_RARE",
                 "CARD_RARITYONLY_SHOP_LEGENDARY", "CARD_RARITYONLY_SHOP_HERO"},
                "CARD_RARITYONLY_SHOP_TOTAL");
}

std::string StringManager::GetRarityByVictoryReward(int rarity) {
    return pick(rarity,
                {"GOODS_SPECIFY_RARITY_1", "GOODS_SPECIFY_RARITY_2", "GOODS_SPECIFY_RARITY_3", "GOODS_SPECIFY_RARITY_4",
                 "GOODS_SPECIFY_RARITY_5"},
                "CARD_RARITYONLY_SHOP_TOTAL");
}

std::string StringManager::GetRarityCard(int rarity) {
    // Unlike in GetRarity, a rarity outside 1 to 5 counts as common here.
    return pick(rarity,
                {"CARD_RARITYONLY_COMMON", "CARD_RARITYONLY_UNCOMMON", "CARD_RARITYONLY_RARE",
                 "CARD_RARITYONLY_LEGENDARY", "CARD_RARITY_HERO"},
                "CARD_RARITYONLY_COMMON");
}

std::string StringManager::GetRarityCardCount(int rarity, int count) {
    // The picked text is the pattern, and count fills its first placeholder.
    return format(pick(rarity,
                       {"PACKAGE_COMMON_CARD_TITLE_COLORED", "PACKAGE_UNCOMMON_CARD_TITLE_COLORED",
                        "PACKAGE_UNIQUE_CARD_TITLE_COLORED", "PACKAGE_LEGEND_CARD_TITLE_COLORED",
                        "PACKAGE_HERO_CARD_TITLE_COLORED"},
                       "PACKAGE_COMMON_CARD_TITLE_COLORED"),
                  {count});
}

std::string StringManager::GetGachaRarityCard(int rarity) {
    return pick(rarity,
                {"GACHA_COMMON_CARD_TITLE", "GACHA_UNCOMMON_CARD_TITLE", "GACHA_UNIQUE_CARD_TITLE",
                 "GACHA_LEGEND_CARD_TITLE", "GACHA_HERO_CARD_TITLE"},
                "GACHA_COMMON_CARD_TITLE");
}

std::string StringManager::GetGachaRarityCardColor(int rarity) {
    return pick(rarity,
                {"GACHA_COMMON_CARD_TITLE_COLORED", "GACHA_UNCOMMON_CARD_TITLE_COLORED",
                 "GACHA_UNIQUE_CARD_TITLE_COLORED", "GACHA_LEGEND_CARD_TITLE_COLORED", "GACHA_HERO_CARD_TITLE_COLORED"},
                "GACHA_COMMON_CARD_TITLE_COLORED");
}

std::string StringManager::GetGachaRarityRune(int rarity) {
    // Runes have four texts, so rarity 5 already falls back to common.
    return pick(
        rarity,
        {"RUNE_RARITYONLY_COMMON", "RUNE_RARITYONLY_UNCOMMON", "RUNE_RARITYONLY_RARE", "RUNE_RARITYONLY_LEGENDARY"},
        "RUNE_RARITYONLY_COMMON");
}

std::string StringManager::GetTierNRarityText(int actor_id) {
    return GetTierNRarityText(RefActor::GetActor(actor_id));
}

std::string StringManager::GetTierNRarityText(const Row<RefActor>& actor) {
    if (!actor) return {};
    // This must come before the tier is written out: a negative count would turn into a huge
    // string length. Without a tier only heroes have a text.
    if (actor->tier < 1)
        return actor->rarity == GameConst::RefActor::Rarity::hero ? FindUIString("CARD_RARITY_HERO") : std::string();
    // Repeats the letter: tier 3 gives "III", and tier 4 would give "IIII".
    const std::string tier(actor->tier, 'I');
    if (actor->type == Const::ActorType_Random) return FormatUIString("CARD_RARITY_RANDOM", tier);
    return format(pick(actor->rarity,
                       {"CARD_RARITY_COMMON", "CARD_RARITY_UNCOMMON", "CARD_RARITY_RARE", "CARD_RARITY_LEGENDARY"}),
                  {tier});
}

std::string StringManager::GetUnitTypeText(int actor_id) {
    return GetUnitTypeText(RefActor::GetActor(actor_id));
}

std::string StringManager::GetUnitTypeText(const Row<RefActor>& actor) {
    if (!actor) return {};
    if (actor->type == Const::ActorType_Building) return FindUIString("CARD_TYPE_BUILDING");
    if (actor->type == Const::ActorType_Spell) return FindUIString("CARD_TYPE_SPELL");
    if (actor->type == Const::ActorType_Hero) return FindUIString("CARD_TYPE_HERO");
    // The order decides here: a hero that flies is still named a hero, while an artifact that
    // flies is named an air unit.
    if (actor->is_air_unit) return FindUIString("CARD_TYPE_UNIT_AIR");
    if (actor->type == Const::ActorType_Artifact) return FindUIString("CARD_TYPE_UNIT_ARTIFACT");
    return FindUIString("CARD_TYPE_UNIT_GROUND");
}

std::string StringManager::GetActorLevel(int rarity, int level) {
    // The growth level decides whether the maximum is reached, but the text shows the level as it
    // was passed in.
    if (RefActorLevelConfig::GetCardGrowthLevel(rarity, level) >= RefActorLevelConfig::Card_Max_Level)
        return localText("Max Lv");
    return levelText(level);
}

std::string StringManager::GetActorLevel(int rarity, int level, int font_size) {
    if (RefActorLevelConfig::GetCardGrowthLevel(rarity, level) >= RefActorLevelConfig::Card_Max_Level)
        return localText("Max Lv");
    // The font size covers just the "Lv." part; the number behind it keeps the size of the text
    // around it.
    return "<size=" + std::to_string(font_size) + ">" + localText("Lv.") + "</size>" + std::to_string(level);
}

std::string StringManager::GetActorGrowthLevel(int rarity, int level) {
    if (rarity == 0) return {};
    const int growth_level = RefActorLevelConfig::GetCardGrowthLevel(rarity, level);
    // Here the growth level itself is shown, not the level passed in.
    return growth_level >= RefActorLevelConfig::Card_Max_Level ? localText("Max Lv") : levelText(growth_level);
}

// The unnamed number only selects this overload, which gives the bare growth level, held at the
// maximum.
std::string StringManager::GetActorGrowthLevel(int rarity, int level, int) {
    const int growth_level = RefActorLevelConfig::GetCardGrowthLevel(rarity, level);
    return std::to_string(std::min(growth_level, RefActorLevelConfig::Card_Max_Level));
}

// Durations

namespace {

// The parts of a span, from days to seconds, with the text that names each.
struct SpanParts {
    static constexpr std::array<std::string_view, 4> names{"TIME_STRING_DAY", "TIME_STRING_HOUR", "TIME_STRING_MINUTE",
                                                           "TIME_STRING_SECOND"};
    std::array<int, 4> values;

    // Seconds are held at 0 because they are the last resort of largest and would otherwise show a
    // minus sign for a span below zero.
    explicit SpanParts(TimeSpan span)
        : values{span.days(), span.hours(), span.minutes(), std::max(0, span.seconds())} {}

    // the largest part that has something, else the seconds
    std::size_t largest() const {
        // A span of 2 hours 5 minutes stops at 1, the hours. Negative parts count as nothing, and
        // index 3 ends the search even when the seconds are 0.
        std::size_t at = 0;
        while (at < 3 && values[at] < 1) ++at;
        return at;
    }
    // Testing at first keeps the index inside values.
    bool hasNext(std::size_t at) const { return at < 3 && values[at + 1] >= 1; }
    std::string text(std::size_t at) const { return StringManager::FormatUIString(names[at], values[at]); }
};

std::string twoDigits(int number) {
    return numberText(number, "D2");
}

int totalHours(TimeSpan span) {
    // Days are counted in and the fraction is cut off: 1 day 2 hours 30 minutes gives 26.
    return static_cast<int>(span.totalHours());
}

}  // namespace

std::string StringManager::MakeTimeSpanString(TimeSpan span) {
    const SpanParts parts(span);
    const std::size_t at = parts.largest();
    // Only the direct neighbour is added: 1 day 0 hours 30 minutes shows the day alone.
    return parts.text(at) + (parts.hasNext(at) ? " " + parts.text(at + 1) : "");
}

std::string StringManager::MakeTimeSpanString(int seconds) {
    return MakeTimeSpanString(TimeSpan{seconds * TimeSpan::ticks_per_second});
}

std::string StringManager::MakeTimeSpanString2(TimeSpan span) {
    const SpanParts parts(span);
    return parts.text(parts.largest());
}

std::string StringManager::MakeTimeSpanString3(TimeSpan span) {
    if (span == TimeSpan{}) return {};
    std::string text;
    // Leading parts without a value are left out, but once one is written the later ones stay: 1
    // hour 5 seconds gives "01:00:05", and 5 seconds alone "05".
    for (int part : {span.days(), span.hours(), span.minutes()})
        if (part >= 1 || !text.empty()) text += twoDigits(part) + ":";
    return text + twoDigits(span.seconds());
}

std::string StringManager::MakeTimeSpanString4(TimeSpan span, std::string_view separator) {
    const SpanParts parts(span);
    const std::size_t at = parts.largest();
    std::string text = std::to_string(parts.values[at]);
    // The numbers carry neither unit nor padding: 2 hours 5 minutes with ":" gives "2:5".
    if (parts.hasNext(at)) text += std::string(separator) + std::to_string(parts.values[at + 1]);
    return text;
}

std::string StringManager::MakeTimeSpanString_DaysOrSimpleHMS(TimeSpan span) {
    if (span.days() >= 1) return FormatUIString("TIME_STRING_DAY", span.days());
    // A span of zero isn't left empty here but gives "00:00:00".
    return twoDigits(span.hours()) + ":" + twoDigits(span.minutes()) + ":" + twoDigits(span.seconds());
}

std::string StringManager::MakeTimeSpanString_DayOr2Att(TimeSpan span, bool clamp) {
    if (span == TimeSpan{}) return {};
    // Hours are dropped once there is a full day. Below that come hours with minutes, even 0
    // minutes; below an hour come seconds, with the minutes in front if there are any.
    if (span.days() > 0) return FormatUIString("TIME_STRING_DAY", span.days());
    const std::string minutes = FormatUIString("TIME_STRING_MINUTE", span.minutes());
    if (span.hours() >= 1) return FormatUIString("TIME_STRING_HOUR", span.hours()) + minutes;
    // clamp matters for spans below zero, whose seconds would otherwise show a minus sign.
    const int seconds = clamp ? std::max(0, span.seconds()) : span.seconds();
    return (span.minutes() < 1 ? "" : minutes) + FormatUIString("TIME_STRING_SECOND", seconds);
}

std::string StringManager::MakeTimeSpanString_HHMM(TimeSpan span) {
    if (span == TimeSpan{}) return {};
    const std::string minutes = FormatUIString("TIME_STRING_MINUTE", span.minutes());
    if (totalHours(span) < 1) return minutes + FormatUIString("TIME_STRING_SECOND", span.seconds());
    // Days are part of the hours, so 50 days read as 1200 hours, with N0 grouping the thousands.
    return FormatUIString("TIME_STRING_HOUR", numberText(totalHours(span), "N0")) + minutes;
}

std::string StringManager::MakeTimeSpanString_SimpleHHMM(TimeSpan span) {
    if (span == TimeSpan{}) return {};
    return twoDigits(totalHours(span)) + ":" + twoDigits(span.minutes());
}

std::string StringManager::MakeTimeSpanString_SimpleHHMMSS(TimeSpan span) {
    // There are two parts either way: hours and minutes from one hour on, minutes and seconds
    // below. 65 minutes and 65 seconds therefore both give "01:05".
    if (span == TimeSpan{} || totalHours(span) >= 1) return MakeTimeSpanString_SimpleHHMM(span);
    return twoDigits(span.minutes()) + ":" + twoDigits(span.seconds());
}

std::string StringManager::MakeTimeSpanStringEngSecond(int seconds) {
    return seconds > 0 ? std::to_string(seconds) + "s" : std::string();
}

std::string StringManager::MakeTimeString_MinuteSecond(int seconds) {
    // Minutes aren't wrapped into hours: 3700 seconds give "61:40".
    return twoDigits(seconds / 60) + ":" + twoDigits(seconds % 60);
}

std::string StringManager::MakeTimeString_FromFrame(int frame) {
    if (frame == 0) return "-";
    const int seconds = frame / FrameTime::per_second;
    std::string tenths =
        formatText("{0:.0}", static_cast<double>(frame % FrameTime::per_second) / FrameTime::per_second);
    // Goes in front of the last digit: for half a second the text is ".5", and the small size
    // starts between the point and the 5, so the point keeps its size.
    tenths.insert(tenths.size() - 1, "<size=12>");
    return std::to_string(seconds / 60) + ":" + twoDigits(seconds % 60) + tenths + "</size>";
}

bool StringManager::CheckGM(std::string_view name) {
    // Compares the first two letters alone, so "gm", "GM7" and "Gmina" pass alike. The length
    // comes first, as a shorter name has no second letter to read.
    return name.size() >= 2 && (name[0] == 'G' || name[0] == 'g') && (name[1] == 'M' || name[1] == 'm');
}

}  // namespace tarnhold
