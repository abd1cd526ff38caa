/*
 * Adds behaviour to the records of a battle. Cards and players find their reference rows by id
 * when first asked and keep them, and a watched match decodes its payload in the same way, so
 * const methods here may fill members. Runes are written to and read from JSON under the same
 * keys. Names of downloadable files are turned into a path in the local cache and one on the
 * remote host.
 */
#include "net/wire/BattleRecords.h"

#include "core/codec/JsonObject.h"
#include "core/constants/Const.h"
#include "core/text/Hex.h"
#include "core/util/Util.h"
#include "net/wire/Primitives.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/lobby/RefSkin.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {

// ---- cards

const Row<RefActor>& BattleCardItem::ref_data() const {
    // A row once found is kept, so ref_id and use_challenge_data must be set before the first
    // call. Without a row, the next call looks again.
    if (!_ref_data) _ref_data = RefActor::GetActor(ref_id, use_challenge_data);
    return _ref_data;
}

const RefActor& BattleCardItem::actor() const {
    // Stands in for an unknown card, so the getters below need no check of their own and return
    // the defaults of RefActor. Being static, it can be returned by reference.
    static const RefActor unknown;
    return isKnown() ? *ref_data() : unknown;
}

std::string BattleCardItem::name() const {
    return StringManager::GetName(ref_id);
}
float BattleCardItem::unlock_cost() const {
    return static_cast<float>(actor().unlock_cost);
}
float BattleCardItem::unlock_time() const {
    return actor().unlock_time;
}
bool BattleCardItem::is_building() const {
    return actor().type == Const::ActorType_Building;
}
bool BattleCardItem::is_hero() const {
    return actor().type == Const::ActorType_Hero;
}
int BattleCardItem::growth_level() const {
    return RefActorLevelConfig::GetCardGrowthLevel(actor().rarity, level);
}
std::string BattleCardItem::str_level() const {
    return StringManager::GetActorLevel(actor().rarity, level);
}
std::string BattleCardItem::str_growth_level() const {
    return StringManager::GetActorGrowthLevel(actor().rarity, level);
}

Row<RefSkin> BattleCardItem::skin() const {
    // An id of 0 means that no skin is worn and gives an empty row, which the callers test before
    // use.
    return skin_id == 0 ? Row<RefSkin>() : RefDataManager::GetRefData<RefSkin>(skin_id);
}

void BattleCardItem::GetIconSprite(SpriteCallback callback) const {
    const auto worn = skin();
    // The icon of the worn skin goes before that of the actor; GetIconSpriteOriginal() passes over
    // the skin.
    SpriteSource::find(worn ? worn->icon() : actor().icon, std::move(callback));
}
void BattleCardItem::GetIconSpriteOriginal(SpriteCallback callback) const {
    SpriteSource::find(actor().icon, std::move(callback));
}
void BattleCardItem::GetIconPortrait(SpriteCallback callback) const {
    SpriteSource::find(actor().portrait_battle, std::move(callback));
}

std::string BattleCardItem::actor_data() const {
    // The town hall is treated as if it wore no skin, so it gets the actor's own data. Its skin
    // does count in actor_data_castle().
    const auto worn = ref_id == Const::ActorID_TownHall ? Row<RefSkin>() : skin();
    if (!worn) return actor_data_origin();
    // The scarecrow's skin keeps this data in param4; other skins give it through actor_data().
    return ref_id == Const::ActorID_ScareCrow ? worn->param4 : worn->actor_data();
}
std::string BattleCardItem::actor_data_origin() const {
    return actor().actor_data;
}
std::string BattleCardItem::actor_data_castle() const {
    const auto worn = skin();
    return worn ? worn->castle_name() : actor().portrait_main;
}

// ---- players

BattleUserData::BattleUserData(int match_type, std::string name_, int castle_level_, bool has_hero,
                               Row<RefLeague> league, int league_point, std::int64_t cc)
    : castle_level(match_type == GameConst::MatchType::friendship
                       ? RefMatchConfig::GetValueInt(Const::MatchConfig_Friendship_CastleLevel)
                       : castle_level_),
      cc_long_data(cc),
      name(std::move(name_)),
      league_id(league ? league->id : 0),
      point(league_point),
      random_hero(!has_hero),
      _ref_league(std::move(league)) {}

const Row<RefLeague>& BattleUserData::ref_league() const {
    // A row given to the constructor is used as it is. Otherwise league_id is looked up, again on
    // each call until a row is found.
    if (!_ref_league) _ref_league = RefDataManager::GetRefData<RefLeague>(league_id);
    return _ref_league;
}

