#pragma once

#include <string>
#include <vector>

#include "refdata/lobby/RefSkin.h"
#include "userdata/skins/CosmeticOffer.h"
#include "userdata/skins/SkinManager.h"

namespace tarnhold {

struct RefActor;

// A skin as the screens show it. Skin 0 is an actor's basic look.
class SkinInfo : public CosmeticOffer {
public:
    static constexpr int not_on_sale = -2;

    explicit SkinInfo(Row<RefSkin> skin);

    const Row<RefSkin>& ref_skin() const { return _skin; }
    const Row<RefPurchaseInfo>& ref_purchaseinfo() const { return purchase(); }
    int skin_id() const { return _skin->skin_id; }
    int actor_id() const { return _skin->target_actor; }
    const std::string& actordata() const { return _skin->param1; }
    const std::string& portrait() const { return _skin->param2; }
    const std::string& icon() const { return _skin->param3; }
    std::string GetCastleTier(int tier) const { return _skin->param1 + std::to_string(tier); }
    int string_key() const { return skin_id() != 0 ? skin_id() : actor_id(); }
    std::string str_skin_name() const;
    std::string str_skin_desc() const;
    // It has no look for the battlefield yet.
    bool is_preparing() const;
    // Unlike an emoticon's, also while it isn't sold.
    int payment_type() const override;
    void LoadAssetFailed() { _activation = false; }

    // the screens' own marks
    bool check_asset_bundle = false;
    bool load_actor_failed = false;

private:
    bool isDiscountedThisSeason() const override;

    Row<RefSkin> _skin;
};

// The skins of the castle and the heroes: which is worn, which are owned, and which the player hasn't seen yet.
class SkinManager_Client : public UserDataKeeper {
public:
    using Skins = RowMap<SkinInfo>;

    static Ptr<SkinManager_Client> instance();
    static bool is_instance_created();
    static Row<RefSkin> MakeDefaultSkin(const RefActor& actor, int id, bool team_color);
    static int MakeRunTimeSkinID(int actor, int number) { return number + actor * 100; }
    static int MakeLocalDataSkinID(int skin_id) { return skin_id % 100; }

    // After each login.
    void InitSkinInfoData();

    // ---- the catalogue; none for what isn't in it

    Ptr<const Skins> GetDicActorSkin(int actor) const { return dic_skin_info_data.find(actor); }
    RowList<SkinInfo> GetDicActorSkin_List(int actor) const;
    Shared<SkinInfo> GetSkinInfo(int actor, int skin_id) const;
    Shared<SkinInfo> GetSkinInfoToID(int skin_id) const;
    Shared<SkinInfo> GetBasicSkinInfo(int actor) const { return GetSkinInfo(actor, 0); }
    // Of the basic look where the skin is unknown.
    std::string GetIngameSkinName(int actor, int skin_id) const { return orBasic(actor, skin_id)->actordata(); }
    std::string GetPortraitSkinName(int actor, int skin_id) const { return orBasic(actor, skin_id)->portrait(); }
    std::string GetIconSkinName(int actor, int skin_id) const { return orBasic(actor, skin_id)->icon(); }

    // ---- what the player owns and the actors wear

    static Shared<UserSkinSlot> GetCurrentSlot(int actor);
    Shared<SkinInfo> GetCurrentSkinInfo(int actor) const { return GetSkinInfo(actor, wornSkin(actor)); }
    std::string GetCurrentIngameSkinName(int actor) const { return GetIngameSkinName(actor, wornSkin(actor)); }
    std::string GetCurrentPortraitSkinName(int actor) const { return GetPortraitSkinName(actor, wornSkin(actor)); }
    std::string GetCurrentIconSkinName(int actor) const { return GetIconSkinName(actor, wornSkin(actor)); }
    bool SameCurrentSkin(int actor, int skin_id) const {
        return wornSkin(actor) == skin_id && GetCurrentSkinInfo(actor);
    }
    bool SameCurrentSkin(const Shared<SkinInfo>& skin) const {
        return skin && SameCurrentSkin(skin->actor_id(), skin->skin_id());
    }
    static bool CheckPossession(int skin_id);
    // GameConst::Skin::State
    static int CheckSkinState(int actor, int skin_id);
    // Takes the actor's skin off, here only.
    static void ChangeBasicSkin(const Shared<SkinInfo>& skin);

    // ---- discounts

    static int current_season_year();
    static int current_season_seq();
    static int current_season_key() { return ClientDiscount::makeKey(current_season_year(), current_season_seq()); }
    static bool CheckDiscount(int skin_id);
    // Whether a skin of the actor that the player doesn't own is cheaper now.
    bool CheckDiscountActorID(int actor, float& rate) const;
    bool CheckDiscountActorID(int actor) const;
    void RefreshSellState();

    // ---- badges

    bool CheckSkinNoti(int actor, int skin_id) const;
    bool CheckHeroNoti(int actor) const;
    bool CheckAllNoti() const;
    // Whether the actor has a choice of looks.
    bool SortFront(int actor) const;
    void SetViewSkinID(int actor, int skin_id);
    // Read and write the seen skins in the account's preferences. False when nothing is stored.
    bool InitLocalData();
    void SetupLocalData() const;

private:
    static int wornSkin(int actor);
    Shared<SkinInfo> orBasic(int actor, int skin_id) const;
    void add(const Row<RefSkin>& skin);
    void markSeen(int actor, int skin_id);

    OrderedMap<int, Skins> dic_skin_info_data;           // by actor
    OrderedMap<int, std::vector<int>> dic_view_skin_id;  // the skins that the player has seen, by actor
};

}  // namespace tarnhold
