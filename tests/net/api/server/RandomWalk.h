/*
 * Sends random requests to the test server in the name of three players and feeds what the answers
 * tell back into later draws. prepare() comes first, since it fills the requests, the known values
 * and the players that stepOf() and the draws rely on. stepOf() makes one step: a few chance
 * events, then one request whose arguments are drawn by type and field name. Numbers from the
 * answers gather in heard by column, and number() looks there for a field of the same name. Every
 * choice takes its turn from the one generator dice, so an added or moved draw changes the whole
 * walk after it.
 */
#pragma once

#include <climits>
#include <cstdlib>
#include <random>
#include <ranges>

#include "../Playing.h"
#include "refdata/shop/RefShop.h"

namespace tarnhold {

// Three players send whatever comes to their minds. WALK_SEED=n takes another way.
struct RandomWalk : virtual Playing {
    // send takes no arguments because it draws them itself at each call, so one entry sent twice
    // carries different values.
    struct Request {
        std::string name;
        std::function<MsgPackMessage()> send;
    };

    // Gives 0 to count - 1. A count of zero would divide by zero, so callers make sure that there
    // is something to choose from.
    int below(std::size_t count) { return static_cast<int>(dice() % count); }
    template <class T>
    T oneOf(const std::vector<T>& choice) {
        // A copy is returned, so the result stays valid when the list grows later or was only a
        // temporary one in braces.
        return choice[below(choice.size())];
    }

    // ---- arguments

    // What was told in a column is a likely value for a field of that name.
    void learn(const SyncData& node) {
        for (const auto& [name, value] : node.map_data) {
            // A name leads to a child node, which is searched in the same way; the entry without a
            // name holds the rows of this node as JSON text.
            if (!name.empty()) {
                learn(*node.child(name));
                continue;
            }
            // Only whole numbers are kept, and each once per column, so that a value found in many
            // rows gets no greater chance: slot_id 3, 3 and 5 leave 3 and 5.
            for (const JsonObject& row : rowsOf(JsonObject(value.get<std::string>(""))))
                for (const auto& [column, cell] : *row.getMap())
                    if (const auto* number = std::get_if<std::int64_t>(&cell.content))
                        if (auto& values = heard[column]; !std::ranges::count(values, *number))
                            values.push_back(*number);
        }
    }
    void learn(const MsgPackMessage& answer) {
        if (const auto tree = MsgPackMessageExtention::getSyncData(answer)) learn(*tree);
        // Match ids and codes stand beside the tree and are added without a look for duplicates,
        // so one that is told repeatedly becomes likelier.
        if (answer.contains("match_id")) heard["match_id"].push_back(answer.getLong("match_id"));
        if (answer.contains("match_code")) codes.push_back(answer.get("match_code").get<std::string>(""));
    }

    // One draw in seven is an extreme value whatever the field. Otherwise the name decides: some
    // fields have a fixed range, user ids are those of the walk's own players, and the rest prefer
    // what was heard.
    std::int64_t number(const std::string& field) {
        if (below(7) == 0) return oneOf<std::int64_t>({0, -1, INT_MAX, INT_MIN, 1'000'000});
        if (field == "client_code_version") return 33;
        if (field == "match_type") return 1 + below(16);
        if (field.ends_with("user_id")) return oneOf(players).user_id;
        // Requests name a card in several ways while the tables keep its id under ref_id, so a
        // field such as hero looks there.
        const bool card = field.starts_with("card_") || field.starts_with("hero") || field == "target_actor";
        const auto& known = heard[card ? "ref_id" : field];
        // The test for an empty list stands first because oneOf() must not get one. A known field
        // still falls back to 0 to 4 in one case of three.
        return known.empty() || below(3) == 0 ? below(5) : oneOf(known);
    }

