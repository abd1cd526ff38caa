/*
 * Plays the game with random input and reports what goes wrong. Each turn of play does one action,
 * lets some frames pass, perhaps releases a stalled network, and then looks for faults; growth and
 * balances are checked at intervals of the action count. Targets come from the picture as drawn,
 * and those touched less often are preferred. The trail remembers the latest actions, so that a
 * report can tell what led to it. All chance comes from one seeded source, and restarts go through
 * restart, which also drops the node counts of the old scene.
 */
#include "monkey/Monkey.h"

#include <unistd.h>

#include <chrono>
#include <fstream>
#include <thread>

#include "core/constants/NetConst.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/picture/DrawList.h"
#include "engine/picture/Screen.h"
#include "engine/storage/Files.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/client/MatchClient.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "monkey/ClosedScreens.h"
#include "monkey/Fortunes.h"
#include "net/api/HttpClient.h"
#include "robot/Notices.h"
#include "robot/Pupil.h"
#include "server/LocalServers.h"
#include "server/battle/BattleServer.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold::monkey {
namespace {

using Mishap = robot::WatchedNetwork::Mishap;

constexpr double frame_seconds = 0.05;
// In seconds of game time without a target, as counted by pass.
constexpr double stuck_after = 30, longest_lesson = 150;  // in the first battle there are fights to watch
constexpr std::size_t usual_megabytes = 300;              // with the servers, and all that they remember
constexpr std::size_t usual_components = 40'000;          // once every screen has been filled
constexpr int actions_between_checks = 250, actions_between_samples = 20;

const std::string typed_texts[] = {"Reed",         "0042", "hold the tarn",      "<size=90><color=red>{0}",
                                   "Тарн 山城 🏰", " ",    std::string(300, 'W')};

// The second number in statm is the resident size in pages. Shifting the bytes right by 20 gives
// megabytes: 51,200 pages of 4096 bytes make 200. If the file can't be read, the result is 0.
std::size_t residentMegabytes() {
    std::size_t all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * static_cast<std::size_t>(getpagesize()) >> 20;
}

// Pools and caches fill up at first, and much comes and goes, so the least of one quarter is held against another's.
bool keepsGrowing(const std::vector<std::size_t>& samples, std::size_t least) {
    if (samples.size() < least) return false;
    // With 48 samples a quarter is 12, so number 1 covers samples 12 to 23. The first quarter is
    // never asked for, since that is when the pools fill.
    const auto leastOf = [&, quarter = std::ssize(samples) / 4](std::ptrdiff_t number) {
        return *std::min_element(samples.begin() + number * quarter, samples.begin() + (number + 1) * quarter);
    };
    const std::size_t second = leastOf(1), third = leastOf(2), last = leastOf(3);
    // The least must rise from quarter to quarter and end more than a fifth above the second. With
    // 100 and 110, a last value of 121 counts as growth and 120 does not.
    return third > second && last > third && last > second + second / 5;
}

}  // namespace

// The slots are used in a ring, so a new action overwrites the oldest once all are taken. The
// length is passed along because a string_view need not end in a zero, and snprintf cuts off what
// doesn't fit.
void Trail::add(std::string_view action) {
    std::snprintf(actions[count % kept], sizeof actions[0], "%d: %.*s", count + 1, static_cast<int>(action.size()),
                  action.data());
    ++count;
}

std::string Trail::text() const {
    std::string lines;
    // Goes from the oldest action still kept to the newest. If 10 were kept and 13 had been added,
    // it would run from 3 to 12.
    for (int at = std::max(0, count - kept); at < count; ++at) lines += std::string("    ") + actions[at % kept] + "\n";
    return lines;
}

// The seed is read from the member, since the parameter has already been moved from.
Monkey::Monkey(Settings settings, Trail& trail)
    : _settings(std::move(settings)), _trail(trail), _random(_settings.seed) {
    // Errors that the monkey's own mishaps cause are no faults; without mishaps they remain
    // unexpected.
    if (!_settings.faults) return;
    for (const char* caused : {"the network is down", "the connection broke"}) _robot.expectError(caused);
}

void Monkey::play() {
    _robot.servers().run([&] {
        server::BattleSettings& battle = _robot.servers().battle().settings();
        // Set before the launch, so that the first battle already runs with them.
        battle.frame_seconds = 0.002;
        battle.frames_until_ai = 5;  // else it never waits for an opponent
    });
    robot::announceNews(_robot);
    _robot.launch(_account);
    // Counts actions in the trail, not turns. A turn that finds nothing to do, such as a hold
    // without a target, adds none and is made up for by another.
    while (_trail.count < _settings.actions) {
        act();
        pass(chance(12) ? 20 : 1 + _random.Next(8));
        // A stalled request is released only now and then, so that the monkey also acts while the
        // game is waiting.
        if (_robot.network().isStalled() && chance(15)) _robot.network().release();
        look();
        if (_trail.count % actions_between_samples == 0) checkGrowth();
        if (_trail.count % actions_between_checks == 0) checkBalances();
    }
}

