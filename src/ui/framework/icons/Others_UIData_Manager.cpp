/*
 * Answers lookups by list name and index from one data asset that maps names to colours and to
 * template names. The asset is read at the first lookup through shippedAsset and then shared. Both
 * kinds of lookup go through entryOf, which gives null for an unknown list or a bad index and
 * leaves the fallback to its caller: ColorList takes its outside colour, effectTemplate gives no
 * node.
 */
#include "ui/framework/icons/Others_UIData_Manager.h"

#include "core/base/OrderedMap.h"
#include "engine/scene/SceneLoader.h"
#include "ui/framework/icons/ShippedAsset.h"

namespace tarnhold {
namespace {

struct ColorsAndEffects {
    OrderedMap<std::string, std::vector<Color>> colors;
    OrderedMap<std::string, std::vector<std::string>> effects;  // templates
    FIELDS(ColorsAndEffects, colors, effects)
};

const ColorsAndEffects& colorsAndEffects() {
    return shippedAsset<ColorsAndEffects>("Others_UIData_Manager");
}

template <class T>
const T* entryOf(const OrderedMap<std::string, std::vector<T>>& lists, std::string_view name, int index) {
    const std::vector<T>* const list = lists.find(std::string(name));
    // Both bounds are tested before the cast, which would turn -1 into a huge index.
    return list && index >= 0 && index < std::ssize(*list) ? &(*list)[static_cast<std::size_t>(index)] : nullptr;
}

Ref<Node> effectTemplate(std::string_view list, int index) {
    const std::string* const name = entryOf(colorsAndEffects().effects, list, index);
    return name ? engine::findTemplate(*name) : nullptr;
}

}  // namespace

Color ColorList::operator()(int index) const {
    const Color* const color = entryOf(colorsAndEffects().colors, name, index);
    return color ? *color : outside;
}

int ColorList::size() const {
    const std::vector<Color>* const list = colorsAndEffects().colors.find(std::string(name));
    return list ? static_cast<int>(list->size()) : 0;
}

Ref<Node> Others_UIData_Manager::getCardDrawedEffect(bool legendary) {
    // The flag is the index: false takes entry 0, true entry 1.
    return effectTemplate("card_drawn", legendary);
}

Ref<Node> Others_UIData_Manager::getFirstCardDrawedEffect(bool legendary) {
    return effectTemplate("first_card_drawn", legendary);
}

Color Others_UIData_Manager::getCardRarity(int rarity, bool mode_dark) {
    // Rarity 1 reads entry 0. Rarity 0 becomes -1 and gives grey in the dark mode, white
    // otherwise.
    return (mode_dark ? ColorList{"card_rarity_dark", ColorList::grey} : ColorList{"card_rarity"})(rarity - 1);
}

Color Others_UIData_Manager::getSkinNameRarity(int rarity) {
    return ColorList{"skin_name_rarity"}(rarity - 1);
}

Color Others_UIData_Manager::clr_over_castle_level() {
    return ColorList{"over_castle_level"}(0);
}

Color Others_UIData_Manager::clr_research_lock_league_point() {
    return ColorList{"research_lock_league_point"}(0);
}

Ref<Node> Others_UIData_Manager::getUpgradeEffect(int index) {
    return effectTemplate("upgrade", index);
}

}  // namespace tarnhold
