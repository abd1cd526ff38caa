/*
 * Turns the bytes of a request into named values and refuses what its rule doesn't describe.
 * readMessage first splits the bytes into hashed keys and undecoded values. The message_id then
 * selects a rule through ruleOf, and the rule's list of fields tells readValue as which kind to
 * decode each value. The constructor counts the fields that it takes and compares the count with
 * the number of keys at the end, so nothing in a message goes unnoticed.
 */
#include "server/game/GameRequest.h"

#include <algorithm>

#include "core/codec/MsgPackUtil.h"
#include "server/game/RequestRules.h"

namespace tarnhold::server {
namespace {

struct FieldRule {
    std::string_view kind;
    std::string_view name;
};

// Splits a list such as "int client_id, int session_id" into pairs of kind and name. Entries are
// parted by a comma and a blank, hence the 2; after the last entry the minimum keeps remove_prefix
// within the text. The results point into the list, which must outlive them.
std::vector<FieldRule> fieldsOf(std::string_view list) {
    std::vector<FieldRule> fields;
    while (!list.empty()) {
        const std::string_view field = list.substr(0, list.find(','));
        list.remove_prefix(std::min(field.size() + 2, list.size()));
        const std::size_t blank = field.find(' ');
        fields.push_back({field.substr(0, blank), field.substr(blank + 1)});
    }
    return fields;
}

constexpr std::string_view envelope = "int client_id, int session_id, int refdata_revision, int protocol_date";
// The versions of the tables that the server has pushed, the client's number for the request, and which message with
// the player's rows was its last.
constexpr std::string_view optional_fields[] = {"runtime.content.version.1", "runtime.content.version.2",
                                                "runtime.content.version.4", "request_number", "rows_message"};

// For these two ids the constructor takes only message_id and the fields of their rule.
bool hasEnvelope(int message_id) {
    return message_id != 1 && message_id != 112;
}

void require(bool condition, std::string_view what) {
    if (!condition) throw FormatError(std::string(what));
}

// ---- the message: its keys, and the bytes of its values

struct RawMessage {
    std::vector<std::int32_t> keys;
    std::vector<std::string_view> values;

