/*
 * Tests the MessagePack codec in two layers. MsgPackWriter and MsgPackReader are checked byte by
 * byte and against another library; MsgPackUtil is then checked on records, lists and
 * dictionaries, which travel with hashed class and field names. Record classes must be registered
 * before use, which the MsgPackObjects fixture does once for its tests. The last tests feed broken
 * and random data, which has to end in a value or in one of the project's errors.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "core/codec/MsgPackUtil.h"
#include "core/math/PrivateRandom.h"
#include "core/util/Util.h"

namespace tarnhold {
namespace {

using Json = nlohmann::json;

// Casts each argument to one byte. The braces choose the constructor from a list of characters, so
// zero bytes are kept and do not end the string.
template <class... T>
std::string bytes(T... b) {
    return {static_cast<char>(b)...};
}

template <class Write>
std::string written(Write write) {
    std::string out;
    MsgPackWriter writer(out);
    write(writer);
    return out;
}
template <class T>
std::string packed(const T& value) {
    return written([&](MsgPackWriter& writer) { MsgPackUtil::PackObject(writer, value); });
}
// Reads one value and also checks that the reader has used up the data, so a read that stops too
// early fails even when its value is right.
template <class T>
auto unpacked(std::string_view data) {
    MsgPackReader reader(data);
    auto value = MsgPackUtil::UnpackObject<T>(reader);
    EXPECT_EQ(reader.left(), 0u);
    return value;
}

// ---- the codec

TEST(MsgPack, WritesTheFormsThatPeersExpect) {
    EXPECT_EQ(packed(5), bytes(5));
    EXPECT_EQ(packed(-32), bytes(0xe0));
    EXPECT_EQ(packed(-33), bytes(0xd0, 0xdf));
    // A signed type uses the signed forms: 128 does not fit in a signed byte and takes two bytes
    // after 0xd1. An unsigned type takes the unsigned forms, as 200 does with 0xcc below, so the
    // C++ type of a value changes its bytes.
    EXPECT_EQ(packed(128), bytes(0xd1, 0, 0x80));
    EXPECT_EQ(packed(-129), bytes(0xd1, 0xff, 0x7f));
    EXPECT_EQ(packed(65535), bytes(0xd2, 0, 0, 0xff, 0xff));
    EXPECT_EQ(packed(std::int64_t{4294967296}), bytes(0xd3, 0, 0, 0, 1, 0, 0, 0, 0));
    EXPECT_EQ(packed(std::uint8_t{200}), bytes(0xcc, 0xc8));
    EXPECT_EQ(packed(65535u), bytes(0xcd, 0xff, 0xff));
    EXPECT_EQ(packed(true), bytes(0xc3));
    EXPECT_EQ(packed(std::string()), bytes(0xa0));
    // Up to 31 bytes the length sits in the header itself, 0xa0 + 31 = 0xbf. From 32 on the writer
    // goes straight to the two-byte length 0xda and skips the one-byte form 0xd9.
    EXPECT_EQ(packed(std::string(31, 'x')).substr(0, 1), bytes(0xbf));
    EXPECT_EQ(packed(std::string(32, 'x')).substr(0, 3), bytes(0xda, 0, 32));
    EXPECT_EQ(packed(std::string(65536, 'x')).substr(0, 5), bytes(0xdb, 0, 1, 0, 0));
    const std::vector<std::uint8_t> binary(256);
    EXPECT_EQ(written([&](auto& w) { w.Write(std::span(binary)); }).substr(0, 3), bytes(0xc5, 1, 0));
    EXPECT_EQ(written([&](auto& w) { w.Write(std::span(binary).first(0)); }), bytes(0xc4, 0));
    // 15 is the largest count that fits in the one-byte header; 16 needs a two-byte count. Maps
    // follow the same limit.
    EXPECT_EQ(written([&](auto& w) {
                  w.WriteArrayHeader(15);
                  w.WriteArrayHeader(16);
              }),
              bytes(0x9f, 0xdc, 0, 16));
    EXPECT_EQ(written([&](auto& w) {
                  w.WriteMapHeader(15);
                  w.WriteMapHeader(16);
              }),
              bytes(0x8f, 0xde, 0, 16));
}

// Another implementation of the format reads what we write, and we read what it writes.
TEST(MsgPack, AgreesWithAnotherImplementation) {
    PrivateRandom random(3);
    for (int i = 0; i < 20000; ++i) {
        // The first draw fills the high bits and the sign, the second the low bits. The shift by 0
        // to 63 then yields numbers of every length, so that each integer form is met and not just
        // the longest one.
        const std::int64_t number =
            static_cast<std::int64_t>((std::uint64_t(random.Next()) << 33) ^ random.Next()) >> random.Next(0, 64);
        EXPECT_EQ(Json::from_msgpack(packed(number)), Json(number));
        EXPECT_EQ(Json::from_msgpack(packed(static_cast<std::uint64_t>(number))),
                  Json(static_cast<std::uint64_t>(number)));
        // The library writes numbers from 0 up in unsigned forms, which our writer does not use
        // for a signed type, so ReadInt64 has to accept both.
        const auto theirs = Json::to_msgpack(Json(number));
        MsgPackReader reader{std::span<const std::uint8_t>(theirs)};
        std::int64_t back = 0;
        EXPECT_TRUE(reader.ReadInt64(back));
        EXPECT_EQ(back, number);
    }
    // These lengths lie on both sides of the limits where the header changes its form, plus the
    // empty case.
    for (std::size_t length : {0, 31, 32, 255, 256, 65535, 65536}) {
        const std::string text(length, 'a');
        EXPECT_TRUE(Json::from_msgpack(packed(text)) == Json(text)) << length;
        const auto theirs = Json::to_msgpack(Json(text));
        EXPECT_EQ(unpacked<std::string>({reinterpret_cast<const char*>(theirs.data()), theirs.size()}), text);
        const std::vector<double> numbers(length, 0.1);
        EXPECT_TRUE(Json::from_msgpack(packed(numbers)) == Json(numbers)) << length;
    }
}

TEST(MsgPack, ReadsWhatTheWriterNeverWrites) {
    // An unsigned 0xffffffff keeps its bits and becomes -1 in an int32, and nil reads as 0.
    const std::pair<std::string, int> whole[] = {{bytes(0xcc, 0xff), 255},
                                                 {bytes(0xce, 0xff, 0xff, 0xff, 0xff), -1},
                                                 {bytes(0xd2, 0, 0, 0, 1), 1},
                                                 {bytes(0xc0), 0}};
    for (const auto& [data, expected] : whole) {
        MsgPackReader reader(data);
        // Starts at 7, which no row expects, so a read that leaves the value alone would be
        // noticed.
        std::int32_t value = 7;
        EXPECT_TRUE(reader.ReadInt32(value));
        EXPECT_EQ(value, expected);
        // At the end of the data a number read returns false, while data that stops inside a value
        // throws.
        EXPECT_FALSE(reader.ReadInt32(value));
    }
    EXPECT_EQ(unpacked<std::string>(bytes(0xd9, 3, 'a', 'b', 'c')), "abc");
    EXPECT_EQ(unpacked<std::string>(bytes(0xc0)), "");
    // A byte that is no valid UTF-8 becomes U+FFFD, so the text grows from three bytes to five.
    // The expected literal is split because "c" would otherwise count as a digit of the \x escape.
    EXPECT_EQ(unpacked<std::string>(bytes(0xa3, 'a', 0xff, 'c')),
              "a\xef\xbf\xbd"
              "c");
}

TEST(MsgPack, WrongDataIsAFormatError) {
    // Returns the text of the FormatError that read causes, or "none". Exceptions of other types
    // are not caught, so they fail the test.
    auto message = [](std::string data, auto read) -> std::string {
        MsgPackReader reader(data);
        try {
            read(reader);
        } catch (const FormatError& error) {
            return error.what();
        }
        return "none";
    };
    auto value = [](MsgPackReader& r) { r.Read(); };
    auto text = [](MsgPackReader& r) {
        std::string s;
        r.ReadString(s);
    };
    // A form that the reader does not support is reported by its code in decimal: 0xc7 is 199.
    EXPECT_EQ(message(bytes(0xc7), value), "199");
    EXPECT_EQ(message(bytes(0xd1, 0), value), "format error");
    EXPECT_EQ(message(bytes(0xd9), value), "format error");
    // The header promises 2147483647 bytes, but one follows. The length has to be checked against
    // what is left.
    EXPECT_EQ(message(bytes(0xdb, 0x7f, 0xff, 0xff, 0xff, 'a'), text), "format error");
    EXPECT_EQ(message("", text), "format error");
    EXPECT_EQ(message(bytes(5), text), "format error");
    EXPECT_EQ(message(bytes(0x80), [](MsgPackReader& r) { r.CheckArrayHeader(); }), "is not array header");
    EXPECT_EQ(message(bytes(0x90), [](MsgPackReader& r) { r.CheckMapHeader(); }), "is not map header");
    EXPECT_EQ(message(bytes(0xa1, 'a'), [](MsgPackReader& r) { r.ReadBinary(); }), "is not binary header : FixRaw");
    // The form decides and not the number: an unsigned 64-bit 1 would fit but is refused by
    // ReadInt32. In the same way ReadFloat below refuses a whole number.
    EXPECT_EQ(message(bytes(0xcf, 0, 0, 0, 0, 0, 0, 0, 1),
                      [](MsgPackReader& r) {
                          std::int32_t n;
                          r.ReadInt32(n);
                      }),
              "format error");
    EXPECT_EQ(message(bytes(1),
                      [](MsgPackReader& r) {
                          float f;
                          r.ReadFloat(f);
                      }),
              "format error");
}

// ---- the object layer

struct Point {
    int x = 0, y = 0;
    // The order of this list is the order on the wire, x before y; the byte tests depend on it.
    FIELDS(Point, x, y)
};
// The same class as an older or newer version of the client declares it.
struct Turned {
    int y = 0, x = 0;
    FIELDS(Turned, y, x)
};
struct Thing {
    virtual ~Thing() = default;
    std::int64_t id = 7;
    FIELDS(Thing, id)
};
struct Answer : Thing {
    std::string name;
    DateTime when{};
    IntFloat part;
    std::vector<Point> points;
    std::vector<Shared<Point>> more;
    Shared<Answer> next;
    ListOf<Point> list;
    OrderedMap<std::int32_t, Value> values;
    Shared<OrderedMap<std::int32_t, Value>> late;
    std::array<float, 2> pair{};
    int column_only = 3;
    // part and list are members but not listed, so they do not travel. Packing an IntFloat or a
    // WithList throws NotSupported, and Answer has to be packable.
    FIELDS_OF(Answer, Thing, name, when, points, more, next, values, late, pair, (column_only, fields::columns))
};
// Writes its own data without field names, so Pack and Unpack must handle the same values in the
// same order. Unpack reads the text although it drops it, because the reader has to stand at the
// start of the next element afterwards.
struct Blob : CustomSerializer {
    int a = 0;
    FIELDS(Blob, a)
    void Pack(MsgPackWriter& writer) const override {
        writer.Write(a);
        writer.Write("custom");
    }
    void Unpack(MsgPackReader& reader) override {
        std::string text;
        reader.ReadInt32(a);
        reader.ReadString(text);
    }
};
struct WithList {
    ListOf<Point> list;
    IntFloat part;
    FIELDS(WithList, list, part)
};
// Left unregistered on purpose: packing and unpacking it must throw NotSupported.
struct Stranger {
    int a = 0;
    FIELDS(Stranger, a)
};

class MsgPackObjects : public testing::Test {
protected:
    // Runs once before the first test of the suite. Lists and dictionaries have registrations of
    // their own beside those of their element classes.
    static void SetUpTestSuite() {
        MsgPackReflectionCache::Register<Point>();
        MsgPackReflectionCache::Register<Turned>();
        MsgPackReflectionCache::Register<Answer>();
        MsgPackReflectionCache::Register<Blob>();
        MsgPackReflectionCache::Register<WithList>();
        MsgPackReflectionCache::RegisterList<Point>();
        MsgPackReflectionCache::RegisterDictionary<std::int32_t, Value>();
        MsgPackReflectionCache::RegisterDictionary<std::string, Point>();
    }
};

// Builds the record used for the round trip and as the seed of the random test. The id needs more
// than 32 bits, next holds a default Answer whose own next is null and so ends the nesting, and
// late stays null.
Answer sample() {
    Answer answer;
    answer.id = 5'000'000'000;
    answer.name = "Grüße";
    answer.when = DateTime::of(2020, 2, 29, 12);
    answer.points = {{1, 2}, {3, 4}};
    answer.more = {makeShared<Point>(Point{5, 200})};
    answer.next = makeShared<Answer>();
    // One dictionary holds a number, a text, an empty value, a record and two kinds of list, so
    // reading it back depends on the types found in the data.
    answer.values.set(7, 1);
    answer.values.set(-9, "text");
    answer.values.set(3, Value());
    answer.values.set(4, makeShared<Point>(Point{8, 9}));
    answer.values.set(5, Value::of(std::vector<std::int32_t>{1, 70000}));
    answer.values.set(6, Value::of(std::vector<Point>{{1, 1}}));
    answer.pair = {0.5f, -1};
    return answer;
}

TEST_F(MsgPackObjects, TravelAsMapsAndTables) {
    auto hash = [](std::string_view text) { return packed(hash31(text)); };
    EXPECT_EQ(hash("custom_class_name"), bytes(0xd2, 0xe0, 0x6c, 0x9e, 0x80));
    // Three pairs: the class name first, then x and y. 200 does not fit in a signed byte and takes
    // the form 0xd1.
    EXPECT_EQ(packed(Point{1, 200}), bytes(0x83) + hash("custom_class_name") + hash("Point") + hash("x") + bytes(1) +
                                         hash("y") + bytes(0xd1, 0, 0xc8));
    // A list of records becomes a table: the class and the field names are written once, and each
    // record is just a row of values, here 1, 2 and 3, 4.
    EXPECT_EQ(packed(std::vector<Point>{{1, 2}, {3, 4}}),
              bytes(0x83) + hash("custom_class_array_name") + hash("Point") + hash("custom_class_array_fields") +
                  bytes(0x92) + hash("x") + hash("y") + hash("custom_class_array_datas") +
                  bytes(0x92, 0x92, 1, 2, 0x92, 3, 4));
    // A dictionary is an array of four: the type names of key and value, then the keys and the
    // values as two parallel arrays.
    EXPECT_EQ(packed(OrderedMap<std::int32_t, Value>{{7, 1}}),
              bytes(0x94) + packed(std::string("Int32")) + packed(std::string("Object")) + bytes(0x91, 7, 0x91, 1));
    EXPECT_EQ(packed(std::vector<Blob>(1)), bytes(0x83) + hash("custom_class_array_name") + hash("Blob") +
                                                hash("custom_class_array_datas") + bytes(0x91, 0) +
                                                packed(std::string("custom")));
}

TEST_F(MsgPackObjects, ComeBackAsTheyWere) {
    const std::string data = packed(sample());
    const Shared<Answer> back = unpacked<Answer>(data);
    EXPECT_EQ(back->id, 5'000'000'000);
    EXPECT_EQ(back->name, "Grüße");
    EXPECT_EQ(back->when.month(), 2);
    EXPECT_EQ(back->points.at(1).y, 4);
    EXPECT_EQ(back->more.at(0)->y, 200);
    EXPECT_FALSE(back->next->next);
    EXPECT_FALSE(back->late);
    EXPECT_EQ(back->values.at(-9).get<std::string>(), "text");
    EXPECT_EQ(back->values.at(4).record<Point>()->y, 9);
    EXPECT_EQ(back->values.at(5).get<std::vector<std::int32_t>>().at(1), 70000);
    EXPECT_EQ(back->values.at(6).get<std::vector<Point>>().size(), 1u);
    EXPECT_EQ(back->column_only, 3);
    // Packing the result again must give the same bytes, which also covers the members not
    // compared above.
    EXPECT_EQ(packed(*back), data);

    OrderedMap<std::string, Point> named{{"a", {1, 2}}, {"b", {3, 4}}};
    named.remove("a");
    EXPECT_EQ((unpacked<OrderedMap<std::string, Point>>(packed(named)).at("b").y), 4);
    EXPECT_EQ(unpacked<std::vector<Blob>>(packed(std::vector<Blob>(3))).size(), 3u);
    // Nil for a record gives a null pointer and not a default Point.
    EXPECT_FALSE(unpacked<Point>(bytes(0xc0)));
    EXPECT_EQ(unpacked<std::vector<std::int64_t>>(packed(std::vector<std::int64_t>(1000, 1))).size(), 1000u);
}

TEST_F(MsgPackObjects, FieldsMayComeInAnyOrder) {
    // Passes a packed Turned off as a Point by exchanging the class hash. Its y comes first, so
    // Turned{1, 2} has x = 2; a reader that went by position would give x = 1.
    auto renamed = [](std::string data) {
        const std::string from = packed(hash31("Turned")), to = packed(hash31("Point"));
        return data.replace(data.find(from), from.size(), to);
    };
    EXPECT_EQ(unpacked<Point>(renamed(packed(Turned{1, 2})))->x, 2);
    EXPECT_EQ(unpacked<std::vector<Point>>(renamed(packed(std::vector<Turned>{{1, 2}}))).at(0).x, 2);
}

TEST_F(MsgPackObjects, ListsAreReadRecordByRecordAndNotWritten) {
    // Built by hand, since the writer refuses a WithList. The loop writes the class pair and the
    // name of the first field; the array after it is that field's value, with full records instead
    // of a table. The 0.25 is a plain double that the reader turns into an IntFloat.
    const std::string data = written([](MsgPackWriter& writer) {
        writer.WriteMapHeader(3);
        for (const char* name : {"custom_class_name", "WithList", "list"}) writer.Write(hash31(name));
        writer.WriteArrayHeader(2);
        MsgPackUtil::PackObject(writer, Point{1, 2});
        MsgPackUtil::PackObject(writer, Point{3, 4});
        writer.Write(hash31("part"));
        writer.Write(0.25);
    });
    const auto back = unpacked<WithList>(data);
    EXPECT_EQ(back->list.at(1).y, 4);
    EXPECT_EQ(back->part, IntFloat::quarter);
    EXPECT_THROW(packed(WithList()), NotSupported);
    EXPECT_THROW(packed(IntFloat::one), NotSupported);
    EXPECT_THROW(packed(Stranger()), NotSupported);
    EXPECT_THROW(unpacked<Stranger>(bytes(0x80)), NotSupported);
    EXPECT_THROW((unpacked<OrderedMap<std::string, std::string>>(bytes(0x94))), NotSupported);
}

TEST_F(MsgPackObjects, WrongRecordsSayWhatIsWrong) {
    auto message = [](std::string_view data, auto read) -> std::string {
        try {
            MsgPackReader reader(data);
            read(reader);
        } catch (const Error& error) {
            return error.what();
        }
        return "none";
    };
    auto point = [](MsgPackReader& reader) { MsgPackUtil::UnpackObject<Point>(reader); };
    // Read has to take the next header first, because UnpackByFormat goes by the form found there
    // instead of by an expected type.
    auto any = [](MsgPackReader& reader) {
        reader.Read();
        MsgPackUtil::UnpackByFormat(reader);
    };
    // pairs goes into the header unchecked, so a test can promise more or fewer pairs than it
    // writes.
    auto map = [](int pairs, std::initializer_list<Value> rest) {
        return written([&](MsgPackWriter& writer) {
            writer.WriteMapHeader(pairs);
            for (const Value& value : rest) MsgPackUtil::PackObject(writer, value);
        });
    };
    const std::int32_t key = hash31("custom_class_name"), type = hash31("Point"), x = hash31("x"), y = hash31("y");
    EXPECT_EQ(message(map(3, {key, type, y, 1, x, 2}), point), "none");
    EXPECT_EQ(message(map(3, {1, type}), point), "key_class_name_hashcode is not found");
    // The class name uses up one of the two pairs, so one field is left where Point has two.
    EXPECT_EQ(message(map(2, {key, type, x, 1}), point),
              "field count is not matched : Point (in class) : 2 <> (in data) : 1");
    // The number of fields is right, but 99 is no field of Point: one name matches out of two.
    EXPECT_EQ(message(map(3, {key, type, x, 1, 99, 1}), point),
              "field structure is different : Point forged:1<> (in data):2");
    // The error names the class and the field, so wrong data can be traced to its place in a
    // record.
    EXPECT_EQ(message(map(3, {key, type, x, 1.5f, y, 1}), point),
              "exception in UnpackCustomClass: class[Point], field[x]");
    EXPECT_NE(message(map(3, {key, 12345}), point).find("12345"), std::string::npos);
    EXPECT_EQ(message(map(1, {1, 2}), any), "unsupport map format");
    EXPECT_EQ(message(map(1, {key, 99}), any), "can't find entry : 99");
    EXPECT_EQ(message(bytes(0x90), any), "can't unpacker zero-length array");
    // The first element fixes the type of the array; an empty text cannot follow the number 1.
    EXPECT_EQ(message(bytes(0x92, 1, 0xa0), any), "FixRaw is no Int32");
    EXPECT_EQ(message(bytes(0x92, 0xd3, 0, 0, 1, 0, 0, 0, 0, 0, 0xa1, 0x78), any),
              "elements of an array differ in type");
    EXPECT_EQ(message(bytes(0xc4, 0), any), "BIN8");
    // A thousand arrays of one element, each inside the last, are stopped by a depth limit before
    // they can exhaust the stack.
    EXPECT_EQ(message(std::string(1000, '\x91') + "\x01", any), "nested too deeply");

    // A long whose data is a text reads as 0, and what follows is still found.
    MsgPackReader reader(std::string_view("\xa2hi\x05"));
    EXPECT_EQ(MsgPackUtil::UnpackObject<std::int64_t>(reader), 0);
    EXPECT_EQ(MsgPackUtil::UnpackObject<std::int32_t>(reader), 5);
}

// Whatever a peer sends ends in a value or in one of our errors, soon and in little memory.
TEST_F(MsgPackObjects, HoldAgainstAnyInput) {
    // The fixed seed makes the inputs the same on each run, so a failure can be repeated.
    PrivateRandom random(20);
    const std::string whole = packed(sample());
    for (int i = 0; i < 120000; ++i) {
        // About one input in four is cut short at a random place; the rest start at full length.
        std::string data =
            whole.substr(0, random.Next(0, 4) == 0 ? random.Next(0, static_cast<int>(whole.size())) : whole.size());
        // One to four changes. About two in three set a single byte; the others plant a header for
        // a text, array, map or binary block with a count of at least 16777215.
        for (int changes = random.Next(1, 5); changes > 0 && !data.empty(); --changes) {
            const std::size_t at = random.Next(0, static_cast<int>(data.size()));
            if (random.Next(0, 3) > 0)
                data[at] = static_cast<char>(random.Next(0, 256));
            else  // a header that promises much
                data.replace(at, 5,
                             bytes(std::array{0xdb, 0xdd, 0xdf, 0xc6}[random.Next(0, 4)], random.Next(0, 256), 0xff,
                                   0xff, 0xff));
        }
        // Even rounds read a known type, odd rounds go by the forms until the data ends. Only
        // Error is caught, so an exception such as std::bad_alloc fails the test.
        try {
            MsgPackReader reader(data);
            if (i % 2 == 0) {
                MsgPackUtil::UnpackObject<Answer>(reader);
            } else {
                while (reader.Read()) MsgPackUtil::UnpackByFormat(reader);
            }
        } catch (const Error&) {
        }
    }
}

}  // namespace
}  // namespace tarnhold
