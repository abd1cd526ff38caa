/*
 * Packs and unpacks whole object trees, led by the FieldType of each value. On the way out pack
 * writes plain values itself and hands the rest to packCompound, which comes back to pack for what
 * lies inside. On the way in UnpackObject follows the type that the target expects, while
 * UnpackByFormat lets the data decide and returns a Value. Classes must be registered first,
 * because both ways work on the columns of their entries. Records are told apart by the hash of
 * their class name, and a hash that doesn't match is an error.
 */
#include "core/codec/MsgPackUtil.h"

#include <algorithm>

#include "core/text/Format.h"
#include "core/util/Util.h"

namespace tarnhold::MsgPackUtil {
namespace {

using Entry = MsgPackReflectionEntry;
using Column = Entry::Column;
using Level = MsgPackReader::Level;

std::string shortName(const FieldType& type) {
    // Asked first, so that a shared record gets the name of its class. Otherwise a shared value is
    // named like its content, and arrays add brackets for each level.
    if (type.record) return std::string(type.record().name);
    switch (type.kind) {
        case FieldKind::shared:
            return shortName(*type.element);
        case FieldKind::array:
            return shortName(*type.element) + "[]";
        case FieldKind::list:
            return "List";
        case FieldKind::dictionary:
            return "Dictionary";
        default:
            return std::string(type.name);
    }
}

const Entry* entryOf(const FieldType& type) {
    // Null for a type without a record and for a class that was never registered. A shared record
    // leads to the same entry as the record itself.
    return type.record ? type.record().packing : nullptr;
}
const Entry& registered(const FieldType& type) {
    if (const Entry* entry = entryOf(type)) return *entry;
    throw NotSupported(shortName(type));
}
// The record itself, wherever it is held.
void* recordAt(const FieldType& type, void* at) {
    if (type.kind != FieldKind::shared) return at;
    if (void* target = type.target(at)) return target;
    // An empty shared record can't stand in an array of records, where each row needs its fields.
    // Alone it would be packed as nil.
    throw NoObject();
}

// ---- packing

template <class T>
const T& as(const void* value) {
    return *static_cast<const T*>(value);
}

// Declared ahead, because the functions for classes, rows and arrays call back into it.
void pack(MsgPackWriter& writer, const FieldType& type, const void* value);

void PackCustomClass(MsgPackWriter& writer, void* record, const Entry& entry) {
    // One pair more than there are fields, for the class itself: a class with 3 fields has a
    // header of 4. The class pair must come first, since UnpackCustomClass reads it before
    // anything else.
    writer.WriteMapHeader(entry.field_infos.size() + 1);
    writer.Write(key_class_name_hashcode);
    writer.Write(entry.type.name_hash);
    // A custom class writes everything behind its class pair by itself, while the header still
    // counts the registered fields.
    if (entry.type.custom) return entry.type.custom(record)->Pack(writer);
    for (const Column& column : entry.field_infos) {
        writer.Write(column.name_hash);
        pack(writer, *column.type, column.in(record));
    }
}

// Most of the data are numbers in rows: they are written through a pointer that stays in a register.
void packRow(MsgPackWriter& writer, void* record, const std::vector<Column>& columns) {
    // Enough for a row in which every column takes the longest plain form: 10 columns ask for 320
    // bytes. This one request replaces a check for each value.
    const std::size_t room = columns.size() * MsgPackEncoder::longest;
    char* to = writer.begin(room);
    for (const Column& column : columns) {
        const void* value = column.in(record);
        switch (column.type->kind) {
            case FieldKind::boolean:
                to = MsgPackEncoder::encode(to, as<bool>(value));
                break;
            case FieldKind::int32:
                to = MsgPackEncoder::encode(to, as<std::int32_t>(value));
                break;
            case FieldKind::int64:
                to = MsgPackEncoder::encode(to, as<std::int64_t>(value));
                break;
            case FieldKind::float32:
                to = MsgPackEncoder::encode(to, as<float>(value));
                break;
            case FieldKind::text:
                // A longer text would break the promise of longest bytes for each column, so it
                // takes the way through the writer.
                if (const std::string& text = as<std::string>(value); text.size() < MsgPackEncoder::longest) {
                    to = MsgPackEncoder::encode(to, std::string_view(text));
                    break;
                }
                [[fallthrough]];
            default:
                // The writer must know how far the row has come before pack writes through it.
                // Afterwards the old pointer is out of date, so the place is asked for again, with
                // room for the whole row once more.
                writer.end(to);
                pack(writer, *column.type, value);
                to = writer.begin(room);
        }
    }
    writer.end(to);
}

// each(visit) calls visit with the place of every element.
template <class Each>
void PackCustomClassArray(MsgPackWriter& writer, const FieldType& element, std::size_t count, Each&& each) {
    // Refuses an unregistered element before a byte is written. Without a custom class the form is
    // a table: the field hashes come once, then one array of bare values for each record. For 100
    // records of 3 fields that is 3 hashes in place of 300.
    const Entry& entry = registered(element);
    writer.WriteMapHeader(3);
    writer.Write(key_class_array_name_hashcode);
    writer.Write(entry.type.name_hash);
    if (entry.type.custom) {
        // Only two pairs follow the header of three: readers expect exactly that.
        writer.Write(key_class_data_array_hashcode);
        writer.WriteArrayHeader(count);
        each([&](void* at) { entry.type.custom(recordAt(element, at))->Pack(writer); });
        return;
    }
    writer.Write(key_class_field_array_hashcode);
    writer.WriteArrayHeader(entry.field_infos.size());
    // The order of these hashes gives the values in the rows their meaning, so the rows must run
    // through the same columns in the same order.
    for (const Column& column : entry.field_infos) writer.Write(column.name_hash);
    writer.Write(key_class_data_array_hashcode);
    writer.WriteArrayHeader(count);
    each([&](void* at) {
        writer.WriteArrayHeader(entry.field_infos.size());
        packRow(writer, recordAt(element, at), entry.field_infos);
    });
}

// The count goes out before the elements, so each must visit exactly that many places.
template <class Each>
void PackArray(MsgPackWriter& writer, const FieldType& element, std::size_t count, Each&& each) {
    if (IsCustomClass(element)) return PackCustomClassArray(writer, element, count, each);
    writer.WriteArrayHeader(count);
    each([&](void* at) { pack(writer, element, at); });
}

void PackDictionary(MsgPackWriter& writer, const FieldType& type, void* map) {
    // UnpackDictionary refuses such keys as well.
    if (IsCustomClass(*type.key)) throw NotSupported(shortName(*type.key));
    // A slot may be empty, and then at and keyAt give null. The number of slots is therefore only
    // the bound for the loops, not the count to write.
    const std::size_t slots = type.count(map);
    auto values = [&](auto&& visit) {
        for (std::size_t i = 0; i < slots; ++i)
            if (void* value = type.at(map, i)) visit(value);
    };
    auto keys = [&](auto&& visit) {
        for (std::size_t i = 0; i < slots; ++i)
            if (const void* key = type.keyAt(map, i)) visit(const_cast<void*>(key));
    };
    std::size_t count = 0;
    // A first pass counts the values that are there: with 5 slots, 2 of them empty, both arrays
    // below get 3 elements.
    values([&](void*) { ++count; });
    writer.WriteArrayHeader(4);
    writer.Write(shortName(*type.key));
    writer.Write(shortName(*type.element));
    // Keys and values go out as two separate arrays. Both passes follow the slots in the same
    // order, so the first key belongs to the first value, and so on.
    PackArray(writer, *type.key, count, keys);
    PackArray(writer, *type.element, count, values);
}

// Apart from pack, so that plain values cost no stack frame.
[[gnu::noinline]] void packCompound(MsgPackWriter& writer, const FieldType& type, const void* value) {
    // PackCustomClass and PackDictionary take a mutable pointer, though the value comes in as
    // const.
    void* at = const_cast<void*>(value);
    switch (type.kind) {
        case FieldKind::value: {
            const Value& held = as<Value>(value);
            // A Value brings its own type along, so packing goes on with that one. The wrapper
            // leaves no trace in the data.
            return held.isNone() ? writer.WriteNil() : pack(writer, *held.type(), held.data());
        }
        case FieldKind::record:
            return PackCustomClass(writer, at, registered(type));
        case FieldKind::shared: {
            const void* target = type.target(value);
            return target ? pack(writer, *type.element, target) : writer.WriteNil();
        }
        case FieldKind::array: {
            const std::size_t count = type.count(value);
            char* first = static_cast<char*>(type.first(at));
            return PackArray(writer, *type.element, count, [&](auto&& visit) {
                // The elements lie side by side: with a size of 4, the element with index 3 starts
                // 12 bytes behind the first.
                for (std::size_t i = 0; i < count; ++i) visit(first + i * type.element->size);
            });
        }
        case FieldKind::dictionary:
            return PackDictionary(writer, type, at);
        default:
            // Lists end here too: UnpackObject reads them, but there is no form for packing them.
            throw NotSupported(shortName(type));
    }
}

// Each case must read the memory as exactly the type that the kind stands for, since the pointer
// itself says nothing about it.
void pack(MsgPackWriter& writer, const FieldType& type, const void* value) {
    switch (type.kind) {
        case FieldKind::boolean:
            return writer.Write(as<bool>(value));
        case FieldKind::int8:
            return writer.Write(as<std::int8_t>(value));
        case FieldKind::uint8:
            return writer.Write(as<std::uint8_t>(value));
        case FieldKind::int16:
            return writer.Write(as<std::int16_t>(value));
        case FieldKind::uint16:
            return writer.Write(as<std::uint16_t>(value));
        case FieldKind::int32:
            return writer.Write(as<std::int32_t>(value));
        case FieldKind::uint32:
            return writer.Write(as<std::uint32_t>(value));
        case FieldKind::int64:
            return writer.Write(as<std::int64_t>(value));
        case FieldKind::uint64:
            return writer.Write(as<std::uint64_t>(value));
        case FieldKind::float32:
            return writer.Write(as<float>(value));
        case FieldKind::float64:
            return writer.Write(as<double>(value));
        case FieldKind::text:
            return writer.Write(as<std::string>(value));
        case FieldKind::date:
            // Dates travel as whole numbers; UnpackPrimitive turns them back with the opposite
            // function.
            return writer.Write(Util::UnixTimestampFromDateTime(as<DateTime>(value)));
        default:
            return packCompound(writer, type, value);
    }
}

// ---- unpacking

std::int32_t readKey(MsgPackReader& reader) {
    std::int32_t key = 0;
    // ReadInt32 reports the end of the data by false. Where a key is due, that is an error.
    if (!reader.ReadInt32(key)) throw FormatError();
    return key;
}

std::string textOf(std::string_view pattern, const ClassInfo& type, std::int32_t found) {
    // Patterns can use {0} for the class, {1} for the hash in the data and {2} for the hash it
    // should have.
    return formatText(pattern, type.name, found, type.name_hash);
}

const Column* findColumn(const Entry& entry, std::int32_t hash, std::size_t likely) {
    const auto& columns = entry.field_infos;
    // Data written by the same class has its fields in the same order, so the first try hits and
    // no search is needed. Another order still works by the search below.
    if (likely < columns.size() && columns[likely].name_hash == hash) return &columns[likely];
    const auto found = std::ranges::find(columns, hash, &Column::name_hash);
    return found == columns.end() ? nullptr : &*found;
}

void checkFieldCount(const Entry& entry, std::size_t in_data) {
    // Both sides must have the same number of fields. A field added or dropped on one side is an
    // error, not a default value.
    if (in_data != entry.field_infos.size())
        throw FormatError(formatText("field count is not matched : {0} (in class) : {1} <> (in data) : {2}",
                                     entry.type.name, entry.field_infos.size(), in_data));
}

// Reads the fields of a new record from the pairs behind its class.
void fill(MsgPackReader& reader, void* record, const Entry& entry, std::int64_t pairs) {
    // Counts the nesting while this record is read, and counts back also when an exception leaves
    // the function.
    const Level level(reader);
    if (entry.type.custom) return entry.type.custom(record)->Unpack(reader);
    // An empty map arrives here as -1 pairs. As a size_t that is a huge number, which no class
    // matches.
    checkFieldCount(entry, pairs);
    for (std::size_t i = 0; i < static_cast<std::size_t>(pairs); ++i) {
        // The position is only a hint; the hash decides which field gets the value.
        const Column* column = findColumn(entry, readKey(reader), i);
        if (!column)
            throw FormatError(
                formatText("field structure is different : {0} forged:{1}<> (in data):{2}", entry.type.name, i, pairs));
        try {
            UnpackObject(reader, *column->type, column->in(record));
        } catch (const std::exception&) {
            // Each record on the way out wraps the error once more, so the chain names the path
            // from the outer class down to the field that failed. The first error stays inside.
            std::throw_with_nested(FieldError(formatText("exception in UnpackCustomClass: class[{0}], field[{1}]",
                                                         entry.type.name, column->field->name)));
        }
    }
}

// A record by value, or a shared one; nil leaves the first empty and the second none.
void UnpackCustomClass(MsgPackReader& reader, const FieldType& type, void* to) {
    const Entry& entry = registered(type);
    // The header counts the class pair too, which is why fill gets one less. Nil also comes back
    // as 0 pairs and is told apart by the type.
    const std::int64_t pairs = reader.CheckMapHeader();
    if (reader.Type() == TypePrefixes::Nil) {
        if (type.clear) type.clear(to);
        return;
    }
    if (readKey(reader) != key_class_name_hashcode) throw FormatError("key_class_name_hashcode is not found");
    if (const std::int32_t found = readKey(reader); found != entry.type.name_hash)
        throw FormatError(textOf("class name hashcode is different : {0} : {1} <> {2}", entry.type, found));
    // A shared record is made anew only now, after the class has been checked, so data of another
    // class leaves the old one in place. A record held by value is filled where it lies.
    fill(reader, type.renew ? type.renew(to) : to, entry, pairs - 1);
}

// Where the elements of an array, list or dictionary go. Room is made as they arrive, so that a wrong
// count can't ask for more memory than the data fills.
class Places {
public:
    // Keeps references only: the type and the container must outlive this object. start comes
    // first, then next, at most as often as the count given to start.
    Places(const FieldType& type, void* container) : _type(type), _container(container) {}

