#pragma once

#include <string>
#include <vector>

namespace tarnhold {

// Graphs and configurations that ship with the app, in place of those that a server names.
struct LocalAIData {
    // in the package
    static constexpr const char *graph_folder = "ai_data/", *config_folder = "ai_data/ConfigValue/";

    std::vector<std::string> ai_data;    // names of graphs
    std::vector<std::string> ai_config;  // a match starts with the second
    int ai_goal = 3;

    // File names; empty where there is no name.
    std::vector<std::string> GetAIDataNames() const {
        std::vector<std::string> names;
        for (const std::string& name : ai_data) names.push_back(name.empty() ? name : name + ".json");
        return names;
    }
    std::string GetAIConfigName(int index) const {
        return index >= 0 && index < std::ssize(ai_config) ? ai_config[index] + ".json" : std::string();
    }
};

}  // namespace tarnhold
