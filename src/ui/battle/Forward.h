/*
 * Lets headers name these classes while they are still incomplete, which avoids include cycles.
 * That is enough for a pointer or a reference; code that calls a member, derives from one of them
 * or needs its size must include the full definition.
 */
#pragma once

#include "match/Forward.h"
#include "match/client/Forward.h"
#include "match/visuals/Forward.h"
#include "ui/framework/Forward.h"

// The classes of the hand and its boards, for headers that only point at them.

namespace tarnhold {

class LogicMatchAbility;

// A name misspelt here still compiles, as a new type of its own; the error appears only where the
// definition is needed.
class UIBattleAIHelper;
class UIBattleHolder;
class UIBattleWarning;
class UICardDeck_Btn_Ability;
class UICardDeck_HammerEffect;
class UICardDeck_ItemBase;
class UICardDeck_Item_Ability;
class UICardDeck_Item_AddEffect;
class UICardDeck_Item_Character;
class UICardDeck_Item_Character_Selected;
class UICardDeck_Item_Construct;
class UICardDeck_Item_Construct_Selected;
class UICardDeck_Item_Defense;
class UICardDeck_Item_FocusMap;
class UICardDeck_Item_Gauge;
class UICardDeck_Item_Hero;
class UICardDeck_Item_HeroSkill;
class UICardDeck_Item_Hero_Selected;
class UICardDeck_Item_RandomEffect;
class UICardDeck_Item_SkillUpgrade;
class UICardDeck_Item_SkillUpgrade_Selected;
class UICardDeck_Item_Spell;
class UICardDeck_Item_Spell_Selected;
class UICardDeck_Item_Unlock;
class UICardDeck_Item_Unlock_Selected;
class UICardDeck_Item_Upgrade;
class UICardDeck_Item_Waiting;
class UICardDrag;
class UICardFlashEffect;
class UICoopCard;
class UICoop_Ability_Point;
class UIHeroSkillTarget;

}  // namespace tarnhold