    void start(std::size_t count) {
        _count = count;
        if (_type.kind == FieldKind::dictionary) {
            // The keys are in the map by now, so the values must fill exactly its slots.
            if (count != _type.count(_container)) throw FormatError("keys and values differ in number");
            return;
        }
        // Emptied first, so that no old element shows through where the data leaves something out.
        if (!_type.fixed_size) _type.resize(_container, 0);
        // A count of 1000 makes room for 64 elements, then 128, 256, 512 and at last 1000. A false
        // count of a billion fails at the end of the data, long before that much memory is asked
        // for.
        grow(_type.fixed_size ? count : std::min<std::size_t>(count, 64));
    }
    void* next() {
        if (_type.kind == FieldKind::dictionary) return _type.at(_container, _at++);
        // Never beyond the count, so that the container ends with exactly as many elements as the
        // data has.
        if (_at == _room) grow(std::min(_count, 2 * _room));
        return _first + _type.element->size * _at++;
    }

private:
    void grow(std::size_t room) {
        _type.resize(_container, _room = room);
        // Resizing may move the elements. A place from next is therefore good only until the
        // following call.
        _first = static_cast<char*>(_type.first(_container));
    }

    const FieldType& _type;
    void* _container;
    char* _first = nullptr;
    // _room is the present size of the container, _at the number of places already given out.
    std::size_t _count = 0, _room = 0, _at = 0;
};

// The rows behind the class of an array of records.
void UnpackCustomClassArrayBody(MsgPackReader& reader, const FieldType& element, const Entry& entry, Places& places) {
    const Level level(reader);
    auto nextRecord = [&] {
        void* at = places.next();
        // A shared element gets a new record to fill; one held by value is used in place.
        return element.renew ? element.renew(at) : at;
    };
    // The counterpart of the short form in PackCustomClassArray: no field hashes, just the
    // records, each read by its own class.
    if (entry.type.custom) {
        if (readKey(reader) != key_class_data_array_hashcode)
            throw FormatError(formatText("key_class_data_array_hashcode is not found : type[{0}]", entry.type.name));
        const std::size_t count = reader.CheckArrayHeader();
        places.start(count);
        for (std::size_t i = 0; i < count; ++i) entry.type.custom(nextRecord())->Unpack(reader);
        return;
    }
    if (readKey(reader) != key_class_field_array_hashcode)
        throw FormatError("key_class_field_array_hashcode is not found");
    checkFieldCount(entry, reader.CheckArrayHeader());
    // The columns in the order of the data. If the class has a and b but the data names b first,
    // the first value of each row goes to b. The search happens once here, not again for each row.
    std::vector<const Column*> columns(entry.field_infos.size());
    for (std::size_t i = 0; i < columns.size(); ++i) {
        columns[i] = findColumn(entry, readKey(reader), i);
        if (!columns[i])
            throw FormatError(
                formatText("can't find field : {0} field : {1}", entry.type.name, entry.field_infos[i].field->name));
    }
    if (readKey(reader) != key_class_data_array_hashcode)
        throw FormatError("key_class_data_array_hashcode is not found");
    const std::size_t count = reader.CheckArrayHeader();
    places.start(count);
    for (std::size_t i = 0; i < count; ++i) {
        void* record = nextRecord();
        reader.CheckArrayHeader();
        // Rows carry no hashes, so the values can only be matched by their position in columns.
        for (const Column* column : columns) UnpackObject(reader, *column->type, column->in(record));
    }
}

// False for nil.
bool UnpackArray(MsgPackReader& reader, const FieldType& element, Places places) {
    // The element type decides which form is expected: a map with the class for registered
    // records, a plain array for the rest.
    if (const Entry* entry = entryOf(element)) {
        reader.CheckMapHeader();
        // Nothing was started in places yet, so the container is untouched and the caller decides
        // what nil means.
        if (reader.Type() == TypePrefixes::Nil) return false;
        if (readKey(reader) != key_class_array_name_hashcode) throw FormatError("key_class_array_name is not found");
        if (const std::int32_t found = readKey(reader); found != entry->type.name_hash)
            throw FormatError(
                textOf("class name hashcode is different : name: {0} hashcode: {1} <> {2}", entry->type, found));
        UnpackCustomClassArrayBody(reader, element, *entry, places);
        return true;
    }
    const std::size_t count = reader.CheckArrayHeader();
    if (reader.Type() == TypePrefixes::Nil) return false;
    const Level level(reader);
    places.start(count);
    for (std::size_t i = 0; i < count; ++i) UnpackObject(reader, element, places.next());
    return true;
}

// Lists carry their records one by one.
void UnpackList(MsgPackReader& reader, const FieldType& type, void* list) {
    // Checked before any data is read, so the reader hasn't moved when an unregistered type is
    // refused.
    if (!MsgPackReflectionCache::FindList(*type.element))
        throw NotSupported("not registered list type : " + shortName(*type.element));
    // Nil gives 0 here, so it leaves the list empty just like an array without elements.
    const std::size_t count = reader.CheckArrayHeader();
    const Level level(reader);
    Places places(type, list);
    places.start(count);
    // Each record has its own map with its class in front, unlike the table that arrays use.
    for (std::size_t i = 0; i < count; ++i) UnpackCustomClass(reader, *type.element, places.next());
}

void UnpackDictionary(MsgPackReader& reader, const FieldType& type, void* map) {
    if (IsCustomClass(*type.key)) throw NotSupported(shortName(*type.key));
    if (!MsgPackReflectionCache::FindDictionary(*type.key, *type.element))
        throw NotSupported("not registered dictionary type : " + shortName(*type.key) + "," + shortName(*type.element));
    // Cleared before the header is looked at, so nil leaves an empty dictionary and no old entry
    // remains.
    type.clear(map);
    reader.CheckArrayHeader();
    if (reader.Type() == TypePrefixes::Nil) return;
    for (int i = 0; i < 2; ++i) {  // the names of both types
        if (!reader.Read()) throw FormatError();
        // The names are passed over without a comparison; the field's own type says how keys and
        // values are read.
        reader.SkipRest();
    }
    const std::size_t count = reader.CheckArrayHeader();
    // One key object serves all turns: each one is read into it and then added to the map.
    const std::shared_ptr<void> key = type.key->make();
    for (std::size_t i = 0; i < count; ++i) {
        UnpackObject(reader, *type.key, key.get());
        type.add(map, key.get());
    }
    // All keys must be in before this, because Places hands out the value of each slot in turn.
    // Nil in place of the values is accepted only when there were no keys.
    if (!UnpackArray(reader, *type.element, Places(type, map)) && count > 0) throw FormatError();
}

// Marked as not returning, so wholeNumber may end with a call to it instead of a result.
[[noreturn]] void refuse(const MsgPackReader& reader, const FieldType& type) {
    throw InvalidCast(nameOf(reader.Type()) + " is no " + shortName(type));
}

// The whole number that was just read. Wide forms count only for targets that can hold them.
std::int64_t wholeNumber(const MsgPackReader& reader, const FieldType& type) {
    // Must come first: the 64-bit forms also count as signed or unsigned, but their value isn't in
    // the fields read below.
    if (reader.IsSigned64() || reader.IsUnsigned64()) refuse(reader, type);
    if (reader.IsSigned()) return reader.ValueSigned();
    if (reader.IsUnsigned()) return reader.ValueUnsigned();
    refuse(reader, type);
}
std::int64_t unsignedNumber(const MsgPackReader& reader, const FieldType& type) {
    // The form counts, not the value. 200 written as a signed 16-bit number is refused, while 5 in
    // the one-byte form passes as signed and as unsigned.
    if (!reader.IsUnsigned()) refuse(reader, type);
    return wholeNumber(reader, type);
}
std::int64_t signedNumber(const MsgPackReader& reader, const FieldType& type) {
    if (!reader.IsSigned()) refuse(reader, type);
    return wholeNumber(reader, type);
}
// 64 bits take every whole number, and 0 for what is none.
std::int64_t longNumber(MsgPackReader& reader) {
    if (reader.IsSigned64()) return reader.ValueSigned64();
    if (reader.IsUnsigned64()) return static_cast<std::int64_t>(reader.ValueUnsigned64());
    if (reader.IsSigned()) return reader.ValueSigned();
    if (reader.IsUnsigned()) return reader.ValueUnsigned();
    // A text, array or map in this place is passed over whole, so that the next read starts at the
    // next value and not inside this one.
    reader.SkipRest();
    return 0;
}

void UnpackPrimitive(MsgPackReader& reader, const FieldType& type, void* to) {
    if (!reader.Read()) throw FormatError();
    // Nil is dealt with before the kinds, so it never reaches their type checks: the field is just
    // emptied.
    if (reader.Type() == TypePrefixes::Nil) return type.clear(to);
    // Writes as many bytes as the type of its argument has. Each case must therefore cast to
    // exactly the type of the field, or memory beside it would be overwritten.
    auto set = [&]<class T>(T value) { *static_cast<T*>(to) = value; };
    const bool is_float = reader.Type() == TypePrefixes::Float, is_double = reader.Type() == TypePrefixes::Double;
    switch (type.kind) {
        case FieldKind::boolean:
            if (!reader.IsBoolean()) refuse(reader, type);
            return set(reader.ValueBoolean());
        case FieldKind::int8:
            return set(static_cast<std::int8_t>(signedNumber(reader, type)));
        case FieldKind::int16:
            return set(static_cast<std::int16_t>(signedNumber(reader, type)));
        case FieldKind::int32:
            return set(static_cast<std::int32_t>(wholeNumber(reader, type)));
        case FieldKind::int64:
            return set(longNumber(reader));
        case FieldKind::uint8:
            return set(static_cast<std::uint8_t>(unsignedNumber(reader, type)));
        case FieldKind::uint16:
            return set(static_cast<std::uint16_t>(unsignedNumber(reader, type)));
        case FieldKind::uint32:
            return set(static_cast<std::uint32_t>(unsignedNumber(reader, type)));
        case FieldKind::uint64:
            if (!reader.IsUnsigned()) refuse(reader, type);
            // The way through the signed type keeps all bits: the largest uint64 becomes -1 and
            // then itself again.
            return set(static_cast<std::uint64_t>(longNumber(reader)));
        case FieldKind::float32:
            // Float and Double aren't converted into each other; only int_float below takes both.
            if (!is_float) refuse(reader, type);
            return set(reader.ValueFloat());
        case FieldKind::float64:
            if (!is_double) refuse(reader, type);
            return set(reader.ValueDouble());
        case FieldKind::int_float:
            if (!is_float && !is_double) refuse(reader, type);
            return set(is_float ? IntFloat(reader.ValueFloat()) : IntFloat(reader.ValueDouble()));
        case FieldKind::date:
            return set(Util::DateTimeFromUnixTimestamp(longNumber(reader)));
        case FieldKind::value:
            // UnpackByFormat expects the prefix to be read already, as it was at the top.
            return set(UnpackByFormat(reader));
        default:
            throw NotSupported(shortName(type));
    }
}

Value UnpackMapByFormat(MsgPackReader& reader) {
    const std::int64_t pairs = reader.Length();
    const std::int32_t key = readKey(reader);
    const std::int32_t hash = readKey(reader);
    // The first pair has to name a class, for one record or for an array. Any other map has no
    // type to be read into.
    if (key != key_class_name_hashcode && key != key_class_array_name_hashcode)
        throw FormatError("unsupport map format");
    // The hash comes from the data, so only classes that were registered can be made this way.
    const Entry* entry = MsgPackReflectionCache::Find(hash);
    if (!entry) throw FormatError("can't find entry : " + std::to_string(hash));

    const bool one = key == key_class_name_hashcode;
    const FieldType& type = one ? entry->object : entry->array;
    std::shared_ptr<void> object = type.make();
    if (one) {
        // The class pair has been read, as in UnpackCustomClass, so one pair less remains.
        fill(reader, object.get(), *entry, pairs - 1);
    } else {
        Places places(type, object.get());
        UnpackCustomClassArrayBody(reader, *type.element, *entry, places);
    }
    return Value(&type, std::move(object));
}

template <class T>
Value restOfArray(MsgPackReader& reader, std::size_t count) {
    std::vector<T> array;
    Places places(fieldType<std::vector<T>>(), &array);
    places.start(count);
    for (std::size_t i = 0; i < count; ++i) {
        // A field of 64 bits reads anything else as 0; an element must be a number.
        if constexpr (std::is_same_v<T, std::int64_t>)
            if (MsgPackReader ahead = reader; ahead.Read() && !ahead.IsSigned() && !ahead.IsUnsigned() &&
                                              !ahead.IsSigned64() && !ahead.IsUnsigned64())
                throw InvalidCast("elements of an array differ in type");
        // Reads each element as T, so a 64-bit form among 32-bit numbers is refused by
        // UnpackPrimitive.
        UnpackObject(reader, fieldType<T>(), places.next());
    }
    return Value::of(std::move(array));
}

// All elements are of the first one's type.
Value UnpackArrayByFormat(MsgPackReader& reader) {
    const std::size_t count = reader.Length();
    // The type comes from the first element, so an empty array has none.
    if (count == 0) throw FormatError("can't unpacker zero-length array");
    const Level level(reader);
    // A copy looks at the first element while reader stays in front of it, so that restOfArray
    // reads all of them alike.
    MsgPackReader ahead = reader;
    if (!ahead.Read()) throw FormatError();
    // 64 bits are tested before the general forms, which include them. Since the first element
    // decides, 5000000000 followed by 5 is read as 64 bits, but 5 followed by 5000000000 is an
    // error.
    if (ahead.IsSigned64() || ahead.IsUnsigned64()) return restOfArray<std::int64_t>(reader, count);
    if (ahead.IsSigned() || ahead.IsUnsigned()) return restOfArray<std::int32_t>(reader, count);
    if (ahead.Type() == TypePrefixes::Float) return restOfArray<float>(reader, count);
    if (ahead.Type() == TypePrefixes::Double) return restOfArray<double>(reader, count);
    if (ahead.IsRaw()) return restOfArray<std::string>(reader, count);

    // What is left, such as booleans, records and nested arrays, is read one by one by its own
    // form, and every type is compared with the first.
    std::vector<Value> array;
    for (std::size_t i = 0; i < count; ++i) {
        if (!reader.Read()) throw FormatError();
        array.push_back(UnpackByFormat(reader));
        if (!array[i] || array[i].type() != array[0].type()) throw InvalidCast("elements of an array differ in type");
    }
    return Value::of(std::move(array));
}

}  // namespace

bool IsCustomClass(const FieldType& type) {
    // True only for registered classes; a record that was never registered counts as none.
    return entryOf(type) != nullptr;
}

void PackObject(MsgPackWriter& writer, const FieldType& type, const void* value) {
    // The functions above recurse through pack and not through here, so this one burst stands
    // around the whole object.
    const MsgPackWriter::Burst burst(writer);
    pack(writer, type, value);
}

// Reads one value with its prefix still unread, in contrast to UnpackByFormat. For most kinds nil
// empties the target.
void UnpackObject(MsgPackReader& reader, const FieldType& type, void* to) {
    switch (type.kind) {
        case FieldKind::text:
            reader.ReadString(*static_cast<std::string*>(to));
            return;
        case FieldKind::record:
            return UnpackCustomClass(reader, type, to);
        case FieldKind::shared: {
            // UnpackCustomClass deals with nil and with making the record itself.
            if (type.record) return UnpackCustomClass(reader, type, to);
            // The element's own reader needs the prefix, so only a copy looks for nil. When it is
            // nil, the real reader takes it as well before the target is cleared.
            MsgPackReader ahead = reader;
            if (ahead.Read() && ahead.Type() == TypePrefixes::Nil) return reader.Read(), type.clear(to);
            return UnpackObject(reader, *type.element, type.renew(to));
        }
        case FieldKind::array:
            // False means nil, which leaves an array without elements where the type can be
            // emptied.
            if (!UnpackArray(reader, *type.element, Places(type, to))) type.clear(to);
            return;
        case FieldKind::list:
            return UnpackList(reader, type, to);
        case FieldKind::dictionary:
            return UnpackDictionary(reader, type, to);
        default:
            return UnpackPrimitive(reader, type, to);
    }
}

Value UnpackByFormat(MsgPackReader& reader) {
    // Needs a Read just before it, since the form of that value decides the type of the result.
    // Maps and arrays go on reading from behind their header.
    if (reader.IsMap()) return UnpackMapByFormat(reader);
    if (reader.IsArray()) return UnpackArrayByFormat(reader);
    if (reader.IsRaw()) return Value(reader.ReadRawString());
    if (reader.IsBinary()) throw FormatError(nameOf(reader.Type()));
    if (reader.IsBoolean()) return reader.ValueBoolean();
    // Before the general tests, because those are also true for 64 bits and would pick a field
    // that this read didn't set.
    if (reader.IsSigned64()) return reader.ValueSigned64();
    if (reader.IsUnsigned64()) return static_cast<std::int64_t>(reader.ValueUnsigned64());
    if (reader.IsSigned()) return reader.ValueSigned();
    // The width in the data isn't kept: 200 packed from a uint8 comes back as an int32.
    if (reader.IsUnsigned()) return static_cast<std::int32_t>(reader.ValueUnsigned());
    if (reader.Type() == TypePrefixes::Float) return reader.ValueFloat();
    if (reader.Type() == TypePrefixes::Double) return reader.ValueDouble();
    // What remains is nil, which becomes a Value that holds nothing.
    return {};
}

}  // namespace tarnhold::MsgPackUtil
