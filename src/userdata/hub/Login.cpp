// What a login does to the hub, step by step.

#include "core/codec/MsgPackReflectionCache.h"
#include "engine/loop/Clocks.h"
#include "net/api/HttpClient.h"
#include "net/config/ServerConfig.h"
#include "refdata/loader/RuntimeDatas.h"
#include "userdata/UserDataHost.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

int currentServerId() {
    return hash31(ServerConfig::current ? ServerConfig::current->getServerUrl(0)
                                        : HttpClient::instance()->server_url());
}

}  // namespace

void UserDataManager::Init() {
    registerApiRecords();
}

void UserDataManager::SetUserData(const MsgPackMessage& answer) {
    if (const auto snapshots = ClientSyncData::GetSyncDataMulti<RuntimeDataSnapshot>("runtime_snapshots", answer))
        RuntimeDatas::HandleRuntimePacks(snapshots);

    const Account account{currentServerId(), HttpClient::instance()->client_id()};
    if (std::exchange(_account, account) != account) ForgetAccount();
    Reset();

    _server_config = answer.get("server_config").get<int>();
    SyncData(answer);
    _refresh_interval = answer.get("refresh_interval").record<RefreshInterval>();
    storeSharedLists(answer);
    league()->UpdateLeagueID();
    ++_revision;

    startCompanions();
    queryExcludedCards();
}

void UserDataManager::ForgetAccount() {
    _game_data = nullptr;
    _agreement = nullptr;
    _notify_map.clear();
    // By index: one manager may call another into being.
    for (std::size_t at = 0; at < _keepers.size(); ++at)
        if (_keepers[at]) _keepers[at]->ForgetAccount();
}

void UserDataManager::Reset() {
    dirty_item_list.clear();
    _tutorial = nullptr;
    _friendship_match = nullptr;
    _safe_box = nullptr;
    _refresh_interval = nullptr;
    next_update_time = engine::now() + 1;
    for (std::size_t at = 0; at < _keepers.size(); ++at)
        if (_keepers[at]) _keepers[at]->Reset();
}

void UserDataManager::storeSharedLists(const MsgPackMessage& answer) {}

void UserDataManager::startCompanions() {
    userDataHost().InitRealTimeNotice();
}

void UserDataManager::queryExcludedCards() {
    HttpClient::QueryExcludedCardList([this](const MsgPackMessage& answer) {
        if (answer.failed()) return;
        if (const auto cards = ClientSyncData::GetSyncDataMulti<CommonProtocolDateInfo>("list_result", answer))
            for (const auto& card : *cards)
                if (!CheckExceptionActors(card->id)) list_exception_actors_id.push_back(card->id);
    });
}

}  // namespace tarnhold
