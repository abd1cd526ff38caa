/*
 * Sends the hub's requests to the server through a transport that spoils one of them, and checks
 * that each change still counts once and that the hub ends up with what a new login would bring.
 * Every case starts from a new player, runs its preparation, logs in again and only then arms the
 * mishap. The transport calls back once the server has served the spoiled request, and the fixture
 * records the server's rows there. When the answer is heard those rows must be unchanged, and at
 * the end the hub's rows are compared with those after another login.
 */
#include "HeldRows.h"
#include "core/constants/Const.h"
#include "engine/network/HttpTransport.h"
#include "refdata/battle/RefActor.h"
#include "server/game/player/Mail.h"
#include "server/game/social/Guild.h"
#include "support/LoggedIn.h"
#include "userdata/guild/GuildDataManager.h"

namespace tarnhold {
namespace {

using Client = HttpClient;
using Ids = std::vector<int>;
using server::PlayedMatch;
namespace Type = GameConst::RewardType;
namespace Product = GameConst::Purchase::ProductType;
namespace MatchType = GameConst::MatchType;

// The real network. One request may meet with a mishap after the server has served it.
class Mishaps : public engine::HttpTransport {
public:
    // In all three the server has served the request. With lost the client sees a network error
    // instead of the answer, with doubled the server gets the same call twice, and with late the
    // answer is held back until release().
    enum Mishap { none, lost, doubled, late };
    // Counts for one call only: begin() sets it back to none, so a repeat sent after a lost answer
    // goes through to the network as usual.
    Mishap next = none;
    // Runs inside begin(), after the first serving and before the second one of a doubled call. It
    // must be set before next is, because calling an empty std::function throws.
    std::function<void()> served;

    // Ordinary calls go on to the real network and are remembered for isIdle(). A spoiled call is
    // fetched at once instead, so the server has finished with it before the client gets its work
    // object back.
    std::shared_ptr<engine::HttpWork> begin(engine::HttpCall call) override {
        const Mishap mishap = std::exchange(next, none);
        if (mishap == none) return _begun.emplace_back(_network->begin(std::move(call)));
        const auto shown = std::make_shared<engine::HttpWork>();
        shown->answer = _network->fetch(call, {});
        served();
        if (mishap == doubled) shown->answer = _network->fetch(call, {});
        if (mishap == lost) shown->network_error = "the connection broke";
        // The client and _late share one work object. As done stays false, the client goes on
        // waiting although the answer is already filled in.
        if (mishap == late) _late = shown;
        shown->done = mishap != late;
        return shown;
    }
    engine::HttpAnswer fetch(const engine::HttpCall& call, const engine::HttpChunk& take) override {
        return _network->fetch(call, take);
    }
    // Lets the held answer through. It needs a late call to have begun before, since _late is null
    // until then.
    void release() {
        const std::lock_guard guard(_late->lock);
        _late->done = true;
    }
    // Forgets the finished calls and tells whether none are left. Spoiled calls never enter
    // _begun, so an answer that is held back does not keep this from being true.
    bool isIdle() {
        std::erase_if(_begun, [](const auto& work) {
            const std::lock_guard guard(work->lock);
            return work->done;
        });
        return _begun.empty();
    }

private:
    // Taken when the object is made, so it must be made while the real transport is still the one
    // in use. Otherwise it would pass calls on to itself.
    const std::shared_ptr<engine::HttpTransport> _network = engine::httpTransport();
    std::vector<std::shared_ptr<engine::HttpWork>> _begun;
    std::shared_ptr<engine::HttpWork> _late;
};

// The fixture: builders for requests (Send) and preparations (Step), and the checks on what has
// come of them. Both are kept as functions so that a case can be listed once and run for several
// players.
struct Answers : support::LoggedIn {
    using Step = std::function<void()>;
    using Send = std::function<void(AnswerCallback)>;
    // One request and what must have happened before it. Without a preparation the state that
    // begin() leaves is enough.
    struct Case {
        const char* name;
        Send send;
        Step prepare = [] {};
    };

