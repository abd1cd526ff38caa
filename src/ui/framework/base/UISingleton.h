#pragma once

#include <functional>

#include "ui/framework/base/UIBase.h"

// All that the header of a screen includes:
//
//     class UIMailBox : public UIWindow<UIMailBox> {
//     public:
//         Ref<DText> txt_title;
//         LoopOf<UIMailItem> list;
//
//         void Show() override;
//         void OnBtnClose() { Hide(); }  // Escape finds it by this name
//
//         FIELDS(UIMailBox, txt_title, list)
//         BUTTONS(UIMailBox, OnBtnClose)
//     };
//
// Its .cpp includes ui/framework/Kit.h.

namespace tarnhold {

class MatchClient;

// A screen that exists once and takes part in the steps of the game's life.
class UISingletonBase : public UIBase {
public:
    ~UISingletonBase() override = 0;

    static inline bool singletons_initialized = false;

    virtual void startUpSingleton() {}  // at the start of the scene
    virtual void InitSingleton() {}     // once, after that
    virtual void InitUserData() {}      // at each start of the lobby
    virtual void PrepareBattle(Ptr<MatchClient> match_client) {}
    virtual void CleanUpBattle() {}
    virtual void onRefDataReloaded() {}  // with other numbers, or in another language
};

// The screens that have run their InitSingleton, in that order.
class UISingletonFactory {
public:
    using Action = std::function<void(UISingletonBase&)>;

    // The first two steps of all screens of the scene, hidden ones too. Those that have had theirs are left out.
    static void startUp();
    static void init();
    static bool isSettingUp();

    // An error ends the call of that screen only.
    static void forEach(const Action& action);
    static void forEachBattle(const Action& action);

    // Ends boxes, toasts and flights without their actions, and clears lock, stack and touch lists.
    static void reset();
    // Hides at once every screen that was hidden when init() had ended.
    static void hideAsAtStart();

    static void add(Ref<UISingletonBase> screen);
    static void addBattle(Ref<UISingletonBase> screen);
};

template <class T>
class UISingleton : public UISingletonBase {
public:
    // Returns none before InitSingleton. Of several, the last.
    static Ref<T> instance() { return _instance; }
    static bool isShown() { return _instance && _instance->isOpen(); }

    // Overrides call it first.
    void InitSingleton() override {
        _instance = static_cast<T*>(this);
        UISingletonFactory::add(this);
    }

private:
    static inline Ref<T> _instance;
};

// A screen that is hidden until somebody shows it.
template <class T>
class UIWindow : public UISingleton<T> {
public:
    void InitSingleton() override {
        UISingleton<T>::InitSingleton();
        this->node()->setActive(false);
    }
};

}  // namespace tarnhold
