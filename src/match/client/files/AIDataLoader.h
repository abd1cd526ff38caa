#pragma once

#include "engine/objects/Component.h"
#include "engine/objects/Ref.h"
#include "match/ai/graph/LocalAIData.h"

namespace tarnhold {

// While one is current, bots play by the files of the package that it names.
class AIDataLoader : public engine::Component {
public:
    std::vector<std::string> ai_data;
    std::vector<std::string> ai_config;
    int ai_goal = 3;
    bool show_ai_sight = true;
    FIELDS(AIDataLoader, ai_data, ai_config, ai_goal, show_ai_sight)

    static engine::Ref<AIDataLoader> instance() { return _instance; }
    LocalAIData names() const { return {ai_data, ai_config, ai_goal}; }

    void onStart() override { _instance = this; }

protected:
    static inline engine::Ref<AIDataLoader> _instance;
};

// Current only for the time of a training match.
class TrainingAIDataLoader : public AIDataLoader {
public:
    void onStart() override {}
    void BindAIData() { _instance = this; }
    void UnbindAIData() {
        if (_instance.get() == this) _instance = nullptr;
    }
};

}  // namespace tarnhold
