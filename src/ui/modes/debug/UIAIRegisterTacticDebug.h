#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

class LogicAITactic;

class RegisterTacticDebug_Item : public Component {
public:
    Ref<Text> txt_name;

    void Setup(const LogicAITactic& tactic);
    // Only to tell it from others: it may be gone.
    const LogicAITactic* aiTactic() const { return _tactic; }

    FIELDS(RegisterTacticDebug_Item, txt_name)

private:
    const LogicAITactic* _tactic = nullptr;
};

// For developers: what the computer has resolved to do.
class UIAIRegisterTacticDebug : public UISingletonBattle<UIAIRegisterTacticDebug> {
public:
    Ref<RegisterTacticDebug_Item> itemSource;
    Ref<Node> contentRoot;
    Ref<Text> txt_time;

    void InitSingleton() override;
    void Show() override;
    void Hide() override;
    void SetupTime(int frame);
    void AddTactic(const LogicAITactic& tactic);
    void RemoveTactic(const LogicAITactic& tactic);
    void removeAll() { Items.clear(); }

    FIELDS(UIAIRegisterTacticDebug, itemSource, contentRoot, txt_time)

private:
    PooledRows<RegisterTacticDebug_Item> Items;
};

}  // namespace tarnhold
