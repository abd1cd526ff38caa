/*
 * Finds the texts of the screens by code name, and the names and descriptions of things by a pair
 * of numbers, type and id. The getters with a fixed type number only choose that type and, in a
 * few cases, work out the id; FindString does the lookup for them. A formatted text takes one more
 * step: its pattern is found first, then the arguments go into it. Functions and data alike are
 * static, so one language choice, one host and one set of system texts serve the whole program.
 */
#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/text/Format.h"
#include "core/time/DateTime.h"
#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// Rows appear in this header only as references or inside Row handles, so their names are enough
// here. Code that reads a field of a row must include the row's own header.
struct RefActor;
struct RefText;
struct RefUIString;

// What the texts ask of the device; the engine answers it.
class TextHost {
public:
    // Virtual, so that an implementation deleted through a pointer to this base is destroyed as
    // its own type.
    virtual ~TextHost() = default;
    // two letters of ISO 639-1
    virtual std::string systemLanguage() = 0;
    // A file of the installed package; none when it can't be read.
    virtual std::optional<std::string> readPackageFile(std::string_view name) = 0;
};

// The one place where visible texts are looked up. An empty text shows in English; a missing one is
// empty. Main thread only.
class StringManager {
public:
    struct LanguageType {
        // Unscoped on purpose of use: the values convert to int without a cast, and the language
        // is passed around as int. They count from 0, so KO is 0, EN is 1, TR is 12 and Unknown is
        // 13. A language inserted in the middle shifts the number of each one after it, Unknown
        // included.
        enum : int { KO, EN, ZH_CN, ZH_TW, TH, DE, FR, PT_PT, ES_ES, RU, ID, JP, TR, Unknown };
    };

    // Empty until it is assigned. TextHost is abstract, so this has to point to an implementation
    // before the device's language or a package file can be asked for.
    static inline Ptr<TextHost> host;
    // For checks: hears of each key that is asked for by name and has no text.
    static inline std::function<void(std::string_view code_name)> on_missing;

    // Fills the texts that are there before the design tables.
    static void InitSystemUIString();
    // Falls back to English when the loaded tables don't support the language.
    static void validateCurrentLanguageType();

    // The player's choice, else the device's language.
    static int cur_language_type();
    // Takes a plain int, so the compiler does not check that the value is one of LanguageType; the
    // caller has to pass one of those.
    static void set_cur_language_type(int value);
    static std::string cur_language_name();
    // names the language's column in other tables and files
    static std::string_view cur_language_postfix();
    static int cur_lcid();

    // A text of the screens by its code name; formats take {0}, {1} ...
    static std::string FindUIString(std::string_view code_name);
    static std::string FindUIString(int id);
    template <class... Args>
    static std::string FormatUIString(std::string_view code_name, const Args&... arguments) {
        // Each argument becomes a FormatArgument at its own position, so with the arguments 3 and
        // 8 the pattern "{0}/{1}" reads "3/8". The list lives only until this statement ends, so
        // format must not keep it. Without arguments the list is empty, and the text still passes
        // through format.
        return format(FindUIString(code_name), {FormatArgument(arguments)...});
    }
    static std::string FindUIString_en(std::string_view code_name);
    // The name is reduced to its hash31 value and the int overload does the rest. Both forms
    // therefore reach the same text, and two names with the same hash could not be told apart.
    static std::string FindSystemUIString(std::string_view code_name) { return FindSystemUIString(hash31(code_name)); }
    static std::string FindSystemUIString(int id);
    // Accepts a ko and an en text and nothing for the other languages. Both come by value, so a
    // caller can move its strings in.
    static void AddSystemUIString(std::string_view code_name, std::string ko, std::string en);

    // The name or description of a thing: what the id counts depends on the type.
    static std::string FindString(int type, int id);
    static std::vector<int> GetStringGroupID(int type);

