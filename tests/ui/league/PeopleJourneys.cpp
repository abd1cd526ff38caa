/*
 * Plays through the screens on which players meet each other's profiles and checks what may be
 * seen and changed there. A test enters the lobby or the guild tab, makes its way to UIProfile or
 * a list that leads there, and compares the widgets with the client's data, such as the profile's
 * user id or the guild's member list. Server state that a test depends on is put in place through
 * arrange before the screen that shows it is opened. The steps build on each other: each back or
 * confirm leaves the screen on which the next tap relies.
 */
#include "core/constants/NetConst.h"
#include "net/api/HttpClient.h"
#include "refdata/lobby/RefSkin.h"
#include "robot/GuildLife.h"
#include "server/game/GameServer.h"
#include "support/Journey.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/cards/UICardInfo_Tops.h"
#include "ui/collection/castle/UICastleInfo.h"
#include "ui/guild/GuildKit.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/home/UIGuild_JoinRequest.h"
#include "ui/guild/home/UIGuild_Management.h"
#include "ui/guild/raid/UIGuildHunting.h"
#include "ui/guild/raid/UIGuildHuntingRewardAvaliables.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/profile/ProfileItems.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/profile/UIProfilePage_Basic.h"
#include "ui/league/profile/UIProfile_CardInfo.h"
#include "ui/league/ranking/UIRanking2.h"
#include "ui/league/ranking/UIRanking2_Page_GuildLocal.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/UISelectPopup.h"
#include "userdata/cards/CardItem.h"
#include "userdata/guild/chat/GuildMessageManager_Client.h"
#include "userdata/skins/SkinManager_Client.h"
#include "userdata/social/Profile.h"
#include "userdata/social/ProfileManager.h"

