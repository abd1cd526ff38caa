/*
 * Lets the shop's headers refer to one another's widgets by name without including them, and gives
 * them in full the table rows and window bases they share.
 */
#pragma once

#include "refdata/modes/RefSchedule.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefShop.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "userdata/events/EventRows.h"
#include "userdata/shop/PackageRows.h"
#include "userdata/shop/ProductRows.h"

namespace tarnhold {

// What the headers of the shop name.

class MsgPackMessage;
// Enough for RewardSet, which only points to it; code that reads its fields needs the definition.
struct RewardDataSetForClient;
struct UserLeaguePackage;

class CardPack_Item;
class UICard;
class UIItem;

class UICashShop_CardPack_Banner;
class UICashShop_DailyCorner;
class UICashShop_Hero_Item;
class UICashShop_Item;
class UICashShop_Reward;
class UICashShop_SpecialPackageSlot;
class UICashShop_SpecialProduct;
class UICashshop_MultiPackageSlot;
class UINewCashShop_SeasonalItemGroup;
class UISaleItem;
struct SeasonPackage;

using RewardSet = Shared<RewardDataSetForClient>;

}  // namespace tarnhold
