#pragma once

#include <vector>

#include "core/base/OrderedMap.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// The catalogue of emblems.
class LeagueIconManager : public UISingleton<LeagueIconManager> {
public:
    std::vector<Ref<Node>> icons;  // named like the leagues' icons

    void InitSingleton() override;

    // From the pool; none for an unknown name or league.
    Ref<Node> GetLeagueIcon(std::string_view icon_name, Ref<Node> parent) const;
    Ref<Node> GetLeagueIcon(int league_id, Ref<Node> parent) const;

    FIELDS(LeagueIconManager, icons)

private:
    OrderedMap<int, Ref<Node>> _dic_icons;
};

// A place for a league's emblem, which is 100 units high unless it is scaled.
class UILeagueIcon : public Component {
public:
    bool play = true;  // the emblem moves
    float override_scale = 0;

    // An unknown name empties it; an unknown league changes nothing.
    void Setup(std::string_view icon_name);
    void Setup(int league_id);
    void Clear();
    bool is_icon_valid() const { return static_cast<bool>(_icon); }

    void ShowIcon(bool active);
    void Play();
    void ResetAni();
    void RefreshScale();
    // Hands its emblem to another place.
    void TransTo(Ref<UILeagueIcon> to);

    FIELDS(UILeagueIcon, play, override_scale)

private:
    Ref<Animator> animator() const;

    Ref<Node> _icon;
};

}  // namespace tarnhold
