/*
 * Passes the tables that the server pushes through a message and decodes them as a client would,
 * then checks the offers, products and events that come out. The shipped tables are loaded first,
 * because offers point to card packs and names come from texts. Tables and log sink are global, so
 * the test resets both at its end.
 */
#include <gtest/gtest.h>

#include "balance/HeadlessMatch.h"
#include "core/base/Log.h"
#include "core/codec/MsgPackMessage.h"
#include "refdata/battle/RefActor.h"
#include "refdata/loader/RuntimeDatas.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefShop.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/StringManager.h"
#include "server/game/PushedTables.h"
#include "support/SourceFolder.h"
#include "support/World.h"

namespace tarnhold {
namespace {

TEST(PushedTables, OffersAreWholeAndHaveNames) {
    // An error logged while loading or decoding fails the test too, though no expectation below
    // names it.
    setLogSink([](LogLevel level, std::string_view text) {
        if (level == LogLevel::error) ADD_FAILURE() << text;
    });
    const support::World world;
    balance::loadTables(support::sourceFile("data"));
    RuntimeDatas::InitRuntimeDatas();
    MsgPackMessage answer;
    answer.put("runtime_snapshots", server::PushedTables(support::sourceFile("data/pushed")).snapshots());
    RuntimeDatas::Decode(*ClientSyncData::GetSyncDataMulti<RuntimeDataSnapshot>("runtime_snapshots", answer));

    for (const auto& [id, offer] : allRows<RefShop>()) {
        SCOPED_TRACE(id);
        // An offer with parent_id 0 is left out here; any other parent has to be a row of the same
        // table.
        if (offer->parent_id != 0) EXPECT_TRUE(RefDataManager::GetRefData<RefShop>(offer->parent_id));
        if (offer->parent_id != 0 && offer->type == GameConst::RewardType::unpack_card_pack)
            EXPECT_TRUE(RefDataManager::GetRefData<RefCardPack>(offer->ref_id));
    }
    Rows<RefShop> heroes;
    EXPECT_EQ(RefShop::GetHeroShopItems(heroes), 8);
    EXPECT_FALSE(allRows<RefPurchaseInfo>().empty());
    for (const auto& [id, product] : allRows<RefPurchaseInfo>())
        EXPECT_NE(StringManager::GetPackageNameToPurchase(product), "") << product->name;
    for (const auto& [id, event] : allRows<RefEventCoinShop>())
        EXPECT_NE(StringManager::GetEventShopProductName(id), "") << id;
    // Without this, tests that run later in the same process would still find these rows.
    RefDataManager::InstallRefDatas({});
    setLogSink(nullptr);
}

}  // namespace
}  // namespace tarnhold
