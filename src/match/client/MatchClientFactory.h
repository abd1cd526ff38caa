#pragma once

#include "core/codec/JsonObject.h"
#include "match/client/MatchClient.h"

namespace tarnhold {

// Every match begins here: one operation for each way of playing. Nothing is checked; what is wrong shows in the
// client's flow. The screen that ends the match deletes the client.
class MatchClientFactory {
public:
    using Client = engine::Ref<MatchClient>;
    using Node = engine::Ref<engine::Node>;

    // Once at start-up, with the node below which fields are built.
    static void initSingleton(Node match_field_root);
    static Ptr<MatchClientFactory> getSingleton();
    void init();
    const Shared<MatchClientFogCache>& getFogCache() const { return _fog_cache; }
    // Whether the player is in a match or on the way into one, also as a host who still waits for the guest.
    bool isPlaying() const { return static_cast<bool>(_own_match); }

    // ---- searched for, or against the AI
    Client create1v1(int hero);
    Client createArenaBattle();
    Client createCoopPve(int hero_id, int deck_id, bool version_test = false);
    Client createTraining(int map_id, int hero, int ai_hero, int ai_bot_id, int ai_difficulty);
    Client createChallengeMode(int hero_id);
    Client createGuildHuntingMode(int hero_id, int deck_slot_id, int raid_slot_id);
    Client createSingleModeNew(int hero_id, int chapter_id, int stage_id);
    Client createSingleMode(int hero_id, int league_id, int stage_id, int stage_level);
    Client createTutorialMatch();

    // ---- rooms
    Client createPrivateMatch_MakeRoom(Const::MatchType match_type, int map_id, int hero_id);
    Client createPrivateMatch_JoinRoom(std::string match_code, int hero_id);
    Client createGuildship_MakeRoom(Const::MatchType match_type, int map_id, int hero_id, std::string message);
    Client createGuildship_JoinRoom(std::string match_code, int hero_id);
    Client createGuildShip_Coop_MakeRoom(int hero_id, int deck_id, std::string message);
    Client createGuildShip_Coop_JoinRoom(std::string match_code, int hero_id, int deck_id);

    // Back into the match in which the program was ended, as the login has named it.
    Client createMatchLeft(const MsgPackMessage& match);

    // ---- looking on; the client id says through whose eyes
    Client createReplay(Shared<UserMatchLog4> log, int client_id);
    Client createReplayFromMatchOver(Client current);
    Client createBattleWatch(Shared<LogicBattleWatchContext> watch_context, int watch_client_id);
    // A clip, from the text of its file.
    Client createCardPreview(Node field_root, Node clipper, engine::Ref<UIFadeInOut> fade, std::string_view json_clip);
    // A free field, which its owner shows.
    Client createCardPreview(Node field_root, Node clipper);

    // ---- what they stand on
    static int getClientCodeVersion(Const::MatchType match_type);
    static MatchParams makeCreateParam(Const::MatchType match_type);
    static void setupLogicFieldInfo(MatchParams& param, Node field_root);
    Client createMatchClient(MatchParams param);
    Client Make_MatchClient(MatchParams param) { return createMatchClient(std::move(param)); }

    static Shared<UserMatchLog4> makeMatchLogForReplay(const MatchClient& match_client);
    static Shared<UserMatchLog4> makeMatchLogForPreview(int timelength, int map_id);
    static Shared<UserMatchLog4> makeMatchlogforCardpreview();
    static JsonObject createMatchLogMemberInfo(const LogicMatchBrain& brain);

private:
    struct Way;

    MatchParams paramOf(Const::MatchType match_type, const Way& way) const;
    Client createPractice(int hero_id, Shared<MsgPackMessage> stage);

    Node _match_field_root;
    Client _own_match;
    Shared<MatchClientFogCache> _fog_cache;
};

}  // namespace tarnhold
