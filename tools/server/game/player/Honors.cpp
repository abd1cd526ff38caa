// Player icons and their missions, name tags, and the frames and stories of heroes.
#include "server/game/player/Honors.h"

#include <algorithm>
#include <set>

#include "core/constants/GameConst.h"
#include "refdata/lobby/RefHonor.h"
#include "server/game/Rewards.h"
#include "server/game/player/Mail.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

// Keeps a player's honors: icons earned by missions, hero stories, name tags and the frames of
// heroes. beginHonors lays out the rows for a new player, and the later steps build on them.
// Server code raises mission counts through advanceMission and reachMission, and the client then
// claims the icon with completeMissions; stories are counted by the client itself. raiseEdge adds
// ranked wins to a frame after a match, and showHonors copies frames and name tag into the next
// one.
constexpr int icon = GameConst::RewardType::honor_player_icon;
constexpr int random_hero = GameConst::HonorSystem::random_hero_edge_id;
constexpr const char* missions = "/user/honor/player/icon/mission";
constexpr const char* stories = "/user/honor/story/mission";
constexpr const char* edges = "/user/honor/hero/edge";
constexpr const char* name_tags = "/user/honor/name/tag";

// The icons that no mission brings are everybody's, and so are the basic name tags.
void beginHonors(Dealing& dealing) {
    SyncRows& rows = dealing.player.rows;
    // Gathers the icons that missions pay out. It has to be complete before the loop over the
    // icons, which gives away the rest.
    std::set<int> earned;
    for (const auto& [id, mission] : dealing.server.rows<RefHonorPlayerIconMission>()) {
        rows.add(missions, id, rowOf({{"mission_id", id}, {"count", 0}, {"complete", false}}));
        earned.insert(mission->reward_icon_ref_id);
    }
    for (const auto& [id, row] : dealing.server.rows<RefHonorPlayerIcon>())
        if (!earned.contains(id)) grant(dealing, {icon, id, 1});
    // A basic tag uses its own id as its slot, so changeNameTag can look it up directly by the
    // tag's id.
    for (const auto& [id, tag] : dealing.server.rows<RefHonorNameTag>())
        if (tag->type == GameConst::HonorSystem::NameTagType::basic)
            rows.add(name_tags, id, rowOf({{"slot_id", id}, {"name_tag_id", id}}));
    // There is one row for each hero, keyed by the hero and starting at mission 1. Later missions
    // get no rows of their own; continueStory moves the number on in this one.
    for (const auto& [key, story] : dealing.server.rows<RefHonorStoryMission>())
        if (story->no == 1)
            rows.add(stories, story->hero_ref_id,
                     rowOf({{"hero_ref_id", story->hero_ref_id}, {"mission_no", 1}, {"count", 0}}));
}

void completeMissions(GameCall& call) {
    const std::vector<int> ids = call.request.numbers("list_mission_ref_id");
    if (ids.empty()) throw Refusal(INVALID_PARAM);
    // A mission named twice in the list is refused the second time round, because its complete
    // flag was set on the first.
    for (const int id : ids) {
        const auto& terms = call.server.row<RefHonorPlayerIconMission>(id);
        SyncRow& mission = call.player.rows.row(missions, id);
        if (mission.flag("complete")) throw Refusal(ALREADY_COMPLETED);
        if (mission.number("count") < terms.target_count) throw Refusal(NOT_YET);
        mission.set("complete", true);
        grant(call, {icon, terms.reward_icon_ref_id, 1});
        // The icon is granted directly, while bonus rewards are gathered from the rows that name
        // this mission and sent by mail. A mission may have several such rows, or none.
        std::vector<Reward> extras;
        for (const auto& [key, bonus] : call.server.rows<RefHonorPlayerIconMissionBonus>())
            if (bonus->ref_id == id) extras.push_back({bonus->reward_type, bonus->reward_ref_id, bonus->reward_amount});
        // The client claims missions by itself, and shows nothing.
        mailOwed(call.server, call.player, extras, "A new picture",
                 "You have earned a new picture for your profile. This comes with it.");
    }
}

// The client counts. At its target a mission gives way to the next one.
void continueStory(GameCall& call) {
    SyncRow* story = call.player.rows.find(stories, call.request.number("hero_ref_id"));
    const int number = call.request.integer("mission_no");
    // The request must name the mission the hero is on now, so an update for one already finished
    // is refused. Counts below 1 are refused too, so progress cannot go backwards.
    if (!story || story->integer("mission_no") != number || call.request.number("add_count") < 1)
        throw Refusal(INVALID_PARAM);
    const auto& terms =
        call.server.row<RefHonorStoryMission>(RefHonorStoryMission::MakeKey(number, story->integer("hero_ref_id")));
    story->add("count", call.request.number("add_count"));
    if (story->number("count") < terms.target_count) return;
    // What exceeds the target is not carried over: with a target of 10 and a count of 8, adding 5
    // starts the next mission at 0, not at 3.
    story->set("mission_no", number + 1);
    story->set("count", 0);
}