    // Keys are hashes of the names. An absent name gives keys.size(), and of a repeated key the
    // first place counts.
    std::size_t place(std::string_view name) const { return std::ranges::find(keys, hash31(name)) - keys.begin(); }
    bool has(std::string_view name) const { return place(name) < keys.size(); }
};

std::int32_t readNumber(MsgPackReader& reader) {
    std::int32_t number = 0;
    require(reader.ReadInt32(number) && reader.IsSigned(), "a number is missing");
    return number;
}
std::string readText(MsgPackReader& reader) {
    std::string text;
    reader.ReadString(text);
    return text;
}

RawMessage readMessage(std::string_view bytes) {
    MsgPackReader reader(bytes);
    require(reader.CheckMapHeader() == 2, "the message has other members");
    require(readNumber(reader) == hash31("custom_class_name") && readNumber(reader) == hash31("MsgPackMessage"),
            "it is no message");
    require(readNumber(reader) == hash31("param_map") && reader.CheckArrayHeader() == 4 &&
                readText(reader) == "Int32" && readText(reader) == "Object",
            "it has no fields");
    RawMessage message;
    for (std::uint32_t left = reader.CheckArrayHeader(); left > 0; --left) message.keys.push_back(readNumber(reader));
    require(reader.CheckArrayHeader() == message.keys.size(), "keys and values differ in number");
    for (std::size_t i = 0; i < message.keys.size(); ++i) {
        // The value stays undecoded, since its kind is known only once the rule has been found.
        // SkipRest passes over what belongs to it, such as the elements of a list.
        const std::size_t begin = reader.Position();
        require(reader.Read(), "a value is missing");
        reader.SkipRest();
        message.values.push_back(bytes.substr(begin, reader.Position() - begin));
    }
    require(reader.left() == 0, "something follows the message");
    return message;
}

// ---- values by their kind

template <class T>
Value readList(MsgPackReader& reader, T (*read)(MsgPackReader&)) {
    std::vector<T> list;
    for (std::uint32_t left = reader.Length(); left > 0; --left) list.push_back(read(reader));
    return Value::of(std::move(list));
}

// The form on the wire must fit the kind: an int that was sent as 64 bits is refused, while int64
// and time also take the shorter form.
Value readValue(std::string_view bytes, std::string_view kind) {
    MsgPackReader reader(bytes);
    reader.Read();
    const auto expect = [&](bool right) {
        require(right, "is " + nameOf(reader.Type()) + " instead of " + std::string(kind));
    };
    if (kind == "int" || kind == "int8") {
        expect(reader.IsSigned() && !reader.IsSigned64());
        return reader.ValueSigned();
    }
    if (kind == "int64" || kind == "time") {
        expect(reader.IsSigned());
        return reader.IsSigned64() ? reader.ValueSigned64() : std::int64_t{reader.ValueSigned()};
    }
    if (kind == "uint32") {
        expect(reader.IsUnsigned() && !reader.IsUnsigned64());
        return std::int64_t{reader.ValueUnsigned()};
    }
    if (kind == "float") {
        expect(reader.Type() == TypePrefixes::Float);
        return reader.ValueFloat();
    }
    if (kind == "bool") {
        expect(reader.IsBoolean());
        return reader.ValueBoolean();
    }
    if (kind == "null") {
        expect(reader.Type() == TypePrefixes::Nil);
        return {};
    }
    if (kind == "text") {
        expect(reader.IsRaw());
        return reader.ReadRawString();
    }
    if (kind.ends_with("[]")) {
        expect(reader.IsArray());
        return kind == "int[]" ? readList<int>(reader, readNumber) : readList<std::string>(reader, readText);
    }
    // a record, named by its class
    expect(reader.IsMap());
    const std::string_view name = kind == "map" ? "MsgPackMessage" : kind;
    require(readNumber(reader) == hash31("custom_class_name") && readNumber(reader) == hash31(name),
            "is no " + std::string(name));
    // The first reader has already gone past the class name, so a second one unpacks the record
    // from its beginning.
    MsgPackReader again(bytes);
    again.Read();
    return MsgPackUtil::UnpackByFormat(again);
}

// Several rules may share an id. The first that has no fields, or whose first field is in the
// message, wins. Otherwise the last one with that id is taken, so that the error can name a
// request and its missing field. An unknown id gives null.
const RequestRule* ruleOf(int message_id, const RawMessage& message) {
    const RequestRule* found = nullptr;
    for (const RequestRule& rule : request_rules) {
        if (rule.message_id != message_id) continue;
        if (rule.fields.empty() || message.has(fieldsOf(rule.fields).front().name)) return &rule;
        found = &rule;
    }
    return found;
}

}  // namespace

GameRequest::GameRequest(std::string_view bytes) {
    const RawMessage message = readMessage(bytes);
    require(message.has("message_id"), "message_id is missing");
    message_id = static_cast<int>(readValue(message.values[message.place("message_id")], "int").toLong());
    const RequestRule* rule = ruleOf(message_id, message);
    require(rule, "nobody knows message " + std::to_string(message_id));
    name = rule->name;

    // message_id has been read already.
    std::size_t known = 1;
    const auto take = [&](const FieldRule& field) {
        const std::size_t place = message.place(field.name);
        const std::string title = std::string(name) + ": " + std::string(field.name) + " ";
        require(place < message.keys.size(), title + "is missing");
        try {
            _fields[std::string(field.name)] = readValue(message.values[place], field.kind);
        } catch (const FormatError& error) {
            throw FormatError(title + error.what());
        }
        ++known;
        return place;
    };
    if (hasEnvelope(message_id)) {
        for (const FieldRule& field : fieldsOf(envelope)) take(field);
        for (const std::string_view field : optional_fields)
            if (message.has(field)) take({"int", field});
    }
    // The fields must come in the order of the rule: places 5, 6 and 8 pass, while 5, 8 and 6 fail
    // at the third. As this begins with 0, none of them may be the first key of the message. The
    // envelope and the optional fields may stand anywhere.
    std::size_t last = 0;
    for (const FieldRule& field : fieldsOf(rule->fields)) {
        const std::size_t place = take(field);
        require(place > last, std::string(name) + ": " + std::string(field.name) + " comes too early");
        last = place;
    }
    // A repeated key is taken once but stands twice among the keys, so it fails here just like an
    // unknown one.
    require(known == message.keys.size(), std::string(name) + ": there are fields that nobody knows");
}

Value GameRequest::get(std::string_view field) const {
    const auto found = _fields.find(field);
    return found == _fields.end() ? Value() : found->second;
}

}  // namespace tarnhold::server
