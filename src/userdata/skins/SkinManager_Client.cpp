/*
 * Builds a catalogue of skins by actor and answers what is worn, owned, discounted or still
 * unseen. InitSkinInfoData makes a basic look for the castle and each hero, adds the skins of the
 * table and then reads the seen marks. Ownership and worn skins aren't copied: they are looked up
 * in SkinManager's rows at each call, so they follow a sync at once. The sale state is stored in
 * each SkinInfo and changes only through RefreshSellState or a rebuild. Seen marks live in memory
 * until SetupLocalData writes them.
 */
#include "userdata/skins/SkinManager_Client.h"

#include <algorithm>

#include "core/constants/PrefKeys.h"
#include "core/constants/ShopConst.h"
#include "core/services/LocalPref.h"
#include "core/text/Pieces.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/StringManager.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/player/SharedDataManager.h"

namespace tarnhold {
namespace {

namespace SkinState = GameConst::Skin::State;

constexpr int castle_actor = 1;
constexpr int basic_skin = GameConst::Skin::BasicSkin::id;

// The castle has no card to look for, so it counts as owned from the start.
bool ownsActor(int actor) {
    return actor == castle_actor || userData().FindCard(actor);
}

bool isPlayableHero(const RefActor& actor) {
    return actor.rarity == GameConst::RefActor::Rarity::hero && actor.isReleased();
}

}  // namespace

// ---- one skin

SkinInfo::SkinInfo(Row<RefSkin> skin)
    : CosmeticOffer({not_on_sale, GameConst::Purchase::ProductType::Skin_InGame,
                     GameConst::Purchase::ProductType::Skin_InGameDiscount,
                     GameConst::Purchase::ProductType::Skin_OutGame,
                     GameConst::Purchase::ProductType::Skin_OutGameDiscount}),
      _skin(std::move(skin)) {
    if (!_skin) return;
    SetupTime(userData().shared_data_manager()->dic_skin().get(skin_id()).get());
    // The basic look shares one id among all actors and is not for sale, so it gets no promotion
    // row.
    if (skin_id() != basic_skin)
        SetBuyInfo(RefDataManager::GetRefData<RefSkinPromotion>(skin_id()), _skin->promotion_type);
    // One of the two names is enough here. A skin with only a portrait is active and yet
    // is_preparing, so CheckSkinNoti tests both. Castle skins start inactive whatever their names.
    _activation = actor_id() != castle_actor && !(actordata().empty() && portrait().empty());
}

std::string SkinInfo::str_skin_name() const {
    return StringManager::GetSkinName(string_key());
}

std::string SkinInfo::str_skin_desc() const {
    return StringManager::GetSkinDesc(string_key());
}

bool SkinInfo::is_preparing() const {
    // Castle skins are exempt, since their param1 holds a portrait name and not actor data.
    return actor_id() != castle_actor && actordata().empty();
}

int SkinInfo::payment_type() const {
    // Asks only that the sale isn't outgame, so a screen can show the currency before the ingame
    // window opens.
    return inapp_payment() ? 0 : prices().ingame_payment_type;
}

bool SkinInfo::isDiscountedThisSeason() const {
    return SkinManager_Client::CheckDiscount(skin_id());
}

// ---- the catalogue

Ptr<SkinManager_Client> SkinManager_Client::instance() {
    return userData().keeper<SkinManager_Client>();
}

bool SkinManager_Client::is_instance_created() {
    return UserDataManager::is_instance_created() && userData().hasKeeper<SkinManager_Client>();
}

Row<RefSkin> SkinManager_Client::MakeDefaultSkin(const RefActor& actor, int id, bool team_color) {
    const auto skin = makeShared<RefSkin>();
    skin->skin_id = id;
    skin->view_sequence = -1;
    skin->team_color = team_color;
    skin->target_actor = actor.id;
    skin->rarity = GameConst::RefActor::Rarity::normal;
    if (actor.id == castle_actor) {
        // GetCastleTier appends the tier to param1, so the castle's portrait name goes there and
        // not into param2.
        skin->param1 = actor.portrait_main;
    } else {
        skin->param1 = actor.actor_data;
        skin->param2 = actor.portrait_battle;
        skin->param3 = actor.icon;
    }
    return skin;
}

void SkinManager_Client::InitSkinInfoData() {
    dic_skin_info_data.clear();
    for (const auto& [id, actor] : allRows<RefActor>())
        if (id == castle_actor || isPlayableHero(*actor)) add(MakeDefaultSkin(*actor, basic_skin, id == castle_actor));
    // Adds heroes that the player holds but the loop above left out, such as unreleased ones. The
    // contains test also keeps a second card of the same hero from building its look again.
    for (const auto& card : userData().card_list())
        if (card->ref_data() && card->is_hero() && !dic_skin_info_data.contains(card->ref_id))
            add(MakeDefaultSkin(*card->ref_data(), basic_skin, false));
    for (const auto& [id, skin] : allRows<RefSkin>()) add(skin);

    InitLocalData();
    // Has to follow InitLocalData, which clears the marks. It also gives each actor of the
    // catalogue a list, without which CheckSkinNoti would never show a badge for it.
    for (const auto& [actor, skins] : dic_skin_info_data) markSeen(actor, basic_skin);
}

RowList<SkinInfo> SkinManager_Client::GetDicActorSkin_List(int actor) const {
    const auto skins = GetDicActorSkin(actor);
    return skins ? rowsIn(*skins) : RowList<SkinInfo>();
}

Shared<SkinInfo> SkinManager_Client::GetSkinInfo(int actor, int skin_id) const {
    const auto skins = GetDicActorSkin(actor);
    return skins ? skins->get(skin_id) : nullptr;
}

Shared<SkinInfo> SkinManager_Client::GetSkinInfoToID(int skin_id) const {
    // Each actor has a skin with this id, so the id alone can't tell which one is meant.
    if (skin_id == basic_skin) return {};
    for (const auto& [actor, skins] : dic_skin_info_data)
        if (const auto skin = skins.get(skin_id)) return skin;
    return {};
}

Shared<SkinInfo> SkinManager_Client::orBasic(int actor, int skin_id) const {
    const auto skin = GetSkinInfo(actor, skin_id);
    // Still null when the actor isn't in the catalogue. The name getters read through the result,
    // so they need an actor that is.
    return skin ? skin : GetBasicSkinInfo(actor);
}

void SkinManager_Client::add(const Row<RefSkin>& skin) {
    dic_skin_info_data[skin->target_actor].set(skin->skin_id, makeShared<SkinInfo>(skin));
}

// ---- what the player owns and the actors wear

Shared<UserSkinSlot> SkinManager_Client::GetCurrentSlot(int actor) {
    return rowWith(userData().skin_manager()->dic_skin_slot(), &UserSkinSlot::target_actor, actor);
}

int SkinManager_Client::wornSkin(int actor) {
    const auto slot = GetCurrentSlot(actor);
    // No slot row for the actor means that it wears its basic look.
    return slot ? slot->skin_id : basic_skin;
}

bool SkinManager_Client::CheckPossession(int skin_id) {
    return skin_id == basic_skin || rowWith(userData().skin_manager()->dic_skin(), &UserSkin::skin_id, skin_id);
}

int SkinManager_Client::CheckSkinState(int actor, int skin_id) {
    if (skin_id == basic_skin)
        return !GetCurrentSlot(actor) && ownsActor(actor) ? SkinState::wearing : SkinState::possession;
    // Tested before ownership, so a worn skin is reported as wearing even if no owned row is found
    // for it.
    if (wornSkin(actor) == skin_id) return SkinState::wearing;
    return CheckPossession(skin_id) ? SkinState::possession : SkinState::available;
}

void SkinManager_Client::ChangeBasicSkin(const Shared<SkinInfo>& skin) {
    for (const auto& [id, slot] : userData().skin_manager()->dic_skin_slot())
        if (slot->target_actor == skin->actor_id()) slot->target_actor = slot->skin_id = 0;
}

// ---- discounts

int SkinManager_Client::current_season_year() {
    const auto& system = userData().skin_manager()->skin_system();
    return system ? system->season_year : 0;
}

int SkinManager_Client::current_season_seq() {
    const auto& system = userData().skin_manager()->skin_system();
    return system ? system->season_seq : 0;
}

bool SkinManager_Client::CheckDiscount(int skin_id) {
    const auto season = userData().shared_data_manager()->dic_skin_dc().get(current_season_key());
    // Both lists are searched because the id alone doesn't say whether the skin is a castle's or a
    // hero's.
    return season && (std::ranges::count(season->discount_castle_skin_id, skin_id) ||
                      std::ranges::count(season->discount_hero_skin_id, skin_id));
}

bool SkinManager_Client::CheckDiscountActorID(int actor, float& rate) const {
    // Set first, so the caller gets 0 and no stale rate when the answer is false.
    rate = 0;
    for (const auto& skin : GetDicActorSkin_List(actor))
        if (skin->discount() && !CheckPossession(skin->skin_id())) {
            // The first match in list order decides; a later skin may have a higher rate.
            rate = skin->discount_rate();
            return true;
        }
    return false;
}

bool SkinManager_Client::CheckDiscountActorID(int actor) const {
    float rate = 0;
    return CheckDiscountActorID(actor, rate);
}

void SkinManager_Client::RefreshSellState() {
    // Re-evaluates the windows and the season's discount. The window times themselves were fixed
    // when each SkinInfo was built, so new ones from the server need InitSkinInfoData.
    for (const auto& [actor, skins] : dic_skin_info_data)
        for (const auto& [id, skin] : skins) skin->RefreshProductType();
}

// ---- badges

bool SkinManager_Client::CheckSkinNoti(int actor, int skin_id) const {
    const auto skin = GetSkinInfo(actor, skin_id);
    if (!ownsActor(actor) || (skin && (skin->is_preparing() || !skin->activation()))) return false;
    const std::vector<int>* seen = dic_view_skin_id.find(actor);
    // An actor without a list gets no badge, which differs from one whose list merely lacks this
    // skin.
    return seen && std::ranges::count(*seen, skin_id) == 0;
}

bool SkinManager_Client::CheckHeroNoti(int actor) const {
    // An actor with a single finished look has nothing to choose from, so it gets no badge even
    // for an unseen skin.
    return SortFront(actor) && std::ranges::any_of(GetDicActorSkin_List(actor), [&](const auto& skin) {
               return CheckSkinNoti(actor, skin->skin_id());
           });
}

bool SkinManager_Client::CheckAllNoti() const {
    for (const auto& [actor, skins] : dic_skin_info_data)
        if (CheckHeroNoti(actor)) return true;
    return false;
}

bool SkinManager_Client::SortFront(int actor) const {
    return std::ranges::count_if(GetDicActorSkin_List(actor), [](const auto& skin) { return !skin->is_preparing(); }) >
           1;
}

void SkinManager_Client::SetViewSkinID(int actor, int skin_id) {
    const auto skin = GetSkinInfo(actor, skin_id);
    // A skin still in preparation isn't marked, so its badge can appear once it is finished. The
    // mark is lost on the next InitLocalData unless SetupLocalData has run.
    if (ownsActor(actor) && !(skin && skin->is_preparing())) markSeen(actor, skin_id);
}

void SkinManager_Client::markSeen(int actor, int skin_id) {
    std::vector<int>& seen = dic_view_skin_id[actor];
    // Keeps each id once, so viewing a skin again doesn't lengthen the stored text.
    if (std::ranges::count(seen, skin_id) == 0) seen.push_back(skin_id);
}

// "405:0,1,2,:406:0,:": each actor with the numbers of its skins.
bool SkinManager_Client::InitLocalData() {
    dic_view_skin_id.clear();
    const std::string stored = LocalPref::getStringPrivate(Const::PrefID_New_Skin_Id, "");
    std::vector<std::string> parts = piecesOf(stored, ':');
    // Drops the gap after each actor's closing colon, so that actors and lists alternate: "405",
    // "0,1,2,", "406", "0,". The pairing holds because markSeen never leaves an actor with an
    // empty list.
    std::erase(parts, "");
    // Reads in pairs, and at + 1 leaves out a last actor without a list. For actor 405, number 2
    // becomes 2 + 405 * 100 = 40502, while 0 stays the basic look.
    for (std::size_t at = 0; at + 1 < parts.size(); at += 2)
        if (const auto actor = decimalIn(parts[at]))
            for (const std::string& piece : piecesOf(parts[at + 1], ','))
                if (const auto number = decimalIn(piece))
                    markSeen(*actor, *number == basic_skin ? basic_skin : MakeRunTimeSkinID(*actor, *number));
    return !stored.empty();
}

void SkinManager_Client::SetupLocalData() const {
    std::string text;
    for (const auto& [actor, seen] : dic_view_skin_id) {
        text += std::to_string(actor) + ":";
        // Stores only the last two digits, 40502 as 2, and InitLocalData restores the rest from
        // the actor. This works only for ids of the form actor * 100 + number with a number below
        // 100.
        for (const int skin_id : seen) text += std::to_string(MakeLocalDataSkinID(skin_id)) + ",";
        text += ":";
    }
    LocalPref::setStringPrivate(Const::PrefID_New_Skin_Id, text);
}

}  // namespace tarnhold