// ---- what it does

void Monkey::act() {
    // One roll from 0 to 999 is held against rising limits, so the order of these lines matters. A
    // single tap takes 20 to 699, a new start only 944, and the back key the 55 values left from
    // 945 on. With faults switched on, rolls below 15 go to mishaps and leave 15 to 19 for
    // holding.
    const int roll = _random.Next(1000);
    if (engine::input().focus() && chance(60)) return type();
    if (_settings.faults && roll < 15) return causeMishap();
    if (chance(30) && UITutorial_TEST::is_start_step() && engine::findActive<MatchClient>()) return obeyTutor();
    if (roll < 20) return hold();
    if (roll < 700) return tap(1);
    if (roll < 760) return tap(2);
    if (roll < 930) return drag();
    if (roll < 933) return pause();
    if (roll < 936) return jumpClock();
    if (roll < 938) return meetFortune();
    if (roll < 944) return beatBot();
    if (roll < 945) return startAnew();
    _trail.add("back key");
    engine::pressKey("Escape");
}

// Picks something that can be touched in the present picture, or nothing. A find has side effects:
// it resets the time without a target and counts as a touch of that path, even if the caller only
// wanted to know whether there is one.
std::optional<Monkey::Target> Monkey::chooseTarget() {
    const std::vector<engine::Drawn> picture = engine::drawList(engine::sceneTop());
    std::vector<std::pair<int, Ref<Node>>> ranked;
    std::set<Node*> seen;
    for (const engine::Drawn& drawn : picture) {
        if (!drawn.touches || drawn.what->type().role != engine::Role::graphic) continue;
        const auto& graphic = static_cast<const engine::Graphic&>(*drawn.what);
        // What gets the touch may be another node than the graphic's own, so the node that answers
        // is what is ranked.
        const Ref<Node> node = graphic.touchable ? engine::answering(graphic.node()) : nullptr;
        // Several graphics can lead to the same node, which should enter the draw once.
        if (!node || !seen.insert(node.get()).second) continue;
        const auto touched = _touched.find(robot::pathOf(node));
        // The lowest rank goes first. A path never touched draws 1 to 100, one touched once 3 to
        // 300, and one touched five times 7 to 700, so new things are favoured but old ones still
        // get their turn.
        ranked.emplace_back((touched == _touched.end() ? 1 : 2 + touched->second) * (1 + _random.Next(100)), node);
    }
    // Only the ranks are compared, and equal ones keep the order of the picture. Comparing the
    // nodes too would bring in their addresses, which differ from run to run.
    std::ranges::stable_sort(ranked, {}, [](const auto& entry) { return entry.first; });
    for (const auto& [rank, node] : ranked) {
        // A node may have no point that can be reached, and then the next in rank is tried.
        const std::optional<Float2> point = robot::reachablePoint(node, picture);
        if (!point) continue;
        _seconds_without_target = 0;
        Target target{robot::pathOf(node), *point};
        ++_touched[target.path];
        return target;
    }
    return std::nullopt;
}

Float2 Monkey::anyPoint() {
    const Float2 size = engine::screenSize();
    const int x = _random.Next(static_cast<int>(size.x)), y = _random.Next(static_cast<int>(size.y));
    return {static_cast<float>(x), static_cast<float>(y)};
}

// A frame passes after each phase, so that the game meets the beginning and the end of the touch
// in different frames.
void Monkey::touch(Float2 point) {
    for (const auto phase : {engine::TouchPhase::began, engine::TouchPhase::ended}) {
        engine::input().touch(0, point, phase);
        pass(1);
    }
}

void Monkey::tap(int times) {
    // The point is chosen once and used for both taps of a double tap.
    const std::optional<Target> target = chance(95) ? chooseTarget() : std::nullopt;
    const Float2 point = target ? target->point : anyPoint();
    _trail.add((times > 1 ? "double tap on " : "tap on ") +
               (target ? target->path : formatText("{0}, {1}", point.x, point.y)));
    while (times-- > 0) touch(point);
}

