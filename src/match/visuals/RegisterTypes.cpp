/*
 * Registers the component classes of the match field in one call, so that they can be found by
 * name. The general ones are listed here by area; bosses, heroes, projectiles, spells, towers and
 * units are left to one function each, called at the end. A new component has to be added in one
 * of these places to be known by its name.
 */
#include "match/visuals/RegisterTypes.h"

#include "match/visuals/actors/ActorColorStateMatchineBehaviour.h"
#include "match/visuals/actors/Figure.h"
#include "match/visuals/actors/MatchClientArtifact.h"
#include "match/visuals/actors/MatchClientCharacter.h"
#include "match/visuals/buildings/MatchClientMine.h"
#include "match/visuals/buildings/MatchClientTownHall.h"
#include "match/visuals/camera/CameraFraming.h"
#include "match/visuals/camera/RenderTextureCamera.h"
#include "match/visuals/camera/Shake.h"
#include "match/visuals/data/ActorBridge.h"
#include "match/visuals/data/TeamColorData.h"
#include "match/visuals/effects/Effect_ConstructBuilding.h"
#include "match/visuals/effects/Gauges.h"
#include "match/visuals/effects/SmallEffects.h"
#include "match/visuals/field/FieldOverlay.h"
#include "match/visuals/field/MatchClientBush.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/field/MatchClientFieldData.h"
#include "match/visuals/fog/MatchClientFog.h"
#include "match/visuals/scene/ParticleControllers.h"
#include "match/visuals/scene/SceneControllers.h"

namespace tarnhold {

void visuals::registerTypes() {
    // Each template argument is one class, so a component is added by putting its name into the
    // list of its area and making sure that a header above declares it.
    registerType<ActorData, ActorBridge, AnimationEventListener, TeamColorTexturePack, TeamColorPacker_2018>();
    registerType<MatchClientField, MatchClientFieldData, FieldOverlay, MatchClientFieldBushManager, MatchClientBush,
                 MatchClientFog, MatchClientFog_EffectSound, MatchClientFogRenderer>();
    registerType<MatchClientActor, MatchClientCharacter, MatchClientArtifact, MatchClientBuilder,
                 MatchClientArousalHero, MatchClientBlessOfForest, Figure, ActorColorStateMatchineBehaviour>();
    // Not every class has an include of its own name: MatchClientCamp, for one, is declared
    // through a header that is named after something else.
    registerType<MatchClientBuilding, MatchClientTownHall, MatchClientTownHallOrc, MatchClientCamp, MatchClientMine>();
    registerType<Effect_Single, Effect_Spell, Effect_Buff, Effect_Idle, Effect_BuildRange, Effect_BuildingSubtract,
                 EffectGradient, Effect_PlaybackSpeed, Effect_TownHallBurning, Effect_DisarmParts, RendererEventTrigger,
                 Effect_ConstructBuilding, Effect_DeployDelay, Effect_UnitDelay, Effect_UnitDelay_Building,
                 Effect_GatherFlag>();
    registerType<Shake, MotionBlur, RadialBlur, CameraPositionCalculate, FrustumGizmos, RenderTextureCamera,
                 RenderTextureCamera_Opponent, RenderTextureCamera_Work>();
    registerType<ParticleColorChange, ParticleDisable, Splash, SpriteControl, SpriteMaterialControl,
                 TimelineMuteControl, MaterialControl, Object_Move_Cycle, Object_Move_Loop, PlanarShadow, AnimateUV,
                 Billboard, GraphicGroup, SpriteRendererGroup, AnimEvent, RefreshShader>();
    // These names are found without a prefix because the function itself belongs to the visuals
    // namespace. The classes of the families aren't named here, so no header is needed for them.
    registerBossTypes();
    registerHeroTypes();
    registerProjectileTypes();
    registerSpellTypes();
    registerTowerTypes();
    registerUnitTypes();
}

}  // namespace tarnhold
