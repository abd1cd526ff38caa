/*
 * Names the component classes of the collection screens to registerType, in one place that
 * ui::registerCollectionTypes runs through. The includes and the calls follow the same seven
 * folders: cards, castle, deck, heroes, pack_info, packs and runes. A class needs both its header
 * above and its name in a list below. No call uses a result of another.
 */
#include "ui/Game.h"
#include "ui/collection/cards/UICard.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/cards/UICardInfo_Atts.h"
#include "ui/collection/cards/UICardInfo_Tops.h"
#include "ui/collection/cards/UICardItemBase.h"
#include "ui/collection/cards/UICardItem_BattleField.h"
#include "ui/collection/cards/UICardStat.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/cards/UIRelativeStatPopup.h"
#include "ui/collection/cards/UIUpgradeComplete.h"
#include "ui/collection/cards/UIUpgrade_Card.h"
#include "ui/collection/castle/UICastleBuffInfo_Item.h"
#include "ui/collection/castle/UICastleInfo.h"
#include "ui/collection/castle/UICastleStatPopup.h"
#include "ui/collection/castle/UICastleUpgrade.h"
#include "ui/collection/castle/UIUpgrade_Castle.h"
#include "ui/collection/castle/UIUserSkillTree.h"
#include "ui/collection/deck/SelectDeckView.h"
#include "ui/collection/deck/UICommander_Deck.h"
#include "ui/collection/deck/UICommander_Deck_Item.h"
#include "ui/collection/deck/UICommander_EmoDeck.h"
#include "ui/collection/deck/UIDeck_Desc.h"
#include "ui/collection/deck/UIDeck_SlotRow.h"
#include "ui/collection/deck/UIDeck_SlotRow_Item.h"
#include "ui/collection/deck/UISelectCardDeck.h"
#include "ui/collection/heroes/UIChangeHero.h"
#include "ui/collection/heroes/UINewHeroEdge.h"
#include "ui/collection/heroes/UISelectHero.h"
#include "ui/collection/heroes/UISelectHero_Pve.h"
#include "ui/collection/heroes/UISelectedHeroEffect.h"
#include "ui/collection/pack_info/CardPack_Item.h"
#include "ui/collection/pack_info/Item_CardPack.h"
#include "ui/collection/pack_info/UICardPackInfo.h"
#include "ui/collection/pack_info/UICardPackInfo_Item.h"
#include "ui/collection/pack_info/UILegendObtainRate.h"
#include "ui/collection/pack_info/UIMatchCardPackInfo.h"
#include "ui/collection/pack_info/UINewCardPackInfo.h"
#include "ui/collection/pack_info/UIShopCardPackInfo.h"
#include "ui/collection/pack_info/UIShopCardPackInfo_CardItem.h"
#include "ui/collection/packs/OpenCardPack_CardItem.h"
#include "ui/collection/packs/UIBattleCardPackInfo.h"
#include "ui/collection/packs/UIBattleRewardBox.h"
#include "ui/collection/packs/UICardboxReward.h"
#include "ui/collection/packs/UICardpackResult_Item.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/collection/packs/UINewUnitAppear.h"
#include "ui/collection/packs/UINotiLegendCard.h"
#include "ui/collection/packs/UIOpenCardPack_Item.h"
#include "ui/collection/packs/UIRewardableInCardPack.h"
#include "ui/collection/runes/UIHeroRuneEquips.h"
#include "ui/collection/runes/UIRuneInfo.h"
#include "ui/collection/runes/UIRuneInventory.h"
#include "ui/collection/runes/UIRuneItem.h"
#include "ui/collection/runes/UIRunePreview.h"
#include "ui/collection/runes/UIRuneSynthesis.h"
#include "ui/collection/runes/UISelectHeroRune.h"

namespace tarnhold {

// The classes are template arguments, so a misspelt or removed one stops the build here, while one
// that is left out of the lists gives no error in this function.
void ui::registerCollectionTypes() {
    // From cards/: the card's face, the details window with its parts, and the upgrade screens.
    // There are more classes than headers, so a header can bring several, and each of them has to
    // be named by itself.
    registerType<UICard, UICardInfo, UICardInfo_Atts, UICardInfo_TopHero, UICardInfo_TopUnit, UICardInfo_PortraitView,
                 UICardItemBase, UICardItem_BattleField, UICardStatSlot, UICardStat, UINewCardInfo,
                 UIRelativeStatPopup_Item, UIRelativeStatPopup, UIUpgradeComplete, UIResultSlot, UIUpgrade_Card>();
    // From castle/. The rows, slots and counters stand beside the windows, as naming a window such
    // as UICastleInfo doesn't name its UICastleInfo_Item.
    registerType<UICastleBuffInfo_Item, UISkillStatSlot, UICastleInfo_Item, UICastleInfo, UICastleStatPopup_Item,
                 UICastleStatPopup, UICastleUpgradeStat_Item, UICastleUpgrade, UIUpgradeStatCounter, UIUpgrade_Castle,
                 UIUserSkillTree_Item, UIUserSkillTree>();
    // From deck/. UICommander_EmoItem and UICommander_EmoDeckItem are two classes, and so are
    // UIDeck_SlotRow and UIDeck_SlotRow_Item; neither name stands in for the other.
    registerType<SelectCardSlot, SelectDeckView, UICommander_DeckPageLayout, UICommander_Deck, UICommander_Deck_Item,
                 UICommander_EmoItem, UICommander_EmoDeckItem, UICommander_EmoDeck, UIDeck_Desc, UIDeck_SlotRow,
                 UIDeck_Tab, UIDeck_SlotRow_Item, UISelectCardDeck>();
    // From heroes/. UISelectHero_Pve_item is spelt with a small "item", unlike the other row
    // classes, and the name must match its declaration exactly.
    registerType<UIChangeHero_Item, UIChangeHero, UINewHeroEdge, UISelectHero_Item, UISelectHero, UISelectHero_Pve_item,
                 UISelectHero_Pve, UISelectedHeroEffect>();
    // From pack_info/. CardPack_Item and Item_CardPack are different classes with a header each,
    // so neither is a repetition to be cleared away.
    registerType<CardPack_Item, Item_CardPack, UICardPackInfo, UICardPackInfo_Item, UILegendObtainRate,
                 UIMatchCardPackInfo_PackItem, UIMatchCardPackInfo_LevelItem, UIMatchCardPackInfo, UINewCardPackInfo,
                 UIShopCardPackInfo, UIShopCardPackInfo_CardItem>();
    // From packs/. OpenCardPack_CardItem, OpenCardPack_ResultItem and UIOpenCardPack_Item look
    // alike but are three separate entries.
    registerType<OpenCardPack_CardItem, OpenCardPack_ResultItem, UIBattleCardPackInfo_CardPack,
                 UIBattleCardPackInfo_RunePack, UIBattleCardPackInfo, UIBattleRewardBoxItem, UIBattleRewardBox,
                 UICardboxReward_Item, UICardboxReward_MilestoneItem, UICardboxReward, UICardpackResult_Item,
                 UINewOpenCardPack, UINewUnitAppear, UINotiLegendCard, UIOpenCardPack_Item, UIRewardableInCardPack>();
    // From runes/. The notice and the confirmation of the synthesis have entries of their own
    // beside UIRuneSynthesis.
    registerType<UIHeroRuneEquips, UIRuneInfo, UIRuneInventory, UIRuneItem, UIRunePreview, UIRuneNotice,
                 UIRuneSynthesis_Confirm, UIRuneSynthesis, UISelectHeroRune>();
}

}  // namespace tarnhold
