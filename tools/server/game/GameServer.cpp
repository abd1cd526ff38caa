/*
 * Answers the requests of game clients over HTTP and holds the players whose rows they change. A
 * request goes from answer through answerOnce, which recognises repetitions, to answerTo, which
 * checks session and revisions, and on to serve, which runs the handler registered for its name.
 * Messages with a player's rows are numbered by _last_message, so that rows lost on the way can be
 * told again. Changes set _has_changes, beginSaving hands them to _saved, and an answer may have
 * to wait until that save is written. The battle server works on the same players through the
 * later methods.
 */
#include "server/game/GameServer.h"

#include <algorithm>
#include <random>

#include "core/base/Log.h"
#include "core/codec/MsgPackReflectionCache.h"
#include "core/codec/MsgPackUtil.h"
#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "engine/storage/Files.h"
#include "net/wire/ApiRecords.h"
#include "packer/Package.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/text/RefCountryName.h"
#include "server/game/RequestRules.h"
#include "server/game/player/Collection.h"
#include "server/game/player/Notices.h"
#include "server/game/social/Residents.h"
#include "server/game/social/Seasons.h"

namespace tarnhold::server {
namespace {

// New ids are counted up from first_user_id. A device may keep an id from an earlier run only
// within these bounds.
constexpr int first_user_id = 1001, last_user_id = 1'000'000'000;
// The matches are kept for the whole server, the answers for each session.
constexpr std::size_t kept_matches = 200, kept_answers = 200;

// Finds a misspelt name at registration, since a handler under a name without a rule would never
// be called.
void requireRequest(std::string_view name) {
    if (std::ranges::find(request_rules, name, &RequestRule::name) == request_rules.end())
        throw ArgumentError("no request " + std::string(name));
}

// An error takes back what this step has changed for the player.
template <class Step>
void allOrNothing(Dealing& dealing, Step step) {
    // Only the player and the rewards are copied; what the step changes elsewhere, as in the
    // server or in other players, stays changed. The error is thrown on, so the caller still
    // decides what to answer. Pointers to rows that were taken before a restore must not be used
    // after it.
    Player player = dealing.player;
    RewardSet rewards = dealing.rewards;
    try {
        step();
    } catch (...) {
        dealing.player = std::move(player);
        dealing.rewards = std::move(rewards);
        throw;
    }
}

template <class T>
std::string packed(const T& value) {
    std::string bytes;
    MsgPackWriter writer(bytes);
    MsgPackUtil::PackObject(writer, value);
    return bytes;
}

JsonObject readJson(const std::string& path) {
    const auto text = engine::files::read(path);
    const JsonObject json(text.value_or(""));
    if (!json) throw FormatError(path + " is no JSON object");
    return json;
}

// serve compares these before and after a handler, to see whether money has moved and must be
// saved at once.
auto balances(Player& player) {
    const SyncRow& game = player.game();
    return std::tuple(game.number("gold"), game.number("cash_system"), game.number("cash_bought"));
}

// Nobody may guess it.
std::string newAccessKey() {
    std::random_device random;
    std::string key;
    // 32 digits of 4 bits each make 128 bits. As 16 divides the range of the random number, no
    // digit is likelier than another.
    for (int i = 0; i < 32; ++i) key += "0123456789abcdef"[random() % 16];
    return key;
}

// The seasons, and how long they still last.
std::string seasonTable(const GameServer& server) {
    namespace Type = GameConst::Season::Type;
    std::vector<JsonObject> rows;
    for (const int type :
         {Type::League, Type::ChallengeMode, Type::Shop, Type::SkinDiscount, Type::BattlePass, Type::CoopPvE}) {
        const SeasonSequence name = sequenceOf(server, runningSeason(server));
        const JsonObject season = rowOf({{"type", type}, {"year", name.year}, {"seq", name.seq}, {"begin_time", 0}});
        rows.push_back(rowOf({{"season_seq", tableOf({season})}, {"remain_tick", timeLeftOfSeason(server)}}));
    }
    return tableText(rows);
}

bool asksForPushedPrice(std::string_view request) {
    return request == "Shop_Buy" || request == "Shop_Buy_Count" || request == "Shop_CheckPrePurchase";
}

// The answer's versions let the client fetch the new ones. The tables of event panels change with the days, and hold no
// prices: only the rubies that come on top of what is bought for money.
bool knowsOldPrices(const GameRequest& request, const std::vector<RuntimeDataVersionCheckResult>& pushed) {
    const bool may_bring_bonus = request.name == "Shop_CheckPrePurchase";
    return std::ranges::any_of(pushed, [&](const RuntimeDataVersionCheckResult& table) {
        if (table.content_type == RuntimeDataMonitor::CONTENT_TYPE_EVENT_PANNEL && !may_bring_bonus) return false;
        // A client that names no version, or 0, isn't held to have old prices. One that knows
        // version 7 while version 8 is pushed has them.
        const int known = request.integer("runtime.content.version." + std::to_string(table.content_type));
        return known != 0 && known != table.content_version;
    });
}

}  // namespace

std::int64_t Dealing::now() const {
    return server.clock.now();
}

GameServer::GameServer(asio::io_context& thread, Complaints& complaints, int port, const std::string& data_folder,
                       const std::string& ai_data_key)
    : HttpRole(thread, port),
      _complaints(complaints),
      _tables(data_folder + "/tables"),
      _pushed(data_folder + "/pushed"),
      _mode_decks(*this),
      _bots(data_folder, ai_data_key),
      _new_player(readJson(data_folder + "/server/new_player.json")),
      _revision(packer::revisionOf(_tables)) {
    registerApiRecords();
    MsgPackReflectionCache::Register<RuntimeDataVersionCheckResult>();
    addRewards(*this);
    addMail(*this);
    addNotices(*this);
    addSeasons(*this);   // a new day finds the old season closed
    addProfiles(*this);  // counts the streak that the league pays for
    addLeague(*this);
    addPackSlots(*this);
    addHonors(*this);
    addIconMissions(*this);
    addResearch(*this);
    addAccount(*this);
    addCollection(*this);
    addMatches(*this);
    addAttendance(*this);
    addTokenBoard(*this);
    addBattlePass(*this);
    addChallenge(*this);
    addPractice(*this);
    addCoop(*this);
    addArena(*this);
    addQuests(*this);
    addShop(*this);
    addPackages(*this);
    addPurchases(*this);
    addDraws(*this);
    addVip(*this);
    addGuilds(*this);
    addResidents(*this);
    addFriends(*this);
    addMatchLogs(*this);
    addBattleWatch(*this);

    // Checked in both directions: the names used by the server must be in the rules, and the rules
    // must have their handlers, so that answerTo can look one up with at. Login and Match_Ping are
    // answered there directly.
    for (const std::string_view request : unmerged_answers) requireRequest(request);
    for (const RequestRule& rule : request_rules)
        if (rule.name != "Login" && rule.name != "Match_Ping" &&
            !_handlers.contains(rule.name))  // those need no session
            throw ArgumentError("nobody answers " + std::string(rule.name));
}

// One handler may serve several requests. A later registration of the same name replaces the
// earlier one.
void GameServer::on(std::initializer_list<std::string_view> requests, Handler handler) {
    for (const std::string_view request : requests) {
        requireRequest(request);
        _handlers[std::string(request)] = handler;
    }
}

void GameServer::keepIn(const std::string& folder) {
    auto saved = std::make_unique<SavedState>(folder);
    // The state is loaded before _saved is set. If loading throws, _saved is still what it was,
    // and nothing can be written to a folder that was only half read.
    saved->load(*this);
    _saved = std::move(saved);
}

void GameServer::settle(const std::string& residents_file) {
    // Residents are only for a server without players. Called after keepIn, this therefore does
    // nothing if the folder has brought some.
    if (!_players.empty()) return;
    settleResidents(*this, readJson(residents_file));
    _has_changes = true;
}

void GameServer::announce(const std::string& notices_file, const std::string& pictures) {
    notices = readNotices(readJson(notices_file), clock.start, pictures);
}

// save is called even when nothing has changed, and learns that from the flag. The flag is cleared
// whether or not there is a folder.
void GameServer::beginSaving() {
    if (_saved) _saved->save(*this, _has_changes);
    _has_changes = false;
}

void GameServer::saveChanges() {
    beginSaving();
    if (_saved) _saved->finish();
}

// The same answer is queued several times, not copied. answerTo empties this queue before it looks
// at what is asked, even at a Login.
void GameServer::answerNext(const Shared<MsgPackMessage>& answer, int times) {
    _next_answers.insert(_next_answers.end(), times, answer);
}

GameServer::Handler tellAgain(std::vector<std::string> paths) {
    return [paths = std::move(paths)](GameCall& call) {
        for (const std::string& path : paths) call.player.rows.tellAgain(path);
    };
}

// ---- requests

HttpReply GameServer::answer(const HttpQuestion& question) {
    if (question.path == "/refdata") {
        const auto name = question.query.find("name");
        return refData(name == question.query.end() ? "" : name->second);
    }
    if (question.path != "/game" || question.method != "POST") return {404, {}};
    refreshPushedTables();
    // Compared below with the number after the request, to see whether this request has begun a
    // save.
    const int last_save = lastSave();
    bool is_paid = false;
    Shared<MsgPackMessage> answer;
    try {
        if (question.content_type != "application/octet-stream") throw FormatError("a request of another content type");
        const GameRequest request(question.body);
        is_paid = request.name == "Shop_Purchase";
        answer = answerOnce(request);
    } catch (const FormatError& error) {
        _complaints.add(name(), error.what());
        answer = MsgPackMessage::createFail(NetConst::ErrorCode::INVALID_REQUEST, error.what());
    }
    constexpr std::string_view versions = "runtime.version.check.result";
    // A repeated answer is the same object as the first one and has its versions already, so it
    // keeps those of the first time.
    if (!answer->contains(versions)) answer->put(versions, Value::of(_pushed.versions()));
    HttpReply reply{200, packed(*answer)};
    if (is_paid) beginSaving();  // also for a receipt that has counted before
    // Without a new save the reply can go out at once. Otherwise it waits until the save is
    // written; for a purchase, a failed save ends in an error instead of an answer.
    if (lastSave() != last_save)
        reply.ready = [this, is_paid, save = lastSave()] {
            // The store forgets a purchase once the client has heard that it has arrived.
            if (isKept(save) && is_paid && _saved->hasFailed()) throw Error("a purchase can't be saved");
            return isKept(save);
        };
    return reply;
}

// Every answer tells their versions, and clients ask for what they lack.
void GameServer::refreshPushedTables() {
    const std::vector<std::string> changed = _pushed.refresh(clock);
    // _decoding guards _decoded. The row classes that have changed are dropped from it, so that no
    // old rows are found there any more.
    const std::lock_guard lock(_decoding);
    for (const std::string& row_class : changed) _decoded.erase(row_class);
}

// A client that hears no answer asks again under the same number, and gets the same answer with the present rows. So is
// told who has deleted their account.
Shared<MsgPackMessage> GameServer::answerOnce(const GameRequest& request) {
    const int user_id = request.integer("client_id"), session_id = request.integer("session_id");
    const int number = request.integer("request_number");
    const bool is_logged_in = isLoggedIn(user_id, session_id);
    // Number 0 means that the client doesn't number its requests, and then nothing is remembered.
    // A session that has ended still gets past here as long as its answers are kept, so that it
    // can hear them again.
    if (number == 0 || !(is_logged_in || _answers.contains(session_id))) return answerTo(request);
    std::map<int, Shared<MsgPackMessage>>& given = _answers[session_id];
    if (const auto known = given.find(number); known != given.end()) {
        beginSaving();  // the first answer may still wait for it
        if (is_logged_in && known->second->succeeded()) tellRows(_players.at(user_id), request, *known->second);
        return known->second;
    }
    // With 200 answers kept, from number 301 to 500, a request 300 may have been answered and
    // forgotten. It is refused, because running it could do its work twice.
    if (given.size() == kept_answers && number < given.begin()->first)  // nobody remembers
        return MsgPackMessage::createFail(NetConst::ErrorCode::CLIENT_SESSION_INVALID, "");
    // Refusals and failures are remembered like successes, so a repetition doesn't run the request
    // again.
    const auto answer = answerTo(request);
    given[number] = answer;
    if (given.size() > kept_answers) given.erase(given.begin());
    return answer;
}

Shared<MsgPackMessage> GameServer::answerTo(const GameRequest& request) {
    if (!_next_answers.empty()) {
        const auto answer = _next_answers.front();
        _next_answers.pop_front();
        return answer;
    }
    // What a handler has put in here is dropped when it fails: the catches below make a new
    // message, so no half-filled answer gets out.
    auto answer = MsgPackMessage::createFail(NetConst::Result_OK, "");
    try {
        if (request.name == "Login") {
            login(request, *answer);
            _has_changes = true;
            beginSaving();
            return answer;
        }
        if (request.name == "Match_Ping") return answer;
        if (!isLoggedIn(request.integer("client_id"), request.integer("session_id")))
            throw Refusal(NetConst::ErrorCode::CLIENT_SESSION_INVALID);
        if (request.integer("refdata_revision") != _revision)
            throw Refusal(NetConst::ErrorCode::REFDATA_REVISION_MISMATCH);
        if (asksForPushedPrice(request.name) && knowsOldPrices(request, _pushed.versions()))
            throw ToldRefusal("SHOP_OFFER_CHANGED");
        serve(_players.at(request.integer("client_id")), request, _handlers.at(std::string(request.name)), *answer);
        return answer;
    } catch (const Refusal& refusal) {
        return MsgPackMessage::createFail(refusal.error_code, refusal.what());
    } catch (const std::exception& fault) {
        _complaints.add(name(), std::string(request.name) + " has failed: " + fault.what());
        return MsgPackMessage::createFail(NetConst::ErrorCode::UNHANDLED_EXCEPTION, fault.what());
    }
}

void GameServer::serve(Player& player, const GameRequest& request, const Handler& handler, MsgPackMessage& answer) {
    // The new day begins outside allOrNothing, so it stays begun when the handler fails. It comes
    // before last_seen is set, so what runs on a new day still sees when the player was here
    // before.
    beginDay(player);
    player.last_seen = clock.now();
    // Copied because the handler may delete the account, after which player must not be touched
    // any more.
    const int user_id = player.user_id;
    const auto changes = makeShared<SyncData>();
    GameCall call{{*this, player}, request, answer, *changes};
    const auto before = balances(player);
    _has_changes = true;
    allOrNothing(call, [&] { handler(call); });
    const bool withdrawn = !_players.contains(user_id);
    const bool must_last = request.name.starts_with("Shop_") || request.name == "BindAccount";
    // withdrawn has to be asked first, so that balances isn't called for a player who is gone.
    // Changes that don't move money merely leave _has_changes set and wait for the next save.
    if (withdrawn || must_last || balances(player) != before) beginSaving();
    // The rows that the handler itself has collected go in first; tellRows finds them in the
    // answer and adds to the same tree.
    if (!changes->map_data.empty()) answer.put("sync_data", changes);
    if (!withdrawn) tellRows(player, request, answer);
    if (!call.rewards.empty()) answer.put("common_output", call.rewards.exchangeResult());
}

bool GameCall::knowsDay() const {
    const SyncRow& day = player.rows.row("/user/quest/ns");
    const bool says_what_it_heard = request.integer("request_number") != 0;
    // The row of the day must have been told, and the client must have heard the message that told
    // it: with told_by 41 and rows_message 40 it doesn't know the day yet. For a client without
    // numbers it is enough that the row was told.
    return !day.changed && (!says_what_it_heard || day.told_by <= request.integer("rows_message"));
}

Refusal GameCall::notEarned() const {
    return knowsDay() ? Refusal(NetConst::ErrorCode::NOT_YET) : ToldRefusal("MAIL_REWARD_OF_PAST_DAY");
}

// What has changed, and once more what was told since the last message that this client has heard of.
void GameServer::tellRows(Player& player, const GameRequest& request, MsgPackMessage& answer) {
    // For these requests the changes stay untold, and go out with a later answer.
    if (std::ranges::count(unmerged_answers, request.name)) return;
    auto tree = answer.get("sync_data").record<SyncData>();
    if (!tree) tree = makeShared<SyncData>();
    if (request.integer("request_number") != 0) {
        // A client that has heard message 40 may have missed 41 and those after it, so what was
        // told from there on is told again. Without a request number nothing is known about this,
        // and nothing is repeated.
        const int first_unheard = request.integer("rows_message") + 1;
        player.rows.doubt(first_unheard);
        if (player.guild_message >= first_unheard) tellGuildAgain(*this, player, *tree);
    }
    player.rows.tellChanges(*tree, clock.now(), ++_last_message);
    // Guild rows are told again by tellGuildAgain and not by doubt, so the message that last had
    // them is noted separately.
    if (tree->child("/guild")) player.guild_message = _last_message;
    answer.put("rows_message", _last_message);
    if (!tree->map_data.empty()) answer.put("sync_data", std::move(tree));
}

void GameServer::beginDay(Player& player) {
    if (player.day == clock.today()) return;
    // Set first, so that what runs below finds the new day in the player, and a nested call
    // returns at once.
    player.day = clock.today();
    Dealing dealing{*this, player};
    for (const auto& field : on_new_day) field(dealing);
}

HttpReply GameServer::refData(const std::string& name) const {
    if (name == "revision" || name == "cs_revision") return {200, packed(_revision)};
    if (name == "all_in_one") return {200, packer::allInOne(_tables)};
    if (name == "table_revision") {
        JsonObject revisions;
        for (const packer::PackedTable& table : _tables.tables()) revisions.put(table.name, Cell(table.revision).value);
        return {200, revisions.encode()};
    }
    // A name such as jsCards asks for the table Cards. If there is no such table, this falls
    // through to the complaint below.
    if (name.starts_with("js"))
        for (const packer::PackedTable& table : _tables.tables())
            if (table.name == name.substr(2)) return {200, table.json};
    _complaints.add(this->name(), "there are no design tables " + name);
    return {404, {}};
}

// ---- players

void GameServer::login(const GameRequest& request, MsgPackMessage& answer) {
    int user_id = request.integer("user_id");
    Player* known = player(user_id);
    // Whoever names an existing id must bring its key. An unknown id is no error, but leads to a
    // new account.
    if (known && known->access_key != request.text("global_login_accesskey"))
        throw Refusal(NetConst::ErrorCode::INVALID_AUTH);
    answer.put("new_user", known ? 0 : 1);
    if (!known) {
        // An account that the device has from an earlier run begins anew, under its old name.
        const bool from_earlier =
            user_id >= first_user_id && user_id <= last_user_id && !request.text("global_login_accesskey").empty();
        if (!from_earlier) user_id = std::max(first_user_id, highest_user_id + 1);
        // An id that a device brings along may be ahead of the count: after 5000, the next new
        // player gets 5001.
        highest_user_id = std::max(highest_user_id, user_id);
        known = &makePlayer(user_id, from_earlier ? request.text("global_login_accesskey") : "");
        if (const std::string country = request.text("cc"); find<RefCountryName>(hash31(country)))
            for (const char* field : {"cc", "user_cc"}) known->game().set(field, country);
    }
    known->rows.row("/user/system").set("latest_login", clock.now());
    // The chosen hero may be another version's.
    if (const int hero = known->game().integer("hero"); hero != 0 && !isHero(hero)) known->game().set("hero", 0);
    // The earlier session ends here. Its answers are forgotten, and a client that still uses it
    // gets CLIENT_SESSION_INVALID.
    _answers.erase(known->session_id);
    // The shift keeps the number from being negative as an int, and the 1 keeps it from being 0,
    // which stands for no session.
    known->session_id = static_cast<int>(std::random_device()() >> 1) | 1;

    answer.put("user_id", user_id);
    answer.put("session_id", known->session_id);
    answer.put("global_login_accesskey", known->access_key);
    answer.put("fb_id", known->social_id);
    answer.put("user_grade", known->game().integer("user_grade"));
    answer.put("server_config", 0);
    answer.put("season_seq", seasonTable(*this));
    answer.put("runtime_snapshots", _pushed.snapshots());
    auto intervals = makeShared<RefreshInterval>();
    for (const char* name :
         {"_user_notify", "_user_mail", "_real_time_notice", "guild_chat_deactive", "guild_cardsupport"})
        intervals->map_interval_sec.set(name, 60);
    intervals->map_interval_sec.set("guild_chat_active", 5);
    answer.put("refresh_interval", std::move(intervals));
    beginDay(*known);
    known->last_seen = clock.now();
    auto everything = makeShared<SyncData>();
    GameCall call{{*this, *known}, request, answer, *everything};
    // What changes rows has to come before tellAll, so that the client starts with the final
    // state. setTold then marks it as told, so that the next answer needs only what has changed
    // since.
    for (const Handler& field : on_login) field(call);
    known->rows.tellAll(*everything, clock.now());
    known->rows.setTold();
    known->guild_message = 0;
    answer.put("rows_message", _last_message);  // also tells that requests may have numbers
    answer.put("sync_data", std::move(everything));
}

// New players have the cards of their league.
Player& GameServer::makePlayer(int user_id, std::string access_key) {
    // Begins as a copy of _new_player. login calls this only for an id that isn't in use; an
    // existing player would be kept, but would get a new key and name.
    Player& made = _players.try_emplace(user_id, _new_player).first->second;
    made.user_id = user_id;
    made.access_key = access_key.empty() ? newAccessKey() : std::move(access_key);
    made.game().set("user_id", user_id);
    made.game().set("name", "Player" + std::to_string(user_id));
    for (const int card : cardsOfLeague(made.league())) addCard(made, card, 0);
    Dealing dealing{*this, made};
    for (const auto& field : on_new_player) field(dealing);
    return made;
}

std::vector<int> GameServer::cardsOfLeague(int league) const {
    // League 3 gives the cards that unlock in leagues 1 to 3. Cards with 0 or less are left out in
    // every league.
    std::vector<int> cards;
    for (const auto& [id, actor] : rows<RefActor>())
        if (actor->unlock_league_ref_id > 0 && actor->unlock_league_ref_id <= league) cards.push_back(id);
    return cards;
}

Player* GameServer::player(int user_id) {
    const auto found = _players.find(user_id);
    return found == _players.end() ? nullptr : &found->second;
}

Player* GameServer::playerNamed(std::string_view name) {
    for (auto& [id, player] : _players)
        if (player.game().text("name") == name) return &player;
    return nullptr;
}

void GameServer::addCard(Player& player, int ref_id, int copies) const {
    // An owned card keeps its level and only gains copies. A new one begins at level 1, or at the
    // castle's level if it is a hero.
    if (SyncRow* owned = player.rows.find("/user/card", ref_id)) return owned->add("count", copies);
    const int level = isHero(ref_id) ? player.game().integer("castle_level") : 1;
    player.rows.add("/user/card", ref_id,
                    rowOf({{"ref_id", ref_id}, {"user_id", player.user_id}, {"level", level}, {"count", copies}}));
}

bool GameServer::isHero(int card) const {
    const RefActor* known = find<RefActor>(card);  // none for one of another version's
    return known && known->type == GameConst::RefActor::Type::hero;
}

int GameServer::startLevelOf(int card) const {
    // The names of the settings count from one less than the rarity: rarity 3 reads
    // card_start_level_2.
    const int rarity = row<RefActor>(card).rarity;
    return toInt32(row<RefActorLevelConfig>(hash31("card_start_level_" + std::to_string(rarity - 1))).value1);
}

// ---- for the battle server

bool GameServer::isLoggedIn(int client_id, int session_id) {
    // A session of 0 is never accepted, so a player who has none can't be reached by sending 0.
    const Player* known = player(client_id);
    return known && known->session_id != 0 && known->session_id == session_id;
}

// The hero leads the deck; castle, mine and camp are everybody's.
void GameServer::deal(MatchStartMember& member, int hero, const std::map<int, int>& levels) const {
    const auto card = [&](int ref_id, int level) {
        member.array_deck.push_back(makeShared<BattleCardItem>(ref_id, level, 0));
    };
    // Hero and buildings fight at the castle's level, so castle_level must be final before this is
    // called.
    card(hero, member.user_data->castle_level);
    for (const int everybodys : {Const::ActorID_TownHall, Const::ActorID_Mine, Const::ActorID_Camp})
        card(everybodys, member.user_data->castle_level);
    for (const auto& [ref_id, level] : levels)
        if (!isHero(ref_id)) card(ref_id, level);
}

MatchStartMember GameServer::player(int client_id, int match_type, int hero_ref_id) {
    if (!_players.contains(client_id))
        return ai({.match_type = match_type, .hero_ref_id = hero_ref_id});  // the player has withdrawn meanwhile
    Player& known = _players.at(client_id);
    const SyncRow& game = known.game();
    const SyncRow& league = known.rows.row("/user/league");
    hero_ref_id = _mode_decks.heroFor(match_type, known, hero_ref_id);
    if (!isHero(hero_ref_id)) hero_ref_id = 0;  // another version's: as if none were wanted
    MatchStartMember member;
    member.client_id = client_id;
    member.user_grade = game.integer("user_grade");
    member.player_icon = game.integer("player_icon");
    member.user_data = makeShared<BattleUserData>();
    member.user_data->castle_level = game.integer("castle_level");
    member.user_data->name = game.text("name");
    member.user_data->league_id = league.integer("cur_league_ref_id");
    member.user_data->point = league.integer("cur_point");
    // Noted before a hero is picked below, so it tells that none was settled by the request or the
    // mode.
    member.user_data->random_hero = hero_ref_id == 0;
    if (Guild* guild = guildOf(*this, known))
        member.guild_data = makeShared<BattleGuildData>(BattleGuildData{guild->id(), guild->self().text("name"),
                                                                        guild->self().integer("icon"),
                                                                        guild->self().integer("background")});
    std::map<int, int> levels;
    std::vector<int> heroes;
    for (const auto& [id, card] : known.rows.table("/user/card")) {
        const int ref_id = static_cast<int>(id);
        if (isHero(ref_id))
            heroes.push_back(ref_id);
        else if (find<RefActor>(ref_id))  // another version's stay at home
            levels[ref_id] = card.integer("level");
    }
    // The mode first changes the cards and their levels, and evenLevel then works on the result.
    // Both must come before deal, which reads the castle level that may be replaced here.
    _mode_decks.forPlayer(match_type, known, levels);
    if (const auto castle_level = _mode_decks.evenLevel(match_type, levels))
        member.user_data->castle_level = *castle_level;
    if (const int chosen = game.integer("hero"); hero_ref_id == 0 && std::ranges::count(heroes, chosen))
        hero_ref_id = chosen;  // unless it is lent
    if (hero_ref_id == 0) hero_ref_id = heroes.at(static_cast<std::size_t>(luck.Next(static_cast<int>(heroes.size()))));
    deal(member, hero_ref_id, levels);
    dress(known, member);
    return member;
}

bool GameServer::beginsAlone(int client_id, int match_type, const MsgPackMessage& parameters) {
    Player* known = player(client_id);
    const auto mode = on_match_begin.find(match_type);
    // Without a player, or without an entry for this type of match, there is nobody to object, and
    // the match may begin.
    if (!known || mode == on_match_begin.end()) return true;
    _has_changes = true;
    beginDay(*known);
    Dealing dealing{*this, *known};
    try {
        // A refusal takes back what was changed for the player and gives false. Any other error
        // goes on to the caller.
        allOrNothing(dealing, [&] { mode->second(dealing, parameters); });
        return true;
    } catch (const Refusal&) {
        return false;
    }
}

MatchEndSecondAckMember GameServer::matchEnded(int client_id, const PlayedMatch& match) {
    MatchEndSecondAckMember ack;
    Player* known = player(client_id);
    if (!known) return ack;
    _has_changes = true;
    beginDay(*known);
    Dealing dealing{*this, *known};
    // There is nobody to refuse: a field that fails brings nothing, and the others go on.
    for (const auto& field : on_match_end)
        guarded("match end", [&] { allOrNothing(dealing, [&] { field(dealing, match, ack); }); });
    // Kept for reportedLate, which goes on from these rewards.
    known->match_rewards = dealing.rewards;
    ack.exchange_result_text = dealing.rewards.exchangeResult();  // the screen after the match needs one
    ack.sync_data = makeShared<SyncData>();
    // With this number missedRowsOf and resultHeard can have the rows told again, in case the
    // client never got them.
    known->match_message = ++_last_message;
    known->rows.tellChanges(*ack.sync_data, clock.now(), _last_message);
    return ack;
}

std::string GameServer::reportedLate(int client_id, const PlayedMatch& match, const MatchRecord& record) {
    Player* known = player(client_id);
    if (!known) return {};
    _has_changes = true;
    const auto logged = std::ranges::find(finished_matches, match.match_id, &MatchRecord::match_id);
    // A match that is no longer kept is passed over here, but the player's late report still
    // counts below.
    if (logged != finished_matches.end()) {
        logged->members = record.members;
        if (_saved) _saved->forget(*logged);
    }
    // Begins with the rewards from the end of the match, so the text returned holds the earlier
    // ones together with the late ones.
    Dealing dealing{*this, *known, known->match_rewards};
    for (const auto& field : on_late_report)
        guarded("late report", [&] { allOrNothing(dealing, [&] { field(dealing, match); }); });
    known->match_rewards = dealing.rewards;
    guarded("saving", [&] { beginSaving(); });
    return dealing.rewards.exchangeResult();
}

Shared<SyncData> GameServer::missedRowsOf(int client_id) {
    auto missed = makeShared<SyncData>();
    if (Player* known = player(client_id)) {
        known->rows.doubt(known->match_message);
        known->rows.tellChanges(*missed, clock.now(), ++_last_message);
    }
    return missed;
}

void GameServer::roomClosed(const MatchRecord& match) {
    _has_changes = true;
    if (match.results) {
        // Clients ask for those behind the last time that they know.
        const std::int64_t last = finished_matches.empty() ? 0 : finished_matches.back().end_time;
        FinishedMatch& finished = finished_matches.emplace_back(match);
        // End times rise strictly: if two matches close at 5000, they get 5000 and 5001. A client
        // that asks for those after 5000 thus still finds the second.
        finished.end_time = std::max(clock.now(), last + 1);
        finished.refdata_revision = setting<RefMatchConfig>(Const::MatchConfig_ReplayRevision);
        if (match.match_type == GameConst::MatchType::challenge)  // by its own copies of the tables
            finished.client_code_version = setting<RefMatchConfig>(Const::MatchConfig_ReplayRevision_Mistrock);
        if (finished_matches.size() > kept_matches) finished_matches.pop_front();
    }
    for (const auto& field : on_room_closed) guarded("room closed", [&] { field(match); });
    // Comes after the fields, so that their changes are in the save. A room that closes without
    // results leaves its changes for the next one.
    if (match.results) guarded("saving", [&] { beginSaving(); });
}

void GameServer::resultHeard(int client_id) {
    // Another answer may have been faster than the rows that came with it.
    if (Player* known = player(client_id)) known->rows.doubt(known->match_message);
    guarded("saving", [&] { beginSaving(); });
}

int GameServer::lastSave() const {
    // Without a folder this stays 0, so answer sees no new save and lets its replies go at once.
    return _saved ? _saved->lastTaken() : 0;
}

bool GameServer::isKept(int save) const {
    return !_saved || _saved->isWritten(save);
}

}  // namespace tarnhold::server
