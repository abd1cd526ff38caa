/*
 * Runs the whole game client against servers in the same process and steers it frame by frame. The
 * constructor starts the servers and points network, log and storage at this robot; launch() then
 * starts the game, and quit() replaces the loop while the servers keep their accounts. Time passes
 * only through frame(), on which wait(), waitFor() and settle() are built. Changes behind the
 * scenes run on the servers through run(), and the client then has to fetch them. Faults gather
 * along the way and are told by faults() and in the text of fail().
 */
#include "robot/Robot.h"

#include <thread>

#include "app/root/MainControl.h"
#include "core/services/AsyncJobManager.h"
#include "core/services/LocalPref.h"
#include "engine/device/Device.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Screen.h"
#include "engine/storage/Credentials.h"
#include "engine/storage/Files.h"
#include "engine/storage/Store.h"
#include "match/client/MatchClient.h"
#include "net/api/HttpClient.h"
#include "net/tcp/TcpClient.h"
#include "refdata/store/RefDataManager.h"
#include "server/LocalServers.h"
#include "server/game/GameServer.h"
#include "server/game/Rewards.h"
#include "support/InstalledGame.h"
#include "support/SourceFolder.h"
#include "ui/Game.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/startup/UIStartup.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold::robot {

Robot::Robot() {
    _world.emplace();
    server::LocalServers::Settings settings;
    // Ten times the usual pace of play: 0.01 s of real time for 0.1 s of a match.
    settings.battle.frame_seconds = 0.01;
    settings.web.emplace().data_folder = support::sourceFile("data");
    settings.web->content_folder = support::builtContent();
    settings.web->residents = true;
    _servers = std::make_unique<server::LocalServers>(settings);
    _servers->run([this] {
        // Reads _account when a player is created, not now, which is why launch() sets it before
        // the game starts.
        _servers->game().on_new_player.push_back([this](server::Dealing& dealing) { prepare(dealing, _account); });
    });

    engine::setHttpTransport(nullptr);
    _network = std::make_shared<WatchedNetwork>();
    // The network must know the game server's address before it is installed as the transport.
    _network->game_server = _servers->game().address();
    engine::setHttpTransport(_network);
    setNetSettings(_servers->settings());
    // Links that the game opens lead nowhere, so no browser appears.
    engine::setAddressOpener([](const std::string&) {});

    // It only counts whether the variable is set; even an empty value turns the output on.
    const bool is_verbose = std::getenv("TARNHOLD_LOG");
    setLogSink([this, is_verbose](LogLevel level, std::string_view text) {
        if (is_verbose) std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
        if (level == LogLevel::error) note(std::string(text));
    });
    StringManager::on_missing = [this](std::string_view key) {
        // Offline, missing texts aren't noted.
        if (HttpClient::instance()->is_online()) note("no text for " + std::string(key));
    };
    SoundControl::on_missing = [this](std::string_view group) { note("no sound for " + std::string(group)); };
    useDevice();
}

Robot::~Robot() {
    // These callbacks hold this robot, so they go first. The client ends before the servers that
    // it talks to, and the log sink stays until both are gone, so errors on the way out can still
    // be noted.
    StringManager::on_missing = nullptr;
    SoundControl::on_missing = nullptr;
    _world.reset();
    _servers.reset();
    setLogSink(nullptr);
    setNetSettings({});
    RefDataManager::InstallRefDatas({});
}

// ---- the program

void Robot::useDevice() {
    // The number picks the folders, so going back to a number finds the same storage. Folders come
    // first, then the store and credentials are reset, and only then is the store asked for again.
    const std::string home = _world->folder + "/device" + std::to_string(_device);
    engine::setFolders({home + "/persistent", home + "/cache", support::builtPackage()});
    engine::setStore(nullptr);
    engine::setCredentials(nullptr);
    LocalPref::InitSingleton(&engine::store(), [] { return std::string(); });
}

