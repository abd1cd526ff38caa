/*
 * Builds a text from the reference data rows that hold a request's price, so that two such texts
 * differ when the written rows differ. The message ID picks the tables; where the price depends on
 * what is bought, fields of the request pick the row, and otherwise a whole table or fixed
 * configuration rows go in. The rows are encoded one after the other, and a semicolon closes each
 * group. The semicolon comes even when no row was found, so an empty text is left for the messages
 * that the switch doesn't know.
 */
#include "net/api/Prices.h"

#include <initializer_list>

#include "core/codec/JsonRecord.h"
#include "core/constants/ConfigKeys.h"
#include "core/constants/NetConst.h"
#include "net/api/MessageID.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefHero.h"
#include "refdata/battle/RefRune.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/lobby/RefSkin.h"
#include "refdata/modes/RefArena.h"
#include "refdata/modes/RefChallengeMode.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/modes/RefGuildMatch.h"
#include "refdata/modes/RefSchedule.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefShop.h"
#include "refdata/store/RefConfig.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {
namespace {

template <class T>
std::string rowsOf(std::initializer_list<int> keys) {
    std::string text;
    // Rows are written in the order of the keys, and a key without a row adds nothing. With keys 1
    // and 2, of which only 1 exists, the text is row 1 and the semicolon.
    for (const int key : keys)
        if (const T* row = RefDataManager::FindRefData<T>(key)) text += writeRecord(*row).encode();
    return text + ";";
}

// Coarser than rowsOf: a change in any row of the table changes the text, also in one that the
// request has nothing to do with.
template <class T>
std::string tableOf() {
    std::string text;
    for (const auto& [key, row] : allRows<T>()) text += writeRecord(*row).encode();
    return text + ";";
}

std::string wareOf(int type, int id) {
    namespace Product = GameConst::Purchase::ProductType;
    // The type decides in which table the ID is looked up, as the same number can stand in several
    // of them: ID 7 means row 7 of RefSkinPromotion for both skin types, but row 7 of RefShop for
    // a type not listed here.
    switch (type) {
        case Product::EventCoinShop:
            return rowsOf<RefEventCoinShop>({id});
        case Product::Skin_InGame:
        case Product::Skin_InGameDiscount:
            return rowsOf<RefSkinPromotion>({id});
        case Product::Emoticon_InGame:
        case Product::Emoticon_InGameDiscount:
            return rowsOf<RefEmoticonPromotion>({id});
        default:
            return rowsOf<RefShop>({id});
    }
}

}  // namespace

std::string priceInTables(const MsgPackMessage& request) {
    // Reads the request only when a case asks for the field, so a message needs just the fields
    // that its own case names. Values are narrowed to int, the key type of rowsOf.
    const auto field = [&](const auto& name) { return static_cast<int>(request.getLong(name)); };
    switch (field(NetConst::Message_ID)) {
        case MessageID::Shop_Buy:
            return wareOf(field("product_type"), field("shop_item_id"));
        case MessageID::Shop_Buy_Count:
            return tableOf<RefShop>();
        case MessageID::CardPackGacha_Buy:
            return rowsOf<RefCardPackGacha>({field("ref_id")});
        case MessageID::Shop_DailyProduct_SlotUnlock:
            return rowsOf<RefDailyProductShopUnlockSlot>({field("slot_id")});
        case MessageID::Upgrade_Card:
            return tableOf<RefActorUpgrade>();
        case MessageID::Upgrade_Skill:
            return tableOf<RefSkillLevel>();
        case MessageID::Reset_Skill:
            return tableOf<RefSkillConfig>();
        case MessageID::CardPackSlot_End:
            // Each table ends with its own semicolon, which keeps the border between the two
            // visible in the joined text.
            return tableOf<RefCardPackSlot>() + tableOf<RefRunePackSlot>();
        case MessageID::Composite_Rune:
            return tableOf<RefRuneCompositeCost>() + tableOf<RefRuneCompositeRarityScore>();
        case MessageID::CardMaking_Assemble:
            return tableOf<RefActorRarity>();
        case MessageID::CoopPvE_DailyCardReset: {
            using namespace GameConst::CoopPvE::Config;
            // The price is spread over three rows of a table of settings: what is paid with, which
            // one of it, and how much. All three are needed, or a change of the currency alone
            // would go unnoticed.
            return rowsOf<RefCoopPvEConfig>({daily_free_card_change_payment_type, daily_free_card_change_payment_ref_id,
                                             daily_free_card_change_payment_amount});
        }
        case MessageID::CoopPvE_TicketBuy:
            return tableOf<RefLeague>();
        case MessageID::Arena_Enter:
            return rowsOf<RefArenaFee>({field("fee_type")});
        case MessageID::Arena_Deck_Reroll:
            return tableOf<RefArenaReroll>();
        case MessageID::ChallengeMode_Begin: {
            using namespace GameConst::ChallengeMode::Configure;
            return rowsOf<RefChallengeModeConfig>({challenge_mode_play_payment_type, challenge_mode_play_payment_ref_id,
                                                   challenge_mode_play_payment_amount});
        }
        case MessageID::Guild_Create_Establish:
            return rowsOf<RefGuildConfig>(
                {Const::GuildConfig_Foundation_Payment_Type, Const::GuildConfig_Foundation_Payment_Amount});
        case MessageID::Guild_Match_Raid_DailyPay:
            return tableOf<RefGuildMatchConfig>();
        case MessageID::RenameUser:
            return rowsOf<RefCommonConfig>({GameConst::ConfigKey::rename_cost});
        case MessageID::Event_Token_Pick_Reward:
            return tableOf<RefEventTokenPick>();
        default:
            // An empty text and not a lone semicolon: this tells an unknown message from a known
            // one whose rows are missing.
            return {};
    }
}

}  // namespace tarnhold
