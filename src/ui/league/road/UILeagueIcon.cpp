/*
 * Hands out league emblems by name or league and puts them into places on screen. The manager
 * finds a source by the hash of its node's name and makes a copy through the object cache. A place
 * holds one copy at a time, gives it back before it takes another, and can pass it on to a
 * different place. The manager's InitSingleton has to run before a lookup can find anything.
 */
#include "ui/league/road/UILeagueIcon.h"

#include "ui/league/LeagueKit.h"

namespace tarnhold {

void LeagueIconManager::InitSingleton() {
    UISingleton::InitSingleton();
    // Of two emblems with the same name, the later one replaces the earlier.
    for (const Ref<Node>& icon : icons) _dic_icons[nameHash(icon->name())] = icon;
}

Ref<Node> LeagueIconManager::GetLeagueIcon(std::string_view icon_name, Ref<Node> parent) const {
    const Ref<Node> source = _dic_icons.get(nameHash(icon_name));
    if (!source) return {};
    const Ref<Node> icon = SceneObjectCache::Make(source, 1);
    icon->setParent(parent);
    // A reused copy may still have the override_scale of its last place, so the source's scale is
    // put back.
    icon->setScale(source->scale());
    return icon;
}

Ref<Node> LeagueIconManager::GetLeagueIcon(int league_id, Ref<Node> parent) const {
    const auto row = RefLeague::GetLeagueID(league_id);
    return row ? GetLeagueIcon(row->icon, parent) : nullptr;
}

void UILeagueIcon::Setup(std::string_view icon_name) {
    Clear();
    _icon = LeagueIconManager::instance()->GetLeagueIcon(icon_name, node());
    RefreshScale();
    if (const auto motion = animator()) motion->setEnabled(play);
}

void UILeagueIcon::Setup(int league_id) {
    if (const auto row = RefLeague::GetLeagueID(league_id)) Setup(row->icon);
}

void UILeagueIcon::Clear() {
    // The exchange empties the place as it gives the copy back, so a second Clear cannot return it
    // twice.
    if (_icon) SceneObjectCache::Delete(std::exchange(_icon, nullptr));
}

void UILeagueIcon::ShowIcon(bool active) {
    setShown(_icon, active);
}

void UILeagueIcon::Play() {
    if (const auto motion = animator()) motion->setEnabled(true);
}

void UILeagueIcon::ResetAni() {
    const auto motion = animator();
    if (!motion) return;
    // Puts the emblem back to its starting pose; it then rests there until Play.
    motion->rebind();
    motion->setEnabled(false);
}

void UILeagueIcon::RefreshScale() {
    if (!_icon) return;
    _icon->setAnchoredPosition({});
    // 0 leaves the scale that came from the source.
    if (override_scale > 0) _icon->setScale({override_scale, override_scale, override_scale});
}

void UILeagueIcon::TransTo(Ref<UILeagueIcon> to) {
    if (_icon) _icon->setParent(to->node());
    to->_icon = std::exchange(_icon, nullptr);
    // The emblem now follows the scale of the place that received it.
    to->RefreshScale();
}

Ref<Animator> UILeagueIcon::animator() const {
    return _icon ? _icon->get<Animator>() : nullptr;
}

}  // namespace tarnhold
