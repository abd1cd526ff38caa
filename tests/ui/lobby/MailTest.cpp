/*
 * Claims mails through the lobby's own screens, singly from an opened letter or together with the
 * button for all, and compares the rewards shown with the gold in the user data. Mails are made on
 * the server's side and then looked for in the menu, so the lobby has to be entered before the
 * mailbox helper is called. Gold arrives in the data before the account bar has finished showing
 * it, which is why the bar is also asked whether it still awaits money.
 */
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "server/game/GameServer.h"
#include "server/game/player/Mail.h"
#include "support/Journey.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/mail/UINewMail.h"
#include "ui/lobby/mail/UINewMailDetail.h"
#include "ui/lobby/mail/UINewMailItem.h"
#include "ui/lobby/mail/UINewMailResultBatchClaim.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/shared/UIItem.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

struct Mailbox : support::Journey {
    Ref<UINewMail> openWith(const std::vector<server::Reward>& rewards) {
        // The mail goes in on the server's side and 90 seconds pass before the menu is opened.
        // Answers the mailbox screen once it is up, with no letter opened yet.
        arrange([&](server::Dealing& dealing) { sendMail(dealing.server, dealing.player, {2, rewards, "Spoils"}); });
        pass(TimeSpan::fromSeconds(90));
        tap(UIAccount::instance()->node()->find("menu"));
        tapText("MENU_MAIL");
        return waitFor<UINewMail>();
    }
};

TEST_F(Mailbox, TheIconOfAMailIsClaimedAfterItsGoldAndChest) {
    using namespace GameConst::RewardType;
    enterLobby();
    const std::int64_t before = userData().game_data()->gold;
    const Ref<UINewMail> mailbox = openWith({{honor_player_icon, 5, 1}, {gold, 0, 700}, {unpack_card_pack, 2, 1}});
    EXPECT_TRUE(sees("+2"));
    tapText("Spoils");
    const Ref<UINewMailDetail> letter = waitFor<UINewMailDetail>();

    // The refused claim must leave the three rewards in the letter, so that the second tap claims
    // the same ones again.
    refuseNext(2);
    tap(letter->btn_claim);
    EXPECT_EQ(all<UIItem>(letter).size(), 3);
    tap(letter->btn_claim);
    waitFor<UINewOpenCardPack>();
    // Touches the letter until a single reward is left. The limit of 80 rounds, 56 seconds of
    // waiting, turns a claim that gets stuck into a failed size check below instead of an endless
    // loop.
    for (int taps = 0; taps < 80 && all<UIItem>(letter).size() > 1; ++taps) {
        touch(letter->txt_body->node());
        wait(0.7);
    }
    EXPECT_GE(userData().game_data()->gold, before + 700);
    ASSERT_EQ(all<UIItem>(letter).size(), 1);
    // The icon stands first in the mail, yet it is the one that has to remain when gold and chest
    // are done.
    EXPECT_EQ(all<UIItem>(letter).at(0)->reward_type, honor_player_icon);

    tap(letter->btn_claim);
    EXPECT_FALSE(UINewMailDetail::isShown());
    EXPECT_TRUE(all<UINewMailItem>(mailbox).empty());
    EXPECT_FALSE(UIAccount::instance()->awaitsMoney());
}

TEST_F(Mailbox, EachClaimOfAllShowsItsOwnSum) {
    using namespace GameConst::RewardType;
    enterLobby();
    // Two rounds show whether a sum is carried over: the gold lines must read 105 and then 35,
    // where a leftover would give 140.
    for (const int amount : {100, 30}) {
        const Ref<UINewMail> mailbox = openWith({{gold, 0, amount}, {gold, 0, 5}, {skill_point, 0, amount}});
        tapText("MAIL_CLAIM_ALL");
        EXPECT_EQ(all<UIItem>(mailbox->part_receip_result).at(0)->reward_amount, amount);
        EXPECT_EQ(mailbox->part_receip_result->received_ecomomies[1]->amount->text, std::to_string(amount + 5));
        wait(1);
        back();
        EXPECT_TRUE(sees("MAIL_LIST_EMPTY"));
        back();
        EXPECT_FALSE(UINewMail::isShown());
    }
}

TEST_F(Mailbox, TheAccountBarGoesOnWhenTheMailboxIsTakenAwayBehindANewCard) {
    using namespace GameConst::RewardType;
    enterLobby();
    // The card must be one that the player lacks, since the claim is expected to bring up the
    // screen for a new card.
    const auto unknown = firstRow<RefActor>(
        [](const RefActor& actor) { return actor.rarity == 1 && actor.tier == 3 && !userData().FindCard(actor.id); });
    ASSERT_TRUE(unknown);
    openWith({{card, unknown->id, 1}, {gold, 0, 100}});
    tapText("MAIL_CLAIM_ALL");
    waitFor<UINewCardInfo>();
    EXPECT_TRUE(UIAccount::instance()->awaitsMoney());
    UIMenu::instance()->OnBtnMenu(LobbyTab::social);  // as when a guild banishes
    settle();
    EXPECT_FALSE(UIAccount::instance()->awaitsMoney());
    EXPECT_EQ(UIAccount::instance()->gold->text, grouped(userData().game_data()->gold));
}

}  // namespace

}  // namespace tarnhold
