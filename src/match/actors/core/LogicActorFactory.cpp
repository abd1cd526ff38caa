/*
 * Turns the class name in a card's row into a live actor and keeps that actor until nobody needs
 * it. Startup fills a map from names to creator functions, and createActor() looks the name up
 * there, stores the new object in _actors and then binds it to its card. Removal has two stages:
 * leaving only sets _has_left, and freeFallenActors() later destroys marked actors that nobody
 * holds. The map must be filled before the first createActor() call, or the lookup throws.
 */
#include "match/actors/core/LogicActorFactory.h"

#include "core/text/Format.h"
#include "match/actors/kinds/LogicBlacksmith.h"
#include "match/actors/kinds/LogicCamp.h"
#include "match/actors/kinds/LogicCharacter.h"
#include "match/actors/kinds/LogicDefenseTower.h"
#include "match/actors/kinds/LogicMine.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/actors/kinds/artifacts/LogicAbilityBuff.h"
#include "match/actors/kinds/artifacts/LogicArousalHero.h"
#include "match/actors/kinds/artifacts/LogicBlessOfForest.h"
#include "match/actors/kinds/castles/LogicTownHall_3v3.h"
#include "match/actors/kinds/heroes/LogicHero_Elaine.h"
#include "match/actors/kinds/heroes/LogicHero_Leonhart.h"
#include "match/actors/kinds/heroes/LogicHero_Modric.h"
#include "match/actors/kinds/heroes/LogicHero_Nastica.h"
#include "match/actors/kinds/heroes/LogicHero_Qhored.h"
#include "match/actors/kinds/heroes/LogicHero_Rayha.h"
#include "match/actors/kinds/heroes/LogicHero_Roro.h"
#include "match/actors/kinds/heroes/LogicHero_RoroTower.h"
#include "match/actors/kinds/heroes/LogicHero_Scalet.h"
#include "match/actors/kinds/spells/LogicSpell_Charm.h"
#include "match/actors/kinds/spells/LogicSpell_Heal.h"
#include "match/actors/kinds/spells/LogicSpell_Immune.h"
#include "match/actors/kinds/spells/LogicSpell_Plague.h"
#include "match/actors/kinds/spells/LogicSpell_RangeHit.h"
#include "match/actors/kinds/spells/LogicSpell_Seer.h"
#include "match/actors/kinds/spells/LogicSpell_Summon.h"
#include "match/actors/kinds/towers/LogicArcaneTower.h"
#include "match/actors/kinds/towers/LogicTowerOfDoom.h"
#include "match/actors/kinds/units/LogicArtillery.h"
#include "match/actors/kinds/units/LogicBat.h"
#include "match/actors/kinds/units/LogicBerserker.h"
#include "match/actors/kinds/units/LogicBomberMan.h"
#include "match/actors/kinds/units/LogicBoomerangThrower.h"
#include "match/actors/kinds/units/LogicCarrierShip.h"
#include "match/actors/kinds/units/LogicChallengeBoss.h"
#include "match/actors/kinds/units/LogicCoopBoss.h"
#include "match/actors/kinds/units/LogicElephant.h"
#include "match/actors/kinds/units/LogicFlyingMouse.h"
#include "match/actors/kinds/units/LogicFrostEnchantress.h"
#include "match/actors/kinds/units/LogicGolem.h"
#include "match/actors/kinds/units/LogicIceGolem.h"
#include "match/actors/kinds/units/LogicIntercepter.h"
#include "match/actors/kinds/units/LogicLegendGorilla.h"
#include "match/actors/kinds/units/LogicLich.h"
#include "match/actors/kinds/units/LogicLightCavalry.h"
#include "match/actors/kinds/units/LogicMagicCat.h"
#include "match/actors/kinds/units/LogicMartyr.h"
#include "match/actors/kinds/units/LogicMedusa.h"
#include "match/actors/kinds/units/LogicMinion.h"
#include "match/actors/kinds/units/LogicPaladin.h"
#include "match/actors/kinds/units/LogicRevivalKnight.h"
#include "match/actors/kinds/units/LogicSalamander.h"
#include "match/actors/kinds/units/LogicShieldPenguin.h"
#include "match/actors/kinds/units/LogicSniper.h"
#include "match/actors/kinds/units/LogicSuccubus.h"
#include "match/actors/kinds/units/LogicTransport.h"
#include "match/actors/kinds/units/LogicWolfBerserker.h"
#include "match/actors/kinds/units/LogicWolfRider.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

