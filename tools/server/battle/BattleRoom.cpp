/*
 * Runs one match in steps of 0.1 s, from entry through preparation and play to its end. Clients
 * play the match themselves; the room numbers its frames, gathers what members ask for, sends it
 * to all, and keeps it for those who come back. Messages fill in the members' state, and step()
 * moves the phases on. Once the end is certain, tellResults() has the rewards given, closes the
 * room, and lets members hear of them when they are saved. For a limited time the room then still
 * awaits those who don't know the result.
 */
#include "server/battle/BattleRoom.h"

#include <algorithm>
#include <map>
#include <utility>

#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackUtil.h"
#include "core/codec/MsgPackWriter.h"
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "net/wire/LinkMessages.h"
#include "server/battle/BattleConnection.h"

namespace tarnhold::server {
namespace {

using NetConst::Result_Fail, NetConst::Result_OK;
// In steps of 0.1 s.
constexpr int enter_limit = 3000, return_limit = 100, away_limit = 600, end_report_limit = 50, result_limit = 6000,
              status_interval = 10;
constexpr int rejoin_limit = 100;  // most who come back into a match are there by then
constexpr int first_frame = 1;     // at which clients stand before anything is confirmed

// The places of a match in the order of member ids. Players take the first ones.
struct Places {
    int players;
    std::vector<int> teams;
};
// Places behind the players' fall to AIs: the third of a co-operative match, which is a team of
// its own, and the second of a match for one player.
Places placesOf(int match_type) {
    using namespace GameConst::MatchType;
    switch (match_type) {
        case co_op_pve:
        case guild_coop_pve:
            return {2, {0, 0, 1}};
        case team_3v3:
            return {6, {0, 0, 0, 1, 1, 1}};
        case tutorial:
        case training:
        case challenge:
        case single_mode:
        case guild_raid:
            return {1, {0, 1}};
        default:
            return {2, {0, 1}};
    }
}

Shared<TcpMapPacket> answer(int id, int result) {
    auto packet = TcpMapPacket::create(id);
    packet->put("result", result);
    return packet;
}

}  // namespace

BattleRoom::BattleRoom(std::int64_t match_id, int match_type, int map_id, Players& players)
    : _match_id(match_id), _match_type(match_type), _map_id(map_id), _players(players) {
    _record.create_time = pingTime();
    // The list isn't resized later, which matters because _deserter and the calls in _untold refer
    // to its elements.
    _members.resize(placesOf(match_type).teams.size());
    numberPlaces();
}

void BattleRoom::numberPlaces() {
    const auto [players, teams] = placesOf(_match_type);
    std::map<int, int> taken;
    for (int id = 0; id < std::ssize(_members); ++id) {
        Member& member = _members[id];
        member.id = id;
        member.team = teams[id];
        // Roles count within a team: with teams {0, 0, 0, 1, 1, 1} the member with id 4 has team 1
        // and role 1.
        member.role = taken[member.team]++;
        member.for_player = id < players;
    }
}

int BattleRoom::playersIn(int match_type) {
    return placesOf(match_type).players;
}

BattleRoom::Member* BattleRoom::find(int client_id) {
    // 0 marks AIs and free places, so it must not find one of them.
    if (client_id == 0) return nullptr;
    const auto found = std::ranges::find(_members, client_id, &Member::client_id);
    return found == _members.end() ? nullptr : &*found;
}

int BattleRoom::playerCount() const {
    return static_cast<int>(std::ranges::count_if(_members, [](const Member& m) { return m.client_id != 0; }));
}

template <class Test>
bool BattleRoom::allPresent(Test test) const {
    // Members without a connection pass whatever the test is, so with nobody here it holds.
    return std::ranges::all_of(_members, [&](const Member& m) { return !m.connection || test(m); });
}

bool BattleRoom::finished() const {
    return _phase == Phase::over && isEmpty() && !awaitsAnybody();
}

bool BattleRoom::isEmpty() const {
    // A connected member can't pass this test, so it holds just when nobody is connected.
    return allPresent([](const Member&) { return false; });
}

bool BattleRoom::awaits(int client_id) const {
    const Member* member = find(client_id);
    // During preparation and play any member is awaited, and during entry nobody is. After the end
    // it is those who haven't heard the results, for 6000 steps, which are ten minutes; a match
    // that closed without results awaits nobody.
    if (!member || _phase != Phase::over) return member && _phase != Phase::entering;
    return _record.results && !member->knows_result && _steps - _over_since < result_limit;
}

bool BattleRoom::awaitsAnybody() const {
    return std::ranges::any_of(_members, [this](const Member& m) { return awaits(m.client_id); });
}

MatchRecord BattleRoom::record() const {
    MatchRecord record = _record;
    record.match_id = _match_id;
    record.match_type = _match_type;
    record.map_id = _map_id;
    // After the end the frame of the report counts, before it the last one of the room.
    record.frame = _record.results ? _end_report->get<int>("frame") : _frame;
    for (const Member& m : _members)
        record.members.push_back(
            {m.client_id, m.start, m.frames, m.latency, m.client_id == 0 || m.connection, m.end_report, m.summary});
    return record;
}

// What was asked for since the last frame is lost.
std::string BattleRoom::saved() const {
    std::string bytes;
    MsgPackWriter writer(bytes);
    record().Pack(writer);
    // restored() reads these by position: six numbers for the room, with -1 for no deserter, then
    // two for each member, so ten in a match of two. A change here needs the same change there.
    std::vector<std::int64_t> numbers{static_cast<int>(_phase),      _steps, _frame, _ending_since, _over_since,
                                      _deserter ? _deserter->id : -1};
    for (const Member& member : _members) {
        // One step later than anybody who has already left, so that endForDeserters() still sees
        // who went first.
        numbers.push_back(member.connection ? _steps + 1 : member.away_since);  // the member was still there
        numbers.push_back(member.knows_result);
    }
    MsgPackUtil::PackObject(writer, numbers);
    packPacket(writer, _end_report);
    MsgPackUtil::PackObject(writer, parameters);
    return bytes;
}

BattleRoom BattleRoom::restored(std::string_view saved, Players& players) {
    MsgPackReader reader(saved);
    MatchRecord record;
    record.Unpack(reader);
    const auto numbers = MsgPackUtil::UnpackObject<std::vector<std::int64_t>>(reader);
    auto next = numbers.begin();
    // Throws when the list runs out, so a short save is refused instead of being read past its
    // end.
    const auto number = [&] { return next == numbers.end() ? throw FormatError("too few numbers") : int(*next++); };

    BattleRoom room(record.match_id, record.match_type, record.map_id, players);
    // The match type alone gives the number of places, and the loop below takes the saved members
    // by id.
    if (record.members.size() != room._members.size()) throw FormatError("another number of members");
    room._phase = static_cast<Phase>(number());
    for (int* value : {&room._steps, &room._frame, &room._ending_since, &room._over_since}) *value = number();
    if (const int deserter = number(); deserter >= 0) room._deserter = &room._members.at(deserter);
    for (Member& member : room._members) {
        const MatchRecord::Member& known = record.members[member.id];
        member.client_id = known.client_id;
        member.start = known.start;
        member.frames = known.frames;
        member.end_report = known.end_report;
        member.summary = known.summary;
        member.away_since = number();
        member.knows_result = number() != 0;
    }
    room._end_report = unpackPacket(reader);
    room.parameters = *MsgPackUtil::UnpackObject<MsgPackMessage>(reader);
    // Only pings sent from now on can show that a member has heard the results.
    room._results_time = pingTime();
    // record() appends the members from _members each time it is called, so any left here would be
    // in it twice.
    record.members.clear();
    room._record = std::move(record);
    return room;
}

void BattleRoom::close() {
    // Only the first call goes on, so roomClosed() hears of a match once.
    if (std::exchange(_phase, Phase::over) == Phase::over) return;
    _over_since = _steps;
    _players.roomClosed(record());
}

void BattleRoom::sendAll(const TcpMessage& message) {
    for (const Member& member : _members)
        if (member.connection) member.connection->send(message);
}

// ---- entering

bool BattleRoom::admit(int client_id) {
    if (_phase != Phase::entering || client_id == 0) return false;
    // A player who is admitted again keeps the place they have.
    if (find(client_id)) return true;
    const auto free = std::ranges::find_if(_members, [](const Member& m) { return m.for_player && m.client_id == 0; });
    if (free == _members.end()) return false;
    free->client_id = client_id;
    return true;
}

void BattleRoom::closeEntry(int patience) {
    _patience = patience;
    // Free places are no longer for players, so enter() doesn't wait for them and start() gives
    // them to AIs. The patience is a number of steps, after which stepEntry() starts without
    // admitted players who haven't come.
    for (Member& member : _members) member.for_player = member.client_id != 0;
}

// A connection is in one match, and a place has one connection.
void BattleRoom::take(Member& member, BattleConnection& player) {
    // This has to come first. If the player already holds this very place, leaving empties it, and
    // the next line doesn't close the connection that is being placed.
    if (player.room) player.room->leave(player);
    if (member.connection) member.connection->close();  // half open
    player.room = this;
    member.connection = &player;
}

void BattleRoom::enter(BattleConnection& player, const TcpMapPacket& request) {
    const int client_id = request.get<int>("client_id");
    Member* member = find(client_id);
    if (awaits(client_id)) {  // their program was ended in the match; they take their place when they are up to date
        player.send(*answer(TcpMessageID::EnterRoomAck, Result_OK));
        // The start is kept for this case. The client learns the match from it, and reconnect()
        // then brings the frames it missed.
        return player.send(*_record.start);
    }
    // The player must have been admitted before, and a match for one player also needs the consent
    // of beginsAlone().
    if (!member || _phase != Phase::entering ||
        (playersIn(_match_type) == 1 && !_players.beginsAlone(client_id, _match_type, parameters)))
        return player.send(*answer(TcpMessageID::EnterRoomAck, NetConst::ErrorCode::ROOM_ENTER_FAIL));
    take(*member, player);
    member->start = _players.player(client_id, _match_type, request.get<int>("hero_ref_id"));
    player.send(*answer(TcpMessageID::EnterRoomAck, Result_OK));
    // 0 means that no map is chosen yet; the first to enter who names one decides.
    if (_map_id == 0) _map_id = request.get<int>("map_id");
    // The last to enter sets the match off, and their request is the one that start() reads the
    // wishes for the AIs from.
    if (std::ranges::all_of(_members, [](const Member& m) { return !m.for_player || m.connection; })) start(request);
}

void BattleRoom::start(const TcpMapPacket& last_request) {
    std::vector<MatchStartMember> members;
    for (Member& member : _members) {
        if (member.client_id == 0)
            member.start =
                _players.ai({_match_type, member.team, _members.front().client_id, last_request.get<int>("bot_id"),
                             last_request.get<int>("bot_difficulty"), last_request.get<int>("bot_hero_ref_id")});
        // Set last, over whatever player() and ai() have put there, because messages name members
        // by these ids.
        member.start.user_data->member_id = member.id;
        member.start.user_data->team_type = member.team;
        member.start.user_data->role_type = member.role;
        members.push_back(member.start);
    }
    _map_id = _players.battlefield(_members.front().client_id, _match_type, _map_id, parameters);
    const auto message = answer(TcpMessageID::MatchStart, Result_OK);
    message->put("map_id", _map_id);
    message->put("array_member", Value::of(std::move(members)));
    if (const auto setup = parameters.get("custom_param").get<std::string>(""); !setup.empty())
        message->put("custom_param", setup);
    // Kept for players whose program ends during the match: enter() sends it to them again.
    _record.start = message;
    _phase = Phase::preparing;
    _preparing_since = _steps;
    sendAll(*message);
}

// Players have the first places, and those who come now are too late.
void BattleRoom::startWithoutAbsent() {
    const auto isHere = [](const Member& m) { return m.connection != nullptr; };
    // Those who are here keep their order and move up. In a match of six without member 1, member
    // 3 gets id 2 and so changes from team 1 to team 0. The absent, now behind them, are emptied
    // and become AIs.
    for (Member& absent : std::ranges::stable_partition(_members, isHere)) absent = {};
    // Ids, teams and roles have moved along with the members and must be given anew by place.
    numberPlaces();
    start({});
}

void BattleRoom::cancel(int end_reason) {
    const auto message = TcpMapPacket::create(TcpMessageID::MatchCancelled);
    message->put("end_reason", end_reason);
    // Closed without results, the room awaits nobody, so a client that comes back is refused.
    close();
    for (Member& member : _members) {
        if (member.connection) member.connection->send(*message);
        // Asked again, because send() closes a connection with too much waiting, and that may have
        // emptied the place.
        if (member.connection) member.connection->finish();
    }
}

// ---- leaving and coming back

void BattleRoom::leave(const BattleConnection& player) {
    for (Member& member : _members) {
        // Compared by connection and not by player, so an old link that ends after the member has
        // come back doesn't take the new one away.
        if (member.connection != &player) continue;
        member.connection = nullptr;
        member.away_since = _steps;
    }
}

// Of a match that is over; none after a draw.
const BattleRoom::Member* BattleRoom::knownLoser() const {
    const auto found = std::ranges::find_if(_members, [this](const Member& m) {
        return _record.results &&
               TcpMapPacketUtil::MatchEndFirstAck_getResultByMemberID(*_record.results, m.id) == PlayedMatch::lost;
    });
    return found == _members.end() ? nullptr : &*found;
}

void BattleRoom::reconnect(BattleConnection& player, const TcpMapPacket& request) {
    const int client_id = request.get<int>("client_id"), frame = request.get<int>("frame");
    const auto refuse = [&] { player.send(*answer(TcpMessageID::ReconnectAck, Result_Fail)); };
    // A plain refusal and no complaint, since the match may have ended while the client was away.
    if (!awaits(client_id)) return refuse();
    Member* member = find(client_id);
    if (member->id != request.get<int>("member_id")) return player.complain("ReconnectReq: another member's id");
    take(*member, player);
    // Whoever comes back during preparation needn't send MatchReadyReq, and doesn't hold up the
    // others.
    member->ready = true;

    const bool plays_alone = playerCount() == 1;
    const Member* loser = knownLoser();
    // Before anything is confirmed a client may name frame 1, but not 2. A lone player runs ahead
    // of the room, and once there is a loser the frame only tells where to put the end, so neither
    // is held to this.
    if (frame > std::max(_frame, first_frame) && !plays_alone && !loser)
        return player.complain("ReconnectReq: a frame that nobody has confirmed");
    const auto message = answer(TcpMessageID::ReconnectAck, Result_OK);
    // Counted in steps: who left at step 200 and is back at step 350 gets 150.
    if (plays_alone) message->put("offline_frame", _steps - member->away_since);
    std::vector<SyncFrameMember> missed;
    for (const Member& other : _members) {
        // Each member gets an entry, even an empty one, so that the place in this list is the
        // member's id, as used for the loser below.
        SyncFrameMember& list = missed.emplace_back(other.id);
        // The client has the frame it names: with 40, it is sent those from 41 on.
        std::ranges::copy_if(other.frames, std::back_inserter(list.frame_list),
                             [&](const Shared<SyncFrame>& f) { return f->frame > frame; });
    }
    int last_frame = _frame;
    if (loser) {  // nobody plays on: it ends right behind what this player has seen
        // With 50 from the client and 48 in the room, the surrender falls on frame 52.
        last_frame = std::max(frame, _frame) + 2;
        const auto surrender = makeShared<SyncFrame>();
        surrender->frame = last_frame;
        surrender->event_list = {PlayEvent::createReq(SyncConst::Event_Surrender, {0})};
        missed.at(loser->id).frame_list.push_back(surrender);
    }
    message->put("frame", last_frame);
    message->put("member_sync_list", Value::of(std::move(missed)));
    player.send(*message);
    beginWhenReady();  // the player goes on at once, and if alone may even end the match before the next step
}

// ---- the running match

void BattleRoom::onMessage(BattleConnection& player, const Shared<TcpMessage>& message) {
    // The player must hold a place in this room, as the search has no answer for anybody else.
    Member& member = *std::ranges::find(_members, &player, &Member::connection);
    if (_phase == Phase::over) return onMessageBehindTheEnd(member, message);
    switch (message->getID()) {
        case TcpMessageID::MatchReadyReq:
            return onReady(player, member, static_cast<const TcpMapPacket&>(*message).get<int>("member_id"));
        case TcpMessageID::SyncReq:
            return onSyncReq(player, member, static_cast<const SyncReq&>(*message));
        case TcpMessageID::SyncReq_SinglePlay:
            return onRecord(player, static_cast<const SyncReq_SinglePlay&>(*message));
        case TcpMessageID::PingAck:
            // The client sends back the time of the ping, so this is the way there and back.
            member.latency = static_cast<int>(pingTime() - static_cast<const PingAck&>(*message).time);
            return;
        case TcpMessageID::SummeryData:
            return onSummary(player, static_cast<const SummeryData&>(*message));
        case TcpMessageID::MatchEndReq:
            return onEndReport(player, member, std::static_pointer_cast<TcpMapPacket>(message));
        default:
            player.complain("message " + std::to_string(message->getID()) + " in a match");
    }
}

// It was under way, or the member comes to the end only now.
void BattleRoom::onMessageBehindTheEnd(Member& member, const Shared<TcpMessage>& message) {
    // awaits() is asked first because it makes sure that there are results to tell and that this
    // member hasn't heard them.
    if (message->getID() == TcpMessageID::MatchEndReq && awaits(member.client_id))
        onLateReport(member, std::static_pointer_cast<TcpMapPacket>(message));
    // Pings sent before the results prove nothing, hence the comparison of times. The exchange
    // lets resultHeard() be called once for each member.
    if (message->getID() == TcpMessageID::PingAck && static_cast<const PingAck&>(*message).time >= _results_time &&
        !std::exchange(member.knows_result, true))
        _players.resultHeard(member.client_id);
}

// When everybody had left, only this tells how far the member had come.
void BattleRoom::onLateReport(Member& member, const Shared<TcpMapPacket>& report) {
    // Only when everybody had gone does the report change anything, and only a member's first one.
    // It is stored before record() is called below, so the record already holds it.
    if (_deserter && !std::exchange(member.end_report, report)) {
        auto rewards = allRewards();
        rewards.at(member.id).exchange_result_text =
            _players.reportedLate(member.client_id, playedBy(member, *_record.results, *report), record());
        // Put back into the record, so that whoever is told later gets the same text.
        _record.rewards->param_map.set(hash31("array_member"), Value::of(std::move(rewards)));
    }
    tellOnceKept(member, [this, &member] { tellResultsTo(member); });
}

void BattleRoom::onReady(BattleConnection& player, Member& member, int member_id) {
    if (member_id != member.id) return player.complain("MatchReadyReq: another member's id");
    if (_phase != Phase::preparing) return player.complain("MatchReadyReq at the wrong time");
    member.ready = true;  // the next step begins when all are
}

void BattleRoom::onSyncReq(BattleConnection& player, Member& member, const SyncReq& request) {
    // A lone player sends whole records instead, which onRecord() takes.
    if (playerCount() == 1) return player.complain("SyncReq in a match played alone");
    if (request.frame > _frame) return player.complain("SyncReq: a frame that nobody has confirmed");
    if (request.member_id < 0 || request.member_id >= static_cast<int>(_members.size()))
        return player.complain("SyncReq: no such member");
    Member& actor = _members[request.member_id];
    if (actor.client_id != 0 && actor.id != member.id) return player.complain("SyncReq for another player");
    // Every client runs the AIs and sends their commands. They count once: from the first who is here.
    const auto first = std::ranges::find_if(_members, [](const Member& m) { return m.connection != nullptr; });
    if (actor.client_id == 0 && first->id != member.id) return;
    // Several requests may come within one step. They are added in the order of arrival, and
    // confirmFrame() takes them all.
    actor.requested.insert(actor.requested.end(), request.event_list.begin(), request.event_list.end());
}

void BattleRoom::onRecord(BattleConnection& player, const SyncReq_SinglePlay& record) {
    if (playerCount() != 1) return player.complain("SyncReq_SinglePlay in a match of several players");
    // A lone player doesn't wait for frames to be confirmed: the record tells what has already
    // happened, and the room follows its count.
    if (record.frame < _frame) return player.complain("SyncReq_SinglePlay: frames run backwards");
    for (const auto& member : record.members) {
        if (member->member_id < 0 || member->member_id >= std::ssize(_members))
            return player.complain("SyncReq_SinglePlay: no such member");
        auto& kept = _members[member->member_id].frames;
        for (const auto& frame : member->frame_list) {
            // After a record up to frame 100, one up to 150 may hold frames 100 to 150, but
            // neither 99 nor 151.
            if (frame->frame < _frame || frame->frame > record.frame)
                return player.complain("SyncReq_SinglePlay: a frame outside the record");
            // The frame at the border of two records is in both.
            if (kept.empty() || kept.back()->frame < frame->frame) kept.push_back(frame);
        }
    }
    // Moved on only now, because the checks above need the border of the record before.
    _frame = record.frame;
}

// Its numbers are totals, so it does no harm when each player sends them.
void BattleRoom::onSummary(BattleConnection& player, const SummeryData& summaries) {
    using Sum = SummeryData_Member;
    for (const auto& sent : summaries.members) {
        if (sent->member_id < 0 || sent->member_id >= std::ssize(_members))
            return player.complain("SummeryData: no such member");
        Sum& kept = _members[sent->member_id].summary;
        kept.data_mask |= sent->data_mask;
        // The greater total stays: with 120 kept and 90 sent it remains 120, so the order of the
        // messages doesn't matter.
        for (const auto total : {&Sum::tier, &Sum::tier2_upgrade_frame, &Sum::tier3_upgrade_frame})
            kept.*total = std::max(kept.*total, (*sent).*total);
        for (const auto total : {&Sum::mana_gain, &Sum::mana_spent})
            kept.*total = std::max(kept.*total, (*sent).*total);
        for (const auto counts : {&Sum::unit_build_count, &Sum::building_construct_count, &Sum::mana_gain_timeline,
                                  &Sum::mana_spent_timeline, &Sum::mana_spent_type, &Sum::mana_gain_type})
            for (const auto& [key, count] : (*sent).*counts)
                (kept.*counts)[key] = std::max((kept.*counts)[key], count);  // one client may be behind
    }
}

void BattleRoom::beginWhenReady() {
    // Members who are away don't count. If nobody is here the match begins all the same, and
    // stepMatch() deals with their absence.
    if (_phase != Phase::preparing || !allPresent([](const Member& m) { return m.ready; })) return;
    _phase = Phase::running;
    _record.start_time = pingTime();
    sendAll(*answer(TcpMessageID::MatchReadyAck, Result_OK));
}

void BattleRoom::step() {
    ++_steps;
    // Done in every phase, since results are waiting to be told when the room is already over.
    tellWhatIsKept();
    // Each line looks at the phase anew, so one step may pass from entry through preparation into
    // the match.
    if (_phase == Phase::entering) stepEntry();
    if (_phase == Phase::preparing) stepPreparation();
    if (_phase == Phase::running) stepMatch();
}

void BattleRoom::stepEntry() {
    if (_steps > _patience && !isEmpty()) startWithoutAbsent();
    // The line above may have started the match, which must not be cancelled then.
    if (_phase != Phase::entering) return;
    // Start data shows that a member has entered once. If such a member stays away for more than
    // 100 steps, or 10 s, the match is cancelled; one who never came doesn't count here.
    const auto hasGone = [this](const Member& m) { return m.start.user_data && stepsAway(m) > return_limit; };
    if (_steps > enter_limit || std::ranges::any_of(_members, hasGone))
        cancel(GameConst::MatchEndReason::wait_enter_timeout);
}

// Whose device sleeps may be connected all the same. The others don't wait longer than for one who is away.
void BattleRoom::stepPreparation() {
    // 600 steps are a minute. While nobody at all is ready, no connection is closed, as there is
    // nobody to be spared the waiting.
    if (_steps - _preparing_since > away_limit && std::ranges::any_of(_members, &Member::ready))
        for (const Member& member : _members)
            if (member.connection && !member.ready) member.connection->close();
    beginWhenReady();
}

void BattleRoom::stepMatch() {
    if (std::ranges::all_of(_members, [this](const Member& m) { return stepsAway(m) > away_limit; })) {
        if (_match_type == GameConst::MatchType::tutorial) return close();  // a lesson begins anew
        // This leaves an end report, and as everybody has been away longer than rejoin_limit too,
        // the results follow in this same step.
        endForDeserters();
    }
    // A lone player's frames come from onRecord(), and after a desertion the frame must stay where
    // endForDeserters() has put it.
    if (!_deserter && playerCount() > 1) confirmFrame();
    if (_end_report && isEndCertain()) return tellResults();
    // Once a second.
    if (_steps % status_interval == 0) tellStatus();
}

// Everybody else plays on until their match ends, too. If it doesn't, the reporter has given up, which ends it. That
// takes longer while somebody has lost the link, but coming and going doesn't put it off.
bool BattleRoom::isEndCertain() {
    const auto isAwaited = [this](const Member& m) {
        // Whoever has been away for more than 10 s is no longer waited for, though they may still
        // come back.
        return m.client_id != 0 && !m.end_report && stepsAway(m) <= rejoin_limit;
    };
    if (std::ranges::none_of(_members, isAwaited)) return true;
    const bool is_one_away =
        std::ranges::any_of(_members, [&](const Member& m) { return isAwaited(m) && !m.connection; });
    // The others get 5 s to report the end, or 10 s while one of them is away.
    if (_steps - _ending_since <= (is_one_away ? rejoin_limit : end_report_limit)) return false;
    // When the time is up first, the reporter surrenders and the time begins again; when it is up
    // a second time, the report stands as it is.
    if (std::exchange(_is_end_doubted, true)) return true;
    _ending_since = _steps;
    // It goes out with the next confirmed frame, like a command of the reporter's own.
    reporter().requested.push_back(PlayEvent::createReq(SyncConst::Event_Surrender, {0}));
    return false;
}

// The member whose report counts so far.
BattleRoom::Member& BattleRoom::reporter() {
    return _members.at(_end_report->get<int>("member_id"));
}

// What was asked for since the last frame takes effect in this one.
void BattleRoom::confirmFrame() {
    SyncAck message;
    // Sent in each step even when nobody has asked for anything, since the number itself confirms
    // the frame.
    message.frame = ++_frame;
    for (Member& member : _members) {
        // Members without commands get no entry, so the kept lists have gaps in their frame
        // numbers.
        if (member.requested.empty()) continue;
        auto frame = makeShared<SyncFrame>();
        frame->frame = _frame;
        frame->event_list = std::exchange(member.requested, {});
        member.frames.push_back(frame);
        message.members.push_back(makeShared<SyncFrameMember>(member.id));
        // The same object is kept and sent, so it must not be changed afterwards.
        message.members.back()->frame_list.push_back(frame);
    }
    sendAll(message);
}

void BattleRoom::tellStatus() {
    MatchStatus status;
    // AIs are told as connected. The pings that follow bring the latencies for a later status.
    for (const Member& member : _members)
        status.member_status_list.push_back({member.id, member.latency, member.client_id == 0 || member.connection});
    sendAll(status);
    for (const Member& member : _members) ping(member);
}

void BattleRoom::ping(const Member& member) {
    PingReq request;
    request.member_id = member.id;
    request.time = pingTime();
    if (member.connection) member.connection->send(request);
}

// ---- the end

void BattleRoom::onEndReport(BattleConnection& player, Member& member, const Shared<TcpMapPacket>& report) {
    if (_phase != Phase::running) return player.complain("MatchEndReq at the wrong time");
    if (report->get<int>("member_id") != member.id) return player.complain("MatchEndReq: another member's id");
    if (member.end_report) return;  // again, over a new link
    member.end_report = report;
    // The first report only starts the waiting; stepMatch() asks in each step whether the end is
    // certain.
    if (!_end_report) {
        _end_report = report;
        _ending_since = _steps;
        return;
    }
    // The same commands must have led everybody to the same end. Otherwise the first to report it was too early.
    const auto results = [](const TcpMapPacket& r) {
        // Two reports agree when the frame, the reason and the results of the members, in their
        // order, are the same.
        std::vector<int> all{r.get<int>("frame"), r.get<int>("end_reason")};
        for (const auto& m : r.getRecords<MatchResultMember>("result_members")) all.push_back(m->result);
        return all;
    };
    if (results(*report) == results(*_end_report)) return;
    // Asked before the next line, because reporter() goes by _end_report.
    BattleConnection* early = reporter().connection;
    _end_report = report;
    (early ? *early : player).complain("MatchEndReq: the members disagree about the end");
}

// Members who stay away have given up: the side that was left first, or a player who was alone against the computer.
void BattleRoom::endForDeserters() {
    const Member& last = *std::ranges::max_element(_members, {}, &Member::away_since);
    const auto rival =
        std::ranges::find_if(_members, [&](const Member& m) { return m.client_id != 0 && m.team != last.team; });
    // If one side left at step 500 and the other at 700, the last to go is of the second, so a
    // player of the first loses. With no player on another team, the last to go loses.
    _deserter = rival == _members.end() ? &last : &*rival;
    // What a match of several players has run on without them doesn't count.
    if (playerCount() > 1) _frame = std::max(_frame - (_steps - last.away_since - 1), 0);

    // The deserter's whole team loses and all others win, AIs included.
    std::vector<MatchResultMember> results;
    for (const Member& member : _members)
        results.push_back({member.client_id, member.team == _deserter->team ? PlayedMatch::lost : PlayedMatch::won});
    // Made in the form that clients send, so tellResults() treats it like any other report.
    _end_report = TcpMapPacket::create(TcpMessageID::MatchEndReq);
    _end_report->put("frame", _frame);
    _end_report->put("end_reason", GameConst::MatchEndReason::Surrender);
    _end_report->put("result_members", Value::of(std::move(results)));
}

void BattleRoom::tellResults() {
    const auto first = answer(TcpMessageID::MatchEndFirstAck, Result_OK);
    first->put("end_reason", _end_report->get<int>("end_reason"));
    first->put("result_members", _end_report->param_map.get(hash31("result_members")));
    sendAll(*first);

    std::vector<MatchEndSecondAckMember> rewards;
    for (const Member& member : _members)
        rewards.push_back(_players.matchEnded(member.client_id, playedBy(member, *first, *_end_report)));
    std::vector<Shared<SyncData>> rows;
    // Each member's rows are taken out of the shared list, so nobody gets another's; tellRewards()
    // puts a member's own back in.
    for (MatchEndSecondAckMember& reward : rewards) rows.push_back(std::exchange(reward.sync_data, nullptr));
    // Set before close(), because the record that is handed over there must contain the results
    // and rewards.
    _record.results = first;
    _record.rewards = answer(TcpMessageID::MatchEndSecondAck, Result_OK);
    _record.rewards->put("array_member", Value::of(std::move(rewards)));
    close();  // which saves what they were given

    // Pings sent earlier, during the match, can't count as a sign that the results were heard.
    _results_time = pingTime();
    for (const Member& member : _members)
        tellOnceKept(member, [this, &member, own = rows[member.id]] { tellRewards(member, own); });
}

// Nobody hears of what a server that is killed now wouldn't know any more. Members who leave are told on return.
void BattleRoom::tellOnceKept(const Member& member, std::function<void()> tell) {
    if (!member.connection) return;
    // Bound to the link as well as the place: a member who comes back over a new one is told
    // through onLateReport(). Holding the old link also keeps its address from being used again,
    // so the comparison can't be mistaken.
    _untold.push_back([&member, link = member.connection->shared_from_this(), tell = std::move(tell)] {
        if (member.connection == link.get()) tell();
    });
    // The newest save replaces the one awaited before, so all who are waiting are told together.
    _awaited_save = _players.lastSave();
    tellWhatIsKept();
}

void BattleRoom::tellWhatIsKept() {
    // If the save isn't finished, the calls stay in the list and step() asks again.
    if (_untold.empty() || !_players.isKept(_awaited_save)) return;
    // Taken out before the calls are made, so none is run twice if one of them leads back here.
    for (const auto& tell : std::exchange(_untold, {})) tell();
}

PlayedMatch BattleRoom::playedBy(const Member& member, const TcpMapPacket& results, const TcpMapPacket& report) const {
    // Frame and wave come from a report, and negative ones count as 0.
    return {_match_type,
            TcpMapPacketUtil::MatchEndFirstAck_getResultByMemberID(results, member.id),
            _match_id,
            std::max(report.get<int>("frame"), 0),
            std::max(report.get<int>("coop_pve_wave"), 0),
            member.start,
            parameters,
            report.get<int>("point")};
}

void BattleRoom::tellResultsTo(const Member& latecomer) {
    latecomer.connection->send(*_record.results);
    // The rows from tellResults() are gone by now, so the players' store is asked for those this
    // member missed.
    tellRewards(latecomer, _players.missedRowsOf(latecomer.client_id));
}

// These are copies, so the rows that tellRewards() adds for one member don't get into the record.
std::vector<MatchEndSecondAckMember> BattleRoom::allRewards() const {
    std::vector<MatchEndSecondAckMember> rewards;
    for (const auto& reward : _record.rewards->getRecords<MatchEndSecondAckMember>("array_member"))
        rewards.push_back(*reward);
    return rewards;
}

// With the member's own rows alone. Answering the ping means having heard them.
void BattleRoom::tellRewards(const Member& member, const Shared<SyncData>& rows) {
    auto rewards = allRewards();
    rewards.at(member.id).sync_data = rows;
    const auto message = answer(TcpMessageID::MatchEndSecondAck, Result_OK);
    message->put("array_member", Value::of(std::move(rewards)));
    member.connection->send(*message);
    ping(member);
}

}  // namespace tarnhold::server