    // In this and the following getters the first number is the text's type and the caller's id
    // goes through unchanged: GetItemName(7) asks for type 3, id 7. The number ties the getter to
    // its rows in the table, so a change on one side needs the same change on the other. The types
    // are not consecutive, so a new one can't be derived from its neighbours.
    static std::string GetName(int id) { return FindString(1, id); }
    static std::string GetDesc(int id) { return FindString(2, id); }
    static std::string GetItemName(int id) { return FindString(3, id); }
    static std::string GetItemDesc(int id) { return FindString(4, id); }
    // Expects the id of the actor, not an id of the skill; the description under type 9 is found
    // by the same actor id.
    static std::string GetSkillName(int actor_id) { return FindString(7, actor_id); }
    static std::string GetSkillDesc(int actor_id) { return FindString(9, actor_id); }
    static std::string GetLeagueName(int id) { return FindString(11, id); }
    static std::string GetLeagueDesc(int id) { return FindString(12, id); }
    static std::string GetCardGachaName(int id) { return FindString(13, id); }
    static std::string GetCardGachaDesc(int id) { return FindString(14, id); }
    static std::string GetCardPackName(int id) { return FindString(15, id); }
    static std::string GetCardPackDesc(int id) { return FindString(16, id); }
    static std::string GetCardPackDesc2(int id) { return FindString(18, id); }
    static std::string GetRunPackName(int id) { return FindString(19, id); }
    static std::string GetMatchMapName(int id) { return FindString(30, id); }
    static std::string GetCommonShopProductName(int id) { return FindString(31, id); }
    static std::string GetCommonShopInfoGroupName(int id) { return FindString(32, id); }
    static std::string GetPackageGroupDesc(int id) { return FindString(33, id); }
    static std::string GetSeasonPackageName(int id) { return FindString(33, id); }
    static std::string GetPacakgeName(int id) { return FindString(34, id); }
    static std::string GetPackageDesc(int id) { return FindString(35, id); }
    static std::string GetPackageDesc2(int id) { return FindString(36, id); }
    static std::string GetPacakgeGroupName(int id) { return FindString(37, id); }
    static std::string GetScheduledPackageName(int id) { return FindString(38, id); }
    static std::string GetPackageProductBonusValue(int id) { return FindString(39, id); }
    static std::string GetEvectCoinDescBottom(int id) { return FindString(49, id); }
    static std::string GetEventCoinShopName(int id) { return FindString(50, id); }
    static std::string GetEventCoinName(int id) { return FindString(51, id); }
    static std::string GetEventCoinDesc(int id) { return FindString(52, id); }
    static std::string GetEventShopProductName(int id) { return FindString(53, id); }
    static std::string GetEventShopProductDesc(int id) { return FindString(54, id); }
    static std::string GetEventPlateName(int id) { return FindString(55, id); }
    static std::string GetDiscountType(int id) { return FindString(60, id); }
    static std::string GetSkinName(int id) { return FindString(70, id); }
    static std::string GetSkinDesc(int id) { return FindString(71, id); }
    static std::string GetResearchTitle(int id) { return FindString(80, id); }
    static std::string GetResearchDesc(int id) { return FindString(81, id); }
    static std::string GetCardTicketName(int id) { return FindString(89, id); }
    static std::string GetQuestName(int id) { return FindString(101, id); }
    static std::string GetQuestDesc1(int id) { return FindString(102, id); }
    static std::string GetQuestDesc2(int id) { return FindString(103, id); }
    static std::string GetQuestDesc3(int id) { return FindString(104, id); }
    static std::string GetQuestDesc_Complete(int id) { return FindString(105, id); }
    static std::string GetDailyQuestDesc(int id) { return FindString(110, id); }
    static std::string GetVIPPieceItemTitle(int id) { return FindString(121, id); }
    static std::string GetVIPPieceMail(int id) { return FindString(123, id); }
    static std::string GetOneLineTipCommon(int id) { return FindString(200, id); }
    static std::string GetOneLineTipCasual(int id) { return FindString(201, id); }
    static std::string GetOneLineTipTeam(int id) { return FindString(202, id); }
    static std::string GetRewardTip(int id) { return FindString(202, id); }
    static std::string GetGuildGiftName(int id) { return FindString(206, id); }
    static std::string GetSingleModeScriptText(int id) { return FindString(400, id); }
    static std::string GetSingleTitle(int id) { return FindString(401, id); }
    static std::string GetSingleTipValue(int id) { return FindString(403, id); }
    static std::string GetBattlePassMissionDesc(int id) { return FindString(406, id); }
    static std::string GetNewQuestDesc(int id) { return FindString(407, id); }
    static std::string GetActorDesc(int id) { return FindString(500, id); }
    // Reads type 500, as GetActorDesc does, so the same id gives the same text through either
    // getter.
    static std::string GetUnlockDeckTooltip(int id) { return FindString(500, id); }
    static std::string GetAbilityTitle(int id) { return FindString(600, id); }
    static std::string GetAbilityDesc(int id) { return FindString(601, id); }
    static std::string GetStoryMissionTitle(int id) { return FindString(800, id); }
    static std::string GetStoryMissionContents(int id) { return FindString(801, id); }
    static std::string GetRegionStoryTitle(int id) { return FindString(900, id); }
    static std::string GetRegionStoryDesc(int id) { return FindString(901, id); }

    static std::string GetSingleTipTitle(int chapter_id, int stage_id) {
        // Packs chapter and stage into one id: chapter 2, stage 15 gives 2015. This is unambiguous
        // only while stages stay between 0 and 999, since chapter 1, stage 1000 would give 2000,
        // the id of chapter 2, stage 0.
        return FindString(402, stage_id + chapter_id * 1000);
    }
    static std::string GetTrophyName(int id, int sub_id) {
        // Trophy 3 is the one whose names differ by sub_id, and they have a type of their own. So
        // (3, 5) asks for type 41, id 5, while (2, 5) asks for type 40, id 2 and ignores the 5.
        return id == 3 ? FindString(41, sub_id) : FindString(40, id);
    }
    static std::string GetTrophyDesc(int id, int sub_id) {
        // Splits on the same trophy as the name does, with types 43 and 42. The two conditions
        // have to change together, or a trophy would show a name and a description chosen by
        // different ids.
        return id == 3 ? FindString(43, sub_id) : FindString(42, id);
    }
    // The texts are numbered one above ref_id, so ref_id 0 reads id 1. The description below uses
    // the same offset, which keeps title and description paired.
    static std::string GetPlayerIconMissionTitle(int ref_id) { return FindString(44, ref_id + 1); }
    static std::string GetPlayerIconMissionDesc(int ref_id) { return FindString(45, ref_id + 1); }
    static std::string GetStoryMissionCondition(int mission_id, int mission_type, int target_count);