    // Members are initialised before this body runs, so Mishaps has already taken hold of the
    // former transport when it replaces it.
    Answers() { engine::setHttpTransport(network); }
    ~Answers() override { engine::setHttpTransport(nullptr); }

    // Binds all arguments but the callback. The request is held by reference and must outlive the
    // Send; the arguments are copied at once, so a value that a preparation sets later, such as
    // slot, has to be read in a lambda instead. The copies are not moved from, so one Send can be
    // sent repeatedly.
    template <class Request, class... Arguments>
    static Send with(const Request& request, Arguments... arguments) {
        return [&request, arguments...](AnswerCallback heard) { request(arguments..., std::move(heard)); };
    }

    // ---- what the requests need

    // A new player who has come far, with a guild of their own and one member in it.
    void begin() {
        loginAsNewPlayer();
        arrange([this](server::Dealing& dealing) {
            server::Player& player = dealing.player;
            server::SyncRow& league = player.rows.row("/user/league");
            for (const char* column : {"cur_league_ref_id", "total_season_max_league_ref_id"}) league.set(column, 5);
            for (const char* column : {"cur_point", "total_season_max_point"}) league.set(column, 800);
            player.game().set("castle_level", 7);
            for (const int type : {Type::gold, Type::cash, Type::skill_point, Type::guild_token})
                grant(dealing, {type, 0, 5000});
            grant(dealing, {Type::vip_point, 0, 100});

            // The user id makes the name different for each new player, as the guilds of earlier
            // runs may still be on the server.
            const std::string name = "Guild" + std::to_string(player.user_id);
            server::Guild& guild = makeGuild(dealing.server, name);
            guild.rows.row("/guild/desc").set("cc", "US");
            guild.rows.row("/guild/desc").set("description", "");
            guild.rows.row("/guild/setting").set("recruitment_type", 1);
            guild.rows.row("/guild/setting").set("join_min_cp", 0);
            enterGuild(dealing, guild, GameConst::Guild::UserGrade::representation);
            // Raises the server's highest id and takes it, so the member gets an id that no
            // earlier player has.
            other = ++dealing.server.highest_user_id;
            server::Dealing member{dealing.server, dealing.server.makePlayer(other)};
            enterGuild(member, guild, GameConst::Guild::UserGrade::normal);
        });
    }
    // Sends, hands the answer to the hub and waits until both are done. The callback refers to
    // heard in this frame, so the wait must stay.
    void request(const Send& send) {
        bool heard = false;
        send([&](const MsgPackMessage& answer) {
            EXPECT_TRUE(answer.succeeded()) << answer.error_code() << " " << answer.error_message();
            // Filled only when a mishap has recorded the rows after the first serving. By now a
            // lost or doubled request may have reached the server again, and that must have
            // changed nothing. The exchange empties the record, so later requests are not measured
            // against it.
            if (!served.empty()) EXPECT_TRUE(kept() == std::exchange(served, {})) << "counts twice";
            hub.PostProcess(answer);
            heard = true;
        });
        EXPECT_TRUE(world.waitFor([&] { return heard; }));
    }
    // Like with(), but as a preparation: the request is sent when the step runs, and its answer
    // must succeed and goes to the hub.
    template <class Request, class... Arguments>
    Step after(const Request& first, Arguments... arguments) {
        return [=, this, &first] { request(with(first, arguments...)); };
    }
    // The amount comes before the id: given(Type::card, 17, 100) gives 17 of card 100.
    Step given(int type, int amount, int ref_id = 0) {
        return [=, this] { give(type, amount, ref_id); };
    }
    // Each result is applied to the hub before the next match ends, so the hub follows the server
    // match by match.
    Step won(int match_type, int times) {
        return [=, this] {
            for (int match = 0; match < times; ++match)
                hub.ApplyMatchEndAckMember(endMatch({match_type, PlayedMatch::won}));
        };
    }
    // Unlike won(), this first requests the match from the server with the match's own parameters,
    // and then ends it.
    void play(const PlayedMatch& match) {
        request(with(Client::RequestMatch, int{match.match_type}, makeShared<MsgPackMessage>(match.parameters), 33));
        hub.ApplyMatchEndAckMember(endMatch(match));
    }
    // The answer goes to the listener first and the hub leaves the guild after that, and only on
    // success. In the other order the hub would handle the answer with its guild already gone.
    const Send quit = [this](AnswerCallback heard) {
        Client::Guild_Leave_Quit([this, heard](const MsgPackMessage& answer) {
            heard(answer);
            if (answer.succeeded()) hub.guild_data_manager()->LeaveGuild();
        });
    };
    // begin() puts two members in the guild. The other one is banned first, so the player is the
    // last one in it when they quit.
    Step leaveGuild() {
        return [this] {
            request([&](AnswerCallback heard) { Client::Guild_Leave_Ban(other, std::move(heard)); });
            request(quit);
        };
    }