    // The type picks the branch while compiling, and the field's name steers the value within it.
    // The branch for bool must stay ahead of the arithmetic one, which would take bool as well.
    template <class T>
    T draw(const std::string& field) {
        if constexpr (std::is_same_v<T, std::string>) {
            if (field == "match_code") return oneOf(codes);
            // Three times in four a field with a likely text gets it. The fourth time, and for
            // other names, the draw falls through to the odd texts below.
            if (below(4) > 0) {
                if (field == "cc") return "US";
                if (field == "platform") return "google";
                if (field == "receipt") return std::to_string(dice());
                if (field == "purchase_key") return oneOf(products);
            }
            // Among these are a byte that no UTF-8 text contains, a format specifier, an open
            // quote and a text of 3000 letters.
            return oneOf<T>({"", "Owls", "Larks", "/guild", "\xff%s\"", T(3000, 'x')});
        } else if constexpr (std::is_same_v<T, DateTime>) {
            return below(2) ? DateTime::utcNow() : DateTime();
        } else if constexpr (std::is_same_v<T, bool>) {
            return below(2);
        } else if constexpr (std::is_arithmetic_v<T>) {
            // The cast may cut the number to fit: 1'000'000 becomes 16960 in 16 bits, and -1
            // becomes the largest value of an unsigned type.
            return static_cast<T>(std::is_unsigned_v<T> && below(2) ? dice() : number(field));
        } else if constexpr (requires(T t) { t.get(); }) {
            auto record = makeShared<typename T::element_type>();
            if constexpr (std::is_same_v<T, Shared<MsgPackMessage>>)
                for (const char* name : {"chapter_id", "stage_id", "deck_id", "raid_slot_id"})
                    record->put(name, draw<int>(name));
            return record;
        } else {
            // Round brackets make this a length; in braces a list of numbers would hold the drawn
            // number as its single element. Lengths 1 and 3 stand twice to come up more often.
            T list(oneOf<int>({0, 1, 1, 3, 3, 8, 300}));
            for (auto& item : list) item = draw<typename T::value_type>(field);
            return list;
        }
    }

    template <class... Arguments>
    void add(const char* name, const RequestBuilder<void(Arguments...)>& builder) {
        // The builder is held by reference and the walk by its address, so both must stay in place
        // as long as the list is used.
        requests.push_back({name, [this, &builder] {
                                [[maybe_unused]] auto field = builder.names().begin();
                                // Braces draw them from left to right.
                                std::tuple<Arguments...> drawn{draw<Arguments>(std::string(*field++))...};
                                // The values are drawn into a tuple before the call, since C++
                                // sets no order for the arguments of a call and one seed could
                                // then lead to different walks.
                                return std::apply([&](auto... values) { return ask(builder, values...); }, drawn);
                            }});
    }

    // Those with builders of their own.
    void addOthers() {
        const auto other = [this](const char* name, auto builder, auto... fields) {
            // The fields are functions, not values. They are copied into the request, as the
            // locals of addOthers() are gone when it is sent, and called anew each time.
            requests.push_back({name, [=, this] {
                                    const std::tuple drawn{fields()...};
                                    return std::apply([&](auto... values) { return ask(builder, values...); }, drawn);
                                }});
        };
        const auto whole = [this](const char* field) { return [=, this] { return draw<int>(field); }; };
        // An empty field name matches none of the likely texts, so these always come from the odd
        // ones.
        const auto text = [this] { return draw<std::string>(""); };
        const auto time = [this] { return draw<DateTime>(""); };
        const auto any = whole("slot_id"), hero = whole("hero"), version = whole("client_code_version");
        other("Relogin", HttpClient::Relogin);
        other("BindAccount", HttpClient::BindAccount, text);
        other("Overview", HttpClient::SeasonHonorRank_GetOverview);
        other("WaitingRoom", HttpClient::RequestCreateRoom, whole("match_type"), version);
        other("Emoticon", HttpClient::Guild_Chat_Send_Emoticon, any, time, whole("emoticon_id"));
        other(
            "Guildship", [](auto... all) { HttpClient::GuildshipMatch_CreateRoom(all...); }, any, time, text,
            whole("match_type"), any, hero, version);
        other(
            "GuildCoop", [](auto... all) { HttpClient::GuildCoopPvEMatch_CreateRoom(all...); }, any, time, text,
            whole("match_type"), whole("deck_id"), hero, version);
        other("Invitation", HttpClient::Friend_InviteFriendshipMatch, any, whole("user_id"), text, hero, text, text,
              text, text, text, text, version);
    }

    // ---- between the requests

