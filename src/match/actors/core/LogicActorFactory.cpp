#include "match/actors/core/LogicActorFactory.h"

#include "core/Format.h"
#include "match/actors/kinds/LogicBlacksmith.h"
#include "match/actors/kinds/LogicCamp.h"
#include "match/actors/kinds/LogicCharacter.h"
#include "match/actors/kinds/LogicDefenseTower.h"
#include "match/actors/kinds/LogicMine.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/RefActor.h"

namespace tarnhold {

std::unique_ptr<LogicActorFactory> LogicActorFactory::create() {
    auto factory = std::make_unique<LogicActorFactory>();
    factory->init();
    return factory;
}

void LogicActorFactory::init() {
    buildClassMap();
}

// The column logic_actor names these classes.
void LogicActorFactory::buildClassMap() {
    _actor_class_map = {
        {"LogicTownHall", make<LogicTownHall>},   {"LogicMine", make<LogicMine>},
        {"LogicCamp", make<LogicCamp>},           {"LogicDefenseTower", make<LogicDefenseTower>},
        {"LogicCharacter", make<LogicCharacter>}, {"LogicBlacksmith", make<LogicBlacksmith>},
    };
}

void LogicActorFactory::register_(std::string_view name, fnCreateActor creator) {
    _actor_class_map.set(std::string(name), creator);
}

LogicActor& LogicActorFactory::createActor(const Shared<LogicMatchCard>& card, int team_type, int id) {
    LogicActor& actor = allocActor(*card, team_type);
    actor.create(card, team_type, id);
    return actor;
}

LogicActor& LogicActorFactory::allocActor(const LogicMatchCard& card, int team_type) {
    const std::string& class_name = card.getRefActor()->logic_actor;
    const fnCreateActor* creator = _actor_class_map.find(class_name);
    if (!creator) throw Error(formatText("unknown actor ref id[{0}] logic_actor[{1}]", card.getRefId(), class_name));
    return *_actors.emplace_back((*creator)(team_type));
}

void LogicActorFactory::removeActor(LogicActor& actor) {
    std::erase_if(_actors, [&](const auto& owned) { return owned.get() == &actor; });
}

}  // namespace tarnhold
