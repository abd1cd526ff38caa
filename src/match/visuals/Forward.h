#pragma once

#include "engine/Names.h"
#include "match/Forward.h"

namespace tarnhold {

// The classes of what is seen on the field, for headers that only point at them.

namespace engine {
class MeshRenderer;
class Particles;
class Renderer;
class SpriteRenderer;
class TrailRenderer;
}  // namespace engine

using engine::MeshRenderer;
using engine::Particles;
using engine::Renderer;
using engine::SpriteRenderer;
using engine::TrailRenderer;

class MatchClient;
class MatchClientDomination;

class ActorData;
class Effect_Buff;
class Effect_DeployDelay;
class Effect_Single;
class Effect_Spell;
class FieldOverlay;
class MatchClientActor;
class MatchClientActorFactory;
class MatchClientBuilding;
class MatchClientCachable;
class MatchClientField;
class MatchClientFieldBushManager;
class MatchClientFog;
class MatchClientFogCache;
class MatchClientProjectile;
class MatchClientTownHall;
class Shake;

}  // namespace tarnhold