    void finishMatch() {
        server::PlayedMatch match{.match_type = 1 + below(16), .result = below(3) - 1, .frames = below(20'000)};
        match.wave = below(60);
        match.point = below(100'000);
        for (const char* name : {"chapter_id", "stage_id"}) match.parameters.put(name, 1);
        // The player's side is looked up for the match type drawn above, so the type must be set
        // before this.
        arrange([&](server::Dealing& dealing) {
            match.own = dealing.server.player(dealing.player.user_id, match.match_type, 0);
        });
        const MatchEndSecondAckMember ack = endMatch(match);
        // The end of a match comes as an ack and not as an answer, so it is learned from and
        // reported here instead of in hear().
        learn(*ack.sync_data);
        onMatchEnd(ack);
    }

    // Looks through the tables of every player the server knows, not just the three of the walk,
    // and names each negative number by table and column, as in "/user/game gold". An empty list
    // means no debts.
    std::vector<std::string> debts() {
        std::vector<std::string> found;
        arrange([&](server::Dealing& dealing) {
            for (auto& [id, player] : dealing.server.players())
                for (const std::string path :
                     {"/user/game", "/user/coin", "/user/coin/rarity", "/user/card", "/user/event/coin",
                      "/user/event/token", "/user/vip", "/user/battlepass"})
                    for (const auto& [key, row] : player.rows.table(path)) {
                        const JsonObject cells = row.cells(dealing.now());
                        // Columns ending in _tick_beg are let off, as they may be below zero
                        // without anything being owed.
                        for (const auto& [column, cell] : *cells.getMap())
                            if (const auto* number = std::get_if<std::int64_t>(&cell.content);
                                number && *number < 0 && !column.ends_with("_tick_beg"))
                                found.push_back(path + " " + column);
                    }
        });
        return found;
    }

    // ---- the walk

    void prepare() {
// Each entry of the list becomes one add(), with its name used both as text and as the member of
// HttpClient; the rest of the entry is dropped.
#define REQUEST(name, ...) add(#name, HttpClient::name);
#include "net/api/Requests.inc"
#undef REQUEST
        addOthers();
        // purchase_key is drawn from products without a test for an empty list, so this has to be
        // filled before the first request is sent.
        for (const auto& [id, product] : design<RefPurchaseInfo>()) products.push_back(product->purchase_key);
        for (const auto& [id, item] : design<RefShop>()) heard["shop_item_id"].push_back(id);
        learn(welcome);
        // Braces run from left to right, so the session that stands now is taken before the new
        // players follow.
        players = {session(), becomeNewPlayer(), becomeNewPlayer()};
    }

    // One request of this player, after whatever else may happen. Answers its name and whether it was granted.
    std::pair<std::string, bool> stepOf(const Session& who) {
        namespace Type = GameConst::RewardType;
        // This comes first, so that the gifts and the match below fall to the same player as the
        // request.
        become(who);
        if (below(100) == 0) pass(oneOf<std::int64_t>({Clock::hour, Clock::day, 8 * Clock::day}));
        if (below(15) == 0) finishMatch();
        if (below(100) == 0) give(Type::rune_box, 3, 1);
        if (below(100) == 0) {  // modes open with the leagues
            const int points = below(6000);
            // The points go straight into the row, and the request after it lets the server act on
            // them. They may also drop, as the old number is not looked at.
            arrange(
                [&](server::Dealing& dealing) { dealing.player.rows.row("/user/league").set("cur_point", points); });
            hear("LeagueGroupUp", ask(HttpClient::LeagueGroupUp));
        }
        // Gifts now and then let the requests that cost something be paid.
        if (below(15) == 0)
            give(oneOf<int>({Type::gold, Type::cash, Type::castle_exp, Type::skill_point, Type::guild_token,
                             Type::season_point, Type::vip_point, Type::battle_pass_point}),
                 oneOf<int>({10, 1000, 50'000}));
        // Few would find into a guild by chance.
        if (below(60) == 0) {
            hear("Guild_Create_CheckName", ask(HttpClient::Guild_Create_CheckName, "Guild" + std::to_string(steps)));
            // One time in three a guild is founded instead of joined, yet both answers are
            // reported as Guild_Join_Req.
            hear("Guild_Join_Req", below(3) == 0 ? ask(HttpClient::Guild_Create_Establish, 1, 2, "Hoot", "", 1, 0, "US")
                                                 : ask(HttpClient::Guild_Join_Req, draw<int>("guild_id")));
        }

        const Request request = oneOf(requests);
        const MsgPackMessage answer = request.send();
        hear(request.name, answer);
        ++steps;
        // Tells the outcome of the drawn request alone; those sent above it show only in
        // onAnswer().
        return {request.name, answer.succeeded()};
    }
    void hear(const std::string& request, const MsgPackMessage& answer) {
        // Learning comes first, so onAnswer() already finds the new values in heard.
        learn(answer);
        onAnswer(request, answer);
    }
    // Does nothing here; a derived struct can override it to look at every answer that passes
    // through hear().
    virtual void onAnswer(const std::string& request, const MsgPackMessage& answer) {}
    virtual void onMatchEnd(const MatchEndSecondAckMember& ack) {}

    int steps = 0;
    // Must stay above dice: members are initialised in the order of their declaration, and dice
    // reads this.
    const char* const seed = std::getenv("WALK_SEED");
    // Without WALK_SEED the seed is 1, so plain runs repeat the same draws. A text that is no
    // number counts as 0.
    std::mt19937 dice{seed ? static_cast<unsigned>(std::atoi(seed)) : 1U};
    std::vector<Request> requests;
    std::vector<Session> players;
    // All players share this, so one of them also tries ids that were told to another.
    std::map<std::string, std::vector<std::int64_t>> heard;
    // codes starts with an empty text so that a match_code can be drawn before any was heard.
    std::vector<std::string> codes{""}, products;
};

}  // namespace tarnhold
