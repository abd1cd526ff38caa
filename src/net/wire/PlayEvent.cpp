/*
 * Turns battle events into a compact MsgPack stream and into JSON clips, and back. An event
 * carries a mask of the parameters that are present; createReq builds it from the values given,
 * and Pack and Unpack use it to decide which fields are on the wire. Events nest in frames and
 * frames in members, each of these two levels writing its own number and then a counted array. The
 * clip functions mirror that nesting in JSON, with numbered keys in place of arrays.
 */
#include "net/wire/PlayEvent.h"

#include "core/codec/JsonObject.h"
#include "core/text/Format.h"
#include "net/wire/Primitives.h"

namespace tarnhold {
namespace {

// Takes over one value and answers the mask bit of the field that it went to.
struct Setter {
    PlayEvent& event;

    int operator()(std::monostate) const { return 0; }
    int operator()(std::int32_t value) const {
        event.param_i = value;
        return SyncConst::EventMask_IntParam;
    }
    int operator()(float value) const {
        event.param_f = value;
        return SyncConst::EventMask_FloatParam;
    }
    int operator()(IntVector2 value) const {
        // The first position goes to param_v and the next one to param_v2; a third would overwrite
        // param_v2.
        const bool second = event.data_mask & SyncConst::EventMask_PositionParam;
        (second ? event.param_v2 : event.param_v) = value;
        return second ? SyncConst::EventMask_Position2Param : SyncConst::EventMask_PositionParam;
    }
    int operator()(Float2 value) const { return (*this)(IntVector2(value)); }
};

}  // namespace

Shared<PlayEvent> PlayEvent::createReq(int type, std::initializer_list<PlayEventValue> values) {
    auto event = makeShared<PlayEvent>();
    event->type = type;
    // The bit is merged after each value and not once at the end, since Setter looks at the mask
    // to place a second position.
    for (const PlayEventValue& value : values) event->data_mask |= std::visit(Setter{*event}, value);
    return event;
}

void PlayEvent::Pack(MsgPackWriter& writer) const {
    // Type and mask share one integer, with the mask in the low four bits: type 3 with mask 5
    // gives 3 * 16 + 5 = 53. The unsigned multiplication wraps where a signed one could overflow.
    writer.Write(static_cast<std::int32_t>(static_cast<std::uint32_t>(type) * 16u + data_mask));
    if (data_mask & SyncConst::EventMask_IntParam) writer.Write(param_i);
    if (data_mask & SyncConst::EventMask_FloatParam) writer.Write(param_f);
    if (data_mask & SyncConst::EventMask_PositionParam) writeAll(writer, param_v.x, param_v.y);
    if (data_mask & SyncConst::EventMask_Position2Param) writeAll(writer, param_v2.x, param_v2.y);
}

void PlayEvent::Unpack(MsgPackReader& reader) {
    const auto header = readNext<std::int32_t>(reader);
    // A header of 53 gives back type 53 >> 4 = 3 and mask 53 & 15 = 5. Parameters whose bit is
    // clear aren't touched below and keep what the object held before.
    type = header >> 4;
    data_mask = header & 15;
    if (data_mask & SyncConst::EventMask_IntParam) readAll(reader, param_i);
    if (data_mask & SyncConst::EventMask_FloatParam) readAll(reader, param_f);
    if (data_mask & SyncConst::EventMask_PositionParam) readAll(reader, param_v.x, param_v.y);
    if (data_mask & SyncConst::EventMask_Position2Param) readAll(reader, param_v2.x, param_v2.y);
}

void PlayEvent::PackWithFrame(MsgPackWriter& writer) const {
    writer.Write(frame);
    Pack(writer);
}

void PlayEvent::UnpackWithFrame(MsgPackReader& reader) {
    readAll(reader, frame);
    Unpack(reader);
}

std::string PlayEvent::makeDebugString() const {
    std::string text = formatText("{0}\t{1}", frame, type);
    // Absent parameters leave no empty column, so what a column means depends on the mask.
    if (data_mask & SyncConst::EventMask_IntParam) text += '\t' + numberText(param_i);
    if (data_mask & SyncConst::EventMask_FloatParam) text += '\t' + numberText(param_f);
    if (data_mask & SyncConst::EventMask_PositionParam) text += '\t' + param_v.ToString();
    if (data_mask & SyncConst::EventMask_Position2Param) text += '\t' + param_v2.ToString();
    return text;
}

void SyncFrame::Pack(MsgPackWriter& writer) const {
    writer.Write(frame);
    writer.WriteArrayHeader(event_list.size());
    // The frame number is written once for the whole list; Pack leaves out the event's own frame
    // and member_id.
    for (const auto& event : event_list) event->Pack(writer);
}

void SyncFrame::Unpack(MsgPackReader& reader) {
    readAll(reader, frame);
    event_list.clear();
    for (auto left = reader.CheckArrayHeader(); left > 0; --left)
        event_list.emplace_back(makeShared<PlayEvent>())->Unpack(reader);
}

void SyncFrameMember::Pack(MsgPackWriter& writer) const {
    writer.Write(member_id);
    writer.WriteArrayHeader(frame_list.size());
    for (const auto& frame : frame_list) frame->Pack(writer);
}

void SyncFrameMember::Unpack(MsgPackReader& reader) {
    readAll(reader, member_id);
    frame_list.clear();
    for (auto left = reader.CheckArrayHeader(); left > 0; --left)
        frame_list.emplace_back(makeShared<SyncFrame>())->Unpack(reader);
}

// ---- clips: numbered objects, "0" on, beside one key of their own

namespace {

template <class F>
void eachNumbered(const JsonObject& json, F&& visit) {
    // Relies on exactly one key that isn't a number: a frame with "frame", "0" and "1" has size 3,
    // so two events are visited.
    const std::size_t count = json.getMap()->size() - 1;
    for (std::size_t i = 0; i < count; ++i) visit(json.getJsonObject(numberText(i)));
}

Shared<PlayEvent> eventFromJson(const JsonObject& json) {
    const JsonObject position = json.getJsonObject("param_v");
    // createReq rebuilds the mask from these values, so events read from a clip have the integer,
    // the float and the first position marked as present.
    auto event = PlayEvent::createReq(
        json.getInteger("type"),
        {json.getInteger("param_i"), Float2{position.getFloat("param_v.x"), position.getFloat("param_v.y")},
         json.getFloat("param_f")});
    event->member_id = json.getInteger("member_id");
    return event;
}

Shared<SyncFrameMember> memberFromJson(const JsonObject& json) {
    auto member = makeShared<SyncFrameMember>(json.getInteger("member_id"));
    eachNumbered(json, [&](const JsonObject& frame_json) {
        auto frame = makeShared<SyncFrame>();
        frame->frame = frame_json.getInteger("frame");
        eachNumbered(frame_json, [&](const JsonObject& e) { frame->event_list.push_back(eventFromJson(e)); });
        member->frame_list.push_back(frame);
    });
    return member;
}

JsonObject toJson(const PlayEvent& event) {
    JsonObject position;
    position.put("param_v.x", static_cast<float>(event.param_v.x));
    position.put("param_v.y", static_cast<float>(event.param_v.y));
    JsonObject json;
    json.put("type", event.type);
    json.put("data_mask", event.data_mask);
    json.put("param_i", event.param_i);
    json.put("param_f", event.param_f);
    json.put("param_v", position);
    json.put("param_v2", event.param_v2.ToString());
    json.put("member_id", event.member_id);
    return json;
}

JsonObject toJson(const SyncFrame& frame) {
    JsonObject json;
    json.put("frame", frame.frame);
    // The keys run from "0" without gaps, and "frame" must stay the only other one, because
    // eachNumbered derives the count from the object's size.
    for (std::size_t i = 0; i < frame.event_list.size(); ++i) json.put(numberText(i), toJson(*frame.event_list[i]));
    return json;
}

JsonObject toJson(const SyncFrameMember& member) {
    JsonObject json;
    json.put("member_id", member.member_id);
    for (std::size_t i = 0; i < member.frame_list.size(); ++i) json.put(numberText(i), toJson(*member.frame_list[i]));
    return json;
}

}  // namespace

std::vector<Shared<SyncFrameMember>> SyncFrameMember::MakeSyncFrameMemberFromJson(const JsonObject& json) {
    // Index 0 is the player and index 1 the opponent, as MakeReplayAsJsonObject expects them.
    return {memberFromJson(json.getJsonObject("player")), memberFromJson(json.getJsonObject("opponent"))};
}

JsonObject SyncFrameMember::MakeReplayAsJsonObject(const std::vector<Shared<SyncFrameMember>>& members,
                                                   float clip_length) {
    JsonObject json;
    // With fewer than two members at() throws std::out_of_range; those beyond the second are left
    // out.
    json.put("player", toJson(*members.at(0)));
    json.put("opponent", toJson(*members.at(1)));
    // This extra key doesn't disturb the count, since the outer object is read by name and not
    // through eachNumbered.
    json.put("clip_time_length", clip_length);
    return json;
}

}  // namespace tarnhold