    // Writes straight into the server's rows, so the hub knows nothing of it until it logs in
    // again or fetches news. The path and the column names are kept as pointers and should be
    // literals.
    Step cells(const char* path, std::vector<std::pair<const char*, int>> cells) {
        return [=, this] {
            arrange([&](server::Dealing& dealing) {
                for (const auto& [column, value] : cells) dealing.player.rows.row(path).set(column, value);
            });
        };
    }
    // The receipt is made of the product and the user id, such as "ruby.2 of 12" for user 12.
    // Different products therefore have different receipts, but the same product listed twice
    // would repeat one.
    Step bought(std::vector<const char*> products) {
        return [=, this] {
            for (const std::string product : products)
                request(with(Client::Shop_Purchase, "google", "tarnhold." + product,
                             product + " of " + std::to_string(session().user_id)));
        };
    }
    static Step all(std::vector<Step> steps) {
        return [steps = std::move(steps)] {
            for (const Step& step : steps) step();
        };
    }

    // ---- what has come of them

    // All that the server keeps of the player and the guilds.
    std::string kept() {
        // The text serves only to be compared with another one from the same run. It covers this
        // player's rows and those of every guild, not the rows of other players.
        std::string rows;
        arrange([&](server::Dealing& dealing) {
            rows = dealing.player.rows.saved().encode();
            for (auto& [id, guild] : dealing.server.guilds) rows += guild.rows.saved().encode();
        });
        return rows;
    }

    // What a login tells, too.
    static std::set<std::string> known() {
        // Guild rows are taken only at these exact paths, so others such as /guild/match/raid stay
        // out of the comparison. Under /user everything counts.
        const std::set<std::string> of_guild{
            "/guild",           "/guild/desc",       "/guild/setting",          "/guild/member",
            "/guild/blacklist", "/guild/statistics", "/guild/member/statistics"};
        return lastingRows(
            [&](const std::string& path) { return path.starts_with("/user") || of_guild.contains(path); });
    }
    // The hub counts quests by itself, and tells the server.
    void settle() {
        // Wants six idle looks in a row, since an answer just handled may lead to another request.
        // A busy look starts the count again: idle, idle, busy gives 1, 2, 0.
        int quiet = 0;
        EXPECT_TRUE(world.waitFor([&] { return (quiet = network->isIdle() ? quiet + 1 : 0) > 5; }));
    }
    // Compares both ways. A row that only the hub had is stale, one that only the login brought is
    // missing, and a row with a differing value appears as both. Requests still under way are
    // waited for first, or their changes would look like differences.
    void expectWhatALoginBrings() {
        settle();
        const auto before = known();
        loginAgain();
        EXPECT_EQ(onlyIn(before, known()), "") << "stale";
        EXPECT_EQ(onlyIn(known(), before), "") << "missing";
    }

