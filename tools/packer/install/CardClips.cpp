/*
 * Writes a short replay for each clip row, in which a card is played against three foot soldiers.
 * makeCardClips first notes the type of each actor, since the clip rows name only its id, and then
 * lets clipOf set up the spawns that suit this type. The spawns become frames of two members,
 * which are encoded as one replay in JSON. Nothing is simulated here.
 */
#include "packer/install/CardClips.h"

#include "core/codec/JsonObject.h"
#include "core/constants/Const.h"
#include "net/wire/PlayEvent.h"
#include "packer/TableSource.h"

namespace tarnhold::packer {
namespace {

constexpr int clip_map = 11, clip_seconds = 12;
constexpr int foot_soldier = Const::ActorID_Viking;

// The cells of two columns, row by row.
template <class Visit>
void eachPair(const PackedTable& table, std::string_view first, std::string_view second, Visit visit) {
    // The visitor gets the places of the columns and not their values, so it can read one cell as
    // a number and another as text. With the columns "id", "name", "type", the pair "id" and
    // "type" gives 0 and 2.
    const JsonObject json(table.json);
    const JsonArray columns = json.getJsonArray("c"), rows = json.getJsonArray("r");
    const auto placeOf = [&](std::string_view name) {
        int at = 0;
        while (columns.getString(at) != name) ++at;
        return at;
    };
    for (int row = 0; row < rows.size(); ++row) visit(rows.getJsonArray(row), placeOf(first), placeOf(second));
}

// A building's place is a cell, any other a position.
void addSpawn(SyncFrameMember& member, int frame, int ref_id, IntVector2 place) {
    constexpr float full_health = 1;
    // Each spawn gets a SyncFrame of its own, even if another has the same number, as with the
    // three opponents at frame 10.
    const auto& added = member.frame_list.emplace_back(makeShared<SyncFrame>());
    added->frame = frame;
    added->event_list = {PlayEvent::createReq(SyncConst::Event_SpawnActor, {ref_id, place, full_health})};
    // createReq isn't told who acts, so the member is entered afterwards.
    added->event_list[0]->member_id = member.member_id;
}

std::string clipOf(int ref_id, int actor_type) {
    const auto player = makeShared<SyncFrameMember>(0), opponent = makeShared<SyncFrameMember>(1);
    // A spell comes once the board has uncovered them; it needs something to help or to hurt.
    if (actor_type == Const::ActorType_Spell) {
        // The soldier comes at frame 5 and the enemies at frame 10, so both are there when the
        // spell falls at frame 30, between their lines at y = -30 and y = 70.
        addSpawn(*player, 5, foot_soldier, {0, -30});
        addSpawn(*player, 30, ref_id, {0, 10});
    } else {
        addSpawn(*player, 5, ref_id, actor_type == Const::ActorType_Building ? IntVector2(12, 17) : IntVector2(0, -90));
    }
    for (const int x : {-30, 0, 30}) addSpawn(*opponent, 10, foot_soldier, {x, 70});

    JsonObject clip = SyncFrameMember::MakeReplayAsJsonObject({player, opponent}, clip_seconds);
    // These are set on the finished object, as the call above gets only the members and the
    // length.
    clip.put("map_id", clip_map);
    clip.put("use_fog", false);
    clip.put("fog_both_sight", true);
    return clip.encode();
}

}  // namespace

std::map<std::string, std::string> makeCardClips(const TableSource& tables) {
    // Filled completely before the clips are made, because clipOf needs the type. A clip row whose
    // actor isn't in RefActor makes at() throw.
    std::map<int, int> actor_types;
    eachPair(tables.table("RefActor"), "id", "type",
             [&](const JsonArray& row, int id, int type) { actor_types[row.getInteger(id)] = row.getInteger(type); });

    std::map<std::string, std::string> clips;
    eachPair(tables.table("RefActor_Clip"), "actor_ref_id", "file_name", [&](const JsonArray& row, int id, int name) {
        // Rows with the same file_name share one entry, and the last of them wins.
        clips[row.getString(name) + ".json"] = clipOf(row.getInteger(id), actor_types.at(row.getInteger(id)));
    });
    return clips;
}

}  // namespace tarnhold::packer
