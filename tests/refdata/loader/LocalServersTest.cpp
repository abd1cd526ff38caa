/*
 * Takes the game's own tables the whole way: they are packed into a package, served by local
 * servers, loaded twice over the real network and completed by the runtime tables of a login. Only
 * then does expectOffers() check that shop, products, heroes and events fit together. The steps
 * build on each other, and the static state they change is put back at the end.
 */
#include <gtest/gtest.h>

#include <set>

#include "core/constants/Const.h"
#include "engine/device/Device.h"
#include "engine/network/HttpTransport.h"
#include "engine/objects/Node.h"
#include "net/api/HttpClient.h"
#include "packer/Package.h"
#include "refdata/battle/RefActor.h"
#include "refdata/loader/DeviceTextHost.h"
#include "refdata/loader/RefDataLoader.h"
#include "refdata/loader/RuntimeDatas.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefShop.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/StringManager.h"
#include "server/LocalServers.h"
#include "support/SourceFolder.h"
#include "support/World.h"

namespace tarnhold {
namespace {

// Everything that is sold for money has its product in the store, and every hero an offer.
void expectOffers() {
    // Gathered first, so that each item sold for cash can be looked up by its id.
    std::set<int> products;
    for (const auto& [id, product] : allRows<RefPurchaseInfo>()) products.insert(product->product_ref_id);
    for (const auto& [id, item] : allRows<RefShop>()) {
        if (item->parent_id != 0) continue;                       // a part of a package
        // Price and price type must both be set or both be zero.
        EXPECT_EQ(item->price > 0, item->price_type != 0) << id;  // a gift has neither
        if (item->price_type == Const::ShopPriceType_Cash) EXPECT_TRUE(products.contains(id)) << id;
    }
    for (const auto& [id, actor] : allRows<RefActor>())
        if (actor->type == Const::ActorType_Hero && actor->unlock_league_ref_id <= 98)
            EXPECT_TRUE(RefShop::FindHeroRefShopData(id)) << id;
    // Without this check an empty table would pass the loop below unnoticed.
    EXPECT_FALSE(allRows<RefEventPanelBurning>().empty());
    for (const auto& [id, panel] : allRows<RefEventPanelBurning>()) {
        EXPECT_TRUE(panel->refEventBurning()) << id;
        EXPECT_LT(panel->time_event_beg, panel->time_event_end) << id;
    }
}

// The game's own tables, from the server that ships with it, and the texts before and after.
TEST(RefDataLoader, LoadsTheGamesTablesFromTheLocalServers) {
    const std::string data = support::sourceFile("data");
    support::World world;
    // The world brings its own pretended transport; without it, requests reach the servers started
    // below.
    engine::setHttpTransport(nullptr);  // the network of this machine
    RefDataLoader::Init();
    packer::write(packer::pack(packer::TableSource(data + "/tables")), world.folder + "/package");
    // Must come before InitSystemUIString(), which chooses the texts by language. The old value is
    // put back at the end.
    const std::string language = std::exchange(engine::device().language, "ru");
    StringManager::host = &deviceTextHost();
    StringManager::InitSystemUIString();
    EXPECT_EQ(StringManager::cur_language_type(), StringManager::LanguageType::RU);
    // No tables are loaded yet, so these texts have to be there without them.
    EXPECT_EQ(StringManager::FindSystemUIString("POPUP_COMMON_BUTTON_NO"), "Нет");
    EXPECT_EQ(StringManager::FindSystemUIString("QUIT_DESC"), "Выйти из игры?");

    server::LocalServers::Settings settings;
    settings.web.emplace().data_folder = data;
    const server::LocalServers servers(settings);
    std::string heard;
    // The results add up in one text, so the caller passes all of them so far: "++" after the
    // second load.
    const auto load = [&](const std::string& expected) {
        engine::start(engine::root(),
                      RefDataLoader::UnpackRefDataFromURL(servers.game().address() + "/refdata",
                                                          [&](bool success) { heard += success ? "+" : "-"; }));
        return world.waitFor([&] { return heard == expected; });
    };
    EXPECT_TRUE(load("+"));
    // The second load starts with what the first one kept.
    EXPECT_TRUE(load("++"));
    // The expected revision is worked out from the served tables, so it needs no change when the
    // data does.
    EXPECT_EQ(RefDataManager::getRevision(), packer::revisionOf(servers.game().tables()));
    EXPECT_TRUE(RefDataManager::ContainsRefData<RefActor>(100));

    HttpClient::instance()->prepareServerUrl_Kelmora(servers.game().address());
    HttpClient::Login([&](const MsgPackMessage& answer) { RuntimeDatas::LoadRuntimeDatas_Success(answer); });
    // The mask is zero once no runtime table is outdated. The offers must wait for this, since
    // shop and event rows can arrive with the login.
    EXPECT_TRUE(world.waitFor([] { return RuntimeDatas::runtime_monitor->GetDeprecatedTypeMask() == 0; }));
    expectOffers();
    EXPECT_EQ(servers.complaints(), std::vector<std::string>());

    RefDataManager::InstallRefDatas({});
    StringManager::host = nullptr;
    engine::device().language = language;
}

}  // namespace
}  // namespace tarnhold
