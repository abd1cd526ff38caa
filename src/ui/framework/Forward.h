#pragma once

// All that the header of a screen needs to name the framework's classes in FIELDS and parameters.

namespace tarnhold {

class DButton;
class DImage;
class DText;
class DWebImage;
class FlowText;
class GaugeFocusSpliter;
class NumberCount;
class ShowAnimation;
class TruncateText;
class UIAdditiveEffect;
class UIArcodianEffect;
class UIEventHandler;
class UIFadeInOut;
class UIMoveToObj;
class UITargetCircleFade;
using DGradientText = DText;

class PopupAnimation;
class UIAnimation;
class UIBase;
class UIBlurredBackground;
class UIPopup;

struct CardStat;
class HeroSkin_Pivot;
class ITooltipData;
class ItemTransformInfo;
class Item_Skin;
class UIActorTooltip;
class UICardHeroEdge;
class UIEmoticon;
class UIHero_Skin_Item;
class UIMultipleIconItem;
class UIRenderTexture_Hero_Item;
class UISkillInfo;

}  // namespace tarnhold