void Robot::launch(Account account) {
    _account = account;
    // Any account but a first start has the agreements and the intro video marked as done, so the
    // start-up doesn't stop at them.
    if (account != Account::first_start) {
        engine::store().setInt("keyagreement", 1);
        LocalPref::setBool(hash31("intro_video"), true);
    }
    engine::setScreenSize(540, 960);
    startGame();
    _launched = true;
    frame();
}

void Robot::enterLobby(Account account) {
    launch(account);
    waitFor("the end of the start-up", [] { return !UIStartup::isShown(); }, 60);
    settle();
    closeGreetings();
}

void Robot::closeGreetings() {
    // Back closes one thing after another. When the question about quitting appears, nothing else
    // was left in front; it is hidden again and the lobby is clear.
    for (int tries = 0; tries < 12; ++tries) {
        wait(0.5);
        back();
        const Ref<UIPopup> box = UIPopupRoot::newest();
        if (box && box->txt_title->text == uiText("QUIT_TITLE")) return box->Hide();
    }
    fail("the lobby never comes to the front");
}

void Robot::openTab(int tab) {
    tap(UIMenu::instance()->btns_menu_bottom.at(tab));
}

void Robot::quit() {
    // The old loop is gone before the reference data is emptied and a new loop made, so the two
    // never exist side by side.
    _world->loop.reset();
    RefDataManager::InstallRefDatas({});
    _world->loop = std::make_unique<engine::Loop>();
    _launched = false;
    useDevice();
}

void Robot::takeAnotherDevice() {
    returnToDevice(_device + 1);
}

void Robot::returnToDevice(int number) {
    // Set before quit(), which ends by opening the folders of the current number.
    _device = number;
    quit();
}

// ---- time

void Robot::frame(double seconds) {
    // Network answers and background jobs are finished before the step. Whether the network had
    // anything to do is kept for settle().
    _was_busy = _network->finish();
    AsyncJobManager::waitForJobs();
    // The battle server goes by the real clock, so many seconds for 0.1 of the match.
    const auto match = engine::findActive<MatchClient>();
    if ((TcpClient::instance() && TcpClient::instance()->is_connected()) || (match && match->getTcpClient()))
        std::this_thread::sleep_for(
            std::chrono::duration<double>(seconds / 0.1 * _servers->battle().settings().frame_seconds));
    _world->step(seconds);
}

void Robot::wait(double seconds) {
    // The small bound absorbs rounding: 0.1 s should be 3 frames, and a tiny remainder must not
    // add a fourth.
    for (; seconds > 1e-6; seconds -= 1.0 / 30) frame();
}

void Robot::waitFor(const std::string& what, const std::function<bool()>& holds, double most) {
    // The condition is checked before the time, so it may still come true in the very last frame.
    // With 5 s that is about 150 frames.
    for (; !holds(); most -= 1.0 / 30) {
        if (most <= 0) fail("waited in vain for " + what);
        frame();
    }
}

void Robot::settle() {
    constexpr int quiet_frames = 12, most_frames = 600;
    // A box may wait for its answer above the lock, and so does whatever a stalled request holds.
    const auto isLocked = [this] { return UIScreenLock::blocks() && !UIPopupRoot::newest() && !_network->isStalled(); };
    // Asks for 12 quiet frames in a row; a busy or locked one starts the count again. After 600
    // frames it returns all the same without failing, so callers that need a free screen must
    // check for it.
    for (int quiet = 0, frames = 0; quiet < quiet_frames && frames < most_frames; ++frames) {
        frame();
        quiet = _was_busy || isLocked() ? 0 : quiet + 1;
    }
}

void Robot::pass(TimeSpan time) {
    DateTime::moveClock(time);
    settle();
}

// ---- behind the scenes

