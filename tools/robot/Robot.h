#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "robot/Accounts.h"
#include "robot/WatchedNetwork.h"
#include "support/World.h"
#include "ui/lobby/main/LobbyTab.h"

namespace tarnhold::engine {
struct Drawn;
}
namespace tarnhold::server {
class LocalServers;
}

namespace tarnhold::robot {

// What the robot couldn't do, with what the screen showed then.
struct RobotError : Error {
    using Error::Error;
};

// The whole game with its local servers in this process, and somebody before it who sees and taps as a player does.
// Frames are made by hand, and answers of the game server come in the next one, so game time passes as fast as the
// machine allows. Journeys, the gallery and the monkey stand on it.
class Robot {
public:
    Robot();
    virtual ~Robot();

    // ---- the program
    // Starts it, and returns after its first frame.
    void launch(Account account = Account::advanced);
    // Starts it, and goes on to a lobby with nothing in front of it.
    void enterLobby(Account account = Account::advanced);
    // Ends it. The device keeps its files and the servers their players, for the next launch.
    void quit();
    // The next launch is that of another device, whose player is new.
    void takeAnotherDevice();
    // The next launch is that of this earlier device, with its player. The first one has the number 0.
    void returnToDevice(int number);
    // Closes what greets a player, as long as Escape does so.
    void closeGreetings();

    // ---- time, in seconds of the game
    void frame(double seconds = 1.0 / 30);
    void wait(double seconds);
    // Throws when it doesn't come true.
    void waitFor(const std::string& what, const std::function<bool()>& holds, double most = 30);
    template <class Screen>
    Ref<Screen> waitFor(double most = 30) {
        waitFor(std::string(engine::className<Screen>()), Screen::isShown, most);
        settle();
        return Screen::instance();
    }
    // Until no request is under way, the lock is down, and what opens or closes has done so.
    void settle();
    // Moves the calendar of client and servers.
    void pass(TimeSpan time);

    // ---- hands. Each throws when a player couldn't do it, and settles afterwards.
    // Scrolls it into view first, where it lies in a scroll view.
    void tap(Ref<Node> node);
    void tap(Ref<Component> component) { tap(component->node()); }
    // The foremost thing that can be tapped and has these words, or the words of this key.
    void tapText(std::string_view words_or_key);
    void touch(Ref<Node> node);  // a tap that neither checks nor settles
    void drag(Ref<Node> node, Float2 way);
    void drag(Ref<Node> from, Ref<Node> to);
    void turnWheel(Ref<Node> node, int lines);  // towards the end of a list
    void openTab(int tab);                      // a LobbyTab
    void type(const std::string& text);         // into what has the keyboard
    void press(const std::string& key);
    void back() { press("Escape"); }
    // The main button of the newest box, and its No.
    void confirm();
    void refuse();

    // ---- eyes
    // Whether a label in the picture holds these words, or the words of this key. Those behind a popup count too.
    bool sees(std::string_view words_or_key) const;
    std::vector<std::string> texts() const;
    // All that are active below a screen, in the order of the scene.
    template <class T>
    static std::vector<Ref<T>> all(Ref<Component> screen) {
        return screen->node()->below<T>(Inactive::skip);
    }
    // A PNG of the screen, to look at.
    void picture(const std::string& file) const;

    // ---- behind the scenes
    server::LocalServers& servers() { return *_servers; }
    WatchedNetwork& network() { return *_network; }
    // Changes the player on the server, and lets their client hear of it.
    void arrange(const std::function<void(server::Dealing&)>& step);
    void give(int reward_type, int amount, int ref_id = 0);
    // The game server refuses the next request with this code.
    void refuseNext(int error_code, const std::string& message = {});

    // What went wrong so far: logged errors, missing texts and sounds, the servers' complaints.
    std::vector<std::string> faults() const;
    // Errors that hold this text are meant to happen.
    void expectError(std::string text) { _expected.push_back(std::move(text)); }
    // Throws when the screen is locked, or the client's gold and rubies aren't the server's.
    void checkAtRest();
    // Empty when the client's gold and rubies are the server's.
    std::string differingBalances();

    [[noreturn]] void fail(const std::string& what) const;

private:
    void note(std::string fault);
    void bringIntoView(Ref<Node> node);
    void useDevice();

    std::optional<support::World> _world;
    std::unique_ptr<server::LocalServers> _servers;
    std::shared_ptr<WatchedNetwork> _network;
    Account _account = Account::advanced;
    int _device = 0;
    bool _launched = false;
    bool _was_busy = false;  // a call has ended in the last frame
    mutable std::mutex _faults_lock;
    std::vector<std::string> _faults, _expected;
};

// Where a finger reaches the node, in pixels; none when it is covered, masked or off the screen.
std::optional<Float2> reachablePoint(Ref<Node> node);
// The same in a drawList() of the scene as it still is, for callers that ask about many nodes.
std::optional<Float2> reachablePoint(Ref<Node> node, const std::vector<engine::Drawn>& picture);
// "UIShop/list/row/btn_buy"
std::string pathOf(Ref<Node> node);

}  // namespace tarnhold::robot
