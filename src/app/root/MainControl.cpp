/*
 * Sets up the game's services in onCreated and onStart, then runs the start-up routine through
 * launch. MoveToStartup leads back to launch after stopping the routine, the matches, the music
 * and the screens. As the NetHost, the same object answers the network code: it shows session and
 * maintenance errors, reloads the tables, and forwards the rest to the screens, the analytics and
 * the version data. Reload requests share one queue, and server errors share one box.
 */
#include "app/root/MainControl.h"

#include "app/bridges/AdJustManager.h"
#include "app/bridges/LocalPush.h"
#include "app/root/AppHost.h"
#include "app/startup/Startup.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/versions/ClientVersionManager.h"
#include "assets/versions/OVVersionManager.h"
#include "assets/web/WWWManager.h"
#include "core/codec/CsvSerializer.h"
#include "core/constants/CommonDefine.h"
#include "core/constants/Const.h"
#include "core/services/AsyncJobManager.h"
#include "core/services/LocalPref.h"
#include "engine/device/Device.h"
#include "engine/loop/Clocks.h"
#include "engine/picture/Camera.h"
#include "engine/picture/PresentationHandles.h"
#include "engine/storage/Files.h"
#include "engine/storage/Store.h"
#include "match/client/MatchClient.h"
#include "match/client/MatchClientFactory.h"
#include "match/client/files/AIDataFileManager.h"
#include "match/client/files/CardClipDataFileManager.h"
#include "match/client/input/FieldInputModule.h"
#include "match/field/nav/native/HWNative.h"
#include "match/sim/SyncDebugger.h"
#include "match/visuals/camera/Shake.h"
#include "net/api/HttpClient.h"
#include "net/config/CustomEventReporter.h"
#include "net/config/NetSettings.h"
#include "net/tcp/RegionLatencyChecker.h"
#include "net/tcp/TcpClient.h"
#include "net/wire/TcpMessageFactory.h"
#include "refdata/loader/DeviceTextHost.h"
#include "refdata/loader/RefDataLoader.h"
#include "refdata/loader/RuntimeDatas.h"
#include "ui/framework/Kit.h"
#include "ui/framework/popups/BackKeyManager.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

// The account whose private preferences count; none before a login.
std::string presentAccount() {
    // Being online decides, not the id alone. Address "U" with id 7 gives "U.7", so equal ids on
    // two servers keep separate preferences.
    const Ref<HttpClient> client = HttpClient::instance();
    return client->is_online() ? client->server_url() + "." + std::to_string(client->client_id()) : std::string();
}

// Parameters arrive as typed values and leave as text, since fieldText writes each one out by its
// own type.
void reportToAnalytics(std::string_view event, const CustomEventReporter::Parameters& parameters) {
    Analytics::Parameters texts;
    for (const auto& [name, value] : parameters) texts[name] = fieldText(*value.type(), value.data());
    platform().analytics->event(std::string(event), texts);
}

}  // namespace

// ---- setting up

// Before any screen is created.
void MainControl::onCreated() {
    _instance = this;
    HWNative::context::init();
    Const::Init();
    CameraCache::main = main_camera;
    CameraCache::ui = ui_camera;
    // Must come before SoundControl::Init, which reads the stored volumes through LocalPref. The
    // account is passed as a function because nobody has logged in yet.
    LocalPref::InitSingleton(&engine::store(), presentAccount);
    RefDataLoader::Init();
    userData().Init();
    SoundControl::Init();
    TcpMessageFactory::Init();
    AsyncJobManager::InitSingleton(1);
    StringManager::host = &deviceTextHost();
    StringManager::InitSystemUIString();

    setNetHost(this);
    WWWManager::serveAppConfig();
    CustomEventReporter::record = reportToAnalytics;
    CustomEventReporter::country_code = engine::device().region;
    const std::vector<std::string>& hosts = netSettings().region_hosts;
    // The number of domains is fixed, the list of hosts is not. With three domains and two hosts
    // the third becomes empty; surplus hosts are ignored.
    for (std::size_t i = 0; i < CommonDefine::region_domain.size(); ++i)
        CommonDefine::region_domain[i] = i < hosts.size() ? hosts[i] : "";
    SyncDebugger::Debugger::cleanUpGarbage(engine::folders().cache);

    // 2048 still counts as low, 2049 no longer does. The half-size atlases in onStart have a
    // higher bound, so a device with 2300 gets them without being low on memory.
    is_low_memory = engine::device().memory < 2049;
    use_outline = LocalPref::getBool(hash31("outline_option"), true);
}

