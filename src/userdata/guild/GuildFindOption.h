#pragma once

#include <string>

#include "core/base/Ptr.h"

namespace tarnhold {

struct RefCountryName;

// The filter of the guild search.
class GuildFindOption {
public:
    std::string name;  // a part of it
    int min_user_count = 1;
    int max_user_count = 50;
    int min_point = 0;
    bool able_to_join = true;

    // Unless one was chosen: any country, else the player's own, else the table's first.
    const Row<RefCountryName>& cc() const;
    void set_cc(Row<RefCountryName> country) { _cc = std::move(country); }

    // Takes the other's values, and notes whether they differed: then the search must be sent again.
    void CheckChange(const GuildFindOption& check_option);
    bool change() const { return _change; }
    void set_change(bool change) { _change = change; }

    void RefreshOption(const GuildFindOption& check_option);
    void ResetOption();

private:
    mutable Row<RefCountryName> _cc;
    bool _change = false;
};

}  // namespace tarnhold