    static std::string GetSingleChapterName(int chapter_id);
    static std::string GetSingleChapterSubTitle(int chapter_id);
    static std::string GetSingleResultTitleString(int chapter_id, int stage_id, bool win);

    static std::string GetCastleTier(int tier);
    static std::string GetGuildUserGrade(int grade);
    static std::string GetGuildRecruitmentType(int type);
    static std::string GetHeroSkinState(int state);
    static std::string GetCastleSkinState(int state);
    static std::string GetEmoticonState(int state);

    // What the player buys and gets.
    static std::string GetPackageNameToPurchase(const auto& purchase) {
        // Works with whatever can be tested like a pointer and has product_type and product_ref_id
        // behind the arrow, so this header needs no purchase class. The test comes before the
        // fields are read: an empty purchase gives an empty text and does not reach
        // GetPackageName.
        return purchase ? GetPackageName(purchase->product_type, purchase->product_ref_id) : std::string();
    }
    static std::string GetPackageName(int product_type, int product_id);
    static std::string GetRewardString(int reward_type, int reward_id);
    static std::string GetEssenceName(int rarity);

    // Cards and runes.
    static std::string GetRarity(int rarity);
    static std::string GetRarityByVictoryReward(int rarity);
    static std::string GetRarityCard(int rarity);
    static std::string GetRarityCardCount(int rarity, int count);
    static std::string GetGachaRarityCard(int rarity);
    static std::string GetGachaRarityCardColor(int rarity);
    static std::string GetGachaRarityRune(int rarity);
    static std::string GetTierNRarityText(const Row<RefActor>& actor);
    static std::string GetTierNRarityText(int actor_id);
    static std::string GetUnitTypeText(const Row<RefActor>& actor);
    static std::string GetUnitTypeText(int actor_id);
    static std::string GetActorLevel(int rarity, int level);
    static std::string GetActorLevel(int rarity, int level, int font_size);
    static std::string GetActorGrowthLevel(int rarity, int level);
    static std::string GetActorGrowthLevel(int rarity, int level, int font_size);

    // "1d 2h", "3m 20s": the largest unit and the next.
    static std::string MakeTimeSpanString(TimeSpan span);
    static std::string MakeTimeSpanString(int seconds);
    // the largest unit only
    static std::string MakeTimeSpanString2(TimeSpan span);
    // 05:00, with hours and days when there are any
    static std::string MakeTimeSpanString3(TimeSpan span);
    // the first form in plain numbers
    static std::string MakeTimeSpanString4(TimeSpan span, std::string_view separator);
    static std::string MakeTimeSpanString_DaysOrSimpleHMS(TimeSpan span);
    static std::string MakeTimeSpanString_DayOr2Att(TimeSpan span, bool clamp);
    static std::string MakeTimeSpanString_HHMM(TimeSpan span);
    static std::string MakeTimeSpanString_SimpleHHMM(TimeSpan span);
    // hours and minutes, below an hour minutes and seconds
    static std::string MakeTimeSpanString_SimpleHHMMSS(TimeSpan span);
    static std::string MakeTimeSpanStringEngSecond(int seconds);
    static std::string MakeTimeString_MinuteSecond(int seconds);
    // the match clock: 10 frames a second
    static std::string MakeTimeString_FromFrame(int frame);

    static bool CheckGM(std::string_view name);

    // A wrong format in a table must not stop the screen that shows it: it shows as it stands.
    static std::string format(const std::string& pattern, std::initializer_list<FormatArgument> arguments);

private:
    static std::string currentText(const RefText& row);

    // Defined inline in the class, as the other static fields are, so all sources that include
    // this header share a single copy. It starts at 13, the value of Unknown, which lies outside
    // the real languages.
    static inline int _cur_language_type = LanguageType::Unknown;  // not decided yet
    // The keys are numbers, not code names, so a code name has to be turned into its number before
    // it can be found here.
    static inline OrderedMap<int, Row<RefUIString>> system_ui_string;
};

namespace GameConst {
// Hands back the league's description, not its name, and uses the type as the id: type 4 asks
// FindString for type 12, id 4.
inline std::string GetLeagueString(int type) {
    return StringManager::GetLeagueDesc(type);
}
}  // namespace GameConst

}  // namespace tarnhold
