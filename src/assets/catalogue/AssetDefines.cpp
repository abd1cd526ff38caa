/*
 * Keeps the registries behind the asset and server enums. Constructing an asset constant adds it
 * to one shared list, while constructing a server value makes its class the one that later lookups
 * search.
 */
#include "assets/catalogue/AssetDefines.h"

#include <algorithm>

namespace tarnhold {
namespace AssetDefines {

std::vector<const AssetObjectEnum*>& AssetObjectEnum::ListEnums() {
    // Created on first use, so constants built during static initialisation find it whatever their
    // file.
    static std::vector<const AssetObjectEnum*> list;
    return list;
}

AssetObjectEnum::AssetObjectEnum(int value) : Value(value) {
    ListEnums().push_back(this);
}

const AssetObjectEnum& AssetObjectEnum::from(int value) {
    const auto found = std::ranges::find(ListEnums(), value, &AssetObjectEnum::Value);
    return found == ListEnums().end() ? None : **found;
}

const InheritableEnum::Members& ServerEnum::members() {
    static const Members own{{"None", -1}};
    return own;
}

const InheritableEnum::Members*& ServerEnum::m_EnumType() {
    static const Members* type = &members();
    return type;
}

ServerEnum ServerEnum::from(int value) {
    const Members& all = *m_EnumType();
    // Passing the same table on keeps the lookup class as it was.
    return std::ranges::find(all, value, &Member::value) == all.end() ? None() : ServerEnum(value, all);
}

ServerEnum ServerEnum::from(std::string_view name) {
    const Members& all = *m_EnumType();
    const auto found = std::ranges::find(all, name, &Member::name);
    return found == all.end() ? None() : ServerEnum(found->value, all);
}

const AssetObjectEnum AssetObjectEnum::None{-1};

}  // namespace AssetDefines

// Numbers follow the order of definition: SceneObject 0, Sound 1, Image 2, Preset 3. Reordering or
// inserting renumbers them.
const OVAssetEnum OVAssetEnum::SceneObject, OVAssetEnum::Sound, OVAssetEnum::Image, OVAssetEnum::Preset;

const InheritableEnum::Members& OVServerEnum::members() {
    static const Members all = extended(ServerEnum::members(), {{"Dev", 0}, {"QA", 1}, {"Review", 2}, {"Release", 3}});
    return all;
}
// Constructing these also switches ServerEnum's lookups to this table, so "QA" finds 1.
const OVServerEnum OVServerEnum::Dev{0}, OVServerEnum::QA{1}, OVServerEnum::Review{2}, OVServerEnum::Release{3};

}  // namespace tarnhold
