#pragma once

#include <string>
#include <string_view>

#include "engine/objects/HandlerList.h"
#include "engine/widgets/Text.h"

namespace tarnhold {

// A text that tells when the language has changed.
class DText : public engine::Text {
public:
    // Counted up when the language or the tables have changed.
    static inline int RefString_Revision = 0;

    engine::HandlerList<> on_change_language;
    engine::HandlerList<>& OnChangeLanguageHnadler() { return on_change_language; }

    void SetUIString(std::string_view key);
    // A literal, in place of the key.
    void SetString(std::string written);
    void RefreshText();

    void onEnabled() override;
    void onFrame() override;

private:
    int _revision = RefString_Revision;
};

using DGradientText = DText;

// A text whose end gives way to "…" where it doesn't fit.
class TruncateText : public engine::Text {
public:
    const std::string& OrginText() const { return _whole; }
    void OrginText(std::string whole);

    void onLateFrame() override;

private:
    void cut();
    bool fits() const;

    std::string _whole, _shown;
    Float2 _room;
};

}  // namespace tarnhold