void Monkey::hold() {
    const std::optional<Target> target = chooseTarget();
    if (!target) return;
    _trail.add("hold " + target->path);
    engine::input().touch(0, target->point, engine::TouchPhase::began);
    // Sixteen frames of 0.05 s make 0.8 s of holding.
    pass(16);
    // Noted while the finger is still down, because a screen that shows only during the hold would
    // be gone by the time look is called.
    noteScreens();
    engine::input().touch(0, target->point, engine::TouchPhase::ended);
    pass(1);
}

void Monkey::drag() {
    constexpr int moves = 4;
    const std::optional<Target> target = chance(70) ? chooseTarget() : std::nullopt;
    const Float2 from = target ? target->point : anyPoint(), to = anyPoint();
    _trail.add(formatText("drag from {0}, {1} to {2}, {3}", from.x, from.y, to.x, to.y));
    // Makes six touches: it begins at move 0, moves at 1 to 4, the last of which reaches the goal
    // with 4/4, and ends at 5.
    for (int move = 0; move <= moves + 1; ++move) {
        using enum engine::TouchPhase;
        engine::input().touch(0, lerp(from, to, static_cast<float>(move) / moves),
                              move == 0       ? began
                              : move <= moves ? moved
                                              : ended);
        pass(1);
    }
}

void Monkey::obeyTutor() {
    _trail.add("what the tutorial shows");
    robot::Pupil(_robot).doAsShown();
}

void Monkey::type() {
    const std::string& text = typed_texts[_random.Next(static_cast<int>(std::size(typed_texts)))];
    _trail.add("type " + text);
    engine::input().type(text);
    pass(1);
    if (chance(70)) engine::pressKey("Return");
}

void Monkey::pause() {
    _trail.add("pause");
    engine::Loop::current().setPaused(true);
    // The clock jumps during the pause, so the game finds up to 119 seconds gone when it resumes.
    DateTime::moveClock(TimeSpan::fromSeconds(_random.Next(120)));
    engine::Loop::current().setPaused(false);
}

void Monkey::jumpClock() {
    // Usually up to five hours, now and then up to 6000 minutes, which is 100 hours.
    const int minutes = 1 + _random.Next(chance(20) ? 6000 : 300);
    _trail.add(formatText("{0} minutes pass", minutes));
    DateTime::moveClock(TimeSpan::fromSeconds(minutes * 60));
}

void Monkey::meetFortune() {
    // Outside a quiet lobby nothing happens, and nothing is added to the trail.
    if (!isIdle()) return;
    const std::span<const Fortune> all = fortunes();
    const Fortune& fortune = all[static_cast<std::size_t>(_random.Next(static_cast<int>(all.size())))];
    _trail.add(fortune.what);
    _robot.arrange([&](server::Dealing& dealing) { fortune.come(dealing, _random); });
    // The change was made on the server, so the game starts again to load the player's new state.
    restart();
}

// Taps alone would win too rarely.
void Monkey::beatBot() {
    const auto match = engine::findActive<MatchClient>();
    // The match must have run for 100 frames, so that there is some play before it ends.
    if (!match || !match->getLogicMatchRoom() || match->getLogicMatchRoom()->getFrame() < 100) return;
    const Ptr<LogicMatchBrain> bot = match->getLogicMatchRoom()->getOpponentAIBrain();
    if (!bot || !bot->getAIModule()) return;
    _trail.add("the bot gives up");
    bot->getPlayEventMaker().sendSurrender();
}

void Monkey::startAnew() {
    const bool moves = chance(20);
    _trail.add(moves ? "they go on with another device" : "they close the game and start it again");
    // The chosen account is kept, so later restarts use it too until the next change of device.
    if (moves) _account = chance(50) ? _settings.account : robot::Account::beginner;
    if (moves) _robot.takeAnotherDevice();
    restart();
}

void Monkey::restart() {
    // The new scene starts small, and counts from the old one would distort the comparison. The
    // memory samples stay, since the process is still the same.
    _nodes.clear();
    _robot.quit();
    _robot.launch(_account);
}

void Monkey::causeMishap() {
    // Of nine equal cases the end of the session has one and each of the others two. The mishaps
    // of the network only lie in wait here and strike at the next request.
    switch (_random.Next(9)) {
        case 0:
            _trail.add("the session ends");
            return _robot.refuseNext(NetConst::ErrorCode::CLIENT_SESSION_INVALID);
        case 1:
        case 2:
            _trail.add("the battle link is cut");
            return _robot.servers().run([&] { _robot.servers().battle().dropConnections(); });
        case 3:
        case 4:
            _trail.add("the next answer is lost");
            return _robot.network().next(Mishap::answer_lost);
        case 5:
        case 6:
            _trail.add("the next request stalls");
            return _robot.network().next(Mishap::stalls);
        default:
            _trail.add("the next request fails");
            return _robot.network().next(Mishap::fails);
    }
}