namespace tarnhold {
namespace {

// What players do on each other's profiles, and what they may change of themselves.
struct People : support::Journey {
    static Ref<UIProfile> profile() { return UIProfile::instance(); }
    void openManagement() { tap(UIGuild::instance()->node()->find("head/manage")); }
};

TEST_F(People, TheCountryIsChangedOnceAndThenWaits) {
    enterLobby();
    tap(UIAccount::instance()->btn_profile);
    const auto page = profile()->profilePageBasic;
    const std::string before = page->txt_local_name->text;
    tap(page->btn_change_local);
    // The second entry is picked on the expectation that it is not the country already shown. The
    // ASSERT below ends the test if it is, because the later comparison would then hold without
    // any change.
    const auto choice = all<UISelectPopup_Item>(waitFor<UISelectPopup>()).at(1);
    const std::string chosen = choice->txt_name->text;
    ASSERT_NE(chosen, before);
    tap(choice);
    EXPECT_EQ(page->txt_local_name->text, chosen);

    // The country has just been changed, so this tap has to leave the popup closed instead of
    // offering a second choice.
    tap(page->btn_change_local);
    EXPECT_FALSE(UISelectPopup::isShown());
}

TEST_F(People, TheCardsOfAnotherPlayerCanOnlyBeLookedAt) {
    enterLobby();
    // Gives the visiting player skins of their own, filed under the actor each belongs to. With
    // them in place, a card window that took the visitor's skin for the owner's can be told apart
    // in lookAt.
    arrange([](server::Dealing& dealing) {
        for (const auto& [id, skin] : dealing.server.rows<RefSkin>())
            dealing.player.rows.add(
                "/user/skin/skin_slot", skin->target_actor,
                server::rowOf(
                    {{"slot_id", skin->target_actor}, {"target_actor", skin->target_actor}, {"skin_id", id}}));
    });
    UIProfile::open(101);
    settle();
    const auto openCards = [this] { tap(profile()->profilePageBasic->root_use_deck->find("all_cards")); };
    openCards();
    const auto cards = waitFor<UIProfile_CardInfo>();
    // Opens one tile, checks its card window and steps back to the list, so that calls can follow
    // one another while the list stays open.
    const auto lookAt = [&](Ref<Component> tile) {
        tap(tile);
        const auto info = waitFor<UICardInfo>();
        for (const Ref<Component>& button :
             {Ref<Component>(info->btn_upgrade()), Ref<Component>(info->hero_top->btn_select),
              Ref<Component>(info->hero_top->btn_buy_hero)})
            EXPECT_FALSE(button->node()->activeInScene());
        EXPECT_FALSE(sees("CARD_INFO_NOT_FOUND_TITLE"));
        // Skins are compared for heroes alone. The nonzero id shows that the visitor has a current
        // skin for this hero, and the next check requires the window to follow the profile's
        // choice.
        if (const auto card = info->curCardItem; card->is_hero()) {
            EXPECT_NE(SkinManager_Client::instance()->GetCurrentSkinInfo(card->ref_id)->skin_id(), 0);
            EXPECT_EQ(info->shownSkin()->skin_id(), profile()->profile->GetSkinID(card->ref_id));
        }
        back();
        EXPECT_TRUE(UIProfile_CardInfo::isShown());
    };
    lookAt(all<UIProfile_Hero_Item>(cards).at(1));
    lookAt(all<UIProfile_UnitRow_Item>(cards).back());
    // The town hall is found among the units but opens the castle window, so it cannot go through
    // lookAt, which waits for a card window.
    tap(cards->FindUnitItem(Const::ActorID_TownHall));
    EXPECT_TRUE(UICastleInfo::isShown());
    // The first step back leaves the castle window, the second the list of cards, and the profile
    // remains.
    for (int screen = 0; screen < 2; ++screen) back();
    EXPECT_TRUE(UIProfile::isShown());
}

TEST_F(People, AProfileThatCouldNotBeFetchedOpensWithTheNextTap) {
    enterLobby();
    // Set after entering the lobby, since the refusal falls on the next request and has to meet
    // the refresh below. The settle then lets it arrive before the first tap.
    refuseNext(NetConst::ErrorCode::INVALID_PARAM);
    ProfileManager::instance()->RefreshMyProfile();
    settle();
    tap(UIAccount::instance()->btn_profile);
    EXPECT_TRUE(sees("PROFILE_LOAD_FAIL"));
    EXPECT_TRUE(UIMainBattle3::isShown());
    tap(UIAccount::instance()->btn_profile);
    EXPECT_TRUE(UIProfile::isShown());
}

TEST_F(People, AHeadRaisesLowersAndBanishesAMemberOnTheProfile) {
    robot::enterGuildTab(*this);
    openManagement();
    tapText("GUILD_UI_MEMBERS");
    const auto list = UIGuild_Management::instance()->lsr_members;
    // Scrolls to the end so that the last row is the last member. The ASSERT below stops the test
    // unless that member has the normal grade, from which the steps up and down start.
    list->RefillCellsFromEnd();
    const auto row = list->rows().back();
    tap(row);
    // Kept by value, because the profile closes with the banishment and the id is still needed for
    // the last lookup.
    const int member = profile()->profile->user_game_data->user_id;
    // Looks the member up anew on each call to see the grade after each confirmation. It
    // dereferences the result, so it must not be called once the member is banished and the lookup
    // gives null.
    const auto gradeOf = [&] { return guilds::own().GetGuildMember(member)->grade; };
    ASSERT_EQ(gradeOf(), guilds::Grade::normal);
    EXPECT_FALSE(profile()->btn_guild_demote->interactable);

    tap(profile()->btn_guild_promote);
    confirm();
    EXPECT_EQ(gradeOf(), guilds::Grade::elite);
    // An elite member cannot be banished directly, which fixes the order of the steps: normal to
    // elite, back to normal, and only then out.
    EXPECT_FALSE(profile()->btn_guild_ban->interactable);
    tap(profile()->btn_guild_demote);
    confirm();
    EXPECT_EQ(gradeOf(), guilds::Grade::normal);

    tap(profile()->btn_guild_ban);
    confirm();
    EXPECT_FALSE(UIProfile::isShown());
    EXPECT_EQ(guilds::own().GetGuildMember(member), nullptr);
}

TEST_F(People, AnApplicantIsLookedAtAndAccepted) {
    enterLobby(robot::Account::loner);
    int guild_id = 0;
    arrange([&](server::Dealing& dealing) {
        server::Guild& guild = *guildOf(dealing.server, *dealing.server.playerNamed("Leofric"));
        // With an examination required, the request stays pending, and the second half of the test
        // finds an applicant to accept.
        guild.rows.row("/guild/setting").set("recruitment_type", guilds::Recruitment::After_Examination);
        guild_id = guild.id();
    });
    HttpClient::Guild_Join_Req(guild_id, [](const MsgPackMessage& answer) { EXPECT_TRUE(answer.succeeded()); });
    settle();
    // Read before quitting, because afterwards another account enters and ownId would no longer be
    // the applicant's.
    const int applicant = league::ownId();
    quit();

    takeAnotherDevice();
    robot::enterGuildTab(*this, guilds::Grade::vice_representation);
    openManagement();
    tapText("GUILD_UI_APPLICANTS");
    tap(all<UIGuild_Members_Item>(waitFor<UIGuild_JoinRequest>()).at(0));
    EXPECT_EQ(profile()->profile->user_game_data->user_id, applicant);
    tapText("PROFILE_ACCEPT");
    EXPECT_FALSE(UIProfile::isShown());
    EXPECT_TRUE(all<UIGuild_Members_Item>(waitFor<UIGuild_JoinRequest>()).empty());
    // The applicant's row leaves the list before the member data is sure to have arrived, so the
    // membership is waited for.
    waitFor("the applicant's row", [&] { return guilds::own().GetGuildMember(applicant) != nullptr; });
    wait(6);  // the chat tells of it as well
    EXPECT_FALSE(userData().guild_message_manager()->GetJoinRequestMessage(applicant));
}

TEST_F(People, TheRaidRanksTheGuildByEachOfItsRoads) {
    robot::enterGuildTab(*this);
    robot::enterRaid(*this);
    // The window of waiting rewards may lie over the raid on entering. It is closed only if it is
    // there, as a step back without it would leave the raid.
    if (UIGuildHuntingRewardAvaliables::isShown()) back();
    tap(UIGuildHunting::instance()->node()->find("main/foot/ranking"));
    const auto page = all<UIRanking2_Page_GuildLocal>(waitFor<UIRanking2>()).at(0);
    EXPECT_EQ(page->txt_hunting_map_name->text, uiText("GUILD_HUNT_RANKING_ALL"));
    const auto best = all<UIRanking2_Page_GuildLocal_Item>(page).at(0);
    EXPECT_EQ(best->txt_score->text, "41,500");
    // The ranking starts with the total of all maps, and nothing comes before it. One step forward
    // reaches a single map, which has a picture and a way back.
    EXPECT_FALSE(page->btn_before_map->interactable);
    tap(page->btn_next_map);
    EXPECT_TRUE(page->img_map->node()->active());
    EXPECT_TRUE(page->btn_before_map->interactable);

    tap(all<UIRanking2_Page_GuildLocal_Item>(page).at(0));
    EXPECT_EQ(profile()->profile->user_game_data->user_id, league::ownId());
    back();
    EXPECT_TRUE(UIRanking2::isShown());
}

}  // namespace
}  // namespace tarnhold