void MainControl::onStart() {
    UISingletonFactory::startUp();
    BackKeyManager::instance();
    AIDataFileManager::initSingleton();
    CardClipDataFileManager::initSingleton();
    // The singleton has to exist before setUseHalfSizeAtlas is called on it further down, and
    // launch comes last, when all of these are in place.
    AssetBundleManager::InitSingleton();
    RegionLatencyChecker::InitSingleton(node());
    TcpClient::InitSingleton();
    MatchClientFactory::initSingleton(match_field_root);
    setupTargetFrameRate();
    AssetBundleManager::instance()->setUseHalfSizeAtlas(engine::device().memory <= 2560);
    UISingletonFactory::init();
    launch();
}

void MainControl::onPause(bool paused) {
    // Notifications are planned on the way into the background; coming back changes nothing here.
    if (paused) LocalPush::planNotifications();
}

void MainControl::onDestroyed() {
    setNetHost(nullptr);
}

void MainControl::setupTargetFrameRate() {
    // Without a stored choice the option is 2: 60 frames with vertical sync. 0 gives 15 and 1
    // gives 30, both without sync, and a higher number such as 5 acts like 2.
    const int option = LocalPref::getInt(hash31("battery_option"), 2);
    engine::deviceSettings().frame_rate = option == 0 ? 15 : option == 1 ? 30 : 60;
    engine::deviceSettings().vertical_sync = option > 1;
}

// ---- start-up

void MainControl::launch() {
    // Shared by the first start and by MoveToStartup. The routine is started on this component,
    // which is what lets stopAll(this) end it.
    appHost().showStartup();
    ClientVersionManager::Initialize();
    OVVersionManager::instance()->CheckDownLoadVersion();
    start(this, runStartup());
}

void MainControl::MoveToStartup() {
    // Comes first, so that a start-up still under way doesn't go on beside the one that launch
    // begins below.
    stopAll(this);
    HttpClient::instance()->setOffline();
    endMatches();
    // Each of the three factors goes back to 1, or a time scale set during a match would carry
    // over into the start-up.
    for (int factor = 0; factor < 3; ++factor) TimeScaleControl::setScale(factor, 1);
    SoundControl::StopBGM();
    guarded("leaving the lobby", [] { appHost().resetLobby(); });
    UISingletonFactory::reset();
    UISingletonFactory::hideAsAtStart();
    UISingletonFactory::reset();  // hiding may have raised something
    HttpClient::instance()->SetClientSession(0, 0);
    launch();
}

void MainControl::endMatches() {
    // The search includes inactive clients. Each Ref is tested just before use, as ending one
    // match may have taken another client with it.
    for (const Ref<MatchClient>& client : engine::sceneTop().below<MatchClient>(Inactive::count))
        if (client) guarded("ending a match", [&] { client->delete_(); });
    if (const Ref<RadialBlur> blur = main_camera->node()->get<RadialBlur>()) blur->HideRadialBlur();
    FieldInputModule::is_castle = true;
    UISingletonFactory::forEachBattle([](UISingletonBase& screen) { screen.CleanUpBattle(); });
}

// ---- what the game server says

bool MainControl::ProcessClientSessionInvalid() {
    return showServerError("ERROR_CLIENT_SESSION_INVALID");
}

bool MainControl::isPlayerWaiting() {
    return appHost().isPlayerWaiting();
}

bool MainControl::ProcessMaintenanceBreak() {
    return showServerError("ERROR_SERVER_MAINTENANCE_BREAK");
}