std::string BattleUserData::cc() const {
    std::string code;
    // The first letter is in the upper 32 bits, the second in the lower 32. For example,
    // 322122547282 is 75 * 2^32 + 82, which gives 'K' and 'R', so "KR".
    for (const std::int64_t letter : {cc_long_data >> 32, cc_long_data & 0xffffffff}) {
        // One half outside A-Z and 0-9 discards the whole code, so a value of 0 gives an empty
        // string.
        if (!((letter >= 'A' && letter <= 'Z') || (letter >= '0' && letter <= '9'))) return {};
        code += static_cast<char>(letter);
    }
    return code;
}

// ---- runes

void BattleRuneData::PutJsonArray(JsonObject& json, const std::vector<Shared<BattleRuneData>>& runes) {
    JsonArray list;
    for (const auto& rune : runes) {
        JsonObject entry;
        entry.put("rune_id", rune->rune_id);
        entry.put("main_option_id", rune->main_option_id);
        // A string, unlike the other three ids; GetRuneArray() reads it back as one.
        entry.put("additional_option_id", rune->additional_option_id);
        entry.put("set_option_id", rune->set_option_id);
        list.add(entry);
    }
    // Written even without runes, as an empty list.
    json.put("rune_list", list);
}

std::vector<Shared<BattleRuneData>> BattleRuneData::GetRuneArray(const JsonObject& json) {
    const JsonArray list = json.getJsonArray("rune_list");
    std::vector<Shared<BattleRuneData>> runes;
    for (int i = 0; i < list.size(); ++i) {
        const JsonObject entry = list.getJsonObject(i);
        auto rune = makeShared<BattleRuneData>();
        rune->rune_id = entry.getInteger("rune_id");
        rune->main_option_id = entry.getInteger("main_option_id");
        rune->additional_option_id = entry.getString("additional_option_id");
        rune->set_option_id = entry.getInteger("set_option_id");
        runes.push_back(std::move(rune));
    }
    return runes;
}

// ---- files on the content delivery hosts

namespace {

std::string cachePath(const std::string& cache_folder, const std::string& file_name) {
    // The path holds a hash in place of the name, so folders within the name aren't carried over
    // into the cache.
    return cache_folder + "/" + Util::ComputeHash(file_name);
}

// Names come from the server: they stay below their folder, whatever they hold.
std::string remotePath(std::string folder, const std::string& file_name, std::string_view ending) {
    // The added slashes let one search find ".." as a whole part anywhere: "../x" becomes "/../x/"
    // and is refused, while "a..b" passes.
    if (("/" + file_name + "/").find("/../") != std::string::npos) throw FormatError("file name leaves its folder");
    // The ending is added after the encoding: "level7" under "ai_data/" becomes
    // "ai_data/level7.json_enc".
    return (folder += percentEncoded(file_name, "-._~/")).append(ending);
}

}  // namespace

std::string BattleAIDataFile::getLocalCachePath(const std::string& cache_folder) const {
    return cachePath(cache_folder, file_name);
}
std::string BattleAIDataFile::getRemotePath() const {
    return remotePath("ai_data/", file_name, ".json_enc");
}
std::string CardPreviewClipFile::getLocalCachePath(const std::string& cache_folder) const {
    return cachePath(cache_folder, file_name);
}
std::string CardPreviewClipFile::getRemotePath() const {
    return remotePath("card_preview/", file_name, ".json");
}

// ---- watched matches

const std::vector<Shared<SyncFrameMember>>& BattleWatchRecord::getSyncFrameList() const {
    if (_decoded) return _sync_frame_list;
    const std::string bytes = Util::fromBase64(payload);
    MsgPackReader reader(bytes);
    std::vector<Shared<SyncFrameMember>> members;
    // The payload is a count followed by that many pairs of an integer and a frame. The integer
    // must be read first, since both come from the same reader.
    for (auto left = readCount(reader); left > 0; --left) {
        const auto& member = members.emplace_back(makeShared<SyncFrameMember>(readNext<std::int32_t>(reader)));
        // Each entry makes a member of its own with exactly one frame; entries with the same
        // integer aren't merged.
        member->frame_list.emplace_back(makeShared<SyncFrame>())->Unpack(reader);
    }
    // Stored only after the whole payload was read. If reading throws, the record stays undecoded
    // and the next call starts afresh.
    _sync_frame_list = std::move(members);
    _decoded = true;
    return _sync_frame_list;
}

}  // namespace tarnhold