void Monkey::pass(int frames) {
    for (; frames > 0; --frames) {
        _robot.frame(frame_seconds);
        DateTime::moveClock(TimeSpan::fromSeconds(frame_seconds));  // frames come faster than the clock runs
        // Time spent on a stalled request doesn't count, since a game that waits for an answer may
        // rightly offer nothing to tap.
        if (!_robot.network().isStalled()) _seconds_without_target += frame_seconds;
    }
}

// ---- what it notices

std::set<std::string> Monkey::missedScreens() const {
    std::set<std::string> missed;
    // Inactive screens are included: what is in the scene but was never noted as shown, and has no
    // known reason, counts as missed.
    for (const Ref<UISingletonBase>& screen : engine::sceneTop().below<UISingletonBase>(Inactive::count))
        if (const std::string name(screen->type().name); !_screens.contains(name) && !whyClosed(name))
            missed.insert(name);
    return missed;
}

void Monkey::noteScreens() {
    for (const Ref<UISingletonBase>& screen : engine::sceneTop().below<UISingletonBase>(Inactive::skip))
        _screens.emplace(screen->type().name);
}

// Screens are noted first, because checkStuck may restart the game and replace the scene. A fault
// that the robot tells again is dropped in report.
void Monkey::look() {
    noteScreens();
    for (const std::string& fault : _robot.faults()) report(fault);
    checkStuck();
}

// It goes on with a new start, as a player would.
void Monkey::checkStuck() {
    const double patience = UITutorial_TEST::is_start_step() ? longest_lesson : stuck_after;
    if (_seconds_without_target < patience || chooseTarget()) return;
    // The frames run ahead of the servers, which may still have to answer.
    for (int tries = 0; tries < 3000; ++tries) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        _robot.frame(frame_seconds);
        if (!chooseTarget()) continue;
        _seconds_without_target = 0;
        return;
    }
    // The action number makes each such report differ from earlier ones, so being stuck again
    // later is reported again.
    report(formatText("nothing can be tapped for {0} s, after action {1}", patience, _trail.count));
    _seconds_without_target = 0;
    restart();
}

// In the lobby, with a server that answers.
bool Monkey::isIdle() {
    return HttpClient::instance()->is_online() && UIMain::isShown() && !engine::findAny<MatchClient>() &&
           _robot.network().isCalm();
}

void Monkey::checkBalances() {
    const Ref<HttpClient> client = HttpClient::instance();
    const int session = client->session_id();
    // An empty text means either equal balances or a moment when they can't be compared: offline,
    // in another session, or with a popup open.
    const auto difference = [&] {
        const bool is_quiet = client->is_online() && client->session_id() == session && !UIPopupRoot::newest();
        return is_quiet ? _robot.differingBalances() : std::string();
    };
    if (!isIdle()) return;
    _robot.settle();
    // Most checks should end here; a difference is looked at once more below, and only one that is
    // still there gets reported.
    if (difference().empty()) return;
    // What a lost answer had told, the lobby hears when it asks next.
    if (_settings.faults) _robot.arrange([](server::Dealing&) {});
    if (const std::string left = difference(); !left.empty()) report(left);
}

void Monkey::checkGrowth() {
    if (!isIdle()) return;
    // Inactive components count too, so hidden screens that pile up are noticed.
    _nodes.push_back(engine::sceneTop().below<Component>(Inactive::count).size());
    _megabytes.push_back(residentMegabytes());
    // Size alone is no fault, and neither is growth below the usual size. At one sample in 20
    // actions, 48 samples take roughly 960 actions and the 160 for memory roughly 3200, or more
    // when the lobby is seldom idle.
    if (_nodes.back() > usual_components && keepsGrowing(_nodes, 48)) report("the scene keeps growing");
    if (_megabytes.back() > usual_megabytes && keepsGrowing(_megabytes, 160)) report("memory keeps growing");
}

void Monkey::report(const std::string& fault) {
    // The same text is reported once in the monkey's whole life, restarts included.
    if (!_known.insert(fault).second) return;
    _faults.push_back(fault);
    const std::string picture =
        formatText("{0}/seed{1}_fault{2}.png", _settings.folder, _settings.seed, _faults.size());
    engine::files::createFolder(_settings.folder);
    _robot.picture(picture);
    if (on_fault) on_fault(fault + "\n" + _trail.text() + "    " + picture + "\n");
}

}  // namespace tarnhold::monkey