void Robot::arrange(const std::function<void(server::Dealing&)>& step) {
    // The id is copied on the caller's side, before the step is handed to the servers.
    _servers->run([&, user_id = HttpClient::instance()->client_id()] {
        server::Player* player = _servers->game().player(user_id);
        if (!player) return;  // the account has just been deleted
        server::Dealing dealing{_servers->game(), *player};
        step(dealing);
    });
    // The client doesn't know of the change yet. This request brings it the new rows, and settle()
    // waits until they are in.
    HttpClient::RefreshTimeBasedContent(0U, [](const MsgPackMessage& answer) { userData().SyncData(answer); });
    settle();
}

void Robot::give(int reward_type, int amount, int ref_id) {
    arrange([&](server::Dealing& dealing) { grant(dealing, {reward_type, ref_id, amount}); });
}

void Robot::refuseNext(int error_code, const std::string& message) {
    // It hits whichever request comes next, so nothing else should be asked in between.
    _servers->run([&] { _servers->game().answerNext(MsgPackMessage::createFail(error_code, message)); });
}

void Robot::note(std::string fault) {
    const std::lock_guard guard(_faults_lock);
    // The same fault is kept once, however often it occurs. The lock is shared with faults().
    if (std::ranges::count(_faults, fault) == 0) _faults.push_back(std::move(fault));
}

std::vector<std::string> Robot::faults() const {
    std::vector<std::string> found = _servers->complaints();
    {
        const std::lock_guard guard(_faults_lock);
        found.insert(found.end(), _faults.begin(), _faults.end());
    }
    // A fault is dropped if it contains one of the expected texts anywhere, so these should be
    // specific: an empty one would match every fault.
    std::erase_if(found, [&](const std::string& fault) {
        return std::ranges::any_of(_expected, [&](const std::string& text) { return fault.find(text) != fault.npos; });
    });
    return found;
}

std::string Robot::differingBalances() {
    std::int64_t gold = 0, rubies = 0;
    bool is_told = false;  // else the next answer brings it
    _servers->run([&, user_id = HttpClient::instance()->client_id()] {
        server::SyncRow& game = _servers->game().player(user_id)->game();
        // A changed row is still waiting to be sent, so a difference is no fault then and the
        // result is empty.
        is_told = !game.changed;
        gold = game.integer("gold");
        // Rubies count as a sum: 30 and 20 on one side equal 40 and 10 on the other.
        rubies = game.integer("cash_system") + game.integer("cash_bought");
    });
    const UserGameData& own = *userData().game_data();
    if (!is_told || (own.gold == gold && own.cash_system + own.cash_bought == rubies)) return {};
    return formatText("the server has {0} gold and {1} rubies, the client {2} and {3}", gold, rubies, own.gold,
                      own.cash_system + own.cash_bought);
}

void Robot::checkAtRest() {
    if (!_launched) return;
    settle();
    // settle() can run out of frames or stop for an open box, so the lock is checked on its own.
    if (UIScreenLock::isShown()) fail("the screen is still locked");
    if (!HttpClient::instance()->is_online()) return;
    if (const std::string difference = differingBalances(); !difference.empty()) fail(difference);
    const UserGameData& own = *userData().game_data();
    const std::int64_t gold = own.gold, rubies = own.cash_system + own.cash_bought;

    const Ref<UIAccount> bar = UIAccount::instance();
    if (!bar->active()) return;
    // The data already agrees here; the bar gets up to 5 s to show it.
    waitFor(
        formatText("{0} gold and {1} rubies in the account bar", gold, rubies),
        [&] { return bar->gold->text == numberText(gold, "N0") && bar->cash->text == numberText(rubies, "N0"); }, 5);
}

void Robot::fail(const std::string& what) const {
    // Always throws, so callers such as closeGreetings() need no return after it. The screen's
    // texts and the earlier faults go into the message, since they often explain the failure.
    std::string told = what + "\n  the screen says:";
    for (const std::string& text : texts()) told += " [" + text + "]";
    for (const std::string& fault : faults()) told += "\n  before: " + fault;
    throw RobotError(told);
}

void Robot::picture(const std::string& file) const {
    engine::savePicture(file);
}

}  // namespace tarnhold::robot
