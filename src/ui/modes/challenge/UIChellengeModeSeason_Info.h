/*
 * Declares the window of season rewards and the item that shows one of its rows. The window keeps
 * source_item hidden as a pattern, and sets up the items made from it again at each Show.
 */
#pragma once

#include <string>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefChallengeModeSeasonRewards;

class UIChellengeModeSeason_Info_Item : public Component {
public:
    static constexpr int font_size = 20;
    // Takes the share already multiplied by 100: a cutline of 0.25 gives ~ 25%.
    static constexpr std::string_view str_relative_ranking_format = "~ {0}%";

    Ref<Text> txt_rank, txt_amount;
    Ref<Image> img_reward;
    Ref<Node> line;

    // The last row has no line.
    void Setup(const RefChallengeModeSeasonRewards& row, bool has_line);

    FIELDS(UIChellengeModeSeason_Info_Item, txt_rank, txt_amount, img_reward, line)
};

// What each rank brings at the end of the season.
class UIChellengeModeSeason_Info : public UIWindow<UIChellengeModeSeason_Info> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Node> content_root;
    Ref<UIChellengeModeSeason_Info_Item> source_item;

    void InitSingleton() override;
    void Show() override;
    void OnBtnClose();

    FIELDS(UIChellengeModeSeason_Info, background, content_root, source_item)
    BUTTONS(UIChellengeModeSeason_Info, OnBtnClose)

private:
    // Kept between openings, so items are reused and those beyond the table's rows are hidden.
    PooledRows<UIChellengeModeSeason_Info_Item> _list_info_item;
};

}  // namespace tarnhold