int edgeOf(Player& player, int hero) {
    const SyncRow* edge = player.rows.find(edges, hero);
    // A hero without a row has no frame yet, which counts as level 0; the first frame is then
    // level 1.
    return edge ? edge->integer("level") : 0;
}

// A ranked victory counts for the frame of the player's hero, or for that of the random one.
void raiseEdge(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember&) {
    if (match.match_type != GameConst::MatchType::ranked || match.result != PlayedMatch::won ||
        match.own.array_deck.empty())
        return;
    Player& player = dealing.player;
    // With a random hero the win goes to the shared random frame, and the hero that was actually
    // drawn gains nothing from it.
    const int hero = match.own.user_data->random_hero ? random_hero : match.own.array_deck.front()->ref_id;
    const int before = edgeOf(player, hero);
    // Wins are kept in the notes, the level in the rows. The wins are a running total that a new
    // level does not reset, so the win_count of a level is measured from the first win.
    const SyncRow* earlier = player.notes.find("/edge", hero);
    const int wins = (earlier ? earlier->integer("wins") : 0) + 1;
    player.notes.add("/edge", hero, rowOf({{"wins", wins}}));
    // At the highest level there is no next row and just the wins go on counting. If level 2 asks
    // for 10 wins, the tenth win at level 1 writes level 2 with prev_level 1. One win raises a
    // frame by one level at most.
    if (const auto* next = dealing.server.find<RefHonorHeroEdge>(before + 1); next && wins >= next->win_count)
        player.rows.add(edges, hero, rowOf({{"hero_ref_id", hero}, {"level", next->level}, {"prev_level", before}}));
}

void changeIcon(GameCall& call) {
    const int id = call.request.integer("changed_icon_id");
    if (!owns(call.player, icon, id)) throw Refusal(INVALID_PARAM);
    call.player.game().set("player_icon", id);
}

void changeNameTag(GameCall& call) {
    const int id = call.request.integer("ref_id");
    // None stands for wearing no tag and has no row to find, so it skips the check.
    if (id != GameConst::HonorSystem::NameTagID::None && !call.player.rows.find(name_tags, id))
        throw Refusal(INVALID_PARAM);
    call.player.game().set("name_tag", id);
}

}  // namespace

void advanceMission(Dealing& dealing, IconMission mission, int steps) {
    // Turns a number of steps into a total and leaves the limits to reachMission. The player must
    // have the mission rows that beginHonors adds.
    const SyncRow& row = dealing.player.rows.row(missions, static_cast<int>(mission));
    reachMission(dealing, mission, row.integer("count") + steps);
}

void reachMission(Dealing& dealing, IconMission mission, int count) {
    const int id = static_cast<int>(mission);
    SyncRow& row = dealing.player.rows.row(missions, id);
    // Stops at the target: with 4 of 5 done, 3 more steps ask for 7 and store 5.
    count = std::min(count, dealing.server.row<RefHonorPlayerIconMission>(id).target_count);
    // The count only grows. Reporting 3 when 4 is stored changes nothing, so callers may report
    // the same standing again, and a finished mission is not written anew.
    if (count > row.integer("count")) row.set("count", count);
}

void showHonors(Player& player, MatchStartMember& member) {
    member.user_data->name_tag = player.game().integer("name_tag");
    // Both frames are sent, that of the first card in the deck and the random one. The deck must
    // have a card, as at(0) throws on an empty one.
    member.hero_edge = edgeOf(player, member.array_deck.at(0)->ref_id);
    member.random_hero_edge = edgeOf(player, random_hero);
}

void addHonors(GameServer& server) {
    // Wins are counted at the end of a match and the starting rows are added with a new player;
    // the rest happens on request.
    server.on_match_end.push_back(raiseEdge);
    server.on_new_player.push_back(beginHonors);
    server.on("Honor_Icon_MissionComplete", completeMissions);
    server.on("Honor_Story_MissionUpdate", continueStory);
    server.on("Honor_Icon_Change", changeIcon);
    server.on("Honor_NameTag_Change", changeNameTag);

    // Only the server advances the missions for icons.
    server.on("Honor_Icon_MissionUpdate", [](GameCall&) { throw Refusal(INVALID_PARAM); });
    // There are no trophies: none has a reward, and no rows tell of ranks in them.
    server.on("Trophy_Reward", [](GameCall&) { throw Refusal(INVALID_PARAM); });
    server.on("Trophy_Rank", [](GameCall&) {});
}

}  // namespace tarnhold::server
