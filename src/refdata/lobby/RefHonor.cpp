#include "refdata/lobby/RefHonor.h"

#include <algorithm>

#include "refdata/store/RefDataManager.h"

namespace tarnhold {

namespace {

constexpr std::string_view default_player_icon = "icon_profile_01";
constexpr std::string_view default_name_tag = "Frame_Owner_01";

Row<RefHonorHeroEdge> highestReached(int RefHonorHeroEdge::* column, int reached) {
    const auto& edges = RefHonorHeroEdge::edgeList;
    for (auto edge = edges.rbegin(); edge != edges.rend(); ++edge)
        if ((**edge).*column <= reached) return *edge;
    return edges.empty() ? Row<RefHonorHeroEdge>() : edges.front();
}

}  // namespace

// RefHonorHeroEdge

void RefHonorHeroEdge::PostLink_Static() {
    edgeList.clear();
    for (const auto& [level, row] : allRows<RefHonorHeroEdge>()) edgeList.push_back(row);
    std::stable_sort(edgeList.begin(), edgeList.end(),
                     [](const auto& a, const auto& b) { return a->win_count < b->win_count; });
}

Row<RefHonorHeroEdge> RefHonorHeroEdge::GetHeroEdge(int win_count) {
    return highestReached(&RefHonorHeroEdge::win_count, win_count);
}
Row<RefHonorHeroEdge> RefHonorHeroEdge::GetHeroEdge_FromLevel(int level) {
    return highestReached(&RefHonorHeroEdge::level, level);
}

// RefHonorNameTag

void RefHonorNameTag::GetIconSprite(SpriteCallback callback) const {
    _sprite.get(source, std::move(callback));
}

Row<RefHonorNameTag> RefHonorNameTag::get(int tag_id) {
    return RefDataManager::GetRefData<RefHonorNameTag>(tag_id);
}

void RefHonorNameTag::getNameTagSprite(int tag_id, SpriteCallback callback) {
    if (const auto tag = get(tag_id))
        tag->GetIconSprite(std::move(callback));
    else
        SpriteSource::find(default_name_tag, std::move(callback));
}

// RefHonorPlayerIcon

void RefHonorPlayerIcon::GetIconSprite(SpriteCallback callback) const {
    _sprite.get(icon, [callback = std::move(callback)](Shared<engine::Sprite> sprite) {
        if (!sprite) return GetDefaultIcon(callback);
        if (callback) callback(std::move(sprite));
    });
}

void RefHonorPlayerIcon::getIcon(int id, SpriteCallback callback) {
    if (const auto icon = RefDataManager::GetRefData<RefHonorPlayerIcon>(id))
        icon->GetIconSprite(std::move(callback));
    else
        GetDefaultIcon(std::move(callback));
}

void RefHonorPlayerIcon::GetDefaultIcon(SpriteCallback callback) {
    SpriteSource::find(default_player_icon, std::move(callback));
}

// RefHonorPlayerIconMission

Row<RefHonorPlayerIcon> RefHonorPlayerIconMission::ref_icon() const {
    return RefDataManager::GetRefData<RefHonorPlayerIcon>(reward_icon_ref_id);
}

void RefHonorPlayerIconMission::SetupRewardList() {
    _list_reward_bonus =
        rowsWhere<RefHonorPlayerIconMissionBonus>([&](const auto& bonus) { return bonus.ref_id == ref_id; });
    std::stable_sort(_list_reward_bonus.begin(), _list_reward_bonus.end(),
                     [](const auto& a, const auto& b) { return a->show_sequence < b->show_sequence; });
}

}  // namespace tarnhold
