/*
 * Plays guild life through the screens, while arrange reaches into the server's data behind the
 * client's back. A test enters as some account, taps its way to a page and then checks what is
 * shown or what the client holds in guilds::own and userData. Changes made through arrange leave
 * the client with an outdated view on purpose, and the next tap, the next entry or the news
 * arriving within seconds has to bring it up to date.
 */
#include "GuildJourney.h"
#include "core/constants/NetConst.h"
#include "match/client/MatchClient.h"
#include "refdata/battle/RefActor.h"
#include "robot/Match.h"
#include "server/game/GameServer.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/collection/deck/SelectDeckView.h"
#include "ui/guild/chat/UIGuildChatEmoticon.h"
#include "ui/guild/chat/UIGuild_CardView.h"
#include "ui/guild/chat/UIGuild_Gift.h"
#include "ui/guild/chat/UIGuild_Support.h"
#include "ui/guild/home/UIGuildPage_Member.h"
#include "ui/guild/home/UIGuild_Emblem.h"
#include "ui/guild/home/UIGuild_Management.h"
#include "ui/guild/joining/GuildPage_SelectEmblem.h"
#include "ui/guild/raid/UIGuildHunting.h"
#include "ui/guild/raid/UIGuildHuntingDeck.h"
#include "ui/guild/raid/UIGuildHuntingRewardAvaliables.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/lobby/menu/UIMenu_Button_Social.h"
#include "userdata/cards/CardItem.h"
#include "userdata/guild/GuildHuntingSystem.h"
#include "userdata/guild/chat/GuildMessage.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {
namespace {

TEST_F(Guilds, OneIsFoundedWithItsEmblemAndDissolvedAgain) {
    enterLobby(robot::Account::loner);
    const std::int64_t gold = userData().game_data()->gold;
    openTab(LobbyTab::social);
    tapText("GUILD_CREATE_TITLE");
    const auto page = UIGuildJoin::instance()->guildPage_Make;
    tap(page->arr_input_field[GuildForm::name]);
    // Of this input the outer spaces, the zero-width space U+200B and the Arabic letter U+0639
    // must go, while the markup and the {0} stay as plain characters, which gives "<b>Fell{0}".
    type(" <b>Fe\u200bll\u0639{0} ");
    // Founding before the name has been checked must be refused, which is why the check follows
    // only afterwards.
    tap(page->viewport->find("found"));
    EXPECT_TRUE(sees("GUILD_ALARM_NAME_NOTCHECK"));
    tap(page->btn_doubleCheck);

    tap(page->node()->find("change_emblem"));
    tap(engine::findActive<GuildPage_SelectEmblem>()->emblem_items.at(7));
    tapText("GUILD_UI_CHOOSE");
    found(page);
    EXPECT_EQ(waitFor<UIGuild>()->ui_guild_emblem->index_bg(), 7);
    EXPECT_EQ(UIGuild::instance()->txt_support_box_count->text, "-");  // until the server tells of the new guild's box
    EXPECT_FALSE(UIGuildJoin::isShown());
    EXPECT_EQ(guilds::own().guild->name, "<b>Fell{0}");
    EXPECT_EQ(userData().game_data()->gold, gold - GuildForm::make_payment_amount());

    wait(3);
    tap(part("head/manage"));
    tapText("GUILD_INFO_DISSOLUTION");
    confirm();
    waitFor<UIGuildJoin>();
    EXPECT_FALSE(guilds::isMember());
    EXPECT_FALSE(UIGuild::isShown());
}

TEST_F(Guilds, WhatOthersDoMeanwhileIsTold) {
    const auto page = nameNewGuild("Fell Walkers");
    int rival = 0;
    // The name was free when it was checked and is taken before the founding, so the server has to
    // refuse it a second time round. The id is kept to remove the rival again below.
    arrange([&](server::Dealing& dealing) { rival = makeGuild(dealing.server, "Fell Walkers").id(); });
    found(page);
    EXPECT_TRUE(sees("GUILD_ALARM_NAME_USED"));
    wait(3);
    tap(page->btn_doubleCheck);
    EXPECT_TRUE(sees("GUILD_ALARM_NAME_USED"));
    arrange([&](server::Dealing& dealing) { dealing.server.guilds.erase(rival); });

    back();
    lookAt("Reed Runners");
    arrange([](server::Dealing& dealing) {
        // Removes the guild whose sheet is open, found through one of its members, so the join
        // button now points at nothing.
        dealing.server.guilds.erase(guildOf(dealing.server, *dealing.server.playerNamed("Fenwick"))->id());
    });
    tapText("GUILD_INFO_JOIN");
    EXPECT_TRUE(sees("GUILD_ALARM_FAIL_GONE"));
}

TEST_F(Guilds, AnOpenOneIsJoinedAfterARefusalAndTalkedTo) {
    lookAt("Reed Runners");
    // The refusal must leave the sheet open and usable, since the same button is tapped again
    // below and then has to succeed.
    refuseNext(NetConst::ErrorCode::INVALID_CONDITION);
    tapText("GUILD_INFO_JOIN");
    EXPECT_TRUE(sees(uiText("ERROR_SERVER_RESPONSE_FAIL", NetConst::ErrorCode::INVALID_CONDITION)));
    EXPECT_FALSE(guilds::isMember());
    wait(3);
    tapText("GUILD_INFO_JOIN");
    const auto chat = waitFor<UIGuild>()->pageChat;

    tapText("GUILD_UI_WRITE");
    type("  <size=90>hello  ");
    press("Return");
    settle();
    EXPECT_EQ(all<UISocial_ChatItem_Conversation>(chat).back()->txt_chat->text, engine::literal("<size=90>hello"));

    // Picks an emoticon that isn't owned yet, grants it and puts it into slot 0, so that the first
    // item of the chat's picker is sure to be usable.
    const int emoticon = EmoticonManager_Client::instance()->not_aquried_array().at(0)->emoticon_id();
    give(GameConst::RewardType::emoticon, 1, emoticon);
    EmoticonManager_Client::instance()->CheckAndUpdateAquired();
    EmoticonManager_Client::instance()->UpdateDeckSlot(0, emoticon);
    tap(part("pages/chat/emoticons"));
    refuseNext(NetConst::ErrorCode::INVALID_CONDITION);
    // The first tap is refused and must leave the picker open for the second, which sends and
    // closes it. One row in the chat shows that the refused try left nothing behind.
    for (int tries = 0; tries < 2; ++tries) tap(waitFor<UIGuildChatEmoticon>()->emoticonItems.at(0));
    EXPECT_FALSE(UIGuildChatEmoticon::isShown());
    EXPECT_EQ(all<UISocial_ChatItem_Emoticon>(chat).size(), 1U);
}

TEST_F(Guilds, AnApplicantIsAcceptedInTheChat) {
    robot::enterGuildTab(*this);
    tap(part("head/manage"));
    tapText("GUILD_UI_EDIT");
    tap(waitFor<UIGuild_Info>()->btn_change_emblem);
    back();
    tap(UIGuild_Info::instance()->tr_modify_info->find("type/right"));
    tapText("GUILD_SAVE_BTN");
    // One tap to the right must have led to this type. The rest relies on it, since otherwise the
    // applicant would not have to wait for anybody's consent.
    ASSERT_EQ(guilds::own().guild_setting->recruitment_type, guilds::Recruitment::After_Examination);
    quit();

    takeAnotherDevice();
    lookAt("The Long Table");
    tapText("GUILD_INFO_JOIN");
    EXPECT_FALSE(guilds::isMember());
    // Read before quitting, because the last part runs as another member and needs the id to
    // recognise the applicant.
    const int applicant = userData().game_data()->user_id;
    quit();

    takeAnotherDevice();
    robot::enterGuildTab(*this, guilds::Grade::vice_representation);
    const auto chat = UIGuild::instance()->pageChat;
    chat->scrollRect->RefillCellsFromEnd(4);
    tap(all<UISocial_ChatItem_JoinRequest>(chat).at(0)->arr_btn.at(1));
    waitFor("the applicant's row", [&] { return guilds::own().GetGuildMember(applicant) != nullptr; });
}

TEST_F(Guilds, WhoHasBeenLetInMeanwhileSeesTheirGuild) {
    lookAt("The Long Table");
    // The player is already a member on the server while the sheet still offers to join. The tap
    // must then lead to their guild instead of ending in an error.
    arrange([](server::Dealing& dealing) { robot::joinGuild(dealing, guilds::Grade::elite); });
    tapText("GUILD_INFO_JOIN");
    EXPECT_EQ(waitFor<UIGuild>()->txt_guild_name->text, "The Long Table");
    EXPECT_FALSE(UIGuild_Info::isShown());
}

TEST_F(Guilds, AnApplicantHearsWithinSecondsThatTheyAreIn) {
    lookAt("The Long Table");
    arrange([](server::Dealing& dealing) {
        // Changed after the sheet was opened, so the client still shows the former type. The
        // server's setting has to decide, and the tap turns into an application.
        guildOf(dealing.server, *dealing.server.playerNamed("Leofric"))
            ->rows.row("/guild/setting")
            .set("recruitment_type", guilds::Recruitment::After_Examination);
    });
    tapText("GUILD_INFO_JOIN");
    wait(1);
    EXPECT_FALSE(guilds::isMember());
    back();
    openTab(LobbyTab::battle);
    arrange([](server::Dealing& dealing) {
        // A second dealing in the name of another player, so that the greeting below is written by
        // that member and not by the applicant.
        server::Dealing head{dealing.server, *dealing.server.playerNamed("Leofric")};
        server::Guild& guild = *guildOf(dealing.server, head.player);
        enterGuild(dealing, guild, guilds::Grade::normal);
        notifyOfGuild(dealing, server::rowOf({{"type", "join_ack"},
                                              {"guild_name", "The Long Table"},
                                              {"data_lv2", server::rowOf({{"type", "accept"}})}}));
        addChat(head, guild, "chat", server::rowOf({{"type", "normal"}, {"msg", "Welcome!"}}));
    });
    // Nothing is tapped in this time, so membership and the count of one unread message can reach
    // the client only through its own regular requests.
    wait(8);
    EXPECT_TRUE(guilds::isMember());
    EXPECT_EQ(UIMenu_Button_Social::instance()->txt_chat_count->text, "1");
    openTab(LobbyTab::social);
    EXPECT_TRUE(UIGuild::isShown());
}

TEST_F(Guilds, NewsLeavesWhatIsBeingEditedAlone) {
    robot::enterGuildTab(*this);
    tap(part("head/manage"));
    tapText("GUILD_UI_EDIT");
    const auto sheet = waitFor<UIGuild_Info>();
    const std::string before = sheet->if_introduce->get();
    // With an empty introduction the checks below couldn't tell a text that was kept from one that
    // had been wiped.
    EXPECT_NE(before, "");
    tap(sheet->btn_change_introduce);
    type(" Bring bread.");
    arrange([](server::Dealing& dealing) { robot::fillNews(dealing); });
    wait(8);
    EXPECT_EQ(sheet->if_introduce->get(), before + " Bring bread.");
    // The first step back gives up the edit alone: the former text returns and the sheet stays
    // open.
    back();
    EXPECT_EQ(sheet->if_introduce->get(), before);
    EXPECT_TRUE(UIGuild_Info::isShown());
}

TEST_F(Guilds, TheHeadPromotesAndBanishes) {
    robot::enterGuildTab(*this);
    tap(part("tabs/members"));
    tapText("GUILD_UI_MANAGE");
    const auto page = UIGuild::instance()->guild_page_member();
    // Looks the row up afresh at each use, because promoting or banishing somebody changes the
    // list and a row kept from before might show another member.
    const auto lastRow = [&] {
        page->scrollRect->RefillCellsFromEnd();
        return page->scrollRect->rows().back()->get<GuildPage_MemberItem>();
    };
    const int promoted = lastRow()->member_data()->user_id, count = page->scrollRect->totalCount;
    tap(lastRow()->btn_advancement);
    confirm();
    EXPECT_EQ(guilds::own().GetGuildMember(promoted)->grade, guilds::Grade::elite);

    const auto overview = [&] {
        tap(part("head/manage"));
        return waitFor<UIGuild_Management>()->lsr_members->totalCount;
    };
    // Called just to open the overview, whose count is ignored here; the tab tapped next has to
    // list as many members as the page does.
    overview();
    tapText("GUILD_UI_MEMBERS");
    EXPECT_EQ(UIGuild_Management::instance()->lsr_members->totalCount, count);
    back();

    const int banished = lastRow()->member_data()->user_id;
    tap(lastRow()->btn_exile);
    confirm();
    EXPECT_EQ(page->scrollRect->totalCount, count - 1);
    for (const auto& row : all<GuildPage_MemberItem>(page)) EXPECT_NE(row->member_data()->user_id, banished);
    EXPECT_EQ(overview(), count - 1);
}

TEST_F(Guilds, TheOverviewComesBackWithoutAMemberBanishedOnTheProfile) {
    robot::enterGuildTab(*this);
    tap(part("head/manage"));
    const auto members = waitFor<UIGuild_Management>()->lsr_members;
    tapText("GUILD_UI_MEMBERS");
    const int count = members->totalCount;
    members->RefillCellsFromEnd();
    tap(members->rows().back());
    tap(waitFor<UIProfile>()->btn_guild_ban);
    confirm();
    // The profile was opened from the overview, so after the ban the overview must be back in
    // front, and the list held since the start must have lost one member.
    EXPECT_TRUE(UIGuild_Management::isShown());
    EXPECT_EQ(members->totalCount, count - 1);
}

TEST_F(Guilds, CardsAreGivenUntilTheRequestIsCompleteAndAskedFor) {
    robot::enterGuildTab(*this);
    tap(part("pages/chat/cards"));
    const auto board = waitFor<UIGuild_CardView>();
    // Fetched anew for each gift, as the board may rebuild its rows. After the second gift the
    // request is complete and the board is empty, so this must not be called then.
    const auto row = [&] { return all<UISocial_ChatItem_Supprot>(board).at(0); };
    // The cast to a reference throws if the first row holds another kind of message, so the test
    // stops here instead of counting the wrong card.
    const auto card = userData().FindCard(dynamic_cast<GuildMessageSupprot&>(*row()->message()).request_card_ref_id);
    const int copies = card->count, allowance = board->cur_remain_response_count();
    for (int gift = 0; gift < 2; ++gift) {
        tap(row()->btn_support);
        wait(3);
    }
    EXPECT_EQ(card->count, copies - 2);
    EXPECT_EQ(board->cur_remain_response_count(), allowance - 2);
    EXPECT_TRUE(all<UISocial_ChatItem_Supprot>(board).empty());

    tap(board->uiRequestButton);
    for (const auto& choice : all<UIGuild_Support_CardItem>(waitFor<UIGuild_Support>()))
        if (choice->refID() == card->ref_id) tap(choice->uiButton);
    tapText("GUILD_UI_SEND_REQUEST");
    EXPECT_TRUE(sees("GUILD_REQUEST_FROM_MY"));
}

TEST_F(Guilds, AGiftAndTheSupportBoxAreTakenOnce) {
    robot::enterGuildTab(*this);
    tap(part("head/gifts"));
    tap(all<UISocial_ChatItem_Gift>(waitFor<UIGuild_Gift>()).at(0)->btn_get_gift);
    wait(3);
    closeGreetings();
    EXPECT_EQ(guilds::own().dic_user_guild_purchase_gift.size(), 1U);
    EXPECT_TRUE(all<UISocial_ChatItem_Gift>(UIGuild_Gift::instance()).empty());

    openTab(LobbyTab::social);
    tap(UIGuild::instance()->btn_get_support_box);
    wait(3);
    EXPECT_FALSE(UIGuild::instance()->btn_get_support_box->enabled());
}

TEST_F(Guilds, ARoadThatAFriendHasJustClearedIsPaid) {
    robot::enterGuildTab(*this);
    robot::enterRaid(*this);
    tap(waitFor<UIGuildHuntingRewardAvaliables>()->btn_claim_all);
    waitFor("the end of the claim", [] { return !UIGuildHuntingRewardAvaliables::isShown(); });
    back();
    // Puts the player's own entries back to unclaimed after the claim, as if a road had been
    // cleared since. The client still believes that nothing is left, so the rewards button has to
    // ask the server.
    arrange([](server::Dealing& dealing) {
        for (auto& [key, fighter] :
             guildOf(dealing.server, dealing.player)->rows.table("/guild/match/raid/slot/member"))
            if (fighter.integer("user_id") == dealing.player.user_id) fighter.set("raid_reward", 0);
    });
    tapText("GUILD_UI_REWARDS");
    wait(1);
    EXPECT_TRUE(UIGuildHuntingRewardAvaliables::isShown());
}

TEST_F(Guilds, ARaidRewardIsClaimedOnceAndAStageIsFoughtWithASavedDeck) {
    robot::enterGuildTab(*this);
    robot::enterRaid(*this);
    tap(waitFor<UIGuildHuntingRewardAvaliables>()->btn_claim_all);
    waitFor("the end of the claim", [] { return !UIGuildHuntingRewardAvaliables::isShown(); });
    EXPECT_FALSE(GuildHuntingSystem::HasRewardables());

    tap(UIGuildHunting::instance()->stages.at(0));
    const auto deck = waitFor<UIGuildHuntingDeck>();
    // No deck has been saved yet, so the start must be refused with a hint. The same button works
    // once the places are filled and saved.
    tap(deck->btn_start_battle);
    EXPECT_TRUE(sees("GUILD_HUNT_DECK_SET_TOAST_01"));
    tapText("GUILD_UI_EDIT");
    const auto editor = waitFor<UIGuildHuntingDeckEditor>();
    for (const auto& place : editor->built_slots) {
        tap(all<SelectCardSlot>(editor).at(0));
        tap(place);
    }
    tapText("GUILD_SAVE_BTN");
    // Read before the match, so that the check afterwards shows that one fight costs exactly one
    // ticket.
    const int tickets = GuildHuntingSystem::remain_play_ticket();

    deck->btn_start_battle->click();
    waitFor("the match", [] { return static_cast<bool>(engine::findActive<MatchClient>()); });
    robot::Match match(*this, engine::findActive<MatchClient>());
    wait(5);
    match.end();
    waitFor<UIGuild>();
    robot::enterRaid(*this);
    EXPECT_EQ(GuildHuntingSystem::remain_play_ticket(), tickets - 1);

    // Without a chosen hero the deck must announce a random one and still be able to start a
    // match. The reference deck from before the first match is used again, so the screen has to
    // outlive that match.
    arrange([](server::Dealing& dealing) { dealing.player.game().set("hero", 0); });
    tap(UIGuildHunting::instance()->stages.at(0));
    EXPECT_TRUE(sees("BATTLE_HERONAME_RANDOM"));
    deck->btn_start_battle->click();
    waitFor("the match", [] { return static_cast<bool>(engine::findActive<MatchClient>()); });
    robot::Match(*this, engine::findActive<MatchClient>()).end();
}

TEST_F(Guilds, ALentHeroIsSeenBeforeTheyLeadIntoARaid) {
    robot::enterGuildTab(*this);
    const int lent_hero = RefActor::list_early_access_id.at(0);
    // Takes the hero out of the player's cards and still sets them as the leader, so their name
    // can't come from an owned card. The client is then restarted to load this state.
    arrange([lent_hero](server::Dealing& dealing) {
        dealing.player.rows.table("/user/card").erase(lent_hero);
        dealing.player.game().set("hero", lent_hero);
    });
    quit();
    enterLobby();
    openTab(LobbyTab::social);
    robot::openRaidDeck(*this);
    EXPECT_TRUE(sees(StringManager::GetName(lent_hero)));
}

TEST_F(Guilds, ARaidDeckWithAnotherVersionsCardIsToBeFilledFirst) {
    robot::enterGuildTab(*this);
    robot::openRaidDeck(*this);
    back();
    arrange([](server::Dealing& dealing) {
        // Puts an id that the client has no card for into the first place of the saved deck. The
        // place must count as empty, so the start gives the same hint as an unfilled deck.
        dealing.player.rows.row("/user/guild/match/raid/deck/slot", 1).set("card_ref_id_0", 99'999);
    });
    tap(UIGuildHunting::instance()->stages.at(0));
    tap(waitFor<UIGuildHuntingDeck>()->btn_start_battle);
    EXPECT_TRUE(sees("GUILD_HUNT_DECK_SET_TOAST_01"));
}

TEST_F(Guilds, TheBossOfTheNextRaidIsSeenBeforeItIsFought) {
    robot::enterGuildTab(*this);
    robot::openRaidDeck(*this);
    arrange([](server::Dealing& dealing) {
        // Clears the roads of all slots, which ends this raid and moves the guild on to the second
        // area while the deck for the first is still open.
        for (auto& [slot, road] : guildOf(dealing.server, dealing.player)->rows.table("/guild/match/raid/slot"))
            road.set("raid_point", 1'000'000);
    });
    // Holds the answer back, so that the lock over the screen can be seen while the start is
    // pending; release then lets the answer through.
    network().next(robot::WatchedNetwork::Mishap::answer_late);
    UIGuildHuntingDeck::instance()->btn_start_battle->click();
    wait(1);
    EXPECT_TRUE(UIScreenLock::blocks());
    network().release();
    waitFor<UIGuildHunting>();
    EXPECT_FALSE(engine::findAny<MatchClient>());
    EXPECT_TRUE(sees(uiText("GUILD_HUNT_AREA_COUNT", 2)));
}

TEST_F(Guilds, ARoadThatOthersHaveClearedIsntFoughtOn) {
    robot::enterGuildTab(*this);
    robot::openRaidDeck(*this);
    arrange([](server::Dealing& dealing) {
        // Clears slot 1 alone, which is the first stage, so the raid itself goes on. The start
        // must bring the player back to the stages, with that one marked as complete, and no match
        // may begin.
        guildOf(dealing.server, dealing.player)->rows.row("/guild/match/raid/slot", 1).set("raid_point", 1'000'000);
    });
    tap(UIGuildHuntingDeck::instance()->btn_start_battle);
    EXPECT_FALSE(engine::findAny<MatchClient>());
    EXPECT_TRUE(UIGuildHunting::isShown());
    EXPECT_TRUE(UIGuildHunting::instance()->stages.at(0)->ui_is_completion());
}

}  // namespace
}  // namespace tarnhold