std::unique_ptr<LogicActorFactory> LogicActorFactory::create() {
    // Filling the map is a separate step because virtual calls made inside a constructor do not
    // reach overrides. This creates exactly a LogicActorFactory, so a subclass needs its own
    // creation code, which must call init() too.
    auto factory = std::make_unique<LogicActorFactory>();
    factory->init();
    return factory;
}

void LogicActorFactory::init() {
    buildClassMap();
}

// The column logic_actor names these classes.
void LogicActorFactory::buildClassMap() {
    // buildings
    register_("LogicTownHall", make<LogicTownHall>);
    // make<T> ignores the team type and default-constructs T; the team reaches the actor
    // afterwards, through create() in createActor().
    register_("LogicMine", make<LogicMine>);
    register_("LogicCamp", make<LogicCamp>);
    register_("LogicDefenseTower", make<LogicDefenseTower>);
    register_("LogicBlacksmith", make<LogicBlacksmith>);
    register_("LogicArcaneTower", make<LogicArcaneTower>);
    register_("LogicTowerOfDoom", make<LogicTowerOfDoom>);
    register_("LogicHero_RoroTower", make<LogicHero_RoroTower>);
    register_("LogicTownHall_3v3_Main", make<LogicTownHall_3v3_Main>);
    register_("LogicTownHall_3v3_Sub", make<LogicTownHall_3v3_Sub>);
    register_("LogicTownHall_3v3_Sub_NoTeam", make<LogicTownHall_3v3_Sub_NoTeam>);
    register_("LogicCamp_3v3", make<LogicCamp_3v3>);

    // heroes
    register_("LogicHero_Elaine", make<LogicHero_Elaine>);
    // The string and the class are tied only by hand, and the compiler does not compare them. When
    // a class is renamed, its key must still match what the rows contain.
    register_("LogicHero_Leonhart", make<LogicHero_Leonhart>);
    register_("LogicHero_Modric", make<LogicHero_Modric>);
    register_("LogicHero_Nastica", make<LogicHero_Nastica>);
    register_("LogicHero_Qhored", make<LogicHero_Qhored>);
    register_("LogicHero_Rayha", make<LogicHero_Rayha>);
    register_("LogicHero_Roro", make<LogicHero_Roro>);
    register_("LogicHero_Scalet", make<LogicHero_Scalet>);

    // spells
    register_("LogicSpell_RangeHit", make<LogicSpell_RangeHit>);
    // No include carries the name of this class, nor of Frost or Thunderbolt below; their
    // declarations come in through the other headers.
    register_("LogicSpell_MagicBullet", make<LogicSpell_MagicBullet>);
    register_("LogicSpell_Frost", make<LogicSpell_Frost>);
    register_("LogicSpell_Thunderbolt", make<LogicSpell_Thunderbolt>);
    register_("LogicSpell_Plague", make<LogicSpell_Plague>);
    register_("LogicSpell_Challenge_Plague", make<LogicSpell_Challenge_Plague>);
    register_("LogicSpell_Heal", make<LogicSpell_Heal>);
    register_("LogicSpell_Immune", make<LogicSpell_Immune>);
    register_("LogicSpell_Seer", make<LogicSpell_Seer>);
    register_("LogicSpell_Summon", make<LogicSpell_Summon>);
    register_("LogicSpell_Berserk", make<LogicSpell_Berserk>);
    register_("LogicSpell_DarkFog", make<LogicSpell_DarkFog>);
    register_("LogicSpell_Confusion", make<LogicSpell_Confusion>);
    register_("LogicSpell_SirenSong", make<LogicSpell_SirenSong>);

    // artifacts
    register_("LogicBlessOfForest", make<LogicBlessOfForest>);
    register_("LogicMiracleHammer", make<LogicMiracleHammer>);
    register_("LogicAbilityBuff", make<LogicAbilityBuff>);
    register_("LogicArousalHero", make<LogicArousalHero>);

    // units
    register_("LogicCharacter", make<LogicCharacter>);
    register_("LogicArtillery", make<LogicArtillery>);
    register_("LogicBat", make<LogicBat>);
    register_("LogicBoomerangThrower", make<LogicBoomerangThrower>);
    register_("LogicCarrierShip", make<LogicCarrierShip>);
    register_("LogicElephant", make<LogicElephant>);
    register_("LogicFlyingMouse", make<LogicFlyingMouse>);
    register_("LogicFrostEnchantress", make<LogicFrostEnchantress>);
    register_("LogicGolem", make<LogicGolem>);
    register_("LogicIceGolem", make<LogicIceGolem>);
    register_("LogicIntercepter", make<LogicIntercepter>);
    register_("LogicLegendGorilla", make<LogicLegendGorilla>);
    register_("LogicLich", make<LogicLich>);
    register_("LogicLightCavalry", make<LogicLightCavalry>);
    register_("LogicMagicCat", make<LogicMagicCat>);
    register_("LogicMartyr", make<LogicMartyr>);
    register_("LogicMinion", make<LogicMinion>);
    register_("LogicPaladin", make<LogicPaladin>);
    register_("LogicRevivalKnight", make<LogicRevivalKnight>);
    register_("LogicSalamander", make<LogicSalamander>);
    register_("LogicShieldPenguin", make<LogicShieldPenguin>);
    register_("LogicSniper", make<LogicSniper>);
    register_("LogicSuccubus", make<LogicSuccubus>);
    register_("LogicTransport", make<LogicTransport>);
    register_("LogicWolfBerserker", make<LogicWolfBerserker>);
    register_("LogicWolfRider", make<LogicWolfRider>);

    // bosses
    register_("LogicCoopBoss", make<LogicCoopBoss>);
    // The groups in this list are for reading only. All entries share one map, so a name must be
    // unique across buildings, heroes, spells, artifacts, units and bosses.
    register_("LogicBerserker", make<LogicBerserker>);
    register_("LogicBomberMan", make<LogicBomberMan>);
    register_("LogicChallengeBoss", make<LogicChallengeBoss>);
    register_("LogicMedusa", make<LogicMedusa>);
}

