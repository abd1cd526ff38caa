/*
 * Registers the framework's component classes, from widgets through popups to the views of cards
 * and heroes, then has IconData serve its tables and gives the engine its translator. The
 * translator consists of two functions: one finds the text of a key in StringManager, the other
 * returns a number by which a change of the texts or tables can be noticed.
 */
#include "ui/framework/RegisterTypes.h"

#include "engine/text/Translator.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/StringManager.h"
#include "ui/framework/base/UIAnimation.h"
#include "ui/framework/base/UIBlurredBackground.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/framework/icons/IconData.h"
#include "ui/framework/popups/UIInform.h"
#include "ui/framework/popups/UIPopup.h"
#include "ui/framework/views/HeroSkin_Pivot.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/framework/views/Tooltips.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/framework/views/UIEmoticon.h"
#include "ui/framework/views/UIMultipleIconItem.h"
#include "ui/framework/widgets/DButton.h"
#include "ui/framework/widgets/DImage.h"
#include "ui/framework/widgets/DText.h"
#include "ui/framework/widgets/FitsList.h"
#include "ui/framework/widgets/FlowText.h"
#include "ui/framework/widgets/GaugeFocusSpliter.h"
#include "ui/framework/widgets/NumberCount.h"
#include "ui/framework/widgets/Transitions.h"
#include "ui/framework/widgets/UIEventHandler.h"
#include "ui/framework/widgets/UIMoveToObj.h"

namespace tarnhold::ui_framework {

void registerTypes() {
    registerType<DText, TruncateText, FlowText, FitsList, NumberCount, DButton, DImage, DWebImage, UIAdditiveEffect>();
    registerType<ShowAnimation, UIArcodianEffect, UIFadeInOut, UITargetCircleFade, GaugeFocusSpliter, UIEventHandler,
                 UIMoveToObj>();
    registerType<UIBase, UISingletonBase, UIAnimation, PopupAnimation, UIBlurredBackground, UIVeil, UIPopup, UIToast>();
    registerType<UIActorTooltip, UISkillInfo, UIEmoticon, UICardHeroEdge, UIMultipleIconItem>();
    registerType<Item_Skin, BoingBones, UIHero_Skin_Item, ItemTransformInfo, HeroSkin_Pivot,
                 UIRenderTexture_Hero_Item>();

    // The translator below adds two revisions into that one number: 3 and 5 give 8, and when
    // either goes up by one, the sum is 9. It shows a change as long as neither revision goes
    // back.
    IconData::serveTables();
    // screens are built before the tables are there
    engine::setTranslator({[](const std::string& key) { return StringManager::FindUIString(key); },
                           [] { return DText::RefString_Revision + RefDataManager::getRevision(); }});
}

}  // namespace tarnhold::ui_framework
