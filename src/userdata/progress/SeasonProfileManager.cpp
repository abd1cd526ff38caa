/*
 * Turns the JSON snapshots of past seasons into typed records on request and keeps them by user
 * and slot id. A request tries the kept records first, then takes the row from SeasonInfoManager,
 * reads it as a league or challenge snapshot and keeps the result if its main members were there.
 * SeasonInfoManager drops a kept record when its row changes, which is what makes the next request
 * read again.
 */
#include "userdata/progress/SeasonProfileManager.h"

#include "core/codec/JsonRecord.h"
#include "core/constants/GameConst.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {
namespace {

namespace Key = ProfileConst::SnapshotKey;

// A snapshot is read up to the first thing that is missing or of the wrong kind. Says whether there was none.
bool readsToTheEnd(auto steps) {
    // What the steps have stored before the error stays stored, so callers put the members in
    // order of importance.
    try {
        steps();
        return true;
    } catch (const Error&) {
        return false;
    }
}

template <class T>
void appendRecords(const JsonArray& array, std::vector<T>& records) {
    for (int at = 0; at < array.size(); ++at) {
        T record;
        readRecord(array.getJsonObject(at), record);
        // Added only once it has been read whole, so an error leaves the earlier records in place
        // and no half-filled one.
        records.push_back(record);
    }
}

Shared<SnapShotData> leagueSnapshot(const JsonObject& json) {
    const auto league = makeShared<SnapShotData_League>();
    const bool has_standing = readsToTheEnd([&] {
        league->league_point = json.getInteger(Key::league_point);
        league->league_id = json.getInteger(Key::league_id);
        // The rank may be absent and then stays -1, while points and league id are required.
        if (json.contains(Key::common_rank)) league->league_rank = json.getInteger(Key::common_rank);
    });
    if (!has_standing) return nullptr;
    // The result is ignored on purpose: both lists are optional. An error in the heroes also
    // leaves the card list empty, since it comes later in the same run.
    readsToTheEnd([&] {
        appendRecords(json.getJsonArray(Key::league_hero), league->league_hero);
        appendRecords(json.getJsonArray(Key::league_cardList), league->league_cardList);
    });
    return league;
}

Shared<SnapShotData> challengeSnapshot(const JsonObject& json) {
    const auto challenge = makeShared<SnapShotData_Challenge>();
    if (!readsToTheEnd([&] { readRecord(json.getJsonObject(Key::challenge_hero), challenge->challenge_hero); }) ||
        challenge->challenge_hero.actor == -1)
        return nullptr;
    readsToTheEnd([&] {
        challenge->challenge_time = json.getInteger(Key::challenge_time);
        challenge->challenge_rank = json.getInteger(Key::common_rank);
        const JsonArray deck = json.getJsonArray(Key::challenge_deckList);
        // Collected apart and moved over at the end, so a broken deck gives an empty list, not a
        // part of one. A deck of 10, 21, 22 gives the cards 21 and 22.
        std::vector<int> cards;
        for (int at = 1; at < deck.size(); ++at) cards.push_back(deck.getInteger(at));  // the first is the hero
        challenge->challenge_cardlist = std::move(cards);
    });
    return challenge;
}

}  // namespace

Shared<SnapShotData> SeasonProfileManager::GetSnapShotData(int user_id, int slot, int type) {
    if (const auto known = GetDicSeasonData(user_id, slot, type)) return known;
    const auto row = GetCurSeasonProfile(user_id, slot, type);
    if (!row) return nullptr;
    const JsonObject json(row->snapshot);
    const auto record = type == GameConst::Season::Type::League ? leagueSnapshot(json) : challengeSnapshot(json);
    // A null record isn't kept, so a snapshot that lacks its main members is read again on each
    // request.
    AddSeasonData(user_id, slot, type, record);
    return record;
}

Ptr<const RowMap<UserSeasonProfile>> SeasonProfileManager::GetUserSeasonProfile(int user_id) const {
    return userData().season_info_manager()->dic_user_season_profile.find(user_id);
}

Shared<UserSeasonProfile> SeasonProfileManager::GetCurSeasonProfile(int user_id, int slot, int type) const {
    const auto rows = GetUserSeasonProfile(user_id);
    const auto row = rows ? rows->get(UserSeasonProfile::makeSlotId(slot, type)) : nullptr;
    // The type is compared as well because slot ids can coincide: type 2 with slot 3 and type 1
    // with slot 103 both make 203.
    return row && row->type == type ? row : nullptr;
}

Shared<SnapShotData> SeasonProfileManager::GetDicSeasonData(int user_id, int slot, int type) const {
    const auto found = dic_season_datas.find({user_id, UserSeasonProfile::makeSlotId(slot, type)});
    return found != dic_season_datas.end() ? found->second : nullptr;
}

void SeasonProfileManager::AddSeasonData(int user_id, int slot, int type, Shared<SnapShotData> record) {
    // try_emplace leaves an existing record alone; a newer one gets in only after dropSeasonData.
    if (record) dic_season_datas.try_emplace({user_id, UserSeasonProfile::makeSlotId(slot, type)}, std::move(record));
}

}  // namespace tarnhold
