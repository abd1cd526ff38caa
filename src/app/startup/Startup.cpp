/*
 * Takes the player from the launch to the lobby by running a table of coroutines in order, with
 * one StartupRun passed through them. A step marks the run as passed or stopped; runStartup goes
 * on after the first and returns after the second, when a box is already on screen. Later steps
 * lean on what earlier ones left in shared state: the update check adds to AppConfig::server_list,
 * the server choice sets ServerConfig::current, and the login goes out after HttpClient has its
 * address. The order of the table is therefore part of the logic. Awaited turns callbacks into
 * something a step can wait for.
 */
#include "app/startup/Startup.h"

#include "app/bridges/FacebookManager.h"
#include "app/root/AppHost.h"
#include "app/root/MainControl.h"
#include "app/startup/StartupBoxes.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/data/IngameCacheManager.h"
#include "assets/manager/AssetManager.h"
#include "assets/versions/ClientVersionManager.h"
#include "assets/versions/OVVersionManager.h"
#include "assets/web/PingCheck.h"
#include "core/constants/NetConst.h"
#include "core/services/LocalPref.h"
#include "engine/loop/Loop.h"
#include "engine/network/Ping.h"
#include "engine/storage/Store.h"
#include "match/visuals/data/ActorData.h"
#include "match/visuals/data/TeamColorData.h"
#include "net/api/HttpClient.h"
#include "net/config/AppConfig.h"
#include "net/config/CustomEventReporter.h"
#include "net/config/NetSettings.h"
#include "net/config/ResourceRequest.h"
#include "net/config/ServerStatus.h"
#include "net/tcp/PingChecker.h"
#include "net/tcp/RegionLatencyChecker.h"
#include "refdata/battle/RefActor.h"
#include "refdata/loader/RefDataLoader.h"
#include "ui/framework/Kit.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/mail/NoticeManager.h"

namespace tarnhold {
namespace {

namespace Funnel = LogConst::ClientLog::LogParam1;

// What a callback brings, for a routine to wait for. The callback may outlive the routine.
template <class T>
class Awaited {
public:
    // Copies share one slot through the pointer, so the copy handed to a callback fills the one
    // that the routine waits on. That is also why a const object can be called. A second call
    // replaces the value.
    void operator()(T value) const { *_value = std::move(value); }
    bool done() const { return _value->has_value(); }
    // Throws std::bad_optional_access while nothing has come in, so read it only after the wait or
    // after done().
    const T& operator*() const { return _value->value(); }

private:
    // Empty until the first call, which is what done() tests.
    std::shared_ptr<std::optional<T>> _value = std::make_shared<std::optional<T>>();
};

// One pass through the steps.
struct StartupRun {
    // A step starts at running, so one that returns without choosing can be told from one that
    // passed.
    enum class Step { running, passed, stopped };

    void pass() { step = Step::passed; }
    void stop() { step = Step::stopped; }
    // The run is stopped as well as the box shown: the box's button starts a new run, and this one
    // must not go on behind it.
    void fail(const std::string& text) {
        stop();
        StartupBoxes::showFailure(text);
    }

    // How much of this step is done, from 0 to 1.
    void showProgress(float progress) const {
        // In the asset bundle step begin is 75 and size 25, so a progress of 0.5 gives (75 + 12.5)
        // / 100 = 0.875 of the bar.
        appHost().showStartupStep(caption, (static_cast<float>(begin) + progress * static_cast<float>(size)) / 100);
    }

