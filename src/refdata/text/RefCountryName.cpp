/*
 * Orders countries and areas and finds their names and flags by code. PostLink_Static must have
 * run over the loaded table before is_area and sort_index mean anything, and GetName depends on
 * is_area to choose how it looks the name up.
 */
#include "refdata/text/RefCountryName.h"

#include <algorithm>
#include <tuple>

#include "core/constants/Const.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/store/SpriteSource.h"
#include "refdata/text/LocalText.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {

namespace {

// Areas in their fixed order, then countries by their place in rankings.
bool comesBefore(const Row<RefCountryName>& a, const Row<RefCountryName>& b) {
    auto place = [](const RefCountryName& row) {
        const auto& areas = Const::RefCountryName_Area_Code;
        // An area that isn't in the list gets the list's size as its place and so comes behind the
        // listed ones.
        const auto area = std::find(areas.begin(), areas.end(), row.GetKey()) - areas.begin();
        return row.is_area ? std::tuple(0, static_cast<int>(area)) : std::tuple(1, row.ranking_content_id);
    };
    return place(*a) < place(*b);
}

}  // namespace

void RefCountryName::PostLink_Static() {
    Rows<RefCountryName> sorted;
    for (const auto& [key, row] : allRows<RefCountryName>()) {
        // Set for each row before the sort, because comesBefore reads it.
        linking(row).is_area = row->code.size() > 2;
        sorted.push_back(row);
    }
    std::stable_sort(sorted.begin(), sorted.end(), comesBefore);
    for (std::size_t i = 0; i < sorted.size(); ++i) linking(sorted[i]).sort_index = static_cast<int>(i);
}

std::string RefCountryName::GetName() const {
    return is_area ? StringManager::FindUIString(name) : localText(name);
}

Row<RefCountryName> RefCountryName::FindRefCC(int key) {
    return RefDataManager::GetRefData<RefCountryName>(key);
}

std::string RefCountryName::GetName(std::string_view code) {
    const auto row = FindRefCC(code);
    return row ? row->GetName() : "-";
}

std::string RefCountryName::makeFlagUrl(std::string_view cc) {
    const auto row = FindRefCC(cc);
    // An unknown code isn't hidden and still goes to the source.
    const bool hidden = row && row->ranking_content_id == 0;
    return hidden || !SpriteSource::instance ? std::string() : SpriteSource::instance->makeFlagUrl(cc);
}

}  // namespace tarnhold
