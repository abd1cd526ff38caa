/*
 * Declares a panel that takes turns between package offers. The map owns the offers by key, while
 * the current offer, the index and the timer say whose turn it is.
 */
#pragma once

#include <string>

#include "core/base/OrderedMap.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

struct UserLeaguePackage;

// Names the packages that are on sale for a time, in turn.
class UIMenu_Item_Panel : public Component {
public:
    // Of these, League_package is the type that yields a name, a key and an end time.
    enum class PanelType : int { League_package, Scheduled_package, Circular_Shop, Default };

    struct PanelInfo {
        PanelType panel_type = PanelType::Default;
        Shared<UserLeaguePackage> user_league_pack = {};

        int panel_key() const;
        // A typed entry stays twice as long as a Default one.
        double rotation_time() const { return panel_type == PanelType::Default ? 4 : 8; }
        std::string package_name() const;
        TimeSpan remain_end_time() const;
        // It can't be bought now.
        bool CheckRemove() const;

    private:
        // Tests the pointer as well as the type, so the getters can read the package when this
        // holds.
        bool isLeaguePackage() const { return panel_type == PanelType::League_package && user_league_pack; }
    };

    Ref<Text> txt_package_name, txt_package_end_time;

    void add(PanelInfo info);
    void RemovePanel(int package_key);
    void RemoveCircularItem();
    void AddCircularShop() { RemoveCircularItem(); }
    void RemoveItem();
    void CheckRemove();

    bool is_show() const { return !_dic_info.empty(); }
    void CheckShow() { node()->setActive(is_show()); }
    // Null before the first ChangeInfo, and again after the current entry is removed.
    const Shared<PanelInfo>& current_info() const { return _current_info; }
    void ChangeInfo();
    void UpdatePanelTime();

    FIELDS(UIMenu_Item_Panel, txt_package_name, txt_package_end_time)

private:
    std::vector<Shared<PanelInfo>> entries() const;

    OrderedMap<int, Shared<PanelInfo>> _dic_info;
    Shared<PanelInfo> _current_info;
    // Starts at -1 because ChangeInfo steps before it reads, which makes entry 0 the first.
    int _current_index = -1;
    ScreenTimer _next_update_time;
};

}  // namespace tarnhold