    Step step = Step::running;
    std::string caption;
    int begin = 0, size = 0;         // percent of the bar
    // Stays null when the catalogue didn't load; SelectServer then falls back on the list.
    Shared<ServerConfig> announced;  // by the resource server
};

// Goes by is_new_user, which the login step sets, so a step that logs has to come after the login
// in the table.
void logFunnel(int step) {
    if (MainControl::instance()->is_new_user) MainControl::SendClientLog(step);
}

Routine StartupProcessor_CheckInternet(StartupRun& run) {
    // Ends the run early when the device has no connection at all, before the steps that wait for
    // answers.
    if (engine::reachability() == engine::Reachability::none)
        co_return run.fail(uiText("INFO_INTERNET_CONNECTION_ERROR"));
    run.pass();
}

// The game can do without this file: the resource server names a server too.
Routine StartupProcessor_LoadAppConfig(StartupRun& run) {
    // Prepares the object through which CheckUpdate asks for its configuration, so this step has
    // to run before that one.
    ResourceRequest::Instance()->Initialize(netSettings().resource_server_url, EStoreType::AOS,
                                            ClientVersionManager::BuildVersionDetailString());
    AppConfig::InitConfig();
    const Awaited<bool> loaded;
    AppConfig::LoadWWWConfig(loaded);
    // The result isn't read: a failed load passes too, and a server list that is still empty is
    // caught in SelectServer.
    co_await loaded;
    run.pass();
}

// Measured once a process.
Routine findRegion(std::string& region) {
    static std::optional<std::string> nearest;
    if (!nearest) {
        const Awaited<std::string> found;
        PingCheck::Instance()->GetRegion(found);
        co_await found;
        nearest = *found;
        // Registered in the branch that sets the value, so once for each measurement. The static
        // doesn't carry the region over the end of the world.
        engine::atWorldEnd([] { nearest.reset(); });
    }
    region = *nearest;
}

// Loads the asset list and, if that works, puts the announced server at the head of the server
// list. A failure returns quietly and leaves run.announced null. The result is taken by value, so
// it lives in this routine's frame across the wait.
Routine loadCatalogue(StartupRun& run, CResultResourceServer result) {
    // An empty name stays empty and a full address is kept as it is. A bare name such as list.bin
    // becomes the base address, a slash and list.bin.
    const auto addressOf = [&](const std::string& file) {
        return file.empty() || file.find("://") != file.npos ? file : result.BaseAssetURL + "/" + file;
    };
    AssetManager::Instance()->SetBaseUrl(result.BaseAssetURL);
    const Awaited<bool> loaded;
    OVVersionManager::instance()->LoadResourceData(
        addressOf(result.RefsFileName), addressOf(result.AvFileName), {},
        [](bool is_attached, std::string_view bytes) { AssetManager::Instance()->LoadAssetList(is_attached, bytes); },
        loaded);
    co_await loaded;
    if (!*loaded) co_return;

    run.announced = ServerConfig::createTest(formatText("{0}_Global", ClientVersionManager::BuildServerTypeString()),
                                             result.ServerURL);
    run.announced->can_buy_ruby = result.can_buy_ruby;
    run.announced->skip_tutorial = result.skip_tutorial;
    run.announced->can_withdraw = result.can_withdraw;
    // This also makes the list non-empty when the config file brought no servers, so SelectServer
    // gets past its first check.
    AppConfig::server_list.insert(AppConfig::server_list.begin(), run.announced);
}

Routine StartupProcessor_CheckUpdate(StartupRun& run) {
    std::string region;
    co_await findRegion(region);
    const Awaited<CResultResourceServer> heard;
    ResourceRequest::Instance()->LoadConfig(0, region, heard);
    co_await heard;
    const CResultResourceServer& result = *heard;

    // MAINTENANCE_TIME gets through, so that the box further down can tell how long it lasts. With
    // no seconds remaining it goes on like a success.
    if (result.ErrorCode != EResourceErrorCode::SUCCESS && result.ErrorCode != EResourceErrorCode::MAINTENANCE_TIME)
        co_return run.fail(uiText("STARTUP_FAIL_LOAD_CONFIG"));
    // A market address from the resource server is enough by itself, even in review mode. The
    // config file's need_update counts only outside review mode, and then its own address is used
    // if the server gave none.
    if (!result.MarketURL.empty() || (AppConfig::need_update && !AppConfig::review_mode)) {
        StartupBoxes::showUpdateNeeded(result.MarketURL.empty() ? AppConfig::market_url : result.MarketURL);
        co_return run.stop();
    }
    // The server gives a span, not a time, so the end is counted from the device's clock: 600 puts
    // it ten minutes ahead. The box compares it with the same clock, so the span holds even when
    // that clock is off.
    if (result.RemainMaintenanceSec > 0) {
        StartupBoxes::showMaintenance({}, result.MaintenanceURL,
                                      DateTime::utcNow() + TimeSpan::fromSeconds(result.RemainMaintenanceSec));
        co_return run.stop();
    }

    // Reset first, so that regions from an earlier run of the start-up don't mix with those just
    // announced.
    RegionLatencyChecker::instance()->reset();
    for (const CBattleServerInfo& info : result.BattleServerInfos)
        RegionLatencyChecker::instance()->AddRegionLatencyData(info);
    // The step passes whether or not the catalogue came in, and the run goes on with the servers
    // of the config file.
    co_await loadCatalogue(run, result);
    run.pass();
}

Routine StartupProcessor_SelectServer(StartupRun& run) {
    if (AppConfig::server_list.empty()) co_return run.fail(uiText("STARTUP_FAIL_LOAD_CONFIG"));
    // An announced server is taken without asking. Otherwise the first of the list is preset, and
    // the player is asked only when there are two or more.
    ServerConfig::current = run.announced ? run.announced : AppConfig::server_list.front();
    if (!run.announced && AppConfig::server_list.size() > 1) {
        const Awaited<Shared<ServerConfig>> chosen;
        appHost().chooseServer(AppConfig::server_list, chosen);
        co_await chosen;
        ServerConfig::current = *chosen;
    }
    CustomEventReporter::server_id = ServerConfig::current->server_id;
    netHost().AddCrashMetadata("tarnhold_server_id", ServerConfig::current->server_id);
    run.pass();
}

Routine StartupProcessor_CheckServerStatus(StartupRun& run) {
    // A server without an id has no status to ask for. An open one is made up, so that
    // ServerStatus::current is set for those who read it.
    if (ServerConfig::current->server_id.empty()) {
        ServerStatus::current = makeShared<ServerStatus>();
        ServerStatus::current->status = ServerStatus::open;
        co_return run.pass();
    }
    const Awaited<bool> loaded;
    AppConfig::LoadServerStatus(ServerConfig::current->server_id, loaded);
    co_await loaded;
    // Checked before the status is read, which could otherwise be left from an earlier answer.
    // Whatever isn't open counts as maintenance below.
    if (!*loaded) co_return run.fail(uiText("STARTUP_FAIL_LOAD_SERVER_STATUS"));
    if (ServerStatus::current->status == ServerStatus::open) co_return run.pass();

    const ServerStatus::Notice notice = ServerStatus::current->current_maintenance_message_content();
    StartupBoxes::showMaintenance(notice.get("msg"), notice.get("url"), ServerStatus::current->maintenance_end_time);
    run.stop();
}

Routine StartupProcessor_PrepareServerUrl(StartupRun& run) {
    // Held by a reference of its own, so that the address list stays alive during the check even
    // if the current server changes.
    const Shared<ServerConfig> server = ServerConfig::current;
    std::string address = server->getServerUrl(0);
    // With a single address there is nothing to compare. An empty result leaves the address from
    // getServerUrl(0). The lambda writes to a local by reference, so the check has to be awaited
    // here and not left running.
    if (server->address_list.size() > 1)
        co_await PingChecker::check(server->address_list, [&](const std::string& nearest) {
            if (!nearest.empty()) address = nearest;
        });
    HttpClient::instance()->prepareServerUrl_Kelmora(address);
    run.pass();
}

Routine StartupProcessor_LoadRefData(StartupRun& run) {
    const Awaited<bool> loaded;
    co_await RefDataLoader::UnpackRefDataFromURL(HttpClient::instance()->refdata_server_url(), loaded);
    // The routine was awaited, not the callback, so it may return without having called it. Hence
    // done() comes first: reading an empty slot would throw.
    if (!loaded.done() || !*loaded) co_return run.fail(uiText("STARTUP_FAIL_REFDATA"));
    StringManager::validateCurrentLanguageType();
    ++DText::RefString_Revision;
    run.pass();
}

// Some refusals have a text of their own.
std::string loginFailure(const MsgPackMessage& answer) {
    using namespace NetConst::ErrorCode;
    // With OUTPUT_UI_STRING the server's message is itself the key of a text. The codes listed
    // below get a key that ends in their number, so a code of 12 would look for
    // STARTUP_FAIL_LOGIN_12; a code added there needs such a text. The others share the plain key.
    const int code = answer.error_code();
    if (code == OUTPUT_UI_STRING) return uiText(answer.error_message());
    const bool has_own_text =
        code == IN_BLACKLIST || code == NEW_USER_BLOCKED_BY_COUNTRY_CODE || code == HTTP_CALL_FAIL_PRIMARY_GS_DIFFERENT;
    return uiText(has_own_text ? "STARTUP_FAIL_LOGIN_" + std::to_string(code) : "STARTUP_FAIL_LOGIN");
}

Routine StartupProcessor_Login(StartupRun& run) {
    const Awaited<MsgPackMessage> heard;
    HttpClient::Login(heard);
    co_await heard;
    const MsgPackMessage& answer = *heard;
    // Handled ahead of the general failure, because the player needs the choice between a new
    // account and signing in, which showFailure doesn't offer.
    if (answer.error_code() == NetConst::ErrorCode::INVALID_AUTH) {
        StartupBoxes::showAccountLost();
        co_return run.stop();
    }
    if (answer.error_code() == NetConst::ErrorCode::MAINTENANCE_BREAK) {
        // This answer isn't searched for a message, address or end, so the box falls back on its
        // usual text and has no address button.
        StartupBoxes::showMaintenance({}, {}, {});
        co_return run.stop();
    }
    if (!answer.succeeded()) co_return run.fail(loginFailure(answer));

    const auto user_id = static_cast<int>(answer.getLong("user_id"));
    HttpClient::instance()->SetClientSession(user_id, static_cast<int>(answer.getLong("session_id")));
    userData().SetUserData(answer);
    // The field may be absent, and that counts as a known player. logFunnel goes by this from here
    // on.
    MainControl::instance()->is_new_user = answer.contains("new_user") && answer.getLong("new_user") == 1;
    // Another device may have linked it, or deleted it so that it begins anew. Some servers don't tell the link.
    if (MainControl::instance()->is_new_user || answer.contains("fb_id"))
        engine::store().setText(FacebookManager::link_key, answer.get("fb_id").get<std::string>(""));
    CustomEventReporter::user_id = user_id;
    netHost().AddCrashMetadata("tarnhold_user_id", std::to_string(user_id));
    run.pass();
}

Routine StartupProcessor_LoadNotice(StartupRun& run) {
    const Awaited<bool> ended;
    NoticeManager::instance()->getNotices(ended);
    // Holds the start-up until the manager answers, but the result isn't read: missing notices
    // don't keep the player out of the lobby.
    co_await ended;
    run.pass();
}

// Bundles come one at a time, a few frames each, so the lobby doesn't wait for these.
Routine loadActorsOfDeck() {
    const Ptr<AssetBundleManager> bundles = AssetBundleManager::instance();
    // Walks a copy, because the routine is suspended between cards and the player's list may
    // change meanwhile.
    for (const Shared<CardItem>& card : std::vector(userData().card_list())) {
        const Row<RefActor> row = card->ref_data();
        if (!row || row->actor_data.empty()) continue;
        const auto actor = makeShared<AsyncLoadResult<ActorData>>();
        // The actor comes first, since it names the team colour to load next. If it can't be had,
        // only this card is skipped.
        co_await bundles->LoadActorAsync(row->actor_data, actor);
        if (!actor->result_object || actor->result_object->team_color_name.empty()) continue;
        co_await bundles->LoadTeamColorAsync(actor->result_object->team_color_name,
                                             makeShared<AsyncLoadResult<TeamColorData>>());
    }
}

// They are tried for ever. When nothing comes in for a while, the player is told, and may have them tried at once.
Routine awaitDownloads(const StartupRun& run, Ref<AssetManager> assets) {
    constexpr double patience = 20;
    float all = 0, left = 0;
    double last_news = engine::realNow();
    Ref<UIPopup> box;
    while (!assets->IsDownloadCompleted()) {
        const float left_now = assets->downloadsLeft();
        // On the first round left is still 0, so this is false and the patience simply runs from
        // the start of the routine.
        const bool comes_in = left_now < left;
        if (comes_in && box) box->Hide();
        // While a box is up the clock is held. That keeps a second box from being put over the
        // first, and gives the downloads a full 20 seconds after it is gone.
        if (comes_in || box) last_news = engine::realNow();
        // The share is measured against the most that was ever left: 40 at first and 10 now make 1
        // - 10/40 = 0.75. Should it rise to 50, all follows and the share falls to 0.
        all = std::max(all, left_now);
        left = left_now;  // more than before when a bundle begins anew
        if (engine::realNow() - last_news > patience)
            box = StartupBoxes::showNoConnection([assets] { assets->tryDownloadsNow(); });
        // While all is 0 the share is 1, which avoids dividing by zero.
        const float share = all > 0 ? 1 - left / all : 1;
        run.showProgress(share);
        appHost().DisplayProgressBar(run.caption, {}, share);
        co_await engine::NextFrame{};
    }
    // The last piece can complete the downloads between two rounds, and then the loop ends before
    // its own Hide is reached.
    if (box) box->Hide();
}

Routine StartupProcessor_LoadAssetBundle(StartupRun& run) {
    const Ref<AssetManager> assets = AssetManager::Instance();
    // CheckUpdate passes even when its asset list didn't load, so that shows here.
    if (!assets->GetActivatedAssetData()) co_return run.fail(uiText("STARTUP_FAIL_LOAD_ASSETBUNDLE", 1));
    logFunnel(Funnel::StartLoadingResource);
    DataManager::Instance()->Load();
    co_await AssetBundleManager::instance()->loadAssetBundles(0, 1, nullptr);
    // Set up before the preload, which takes its list; Play waits until the downloads are
    // complete.
    IngameCacheManager::Instance()->Initialize();

    logFunnel(Funnel::StartAddictiveDownload);
    assets->PreloadAssetData(SaveFlag::Global, IngameCacheManager::Instance()->GetCacheList(), {}, {});
    co_await awaitDownloads(run, assets);
    appHost().ClearProgressBar();
    IngameCacheManager::Instance()->Play();
    // Started on MainControl and not awaited, so it may still run when this step and the run are
    // gone. It must therefore take no reference to the run.
    start(MainControl::instance(), loadActorsOfDeck());
    logFunnel(Funnel::CompleteAdddictiveDownload);
    run.pass();
}

Routine StartupProcessor_Agreement(StartupRun& run) {
    if (engine::store().getInt("keyagreement") != 1) {
        const Awaited<bool> accepted;
        // This callback brings no value, so the lambda fills the slot with true. There is no way
        // out for a refusal: the step waits until the player accepts.
        appHost().askAgreement([accepted] { accepted(true); });
        co_await accepted;
        logFunnel(Funnel::AgreeTermsOfService);
    }
    run.pass();
}

Routine StartupProcessor_Intro(StartupRun& run) {
    // The setting is keyed by a number, hashed from the name at compile time. Another name would
    // play the intro again to those who have seen it.
    constexpr int seen = hash31("intro_video");
    if (!LocalPref::getBool(seen, false)) {
        const Awaited<bool> skipped;
        appHost().playIntro(skipped);
        co_await skipped;
        // Written only after the intro has ended or been skipped, so one that was cut off by
        // closing the game plays again.
        LocalPref::setBool(seen, true);
        logFunnel(*skipped ? Funnel::SkipIntro : Funnel::WatchCompleteIntro);
    }
    run.pass();
}

Routine StartupProcessor_EnterLobby(StartupRun& run) {
    appHost().EnterToMain();
    logInfo(formatText("entering the lobby as player {0}", HttpClient::instance()->client_id()));
    co_return run.pass();
}

struct StartupStep {
    Routine (*process)(StartupRun&);
    int percent;  // of the bar
    std::string_view caption;
};

// The percents add up to 100, so a new row has to take its share from others. The last three have
// none, and the bar stands full while they run. A row must come after those whose results it
// reads: the reference data, for example, needs the address from PrepareServerUrl.
constexpr StartupStep startup_steps[] = {
    {StartupProcessor_CheckInternet, 2, "STARTUP_CONNECTING"},
    {StartupProcessor_LoadAppConfig, 8, "STARTUP_LOADING_CLIENT_CONFIG"},
    {StartupProcessor_CheckUpdate, 10, "STARTUP_LOADING_CLIENT_CONFIG"},
    {StartupProcessor_SelectServer, 2, "STARTUP_LOADING_SERVER_CONFIG"},
    {StartupProcessor_CheckServerStatus, 4, "STARTUP_LOADING_SERVER_CONFIG"},
    {StartupProcessor_PrepareServerUrl, 4, "STARTUP_CONNECTING"},
    {StartupProcessor_LoadRefData, 25, "STARTUP_LOADING_REFDATA"},
    {StartupProcessor_Login, 15, "STARTUP_LOADING_LOGIN"},
    {StartupProcessor_LoadNotice, 5, "STARTUP_LOADING_LOGIN"},
    {StartupProcessor_LoadAssetBundle, 25, "STARTUP_LOADING_ASSETBUNDLE"},
    {StartupProcessor_Agreement, 0, "STARTUP_LOADING_ASSETBUNDLE"},
    {StartupProcessor_Intro, 0, "STARTUP_LOADING_ASSETBUNDLE"},
    {StartupProcessor_EnterLobby, 0, "STARTUP_LOADING_ASSETBUNDLE"},
};

}  // namespace

Routine runStartup() {
    StartupRun run;
    for (const StartupStep& step : startup_steps) {
        run.caption = uiText(step.caption);
        // The exchange gives back the size of the step before while storing this one's, so begin
        // moves to where that step ended. At the third row it goes from 2 to 2 + 8 = 10, with a
        // size of 10.
        run.begin += std::exchange(run.size, step.percent);
        run.showProgress(0);
        run.step = StartupRun::Step::running;
        co_await step.process(run);
        // An error has ended the step before it could say either.
        if (run.step == StartupRun::Step::running) run.fail(uiText("STARTUP_FAIL_LOGIN"));
        // Tested after the fallback, so that a step which ended without a word stops the run as
        // well.
        if (run.step == StartupRun::Step::stopped) co_return;
    }
}

}  // namespace tarnhold
