/*
 * Shows the level the castle has reached and counts four stats up from the level before. It goes
 * by the player's current level, so that must already be the new one when Show_CastleUpgrade() is
 * called. fill() gets both ends from UpgradCastleInfo, and each item animates them on its own
 * node.
 */
#include "ui/collection/castle/UICastleUpgrade.h"

#include "refdata/text/LocalText.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UpgradeInfo.h"

namespace tarnhold {

using namespace collection;

void UICastleUpgradeStat_Item::SetItem(const std::string& Statname, int prevalue, int nextvalue,
                                       const Shared<CardItem>& card, Shared<Sprite> iconSprite) {
    StatName->text = Statname;
    if (iconSprite)
        into(BuildingIcon)(iconSprite);
    else
        card->GetIconSprite(into(BuildingIcon));
    // Counts left from an earlier call would go on writing to the same labels.
    engine::cancelTweens(node());
    count(prevalue, nextvalue, [label = PreValue](int value) { label->text = grouped(value); });
    // Runs down as the value climbs, at the same pace: from 100 to 130, halfway reads 115 and +15.
    // At 0 the label goes empty, as it does for a stat that doesn't grow.
    count(nextvalue - prevalue, 0, [label = AddValue](int gain) { label->text = gain > 0 ? "+" + grouped(gain) : ""; });
}

void UICastleUpgradeStat_Item::count(int from, int to, std::function<void(int)> show) {
    show(from);
    // A node that isn't active keeps the start value and gets no tween. This is why the window is
    // shown before fill() is called.
    if (node()->activeInScene())
        engine::tween<float>(node(), from, to, duration, engine::Ease::linear,
                             [show](float value) { show(toInt32(value)); });
}

void UICastleUpgrade::Show_CastleUpgrade() {
    const int level = userData().castle_level();
    background->SnapScreen();
    background->color = half_grey;
    LevelText->text = levelText(level);
    Show();
    while (statlist.size() < 4) statlist.add(SourceStatItem, Statpivot);
    // Level 1 has nothing before it to compare with.
    if (level > 1) fill(level - 1);
    SoundControl::PlayUISound_WithDownVolumeBGM(Const::UISound_Castle_Levelup, 0.5f);
}

void UICastleUpgrade::fill(int level_before) {
    UpgradCastleInfo info;
    info.SetPreInfo(level_before, 0);
    // Exp isn't shown here, so both are 0. The rise by one level is what makes SetAfterInfo() look
    // up the stats.
    info.SetAfterInfo(level_before + 1, 0);
    const auto cardOf = [=](int id) { return displayCard(id, level_before, CardState::normal); };
    statlist.at(0)->SetItem(uiText("FORTRESS_LEVELUP_TITLE1"), info.pre_castle_hp, info.after_castle_hp,
                            cardOf(castle_id), Icons::GetIconStatLife());
    statlist.at(1)->SetItem(uiText("FORTRESS_LEVELUP_TITLE2"), info.pre_castle_attack_power,
                            info.after_castle_attack_power, cardOf(castle_id), Icons::GetIconStatAttack());
    // Without a sprite the item takes the building's own icon from the card.
    statlist.at(2)->SetItem(uiText("FORTRESS_LEVELUP_TITLE3"), info.pre_camp_hp, info.after_camp_hp, cardOf(camp_id),
                            nullptr);
    statlist.at(3)->SetItem(uiText("FORTRESS_LEVELUP_TITLE4"), info.pre_mine_hp, info.after_mine_hp, cardOf(mine_id),
                            nullptr);
}

}  // namespace tarnhold
