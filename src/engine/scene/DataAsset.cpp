/*
 * Fills a record from a JSON file by matching member names with the fields of its class. A fault
 * in one member is reported and the others are still set, so readDataAsset can return true for a
 * record that is only partly filled.
 */
#include "engine/scene/DataAsset.h"

#include "engine/scene/FieldValue.h"
#include "engine/scene/SceneBuilder.h"
#include "engine/scene/SceneFile.h"

namespace tarnhold::engine {

void setRecordMembers(const std::string& path, const JsonValue::Map& members, const ClassInfo& type, void* record) {
    for (const auto& [member, value] : members) {
        bool found = false;
        type.each(record, [&, &member = member, &value = value](const Field& field, void* place) {
            // The walk goes on after a match, so the flag lets the first field of that name win.
            if (found || field.name != member) return;
            found = true;
            try {
                setFieldValue(*field.type, place, value);
            } catch (const Error& error) {
                reportSceneFault(path + ": " + member + ": " + error.what());
            }
        });
        if (!found) reportSceneFault(path + ": " + member + ": there is no such member of " + std::string(type.name));
    }
}

bool readDataAsset(const std::string& name, const ClassInfo& type, void* record) {
    const std::string path = "assets/" + name + ".json";
    try {
        const auto members = readSceneFile(path);
        if (!members) return false;
        setRecordMembers(path, *members, type, record);
        return true;
    } catch (const SceneError& error) {
        reportSceneFault(error.what());
        return false;
    }
}

}  // namespace tarnhold::engine
