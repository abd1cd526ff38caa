#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

class SkillData;

// What a research does at one level, in words.
struct ResearchEffect {
    std::string value, unit;
    bool is_initial = false;  // the value is a word for "as without research"

    // At the level that counts now, or at the next one.
    static ResearchEffect of(const SkillData& skill, bool next_level);
};

}  // namespace tarnhold