// A match is played to its end. The lobby's next request hears the same.
bool MainControl::showServerError(std::string_view text_key) {
    // Returns true when the error is settled here, and false outside the lobby and the search,
    // where nothing is shown. A maintenance error that arrives while the box for an invalid
    // session is open gets true and no second box.
    if (_server_error_box) return true;
    if (!appHost().isLobbyOrSearchShown()) return false;
    if (HttpClient::instance()->client_id() == 0) return true;  // the player has deleted the account, and reads so
    _server_error_box = UIPopupRoot::SpawnPopup(UIPopupRoot::Ok, uiText("ERROR_SERVER_TITLE"), uiText(text_key),
                                                [] { instance()->MoveToStartup(); });
    return true;
}

void MainControl::ResolveRefDataMismatch(std::function<void(bool success)> done) {
    // The first caller starts the reload and later ones just wait: three requests that find a
    // mismatch cause one download, and all three hear its result.
    _waiting_for_reload.push_back(std::move(done));
    if (_waiting_for_reload.size() > 1) return;
    appHost().showNetworkLoading(true);
    // Runs on the engine's root, not on this component, so stopAll(this) doesn't cut it off. A
    // reload stopped halfway would leave the queue filled, and each later call would return at the
    // size check. whileAlive covers the case that this object goes first.
    start(engine::root(),
          RefDataLoader::UnpackRefDataFromURL(HttpClient::instance()->refdata_server_url(),
                                              whileAlive(this, [this](bool success) { endReload(success); })));
}

void MainControl::endReload(bool success) {
    appHost().showNetworkLoading(false);
    // The screens take in the new tables before the waiting callers continue. After a failure they
    // are left alone, but the callers still hear of it.
    if (success) UISingletonFactory::forEach([](UISingletonBase& screen) { screen.onRefDataReloaded(); });
    // The queue is emptied before the first callback runs. A callback that asks for another reload
    // therefore starts a new one, and doesn't change the list being walked.
    for (const auto& done : std::exchange(_waiting_for_reload, {}))
        if (done) guarded("after a reload of the tables", [&] { done(success); });
}

void MainControl::AppendContentVersion(MsgPackMessage& request) {
    RuntimeDatas::AppendContentVersion(request);
}

void MainControl::ProcessVersionCheckResult(const MsgPackMessage& answer) {
    RuntimeDatas::ProcessVersionCheckResult(answer);
}

void MainControl::SpanwPopupInduceUpdates(int error_code) {
    UIPopupRoot::SpanwPopupInduceUpdates(error_code);
}

void MainControl::SingleErrorMsg(const MsgPackMessage& answer) {
    UIInform::SingleErrorMsg(answer);
}

void MainControl::DisplayProgressBar(std::string_view title, float progress) {
    // The network side has no description to give, so that part stays empty.
    appHost().DisplayProgressBar(std::string(title), {}, progress);
}

void MainControl::ClearProgressBar() {
    appHost().ClearProgressBar();
}

std::string MainControl::player_name() {
    const auto& game = userData().game_data();
    // Before the player's game data is there, the name is empty.
    return game ? game->name : std::string();
}

void MainControl::AddCrashMetadata(std::string_view name, std::string_view value) {
    platform().analytics->crashMetadata(std::string(name), std::string(value));
}

void MainControl::AJLogin(int user_id) {
    AdJustManager::Instance()->AJLogin(user_id);
}

void MainControl::AJRegistered(int user_id) {
    AdJustManager::Instance()->AJRegistered(user_id);
}

// ---- others

void MainControl::SendClientLog(int step, const std::string& message) {
    // The local time is for reading; the number behind it is the engine's clock in whole
    // milliseconds, so 12.3456 seconds become 12345. The answer to the request is ignored.
    const std::string line = formatText("{0} ({1}) : {2}", DateTime::localNow().ToString("yyyy_MM_dd_HH_mm_ss"),
                                        static_cast<std::int64_t>(engine::realNow() * 1000), message);
    HttpClient::Client_Log(LogConst::ParamType::etc, step, HttpClient::instance()->client_id(), 0, 0, 0, line,
                           [](const MsgPackMessage&) {});
}

void MainControl::OpenCommunity() {
    engine::openAddress(uiText("OPTION_HYPERLINK_01"));
    // Remembers that the page has been opened once; further visits write the same 1.
    LocalPref::setInt(Const::PrefID_FirstDiscordView, 1);
}

}  // namespace tarnhold
