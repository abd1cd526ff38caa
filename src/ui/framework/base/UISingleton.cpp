/*
 * Leads the screens of the scene through their common steps and keeps lists of them for later
 * calls. startUp and init search the scene themselves; forEach and forEachBattle walk the lists
 * that add and addBattle have filled. Each screen's step runs under its own guard.
 */
#include "ui/framework/base/UISingleton.h"

#include <algorithm>
#include <vector>

#include "engine/loop/Guard.h"
#include "engine/loop/Loop.h"
#include "ui/framework/Resettable.h"
#include "ui/framework/base/TurnOnManager.h"

namespace tarnhold {
namespace {

using Screens = std::vector<Ref<UISingletonBase>>;

Screens registered, battle_screens, hidden_at_start;
bool setting_up = false;

bool holds(const Screens& screens, Ref<UISingletonBase> screen) {
    return std::find(screens.begin(), screens.end(), screen) != screens.end();
}

void enlist(Screens& screens, Ref<UISingletonBase> screen) {
    // Clears out references to screens that are gone; the test below keeps a screen from being
    // listed, and thus called, twice.
    std::erase(screens, nullptr);
    if (!holds(screens, screen)) screens.push_back(screen);
}

// By a copy: an action may register further screens.
void walk(Screens screens, std::string_view step, const UISingletonFactory::Action& action) {
    for (const Ref<UISingletonBase>& screen : screens)
        if (screen) engine::guard(*screen, step, [&] { action(*screen); });
}

Screens setUp(std::string_view step, const UISingletonFactory::Action& action) {
    Screens screens = engine::sceneTop().below<UISingletonBase>(Inactive::count);
    // UISingleton::InitSingleton registers its screen, so a later init passes it by. startUp
    // registers nothing by itself, which leaves the same screens to init.
    std::erase_if(screens, [](Ref<UISingletonBase> screen) { return holds(registered, screen); });
    // While this is set, UIBase::Hide deactivates at once instead of animating.
    setting_up = true;
    walk(screens, step, action);
    setting_up = false;
    return screens;
}

}  // namespace

UISingletonBase::~UISingletonBase() = default;

void UISingletonFactory::startUp() {
    setUp("startUpSingleton", &UISingletonBase::startUpSingleton);
}

void UISingletonFactory::init() {
    for (const Ref<UISingletonBase>& screen : setUp("InitSingleton", &UISingletonBase::InitSingleton))
        if (screen && !screen->isOpen()) enlist(hidden_at_start, screen);
    // From here on a UIVeil takes its snapshot when it is enabled.
    UISingletonBase::singletons_initialized = true;
    engine::atWorldEnd([] { UISingletonBase::singletons_initialized = false; });
}

bool UISingletonFactory::isSettingUp() {
    return setting_up;
}

void UISingletonFactory::forEach(const Action& action) {
    walk(registered, "forEach", action);
}

void UISingletonFactory::forEachBattle(const Action& action) {
    walk(battle_screens, "forEachBattle", action);
}

void UISingletonFactory::reset() {
    TurnOnManager::StackClear();
    // Resettable is no Component, so the scene can't be searched for it directly; each component
    // is cast across instead, inactive ones included.
    for (const Ref<Component>& component : engine::sceneTop().below<Component>(Inactive::count))
        if (auto* const resettable = dynamic_cast<Resettable*>(component.get()))
            engine::guard(*component, "reset", [&] { resettable->reset(); });
}

void UISingletonFactory::hideAsAtStart() {
    // The qualified call goes past overrides of HideNLockAni, so this does no more than deactivate
    // the node.
    walk(hidden_at_start, "HideNLockAni", [](UISingletonBase& screen) { screen.UIBase::HideNLockAni(); });
}

void UISingletonFactory::add(Ref<UISingletonBase> screen) {
    enlist(registered, screen);
}

void UISingletonFactory::addBattle(Ref<UISingletonBase> screen) {
    enlist(battle_screens, screen);
}

}  // namespace tarnhold
