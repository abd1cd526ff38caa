#pragma once

#include <string>
#include <string_view>

#include "core/base/Hash.h"
#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// A country, or an area of several.
struct RefCountryName : RefDataItem {
    std::string code;  // two letters; an area has more
    std::string name;  // as shown; an area's is a code name of the UI texts
    int ranking_content_id = 0;
    FIELDS(RefCountryName, code, name, ranking_content_id)

    int GetKey() const override { return hash31(code); }
    void PostLink_Static() override;

    bool is_area = false;
    int sort_index = 0;  // areas first

    std::string GetName() const;

    static Row<RefCountryName> FindRefCC(int key);
    static Row<RefCountryName> FindRefCC(std::string_view code) { return FindRefCC(hash31(code)); }
    // "-" for an unknown code
    static std::string GetName(std::string_view code);
    // where the flag is; empty for places that rankings leave out
    static std::string makeFlagUrl(std::string_view cc);
};

}  // namespace tarnhold
