#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <variant>
#include <vector>

#include "core/base/Fields.h"
#include "core/math/IntVector.h"

namespace tarnhold {

class JsonObject;

// Numbers of the synchronisation format.
namespace SyncConst {
// which parameters an event carries
inline constexpr int EventMask_IntParam = 1, EventMask_FloatParam = 2, EventMask_PositionParam = 4,
                     EventMask_Position2Param = 8;
// event types
inline constexpr int Event_SpawnActor = 0, Event_Camera_Work = 1, Event_Despawn_All_Actor = 2,
                     Event_UpgradeTownHall = 3, Event_Custom = 4, Event_ControlHero = 5, Event_Emotion = 6,
                     Event_AddDeckItem_Random = 8, Event_AddDeckItem = 9, Event_Surrender = 12,
                     Event_Changed_RandomSpell = 13, Event_Changed_RandomSpell_Use = 14;
// parts of a member's summary
inline constexpr int SummeryMask_TierNMana = 1, SummeryMask_GainNSpentTimeLine = 2, SummeryMask_GainNSpentType = 4,
                     SummeryMask_UnitBuild = 8, SummeryMask_BuildingConstruct = 16, SummeryMask_Tier2_Upgrade = 32,
                     SummeryMask_Tier3_Upgrade = 64;
// Labels of match-log listings. Behind the first one they don't follow the numbers above.
inline constexpr const char* event_names[] = {"SpawnActor",
                                              "BuildCard",
                                              "CancelBuildCard",
                                              "UpgradeTownHall",
                                              "SpawnActor_By_DropShip",
                                              "ControlHero",
                                              "Emotion",
                                              "ReturnUnit",
                                              "BuildComplete",
                                              "AddDeckItem",
                                              "UnitTest_ApplyMatch",
                                              "UnitTest_ActorGoalLine",
                                              "Surrender"};
}  // namespace SyncConst

// A parameter of a play event to be; none is skipped.
using PlayEventValue = std::variant<std::monostate, std::int32_t, float, IntVector2, Float2>;

// One command of one player: the simulation's only input. Received events may hold any value in any
// field; whatever applies them checks.
struct PlayEvent {
    int type = 0;
    int data_mask = 0;
    std::int32_t param_i = 0;
    float param_f = 0;
    IntVector2 param_v;
    IntVector2 param_v2;
    int frame = 0;      // when it took effect; travels in match logs only
    int member_id = 0;  // who issued it; never travels

    // The last of several whole numbers counts, the first two positions do.
    static Shared<PlayEvent> createReq(int type, std::initializer_list<PlayEventValue> values);

    void Pack(MsgPackWriter& writer) const;
    void Unpack(MsgPackReader& reader);
    void PackWithFrame(MsgPackWriter& writer) const;
    void UnpackWithFrame(MsgPackReader& reader);

    std::string makeDebugString() const;
};

// The events of one member that take effect in one logic frame.
struct SyncFrame {
    int frame = 0;
    std::vector<Shared<PlayEvent>> event_list;

    void Pack(MsgPackWriter& writer) const;
    void Unpack(MsgPackReader& reader);
};

struct SyncFrameMember : CustomSerializer {
    int member_id = 0;
    std::vector<Shared<SyncFrame>> frame_list;

    SyncFrameMember() = default;
    explicit SyncFrameMember(int member_id_) : member_id(member_id_) {}

    void Pack(MsgPackWriter& writer) const override;
    void Unpack(MsgPackReader& reader) override;

    // The two members of a card-preview clip, and the clip of two members.
    static std::vector<Shared<SyncFrameMember>> MakeSyncFrameMemberFromJson(const JsonObject& json);
    static JsonObject MakeReplayAsJsonObject(const std::vector<Shared<SyncFrameMember>>& members, float clip_length);

    FIELDS(SyncFrameMember)
};

}  // namespace tarnhold
