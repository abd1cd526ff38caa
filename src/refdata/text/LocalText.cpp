/*
 * Looks words up by their hash, a way that skips the on_missing report, and falls back to the
 * words themselves.
 */
#include "refdata/text/LocalText.h"

#include "core/base/Hash.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {

std::string localText(std::string_view words) {
    const std::string text = StringManager::FindUIString(hash31(words));
    return text.empty() ? std::string(words) : text;
}

std::string levelText(int level) {
    return localText("Lv.") + std::to_string(level);
}

}  // namespace tarnhold