// The name is copied into the key, so the caller's text need not outlive the call. The creator
// must not be null, because allocActor() checks only that the name is found before it calls the
// function.
void LogicActorFactory::register_(std::string_view name, fnCreateActor creator) {
    _actor_class_map.set(std::string(name), creator);
}

// The actor is already owned by _actors when create() runs. Until create() returns, it has not
// been fully bound to its card, team and id.
LogicActor& LogicActorFactory::createActor(const Shared<LogicMatchCard>& card, Const::TeamType team_type, int id) {
    LogicActor& actor = allocActor(*card, team_type);
    actor.create(card, team_type, id);
    return actor;
}

LogicActor& LogicActorFactory::allocActor(const LogicMatchCard& card, Const::TeamType team_type) {
    const std::string& class_name = card.getRefActor()->logic_actor;
    const fnCreateActor* creator = _actor_class_map.find(class_name);
    // The throw comes before _actors is touched, so an unknown name leaves the factory as it was.
    // A row 7 naming LogicFoo would give "unknown actor ref id[7] logic_actor[LogicFoo]".
    if (!creator) throw Error(formatText("unknown actor ref id[{0}] logic_actor[{1}]", card.getRefId(), class_name));
    // The vector holds pointers, so when it grows the actors themselves stay put and references
    // handed out earlier remain valid. A creator must return an object, since the result is
    // dereferenced at once.
    return *_actors.emplace_back((*creator)(team_type));
}

// An actor that is on a field is left untouched. For the others this only sets the mark, so the
// reference stays usable until the next freeFallenActors(), and a second call changes nothing.
void LogicActorFactory::removeActor(LogicActor& actor) {
    if (!actor.getField()) actor._has_left = true;
}

void LogicActorFactory::freeFallenActors() {
    // This pass must finish before the first isHeld() test, so that a hold which one departed
    // actor gives up here no longer keeps another one alive. An actor that is still held stays in
    // the list and gets dropLinks() again on the next call, so dropLinks() must bear being
    // repeated.
    for (const auto& actor : _actors)
        if (actor->_has_left) actor->dropLinks();
    // Those still held are kept with their mark and tested again next time. The rest are destroyed
    // here, and plain references to them end with this line.
    std::erase_if(_actors, [](const auto& actor) { return actor->_has_left && !actor->_anchor.isHeld(); });
}

}  // namespace tarnhold
