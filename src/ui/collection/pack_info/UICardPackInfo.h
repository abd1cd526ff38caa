#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UICardPackInfo_Item;
class UIOpenCardPack_Item;
struct RefCardPack;
struct RefCardPackResult;

// The tooltip that also tells a pack's chances. Register it with UITouchManager to have touches close it.
class UICardPackInfo : public UIWindow<UICardPackInfo> {
public:
    Ref<Node> tr_expend_root, tr_percentage_root, tr_lucky_pack_root;  // of sure cards, chances and ranges
    std::array<Ref<Node>, 2> tr_type_root;                             // the second for packs with ranges
    Ref<Node> rootBound, rootTooltip, rootBase, tip;
    Ref<Text> txt_title, txt_totalCount, txt_goldCount;
    int bonus_font_size = 12;
    Ref<UICardPackInfo_Item> desc_source;
    Ref<UIOpenCardPack_Item> lucky_pack_source;

    bool pick_check = false;  // the next touch closes it

    // The level is that of the research for packs; -1 is the player's.
    void SetUp(int packID, int leagueRefID, Ref<Node> target, bool = false, int level = -1) {
        open(packID, leagueRefID, target, level, false);
    }
    // The same, kept below the head of the league road.
    void SetupByMilestone(int packID, int leagueRefID, Ref<Node> target, bool = false, int level = -1) {
        open(packID, leagueRefID, target, level, true);
    }
    void OnClose();
    void OnTouchEvent(int type);
    void onFrame() override;

    int packID() const { return _packID; }
    int leagueRefID() const { return _leagueRefID; }
    Ref<Node> target() const { return tr_target; }

    // The cards that every such pack gives.
    static int TotalcountCalculation(const Row<RefCardPackResult>& result);

    FIELDS(UICardPackInfo, tr_expend_root, tr_percentage_root, tr_lucky_pack_root, tr_type_root, rootBound, rootTooltip,
           rootBase, tip, txt_title, txt_totalCount, txt_goldCount, bonus_font_size, desc_source, lucky_pack_source)
    BUTTONS(UICardPackInfo, OnClose)
    CALLS(UICardPackInfo, OnTouchEvent)

private:
    void open(int pack_id, int league_id, Ref<Node> target, int level, bool bound_height);
    void RemeveTooltipItem();
    // Both answer whether the pack has a row.
    bool SetupBasic(const RefCardPack& pack, int league_id, int level);
    bool SetupCashCardPack(const RefCardPack& pack);
    void addLine(Ref<Node> root, const std::string& count, int rarity);
    std::string chanceText(float chance) const;
    void SnapTooltip();

    Ref<Node> tr_target;
    PooledRows<UIOpenCardPack_Item> _list_info_item2;
    PooledRows<UICardPackInfo_Item> _cardpack_info_list;
    int _packID = -1, _leagueRefID = -1;
    bool _bound_max_height = false;
};

}  // namespace tarnhold
