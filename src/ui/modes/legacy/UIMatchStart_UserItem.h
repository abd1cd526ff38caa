/*
 * Declares the row for one player, with one entry point for live matches and one for replays.
 * GetHeroIcon is static, so it can choose an icon without a row.
 */
#pragma once

#include <string>
#include <vector>

#include "core/codec/JsonObject.h"
#include "engine/Names.h"
#include "refdata/store/SpriteSource.h"
#include "ui/framework/Forward.h"

namespace tarnhold {

struct BattleCardItem;
class MatchLog_Player;
struct MatchStartMember;
struct RefActor;

// A player's row of the former intro.
class UIMatchStart_UserItem : public Component {
public:
    Ref<Text> txt_name, txt_guild_name, txt_grade;
    Ref<Image> img_player_icon, img_hero, img_guild_symbol, img_guild_flag, img_grade;
    Ref<UICardHeroEdge> hero_edge;
    // May be null: SetupGrade then does nothing.
    Ref<Node> root_grade;

    void UpdateUserItem(const MatchStartMember& member, bool is_opponent);
    void UpdateUserItem_Replay(const JsonObject& member, const MatchLog_Player& log, bool is_opponent);
    // A null actor gives the random hero icon.
    static void GetHeroIcon(const Row<RefActor>& actor, int skin_id, SpriteCallback callback);
    // An id of 0 hides the name, symbol and flag, and the other arguments then have no visible
    // effect.
    void SetupGuild(int guild_id, const std::string& name, int icon, int background);
    void SetupGrade(int grade);

    FIELDS(UIMatchStart_UserItem, txt_name, txt_guild_name, txt_grade, img_player_icon, img_hero, img_guild_symbol,
           img_guild_flag, img_grade, hero_edge, root_grade)

private:
    // Whether the hero may be seen.
    bool showHero(const std::vector<Shared<BattleCardItem>>& deck, bool is_secret);
};

}  // namespace tarnhold