    const std::shared_ptr<Mishaps> network = std::make_shared<Mishaps>();
    int other = 0;
    int slot = 0;        // which a case has prepared
    std::string served;  // what the server kept after it had done the request for the first time
};

// All requests by which screens change something.
TEST_F(Answers, NoneIsMissedOrCountsTwiceOrBringsOldRowsBack) {
    constexpr int event = 31, newcomer = GameConst::Attendance::ID::newbie;
    // Leaves the friendship merely asked for when status is 0. Otherwise it takes the other
    // player's place to accept, then returns to the own session, without which the case would be
    // sent as the wrong player.
    const auto befriend = [this](int status) {
        return [=, this] {
            request(with(Client::Friend_RegisterReq, other));
            if (status == 0) return;
            const Session own = session();
            // The other player was made on the server and has never logged in, so the session that
            // become() uses is set by hand.
            arrange([&](server::Dealing& dealing) { dealing.server.player(other)->session_id = 1; });
            become({other, 1});
            ask(Client::Friend_RegisterAck, own.user_id, 1);
            become(own);
        };
    };
    // Takes the last row of the mail table as the mail just sent and leaves its slot for the case
    // to claim.
    const Step mailed = [this] {
        arrange([this](server::Dealing& dealing) {
            sendMail(dealing.server, dealing.player, {4, {{Type::gold, 0, 40}}, "For you"});
            slot = dealing.player.rows.table("/user/mail").rbegin()->second.integer("slot_id");
        });
    };
    // The first six cards that unlock in league 1 and are not heroes. They depend only on the
    // design data, so one choice serves all runs.
    Ids raiders;
    for (const auto& [id, card] : design<RefActor>())
        if (card->unlock_league_ref_id == 1 && card->type != GameConst::RefActor::Type::hero && raiders.size() < 6)
            raiders.push_back(id);
    // Asks for the raid first, then opens it in the guild's row with the present time as its
    // beginning. The player must still be in a guild, since the result of guildOf is dereferenced.
    const Step raid = all({after(Client::Guild_Match_Raid_Refresh), [this] {
                               arrange([](server::Dealing& dealing) {
                                   server::SyncRow& row =
                                       guildOf(dealing.server, dealing.player)->rows.row("/guild/match/raid");
                                   row.set("status", GameConst::Guild::RaidStatus::open);
                                   row.set("begin_time", dealing.now());
                               });
                           }});
    // The list is built once, before the first begin(), when other and slot are still 0. Cases
    // that need them read them through this at the time of sending.
    const std::vector<Case> cases{
        // cards, chests, runes, research
        {"card", with(Client::Upgrade_Card, 100), given(Type::card, 17, 100)},
        {"scrapping", with(Client::CardMaking_Disassemble_Req, 100, 45), given(Type::card, 45, 100)},
        {"skin", with(Client::Skin_EquipSkin, 1000, 100001), given(Type::skin, 1, 100001)},
        {"emoticons", with(Client::Skin_EquipEmoticon, Ids{2, 1, 0, 0})},
        {"research", with(Client::Upgrade_Skill, 2)},
        {"no research", with(Client::Reset_Skill), after(Client::Upgrade_Skill, 2)},
        {"chest begun", with(Client::CardPackSlotBegin, 0), won(MatchType::ranked, 1)},
        {"chest opened", with(Client::CardPackSlotEnd, true, 0), won(MatchType::ranked, 1)},
        {"rune", with(Client::Equip_Rune, 1, 1000), given(Type::rune, 1, 10001)},
        {"runes", with(Client::Composite_Rune, Ids{1, 2, 3}), given(Type::rune, 3, 10004)},
        // shop, draws, offers
        {"gold", with(Client::ShopBuy, int{Product::Normal}, 11)},
        {"missing gold", with(Client::ShopBuyCount, int{Product::PartialOf}, 101, 490)},
        {"rubies",
         [](AnswerCallback heard) {
             // Built when it is sent, as each run has another player. If the same player sends
             // twice, both carry the same receipt.
             const std::string receipt = "receipt " + std::to_string(session().user_id);
             Client::Shop_Purchase("google", "tarnhold.ruby.2", receipt, std::move(heard));
         }},
        {"daily ware", with(Client::ProductShop_BuySpecial, 1)},
        {"slot of a ware", with(Client::ProductShop_SlotUnlock, 3),
         [this] { arrange([](server::Dealing& dealing) { dealing.player.game().set("castle_level", 1); }); }},
        {"guild ware", with(Client::GuildProductShop_Buy, 2)},
        {"draw", with(Client::CardPackGacha_Buy, 3, 2)},
        {"reward of draws", with(Client::CardPackGacha_ACC_Buy_Reward_Receive, 3, 10),
         after(Client::CardPackGacha_Buy, 3, 10)},
        {"wheel", with(Client::RouletteConsume, 1, true)},
        {"free package", with(Client::SeasonPackageFree, 501)},
        {"league offer", with(Client::LeaguePackage_Activate, 3)},
        {"first VIP points", with(Client::VIP_Point_FirstTime)},
        {"VIP day", with(Client::VIP_Get_Daily_Reward, 1)},
        {"VIP level", with(Client::VIP_Get_Special_Reward, 1)},
        {"safe box", with(Client::SafeBox_Get_Gold)},
        {"VIP points of a day", with(Client::VIP_Daily_Point)},
        {"first payment", with(Client::Event_IAP_First_Receive, 1), bought({"ruby.2"})},
        {"payments", with(Client::Event_IAP_ACC_Receive, 1, 5.0f), bought({"ruby.2", "ruby.1"})},
        {"steps", with(Client::Event_SequalPackage_Bonus_Receive, 1), bought({"steps_1", "steps_2", "steps_3"})},
        {"season's steps", with(Client::SeasonalPackage_Bonus_Receive, 2),
         all({after(Client::ShopBuy, int{Product::SeasonalPackage_Legend_StepUp}, 3301),
              after(Client::ShopBuy, int{Product::SeasonalPackage_Legend_StepUp}, 3302)})},
        // events and modes
        {"goods of a week", with(Client::AttendanceWeeklyFinishedReward, int{GameConst::Attendance::ID::connect}, 0),
         cells("/user/shop/attendance/reward", {{"reward_type", Type::gold}, {"reward_amount", 5}})},
        {"next board", with(Client::EventToken_GoToNext, event),
         all({given(Type::event_treasure, 30, event), after(Client::EventToken_PickReward, event, 3),
              [=, this] {
                  // Uncovers the whole board of 5 by 5. Tile 7, for example, gives 7 % 5 = 2 and 7
                  // / 5 = 1, and tiles 0 to 24 meet each pair once.
                  for (int tile = 0; tile < 25; ++tile)
                      request(with(Client::EventToken_GetReward, event, tile % 5, tile / 5));
              }})},
        {"pass beyond its end", with(Client::BattlePass_GetExtraPointReward),
         all({given(Type::battle_pass_point, 4900), after(Client::BattlePass_GetStepReward, 1, 30, 1U)})},
        {"challenge's time", with(Client::ChallengeMode_GetSeasonAccPlayTimeReward, 1200),
         all({after(Client::ChallengeMode_Begin),
              [this] {
                  // Six selections come before the match, and the match then lasts 1200 frames,
                  // the same figure that the case claims.
                  for (int card = 0; card < 6; ++card) request(with(Client::ChallengeMode_Selection, 1));
                  play({.match_type = MatchType::challenge, .match_id = 7, .frames = 1200});
              }})},
        {"chapter", with(Client::SingleModeAccReward, 1, 6),
         [this] {
             // Wins stages 1 to 5 of chapter 1 in turn, reusing one match and putting a new
             // stage_id before each end.
             PlayedMatch match{MatchType::single_mode, PlayedMatch::won};
             match.parameters.put("chapter_id", 1);
             for (int stage = 1; stage <= 5; ++stage) {
                 match.parameters.put("stage_id", stage);
                 hub.ApplyMatchEndAckMember(endMatch(match));
             }
         }},
        {"co-op ticket", with(Client::CoopPvE_TicketBuy)},
        {"arena begun", with(Client::Arena_Change_Status, int{GameConst::ArenaMatch::Status::main}),
         after(Client::Arena_Enter, 0)},
        {"arena won", with(Client::Arena_Reward_Get),
         all({after(Client::Arena_Enter, 0),
              after(Client::Arena_Change_Status, int{GameConst::ArenaMatch::Status::main}),
              won(MatchType::arena, 10)})},
        {"attendance", with(Client::AttendanceRewards, newcomer, 1)},
        {"prize picked", with(Client::EventToken_PickReward, event, 3)},
        {"token", with(Client::EventToken_GetReward, event, 0, 0),
         [=, this] {
             give(Type::event_treasure, 30, event);
             request(with(Client::EventToken_PickReward, event, 3));
         }},
        {"pass points", with(Client::BattlePass_GetPointInstantly)},
        {"pass step", with(Client::BattlePass_GetStepReward, 1, 1, 1U), given(Type::battle_pass_point, 150)},
        {"challenge", with(Client::ChallengeMode_Begin)},
        {"challenge card", with(Client::ChallengeMode_Selection, 2), after(Client::ChallengeMode_Begin)},
        {"co-op deck", with(Client::CoopPvEDeckSave, 1, Ids{100, 304, 0, 0})},
        {"co-op card", with(Client::CoopPvE_DailyCardReset)},
        {"arena", with(Client::Arena_Enter, 0)},
        {"arena deck", with(Client::Arena_Deck_Reroll), after(Client::Arena_Enter, 0)},
        // progress
        {"milestone", with(Client::CompleteMilestone_byLeague, 250, 1)},
        {"story", with(Client::Honor_Story_MissionUpdate, 1000, 1, 1)},
        {"icon", with(Client::Honor_Icon_Change, 6), leaveGuild()},
        {"name tag", with(Client::Honor_NameTag_Change, 2), leaveGuild()},
        {"mail", with(Client::Mail_Claim_All),
         [this] {
             // The same mail as in mailed, but the slot is not needed because the case claims all
             // mail at once.
             arrange([](server::Dealing& dealing) {
                 sendMail(dealing.server, dealing.player, {4, {{Type::gold, 0, 40}}, "For you"});
             });
         }},
        {"name",
         [](AnswerCallback heard) { Client::RenameUser("Nia" + std::to_string(session().user_id), std::move(heard)); },
         leaveGuild()},
        {"country", with(Client::CountryCodeChange, std::string("FR"))},
        {"new day", with(Client::RefreshTimeBasedContent, 0U), [] { pass(Clock::day); }},
        {"quest", [this](AnswerCallback heard) { Client::Quest_Complete(slot, std::move(heard)); },
         [=, this] {
             // Looks up a normal random quest and reports its full goal as progress, so that there
             // is a finished quest to complete. If several fit, the last one found is used. The
             // type and goal are needed only here, while the slot stays for the case.
             int type = 0, goal = 0;
             arrange([&](server::Dealing& dealing) {
                 for (const auto& [key, quest] : dealing.player.rows.table("/user/quest"))
                     if (quest.integer("type") == GameConst::NewQuest::QuestType::random_quest_normal)
                         slot = quest.integer("slot_id"), type = quest.integer("type"), goal = quest.integer("p_goal");
             });
             request(with(Client::Quest_Update, Ids{type}, Ids{slot}, Ids{goal}));
         }},
        {"icon earned", with(Client::Honor_Icon_MissionComplete, Ids{21}), won(MatchType::ranked, 5)},
        {"one mail", [this](AnswerCallback heard) { Client::Mail_Claim(slot, std::move(heard)); }, mailed},
        {"coupon",
         [](AnswerCallback heard) {
             // The mishap meets the coupon, the first call sent. The answer that is heard and
             // checked is that of the mail query after it.
             Client::UseCoupon("WELCOME", [heard](const MsgPackMessage&) { Client::Mail_Query(heard); });
         }},
        {"address", with(Client::RegistEmail, 1, std::string("nia@example.com"))},
        {"lesson", with(Client::SaveTutorialStepSequence, 3)},
        {"rune taken off", with(Client::Unequip_Rune, 1),
         all({given(Type::rune, 1, 10001), after(Client::Equip_Rune, 1, 1000)})},
        // guild and friends
        {"guild's name", with(Client::Guild_Create_CheckName, std::string("Owls")), leaveGuild()},
        {"guild founded",
         with(Client::Guild_Create_Establish, 1, 2, std::string("Hoot"), std::string(), 1, 0, std::string("US")),
         [=, this] {
             // leaveGuild() only makes the step, and the second pair of brackets runs it. The name
             // is then checked with the user id in it, so that each run asks for a different one.
             leaveGuild()();
             request(with(Client::Guild_Create_CheckName, "Owls" + std::to_string(session().user_id)));
         }},
        {"guild's words", with(Client::Guild_Set_Desc_N_Setting, 1, 2, std::string("Hoot"), std::string("New"), 1, 0,
                               std::string("US"))},
        {"guild left", quit,
         [this] { request([&](AnswerCallback heard) { Client::Guild_Leave_Ban(other, std::move(heard)); }); }},
        {"promotion", [this](AnswerCallback heard) { Client::Guild_Member_UpdateRole(other, true, std::move(heard)); }},
        {"ban", [this](AnswerCallback heard) { Client::Guild_Leave_Ban(other, std::move(heard)); }},
        {"card wanted", with(Client::Guild_CardSupport_Request, 0, DateTime(), std::string(), 100)},
        {"card given",
         [this](AnswerCallback heard) {
             Client::Guild_CardSupport_Response(0, DateTime(), 100, other, 1, std::move(heard));
         },
         all({given(Type::card, 20, 100),
              [this] {
                  // The other member has to ask for card 100 before the player can give it. They
                  // get a session and the same castle level as the player, ask, and then the own
                  // session is taken up again.
                  const Session own = session();
                  arrange([&](server::Dealing& dealing) {
                      dealing.server.player(other)->session_id = 1;
                      dealing.server.player(other)->game().set("castle_level", 7);
                  });
                  become({other, 1});
                  ask(Client::Guild_CardSupport_Request, 0, DateTime(), "", 100);
                  become(own);
              }})},
        {"gift", with(Client::Guild_Get_Purchase_Gift, 1), bought({"ruby.3"})},
        {"support pack", with(Client::Guild_Get_Support_Pack), won(MatchType::ranked, 10)},
        {"talk", with(Client::Guild_Chat_Send, 0, DateTime(), std::string("Hello"))},
        {"guild joined", [this](AnswerCallback heard) { Client::Guild_Join_Req(slot, std::move(heard)); },
         [=, this] {
             // leaveGuild() also bans the other member, who is then free to head a second guild.
             // The "b" at the end keeps its name apart from those made in begin(). Here slot
             // carries the id of the guild to join.
             leaveGuild()();
             arrange([&](server::Dealing& dealing) {
                 server::Guild& guild = makeGuild(dealing.server, "Guild" + std::to_string(other) + "b");
                 guild.rows.row("/guild/setting").set("recruitment_type", 1);
                 guild.rows.row("/guild/setting").set("join_min_cp", 0);
                 server::Dealing member{dealing.server, *dealing.server.player(other)};
                 enterGuild(member, guild, GameConst::Guild::UserGrade::representation);
                 slot = guild.id();
             });
         }},
        {"raid deck", with(Client::Guild_Match_Raid_Deck_Save, 1, raiders)},
        {"raid tickets", with(Client::Guild_Match_Raid_DailyPay),
         all({raid, cells("/user/guild/match/raid", {{"daily_play_count", 99}})})},
        {"raid won", with(Client::Guild_Match_Raid_ClearReward),
         all({raid, after(Client::Guild_Match_Raid_Deck_Save, 1, raiders),
              [this] {
                  // The raid slot is the same 1 under which the step before has saved the deck, so
                  // the deck must be saved first.
                  PlayedMatch match{.match_type = MatchType::guild_raid, .point = 300'000};
                  match.parameters.put("raid_slot_id", 1);
                  play(match);
              }})},
        {"friend wanted", [this](AnswerCallback heard) { Client::Friend_RegisterReq(other, std::move(heard)); }},
        {"friend no more", [this](AnswerCallback heard) { Client::Friend_RegisterRemove(other, std::move(heard)); },
         befriend(1)},
    };
    for (const Case& test : cases)
        for (const auto mishap : {Mishaps::lost, Mishaps::doubled, Mishaps::late}) {
            // The mishap appears as its number: "research, mishap 2" is the doubled one, with 1
            // for lost and 3 for late.
            SCOPED_TRACE(std::string(test.name) + ", mishap " + std::to_string(mishap));
            begin();
            test.prepare();
            // Preparations may change the server behind the hub's back, so the hub starts afresh
            // from the server's rows. Settling afterwards keeps the mishap from falling on a
            // request that the hub sends by itself.
            loginAgain();
            settle();
            // Set before the mishap is armed. A late answer does not go through request(), which
            // would compare and clear the record, so it stays empty; otherwise the first request
            // of the next run would be measured against it.
            network->served = [&] { served = mishap == Mishaps::late ? "" : kept(); };
            network->next = mishap;
            if (mishap != Mishaps::late) {
                request(test.send);
            } else {
                bool heard = false;
                // Sent without waiting, since this answer arrives only after release(). Until then
                // the server's rows move on, which makes the rows in it old.
                test.send([&](const MsgPackMessage& answer) {
                    hub.PostProcess(answer);
                    heard = true;
                });
                arrange([&](server::Dealing& dealing) {  // changes all that the answer may have told
                    for (const int type : {Type::gold, Type::cash, Type::skill_point}) grant(dealing, {type, 0, 7});
                });
                // The same request again, now passing normally because the mishap is used up. Its
                // success is not checked, only that the hub ends with the right rows.
                test.send([&](const MsgPackMessage& answer) { hub.PostProcess(answer); });
                fetchNews();
                // Must come after the news: the hub has to know the newer rows before the old
                // answer reaches it, or nothing would be tested.
                network->release();
                EXPECT_TRUE(world.waitFor([&] { return heard; }));
            }
            expectWhatALoginBrings();
        }
}

// The same danger for the result of a match, which reaches the hub through ApplyMatchEndAckMember
// and not through PostProcess.
TEST_F(Answers, TheEndOfAMatchThatComesLateBringsNoOldRowsBack) {
    begin();
    loginAgain();
    const MatchEndSecondAckMember ack = endMatch({MatchType::ranked, PlayedMatch::won});
    // Changes the league row after the result was made, and the news tells the hub of it. If
    // applying the result put its older row back, the last comparison would show it as stale and
    // the row with the server's points as missing.
    cells("/user/league", {{"cur_point", 801}})();
    fetchNews();
    hub.ApplyMatchEndAckMember(ack);
    servers.run([&] { servers.game().resultHeard(session().user_id); });
    fetchNews();
    expectWhatALoginBrings();
}

}  // namespace
}  // namespace tarnhold
