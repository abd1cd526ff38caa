// What a login does to the hub, step by step.

#include "core/base/Log.h"
#include "core/codec/MsgPackReflectionCache.h"
#include "engine/loop/Clocks.h"
#include "net/api/HttpClient.h"
#include "net/config/ServerConfig.h"
#include "refdata/loader/RuntimeDatas.h"
#include "userdata/UserDataHost.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardBuyManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/cards/CardPackManager.h"
#include "userdata/cards/CardStatisticsManager_Client.h"
#include "userdata/cards/CardSummery.h"
#include "userdata/growth/SkillManager_Client.h"
#include "userdata/honor/InfoCollecterClient.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/SharedDataManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/progress/SeasonInfoManager.h"
#include "userdata/quests/QuestManager_Client.h"
#include "userdata/rewards/UserBuffManager_Client.h"
#include "userdata/skins/EmoticonManager_Client.h"
#include "userdata/skins/SkinManager_Client.h"
#include "userdata/sync/AnswerRows.h"

namespace tarnhold {
namespace {

// The URL's hash serves as the server's id, taken from the current ServerConfig if there is one
// and from the HttpClient otherwise. Two different URLs normally give two ids, even if they lead
// to the same server, and SetUserData() then treats the login as one of another account.
int currentServerId() {
    return hash31(ServerConfig::current ? ServerConfig::current->getServerUrl(0)
                                        : HttpClient::instance()->server_url());
}

// Each list is read in a guarded() step of its own, named after its key. If the answer yields no
// rows for the key, Update() isn't called and the manager stays as Reset() left it. T decides both
// how the rows are decoded and which type Update() receives.
template <class T, class Manager>
void storeList(const MsgPackMessage& answer, std::string_view key, Manager& manager) {
    guarded(key, [&] {
        if (const auto rows = ClientSyncData::GetSyncDataMulti<T>(key, answer)) manager.Update(*rows);
    });
}

}  // namespace

// Only prepares the record classes; the managers are started later, by each SetUserData().
void UserDataManager::Init() {
    registerApiRecords();
    registerPlayerRecords();
    registerFeatureRecords();
}

void UserDataManager::SetUserData(const MsgPackMessage& answer) {
    // Runtime packs are handled before any user row is stored, so that the managers filled below
    // work with the reference data that came with this login.
    if (const auto snapshots = ClientSyncData::GetSyncDataMulti<RuntimeDataSnapshot>("runtime_snapshots", answer))
        RuntimeDatas::HandleRuntimePacks(snapshots);

    const Account account{currentServerId(), HttpClient::instance()->client_id()};
    // std::exchange stores the new account and hands back the old one for the comparison. If
    // server 5, client 10 is followed by server 5, client 11, the accounts differ and
    // ForgetAccount() runs; a second login of client 11 goes through Reset() alone.
    const bool other_account = std::exchange(_account, account) != account;
    if (other_account) ForgetAccount();
    Reset();

    _server_config = answer.get("server_config").get<int>();
    // Has to follow Reset(): the hub's own rows are created only where the pointer is null, so a
    // row left from the last login would be merged into instead of started anew.
    SyncData(answer);
    // Needs the card list that SyncData() has just filled. Every card starts the login in the
    // normal state, whatever state it had before.
    for (const auto& card : card_list()) card->card_state = GameConst::RefActor::State::normal;
    _refresh_interval = answer.get("refresh_interval").record<RefreshInterval>();
    _match_left = answer.get("match_left").record<MsgPackMessage>();
    _is_match_broken_off = answer.getLong("match_broken_off") != 0;
    season_info_manager()->Update(rowsOfAnswer<SeasonInfoForClient>(answer, "season_seq"));
    refreshSeasonData();
    storeSharedLists(answer);
    // Touches the emoticon manager only on a change of account, and only if its instance is
    // already there, so the login doesn't bring it into being.
    if (other_account && EmoticonManager_Client::IsValidSingleInstance())
        EmoticonManager_Client::instance()->Initialize();

    league()->UpdateLeagueID();
    card_summery()->Update();
    info_collecter_client()->Init();
    card_buy_manager()->Init();
    match_schedule_manager()->UpdateSchedule();
    // SyncData() may already have raised the revision through onCardsChanged(), so one login can
    // add two. Compare it for being different, not for a step of one.
    ++_revision;

    startCompanions();
    startFeatures();
    queryExcludedCards();
}

// Drops what a repeated login of the same account keeps: the game data, the agreement and the
// notifications, which Reset() leaves alone. SetUserData() calls Reset() straight afterwards for
// the rest.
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

void UserDataManager::storeSharedLists(const MsgPackMessage& answer) {
    SharedDataManager& shared = *shared_data_manager();
    storeList<ClientSkin>(answer, "client_skin", shared);
    storeList<ClientEmoticon>(answer, "client_emoticon", shared);
    storeList<ClientSkinDiscount>(answer, "client_skin_discount", shared);
    storeList<ClientEmoticonDiscount>(answer, "client_emoticon_discount", shared);
    storeList<ClientEventTrigger>(answer, "client_event_trigger", shared);
    storeList<ClientMatchSchedule>(answer, "client_match_schedule", shared);
    // The last two lists go to managers other than the shared one, as their rows belong to buffs
    // and card packs.
    storeList<ClientBuffCardPack>(answer, "client_buff_card_pack", *buff_manager());
    storeList<ClientABCardPackResult>(answer, "client_ab_cardpack_result", *card_pack_manager());
}

void UserDataManager::startCompanions() {
    SkinManager_Client::instance()->InitSkinInfoData();
    skill_manager_client()->Init();
    user_buff_manager_client()->Init();
    quest_manager_client()->Init();
    card_statistic_manager_client()->Init();
    userDataHost().InitRealTimeNotice();
}

// The answer arrives through a callback that holds this, so the hub must outlive the request. A
// failed answer leaves the list as it is. Reset() doesn't clear the list and every login asks
// again, hence the CheckExceptionActors() test before an id is added.
void UserDataManager::queryExcludedCards() {
    HttpClient::QueryExcludedCardList([this](const MsgPackMessage& answer) {
        if (answer.failed()) return;
        if (const auto cards = ClientSyncData::GetSyncDataMulti<CommonProtocolDateInfo>("list_result", answer))
            for (const auto& card : *cards)
                if (!CheckExceptionActors(card->id)) list_exception_actors_id.push_back(card->id);
    });
}

}  // namespace tarnhold
