#pragma once

#include <string>

#include "engine/Names.h"

namespace tarnhold {

// What a screen wants of the account bar while it is shown.
class AccountLayer : public Component {
public:
    enum class Type : int { untouchable, hidden, listening };

    Type layer_type = Type::untouchable;
    // For a listening one: the operations of its node that run before the bar opens the profile or the shop.
    std::string on_profile, on_shop;

    void OnProfile() const { tell(on_profile); }
    void OnShop() const { tell(on_shop); }

    void onEnabled() override { apply(true); }
    void onDisabled() override { apply(false); }

    FIELDS(AccountLayer, layer_type, on_profile, on_shop)

private:
    void apply(bool on);
    void tell(const std::string& operation) const;
};

// While it is enabled, the account bar lies above the canvas of its screen.
class AccountCanvasLayer : public Component {
public:
    void ForceEnableProcess();

    void onEnabled() override { ForceEnableProcess(); }
    void onDisabled() override;
};

}  // namespace tarnhold
