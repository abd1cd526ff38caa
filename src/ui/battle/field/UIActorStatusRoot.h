/*
 * Holds the bar sources for the different kinds of actor, and the dictionary from each registered
 * actor to its bar. init has to run before the updates have anything to do; other code finds a bar
 * through item_dic.
 */
#pragma once

#include "core/base/OrderedMap.h"
#include "ui/battle/Forward.h"

namespace tarnhold {

class UIActorStatus;

// Keeps one bar over each actor of a field.
class UIActorStatusRoot : public Component {
public:
    using Actor = Ref<MatchClientActor>;
    using Bar = Ref<UIActorStatus>;

    Bar item_source, item_source_width_shield, item_source_townhall, item_source_hero, item_source_time_gauge,
        item_source_mouse_balloon, item_source_boss;
    // Bars read this through their owner; the hero's bar lays the marks between skill charges from
    // it.
    Ref<Image> gauge_grid_source;

    void init(Ref<MatchClient> match_client);
    void updateFixed();
    void update();
    void RemoveAll();

    void register_(Actor actor);
    void unregister(Actor actor);
    const OrderedMap<Actor, Bar>& item_dic() const { return _item_dic; }
    static bool isBoss(int ref_id);

    FIELDS(UIActorStatusRoot, item_source, item_source_width_shield, item_source_townhall, item_source_hero,
           item_source_time_gauge, item_source_mouse_balloon, item_source_boss, gauge_grid_source)

private:
    void onSpawnActor(const Shared<LogicEvent>& event);
    void onDespawnActor(const Shared<LogicEvent>& event);
    Bar createOne(Actor actor, bool has_shield);
    Bar sourceFor(Actor actor, bool has_shield) const;

    // Owns the bars: a pair enters in register_, and leaves in unregister or RemoveAll, which also
    // delete the bar.
    OrderedMap<Actor, Bar> _item_dic;
};

}  // namespace tarnhold
