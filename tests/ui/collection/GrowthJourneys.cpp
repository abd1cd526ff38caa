/*
 * Follows what makes a player stronger: runes put on a hero and combined, research bought and
 * reset, and the experience of the castle. The journeys tap through the windows and then compare
 * labels with the player's data, so a screen that shows one thing while the account holds another
 * is caught. Refusals by the server are queued before the tap that runs into them, together with
 * the error the client is expected to log. The castle's sum is worked out on its info object
 * without opening a window.
 */
#include "core/constants/NetConst.h"
#include "refdata/battle/RefHero.h"
#include "refdata/battle/RefMatchConfig.h"
#include "robot/Collector.h"
#include "support/Journey.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UpgradeInfo.h"
#include "ui/collection/castle/UIUserSkillTree.h"
#include "ui/collection/heroes/UISelectHero_Pve.h"
#include "ui/collection/runes/UIRuneInfo.h"
#include "ui/collection/runes/UIRuneInventory.h"
#include "ui/collection/runes/UIRuneItem.h"
#include "ui/collection/runes/UIRunePreview.h"
#include "ui/collection/runes/UIRuneSynthesis.h"
#include "ui/collection/runes/UISelectHeroRune.h"
#include "userdata/growth/RuneManager.h"
#include "userdata/player/CoinManager.h"

namespace tarnhold {
namespace {

using namespace collection;
using namespace robot::collector;

struct Growth : support::Journey {
    static int runesOwned() {
        int count = 0;
        // The inventory also holds slots without a rune, recognised by a rune_id of 0, so its size
        // would be too high. Each comparison adds 0 or 1.
        for (const auto& [slot, rune] : userData().rune_manager()->dic_rune_inventory()) count += rune->rune_id != 0;
        return count;
    }
};

TEST_F(Growth, AHeroGetsARuneAndThreeOthersBecomeOne) {
    enterLobby();
    giveRunes(*this);
    UISelectHero_Pve::instance()->Show();
    const auto picker = waitFor<UISelectHero_Pve>();
    tap(picker->btn_rune.btn);
    const auto inventory = waitFor<UISelectHeroRune>()->container;
    tapText("RUNE_TYPE_ATTACK");
    tap(inventory->lst_builded_runes.at(0));
    tapText("COLLECTION_PUT_ON");
    EXPECT_EQ(inventory->lst_builded_runes.at(0)->rune_data()->EquipActor(), currentHero());

    const int before = runesOwned();
    tapText("COLLECTION_COMBINE_RUNES");
    const auto forge = waitFor<UIRuneSynthesis>();
    tapText("RUNE_TYPE_HP");
    const auto& cells = forge->container->lst_builded_runes;
    for (int i = 0; i < 3; ++i) tap(cells.at(i));
    // Taking back the middle material leaves a gap between two filled slots. Combining must then
    // answer with the hint, and the next rune tapped has to land in that gap, not behind the last
    // one.
    tap(forge->material_slots[1]);
    tapText("COLLECTION_TAKE_BACK");
    tap(forge->btn_synthesis);
    EXPECT_TRUE(sees("RUNE_SYNTHESIS_DESC"));
    tap(cells.at(3));
    EXPECT_EQ(forge->material_slots[1]->rune_data(), cells.at(3)->rune_data());

    tap(forge->btn_synthesis);
    tap(forge->popup_confirm->node()->find("btn_ok"));
    waitFor<UIRuneInfo>();
    // Three runes are used up and one is gained, which makes two fewer.
    EXPECT_EQ(runesOwned(), before - 2);
    back();
    EXPECT_TRUE(forge->result_slots->isEmpty());
    back();
    back();
    EXPECT_TRUE(picker->ui_rune_preview->rune_slots[1]->ref_rune());
}

TEST_F(Growth, AResearchIsLearnedAndReset) {
    enterLobby(robot::Account::beginner);
    give(RewardType::skill_point, 40);
    const int points = userData().coin()->skill_point;
    UIUserSkillTree::instance()->Show();
    const auto research = waitFor<UIUserSkillTree>();
    EXPECT_FALSE(research->btn_reset->interactable);

    // Both the expected log line and the refusal have to be in place before the tap, since the tap
    // sends the request.
    expectError("upgrade call failed");
    refuseNext(NetConst::ErrorCode::INVALID_CONDITION);
    tap(research->btn_upgrade);
    EXPECT_TRUE(sees(uiText("ERROR_SERVER_RESPONSE_FAIL", NetConst::ErrorCode::INVALID_CONDITION)));
    for (int taps = 0; taps < 2; ++taps) touch(research->btn_upgrade->node());  // a double tap buys one level
    settle();
    // One level shows 1.02, so a second purchase by the double tap, or one made by the refused
    // call, would show here.
    EXPECT_EQ(research->txt_current_skill_value->text, "1.02");
    EXPECT_LT(userData().coin()->skill_point, points);

    tap(research->btn_reset);
    confirm();
    EXPECT_EQ(research->txt_current_skill_value->text, uiText("RESEARCH_INITIAL_DEFAULTVALUE"));
    // The reset returns all that was spent, which brings the balance back to the reading taken
    // before the first purchase.
    EXPECT_EQ(userData().coin()->skill_point, points);
}

TEST_F(Growth, ANewPriceIsShownBeforeItIsPaid) {
    enterLobby(robot::Account::beginner);
    give(RewardType::skill_point, 40);
    const int points = userData().coin()->skill_point;
    const auto first = RefDataManager::GetRefData<RefSkillLevel>(RefSkillLevel::makeKey(1, 1));
    // Copied into an int before the row is altered; reading it from the row afterwards would give
    // the raised price.
    const int price = first->skill_point;
    linking(first).skill_point = price + 2;  // as an older table had it
    UIUserSkillTree::instance()->Show();
    const auto research = waitFor<UIUserSkillTree>();
    EXPECT_EQ(research->txt_need_research_point->text, "x" + std::to_string(price + 2));

    expectError("upgrade call failed");
    // This refusal makes the client fetch its table again. The label goes from price + 2 back to
    // price, and nothing is paid until the button is tapped a second time.
    refuseNext(NetConst::ErrorCode::REFDATA_REVISION_MISMATCH);
    tap(research->btn_upgrade);
    waitFor("the new price", [&] { return research->txt_need_research_point->text == "x" + std::to_string(price); });
    EXPECT_EQ(userData().coin()->skill_point, points);
    settle();
    tap(research->btn_upgrade);
    EXPECT_EQ(userData().coin()->skill_point, points - price);
}

TEST_F(Growth, TheCastlesExperienceCountsEveryLevelGained) {
    enterLobby();
    const auto costOf = [](int level) { return RefDataManager::GetRefData<RefCastleLevel>(level)->exp; };
    UpgradCastleInfo castle;
    castle.SetPreInfo(2, 7);
    castle.SetAfterInfo(4, 3);
    // From level 2 with 7 points to level 4 with 3: the rest of level 3's cost is costOf(3) - 7,
    // then comes all of costOf(4), then 3 more. Together that is both costs minus 4. If the costs
    // were 10 and 20, the gain would be 26.
    EXPECT_EQ(castle.gainedExp(), costOf(3) + costOf(4) - 4);
}

}  // namespace
}  // namespace tarnhold
