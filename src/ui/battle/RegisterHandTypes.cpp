/*
 * Hands the component classes of the battle hand, its slots, its boards and the field overlay to
 * registerType in one function. The classes travel purely as template arguments, so each of them
 * has to be declared by the includes above the function. Some have no include of their own name:
 * UIUnlockBoard_CardItem, for example, comes in through UIUnlockBoard.h.
 */
#include "ui/battle/RegisterHandTypes.h"

#include "engine/animation/Particles.h"
#include "engine/picture/Canvas.h"
#include "engine/widgets/ScrollView.h"
#include "match/visuals/data/ActorData.h"
#include "ui/battle/boards/UIAbilityBoard.h"
#include "ui/battle/boards/UICardDeck_Btn_Ability.h"
#include "ui/battle/boards/UIUnlockBoard.h"
#include "ui/battle/boards/UIUnlockBoard_CardDesc.h"
#include "ui/battle/field/UIActorStatus_Hero.h"
#include "ui/battle/field/UIActorStatus_TownHall.h"
#include "ui/battle/field/UIFieldOverlay.h"
#include "ui/battle/field/UIMineEffectRoot.h"
#include "ui/battle/field/UITownHallHit.h"
#include "ui/battle/hand/HandEffects.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/hand/UIBattleEffectRoot.h"
#include "ui/battle/hand/UIBattleHolder.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/hand/UICardDrag.h"
#include "ui/battle/hand/UICoopCard.h"
#include "ui/battle/hand/UIHeroSkillTarget.h"
#include "ui/battle/legacy/SelectedSlots.h"
#include "ui/battle/legacy/UICardDeck.h"
#include "ui/battle/slots/UICardDeck_Item_Ability.h"
#include "ui/battle/slots/UICardDeck_Item_Defense.h"
#include "ui/battle/slots/UICardDeck_Item_FocusMap.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"
#include "ui/battle/slots/UICardDeck_Item_HeroSkill.h"
#include "ui/battle/slots/UICardDeck_Item_SkillUpgrade.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/battle/slots/UICardDeck_Item_Upgrade.h"
#include "ui/battle/slots/UICardDeck_Item_Waiting.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

// A new class for the hand needs a header that declares it among the includes and its name in one
// of these calls. registerBattleTypes already calls this function, so a caller of both would pass
// the whole set twice.
void ui::registerHandTypes() {
    registerType<UIBattle, UIBattleWarning, UIBattleEffectRoot, UIBattleHolder, UICardDrag, UIHeroSkillTarget>();
    registerType<UICardDeck2, UICardDeck_Item_Gauge, UICardDeck_Item_Upgrade, UICardDeck_Item_AddEffect,
                 UICardDeck_Item_RandomEffect, UIAddCardEffect, UICardFlashEffect, UICardDeck_HammerEffect,
                 UICoopCard>();
    registerType<UICardDeck_ItemBase, UICardDeck_Item_Character, UICardDeck_Item_Construct, UICardDeck_Item_Spell,
                 UICardDeck_Item_SkillUpgrade, UICardDeck_Item_Defense, UICardDeck_Item_Hero, UICardDeck_Item_HeroSkill,
                 UICardDeck_Item_Unlock, UICardDeck_Item_Waiting, UICardDeck_Item_FocusMap, UICardDeck_Item_UnlockCard,
                 UICardDeck_Item_Ability>();
    // Item_AbilityCard and UICoop_Ability_Point have no headers of their own; they are declared in
    // UIAbilityBoard.h and UICardDeck_Btn_Ability.h. The tooltip's header lies with the slots,
    // though it is listed here with the boards.
    registerType<UIUnlockBoard, UIUnlockBoard_CardRow, UIUnlockBoard_CardItem, UIUnlockBoard_SelectFrame,
                 UIUnlockBoard_CardDesc, UIUnlockBoard_CardDesc_Stat, UICardDeck_Item_Tooltip,
                 UICardDeck_Item_Tooltip_Stat, UIAbilityBoard, Item_AbilityCard, UICardDeck_Btn_Ability,
                 UICoop_Ability_Point>();
    registerType<UIFieldOverlay, UIActorPreview, UIZoom, UIMatchEffectRoot, UISpawnPingSide, UIMineEffectRoot,
                 UIMineEffect, UITownHallHit, UIActorStatusRoot, UIActorStatus, UIActorStatus_WithShield,
                 UIActorStatus_MouseBalloon, UIActorStatus_TimeGuage, UIActorStatus_Hero, UIActorStatus_TownHall>();
    // UICardDeck from the legacy folder and UICardDeck2 above are separate classes, and both are
    // registered, so neither name can stand in for the other.
    registerType<UICardDeck, UICardDeck_Item_Character_Selected, UICardDeck_Item_Construct_Selected,
                 UICardDeck_Item_SkillUpgrade_Selected, UICardDeck_Item_Spell_Selected, UICardDeck_Item_Hero_Selected,
                 UICardDeck_Item_Unlock_Selected>();
}

}  // namespace tarnhold
