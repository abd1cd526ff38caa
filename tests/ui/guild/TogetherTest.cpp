/*
 * Plays through the guild screens by tapping and typing, while arrange() changes the same guild on
 * the server behind the client's back. A typical case enters the guild tab, alters rows or adds
 * chat lines there, waits so that polling can bring the change over, and then checks what is on
 * view. The first case has two players on two devices instead, who learn of each other's deeds on
 * coming back to the social tab. The waits belong to the cases: checked too early, a screen would
 * still show its former state.
 */
#include "GuildJourney.h"
#include "server/LocalServers.h"
#include "server/game/GameServer.h"
#include "ui/guild/chat/UIGuildSupportResult.h"
#include "ui/guild/chat/UIGuild_CardView.h"
#include "ui/guild/chat/UIGuild_Support.h"
#include "ui/guild/home/UIGuildPage_Member.h"
#include "ui/guild/home/UIGuild_JoinRequest.h"
#include "ui/guild/home/UIGuild_Management.h"
#include "ui/guild/joining/GuildPage_Join.h"
#include "ui/guild/raid/UIGuildHunting.h"
#include "ui/lobby/menu/UIMenu_Button_Social.h"
#include "ui/modes/coop/UICoopInfo.h"
#include "ui/modes/rooms/UIPrivateMatch_Waiting.h"
#include "userdata/cards/CardItem.h"
#include "userdata/guild/GuildHuntingSystem.h"

namespace tarnhold {
namespace {

// Ends the membership and sends the notice that goes with it. The raid case that zeroes guild_id
// alone leaves out the notice, so there the player learns of it from a refusal.
void banish(server::Dealing& dealing) {
    dealing.player.rows.row("/user/guild").set("guild_id", 0);
    notifyOfGuild(dealing, server::rowOf({{"type", "leave"}, {"guild_name", "Mere Wardens"}}));
}

// Two players with a device each, who play in turn.
struct Friends : Guilds {
    // Handed to returnToDevice() as the device's number, so the order is that in which the devices
    // come into play: the founder's first, then the one from takeAnotherDevice().
    enum Who { founder, newcomer };

    void play(Who who) {
        returnToDevice(who);
        enterLobby();
        openTab(LobbyTab::social);
        wait(8);  // the chat is polled, and what has happened meanwhile is told
    }
    void askToJoin() {
        tapText("GUILD_UI_BY_NAME");
        tap(engine::findActive<GuildPage_Search>()->inputField_guildName);
        // Part of the name in small letters is enough to find "Fell Walkers".
        type("fell");
        tapText("GUILD_UI_SEARCH");
        tapText("Fell Walkers");
        waitFor<UIGuild_Info>();
        tapText("GUILD_INFO_JOIN");
        // Asking makes no member yet; the founder has to let the player in.
        EXPECT_FALSE(guilds::isMember());
    }
    static Ref<GuildPage_MemberItem> lastMember() {
        const auto list = UIGuild::instance()->guild_page_member()->scrollRect;
        // Laid out from the end, the list is sure to have a row for its last member. Callers ask
        // anew for each tap, as a confirmed change may have laid the list out again.
        list->RefillCellsFromEnd();
        return list->rows().back()->get<GuildPage_MemberItem>();
    }
};

TEST_F(Friends, TheyFindEachOtherTalkHelpAndPart) {
    const auto page = nameNewGuild("Fell Walkers");
    // Moves the type one step on before founding. The journey needs a guild that takes
    // applications, since askToJoin() expects not to be let in at once.
    tap(page->viewport->find("type_arrows/right"));
    found(page);
    waitFor<UIGuild>();
    wait(3);

    int wanted = 0;
    // The card is picked on the server, and its id is carried out so that the same one can be
    // found among the client's choices.
    arrange([&](server::Dealing& dealing) { wanted = robot::wantedCard(dealing); });
    tap(part("pages/chat/cards"));
    tap(waitFor<UIGuild_CardView>()->uiRequestButton);
    for (const auto& choice : all<UIGuild_Support_CardItem>(waitFor<UIGuild_Support>()))
        if (choice->refID() == wanted) tap(choice->uiButton);
    tapText("GUILD_UI_SEND_REQUEST");
    // Counted before anybody has given, to be compared with copies + 1 once the newcomer has.
    const int copies = userData().FindCard(wanted)->count;

    takeAnotherDevice();
    enterLobby(robot::Account::loner);
    openTab(LobbyTab::social);
    askToJoin();

    play(founder);
    // The first button of the row turns the applicant down, which is why the newcomer has to ask a
    // second time.
    tap(all<UISocial_ChatItem_JoinRequest>(chat()).at(0)->arr_btn.at(0));
    waitFor("the end of the request", [&] { return all<UISocial_ChatItem_JoinRequest>(chat()).empty(); });

    play(newcomer);
    askToJoin();

    play(founder);
    tap(part("head/manage"));
    tapText("GUILD_UI_APPLICANTS");
    tap(all<UIGuild_Members_Item>(waitFor<UIGuild_JoinRequest>()).at(0));
    tapText("PROFILE_ACCEPT");
    wait(6);
    EXPECT_TRUE(all<UIGuild_Members_Item>(UIGuild_JoinRequest::instance()).empty());
    EXPECT_EQ(guilds::membersOf(guilds::own()).size(), 2U);

    play(newcomer);
    ASSERT_TRUE(UIGuild::isShown());
    tapText("GUILD_UI_WRITE");
    type("Here is one for you");
    press("Return");
    tap(part("pages/chat/cards"));
    tap(all<UISocial_ChatItem_Supprot>(waitFor<UIGuild_CardView>()).at(0)->btn_support);
    wait(3);

    play(founder);
    EXPECT_EQ(all<UISocial_ChatItem_Conversation>(chat()).back()->txt_chat->text, "Here is one for you");
    EXPECT_EQ(userData().FindCard(wanted)->count, copies + 1);
    tap(part("pages/chat/cards"));
    EXPECT_EQ(all<UIGuildSupportResult_Supporter>(waitFor<UIGuildSupportResult>()).size(), 1U);
    back();

    tap(part("tabs/members"));
    tapText("GUILD_UI_MANAGE");
    // Up, down, and only then out. After the exile the founder is alone in the guild that is
    // dissolved.
    tap(lastMember()->btn_advancement);
    confirm();
    tap(lastMember()->btn_demote);
    confirm();
    tap(lastMember()->btn_exile);
    confirm();
    tap(part("head/manage"));
    tapText("GUILD_INFO_DISSOLUTION");
    confirm();
    waitFor<UIGuildJoin>();

    play(newcomer);
    EXPECT_FALSE(guilds::isMember());
    EXPECT_TRUE(UIGuildJoin::isShown());
}

TEST_F(Guilds, OlderLinesComeWhenTheyAreAskedFor) {
    robot::enterGuildTab(*this);
    arrange([](server::Dealing& dealing) {
        server::Guild& guild = *guildOf(dealing.server, dealing.player);
        for (int line = 1; line <= 60; ++line)
            addChat(dealing, guild, "chat",
                    server::rowOf({{"type", "normal"}, {"msg", "Line " + std::to_string(line)}}));
    });
    // A restart makes the client begin with what the server hands it on entry, not with lines
    // gathered while they were added.
    quit();
    enterLobby();
    openTab(LobbyTab::social);
    wait(3);
    EXPECT_TRUE(sees("Line 60"));
    pass(TimeSpan::fromSeconds(3700));
    wait(2);
    // 3700 seconds are an hour, a minute and 40 seconds. A little more has gone by since the line
    // was written, so the match relies on a label that is coarser than seconds.
    EXPECT_TRUE(sees(uiText("GUILD_MESSAGE_TIME", StringManager::MakeTimeSpanString2(TimeSpan::fromSeconds(3700)))));
    const int held = userData().getGuildMessageCount();
    tap(part("pages/chat/older"));
    EXPECT_GT(userData().getGuildMessageCount(), held);
    EXPECT_TRUE(sees("Line 19"));
}

TEST_F(Guilds, WhatIsSeenOrSettledIsNoNewsAnyMore) {
    robot::enterGuildTab(*this);
    // Lets a resident act on the same server, so that the helpers for the player's own dealings
    // work for others too.
    const auto asResident = [](server::Dealing& dealing, const char* name) {
        return server::Dealing{dealing.server, *dealing.server.playerNamed(name)};
    };
    arrange([&](server::Dealing& dealing) {
        server::Guild& guild = *guildOf(dealing.server, dealing.player);
        const int ingrith = asResident(dealing, "Ingrith").player.user_id;
        // An open request of another member, with 0 of 10 cards given, which is what lights the
        // mark on the chat tab. The resident's id serves as key, slot and user alike.
        guild.rows.add("/guild/cardsupport/request", ingrith,
                       server::rowOf({{"slot_id", ingrith},
                                      {"user_id", ingrith},
                                      {"event_time", guild.eventTime(dealing.now())},
                                      {"request_sequence", 1},
                                      {"request_card_ref_id", robot::wantedCard(dealing)},
                                      {"request_card_amount", 10},
                                      {"response_card_amount", 0}}));
        robot::fillNews(dealing);
    });
    wait(8);
    const auto tab = UIMenu_Button_Social::instance();
    EXPECT_TRUE(tab->tr_chat_noti->active());
    tap(part("pages/chat/cards"));
    waitFor<UIGuild_CardView>();
    // Looking at the cards is enough to put the mark out; nothing has been given.
    EXPECT_FALSE(tab->tr_chat_noti->active());
    back();

    EXPECT_EQ(all<UISocial_ChatItem_JoinRequest>(chat()).size(), 2U);
    arrange([&](server::Dealing& dealing) {  // one of them goes elsewhere
        server::Dealing ailith = asResident(dealing, "Ailith");
        // Ailith now heads a guild of her own, so her request here has lapsed without anyone
        // answering it. Of the two rows one must go with the next poll.
        enterGuild(ailith, makeGuild(dealing.server, "Fell Walkers"), guilds::Grade::representation);
    });
    wait(8);
    EXPECT_EQ(all<UISocial_ChatItem_JoinRequest>(chat()).size(), 1U);
}

TEST_F(Guilds, TheChatTellsWhoGotTheGuild) {
    robot::enterGuildTab(*this);
    tap(part("tabs/members"));
    tapText("GUILD_UI_MANAGE");
    // Advancing this member hands the guild over, as the check for the new head's name below
    // shows.
    tap(all<GuildPage_MemberItem>(UIGuild::instance()->guild_page_member()).at(2)->btn_advancement);
    confirm();
    tap(part("tabs/chat"));
    wait(8);
    const std::string heir = guilds::own().GetGuildMember_Representation()->name;
    EXPECT_TRUE(sees(uiText("GUILD_MESSAGE_DELEGATE_2", "Aldith", heir)));
    arrange([](server::Dealing& dealing) {  // the next head changes nothing about that
        server::Guild& guild = *guildOf(dealing.server, dealing.player);
        // All are lowered before one is raised, so that the guild has a single head again.
        for (server::SyncRow* member : guild.members()) member->set("grade", guilds::Grade::normal);
        guild.member(dealing.player.user_id)->set("grade", guilds::Grade::representation);
    });
    quit();
    enterLobby();
    openTab(LobbyTab::social);
    wait(3);
    // The heir no longer leads the guild, yet the line must still name them. It would fail if the
    // name were looked up by grade when the chat is loaded.
    EXPECT_TRUE(sees(uiText("GUILD_MESSAGE_DELEGATE_2", "Aldith", heir)));
}

TEST_F(Guilds, WhoReadsAboutTheirGuildSeesThatItIsTheirsNow) {
    robot::enterGuildTab(*this, guilds::Grade::vice_representation);
    tap(part("head/manage"));
    // Opened on top of the management screen, so that both are there when the head changes and
    // both have to follow.
    UIGuild_Info::instance()->Show(guilds::own().guild->guild_id, {}, false);
    settle();
    arrange([](server::Dealing& dealing) {
        server::Guild& guild = *guildOf(dealing.server, dealing.player);
        server::Dealing head{dealing.server, *dealing.server.playerNamed("Leofric")};
        // The old head steps down first, so the guild doesn't have two at once.
        guild.member(head.player.user_id)->set("grade", guilds::Grade::vice_representation);
        guild.member(dealing.player.user_id)->set("grade", guilds::Grade::representation);
        const JsonObject raised =
            server::rowOf({{"type", "promote"}, {"common_user_info", userInfoOf(dealing.player, guild)}});
        // Written in the former head's name, with the promoted player inside data_lv2.
        addChat(head, guild, "notify", server::rowOf({{"type", "promote"}, {"data_lv2", raised}}));
    });
    wait(8);
    const std::string& own = userData().game_data()->name;
    EXPECT_EQ(UIGuild_Info::instance()->txt_guild_owner_name->text, own);
    EXPECT_EQ(UIGuild_Management::instance()->txt_guild_owner_name->text, own);
    EXPECT_TRUE(UIGuild_Management::instance()->btn_modify_info->node()->active());
}

TEST_F(Guilds, ARefusalTellsWhy) {
    lookAt("Reed Runners");
    arrange([](server::Dealing& dealing) {
        // The limit drops after the guild's page has been opened, so the client still offers to
        // join and the refusal comes from the server.
        guildOf(dealing.server, *dealing.server.playerNamed("Fenwick"))->self().set("member_max_count", 6);
    });
    tapText("GUILD_INFO_JOIN");
    EXPECT_TRUE(sees("GUILD_ALARM_FAIL_FULL"));
    EXPECT_FALSE(guilds::isMember());
}

TEST_F(Guilds, TheSloganIsChangedAndTakenAway) {
    robot::enterGuildTab(*this);
    const auto notice = UIGuild::instance()->popup_notice;
    // The empty slogan comes second, so it has a real one to take away.
    for (const std::string slogan : {"Up the fell", ""}) {
        tap(part("head/notice"));
        notice->if_title->set(slogan);
        tap(notice->btn_save);
        EXPECT_EQ(UIGuild::instance()->txt_notice->text, slogan);

        tap(part("head/manage"));
        tapText("GUILD_UI_EDIT");
        // Changes only the type and saves. The slogan has to survive that, the empty one included.
        tap(waitFor<UIGuild_Info>()->tr_modify_info->find("type/right"));
        tapText("GUILD_SAVE_BTN");
        EXPECT_EQ(guilds::own().guild_desc->slogan, slogan);
        back();
    }
    tap(part("head/notice"));
    back();
    EXPECT_FALSE(notice->node()->active());
}

TEST_F(Guilds, RaidTicketsAreBoughtAndANewDayBringsNewOnes) {
    using Raid = GuildHuntingSystem;
    robot::enterGuildTab(*this);
    arrange([](server::Dealing& dealing) {
        // As many plays as a day allows leave no ticket, which is the state in which one can be
        // bought.
        dealing.player.rows.row("/user/guild/match/raid").set("daily_play_count", Raid::daily_ticket_amount());
    });
    robot::enterRaid(*this);
    back();  // the rewards
    const auto screen = UIGuildHunting::instance();
    ASSERT_EQ(Raid::remain_play_ticket(), 0);
    const std::int64_t had = userData().game_data()->Cash();
    // Taken from the label, so that what is shown is held against what is really paid.
    const int price = std::stoi(screen->txt_buy_payment_amount->text);
    tap(screen->btn_buy_ticket);
    confirm();
    EXPECT_EQ(userData().game_data()->Cash(), had - price);
    EXPECT_EQ(Raid::remain_play_ticket(), Raid::daily_ticket_amount());
    EXPECT_EQ(screen->txt_remain_buyable->text, "(1/2)");

    int resets = 0;
    servers().run([&] {
        // Refuses the first reset and lets later ones pass, counting both. It is set through
        // run(), like other changes to the servers' own state.
        servers().game().on("Guild_Match_Raid_DailyReset", [&](server::GameCall&) {
            if (++resets == 1) throw server::Refusal(NetConst::ErrorCode::INVALID_CONDITION);
        });
    });
    pass(Raid::RemainResetTime() + TimeSpan::fromSeconds(1));
    const int requests = network().requests();
    wait(10);
    // Trying again must not turn into a flood of calls while the refusal stands.
    EXPECT_LT(network().requests() - requests, 40);
    EXPECT_EQ(resets, 2);  // it tries again
    EXPECT_EQ(screen->txt_remain_buyable->text, "(2/2)");
    EXPECT_FALSE(screen->loading_indicator->active());
}

TEST_F(Guilds, ARaidThatEndsIsOverOnTheGuildsPage) {
    robot::enterGuildTab(*this);
    tapText("GUILD_UI_BATTLES");
    ASSERT_TRUE(sees("GUILD_UI_ENTER"));
    pass(GuildHuntingSystem::RemainTime() + TimeSpan::fromSeconds(1));
    wait(3);
    EXPECT_FALSE(sees("GUILD_UI_ENTER"));
}

TEST_F(Guilds, ARaidThatEndsWhileItIsLookedAtIsOverOnTheGuildsPageBehind) {
    robot::enterGuildTab(*this);
    robot::enterRaid(*this);
    // Two jumps keep the new day apart from the raid's end. Five seconds are left, one goes by in
    // the wait, and six more lead two seconds past the end.
    pass(GuildHuntingSystem::RemainTime() - TimeSpan::fromSeconds(5));
    wait(1);  // the new day's raid has come
    pass(TimeSpan::fromSeconds(6));
    waitFor("the guild's page", [] { return !UIGuildHunting::isShown(); });
    wait(3);
    EXPECT_FALSE(sees("GUILD_UI_ENTER"));
}

TEST_F(Guilds, WhoWasBanishedMeanwhileIsLedOutOfTheRaid) {
    robot::enterGuildTab(*this);
    // No notice is sent, so the page still offers the raid and its rewards until the server
    // refuses.
    arrange([](server::Dealing& dealing) { dealing.player.rows.row("/user/guild").set("guild_id", 0); });
    tapText("GUILD_UI_BATTLES");
    tapText("GUILD_UI_REWARDS");
    tapText("GUILD_UI_TAKE");
    EXPECT_TRUE(sees("GUILD_ALARM_FAIL_OUT"));
    tapText("GUILD_UI_ENTER");
    wait(3);
    EXPECT_FALSE(UIGuildHunting::isShown());
}

TEST_F(Guilds, WhoIsBanishedIsLedOutWithinSeconds) {
    robot::enterGuildTab(*this);
    arrange(banish);
    wait(12);
    EXPECT_FALSE(UIGuild::isShown());
    EXPECT_TRUE(UIGuildJoin::isShown());
}

TEST_F(Guilds, WhoIsBanishedDoesntWaitForTheGuildAnyMore) {
    robot::enterGuildTab(*this);
    tap(part("pages/chat/battle"));
    tapText("GUILD_TOGETHER_PVP_BTN");
    tapText("GUILD_TOGETHER_SEND_BTN");
    waitFor<UIPrivateMatch_Waiting>();
    arrange(banish);
    wait(65);
    EXPECT_FALSE(UIPrivateMatch_Waiting::isShown());
    EXPECT_TRUE(UIGuildJoin::isShown());
}

TEST_F(Guilds, WhoIsBanishedWhileTheyChooseCardsDoesntCallTheGuildAnyMore) {
    robot::enterGuildTab(*this);
    tap(part("pages/chat/battle"));
    tapText("CO_OP_POPUP_TITLE");
    tapText("COOP_EDIT_DECK");
    arrange(banish);
    wait(65);
    back();
    // The invitation lay beneath the deck screen and must still be there on return, although the
    // player has been out for over a minute. It closes only during the wait after that.
    EXPECT_TRUE(UICoopInfo::isShown());
    wait(65);
    EXPECT_FALSE(UICoopInfo::isShown());
    EXPECT_TRUE(UIGuildJoin::isShown());
}

TEST_F(Guilds, WhoIsLetInSeesTheRaidThatIsOpen) {
    enterLobby(robot::Account::loner);
    openTab(LobbyTab::social);
    arrange([](server::Dealing& dealing) {
        robot::joinGuild(dealing, guilds::Grade::normal);
        // The membership was made on the server alone; this notice tells the running client, which
        // then has to fetch the raid as well.
        notifyOfGuild(dealing, server::rowOf({{"type", "join_ack"},
                                              {"guild_name", "The Long Table"},
                                              {"data_lv2", server::rowOf({{"type", "accept"}})}}));
    });
    wait(65);
    tapText("GUILD_UI_BATTLES");
    EXPECT_TRUE(sees("GUILD_UI_ENTER"));
}

}  // namespace
}  // namespace tarnhold
