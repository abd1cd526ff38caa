/*
 * Pins how JSON values convert, fail and print. The getters of JsonObject and JsonArray are
 * compared by result or by the exact error text, which messageOf captures. Objects and arrays
 * behave as handles to shared data, and text that does not parse to the wanted kind gives an empty
 * handle instead of an exception.
 */
#include "core/codec/JsonObject.h"

#include <gtest/gtest.h>

namespace tarnhold {
namespace {

// Returns the text of an Error thrown by f, or "none" if f returns. Exceptions of other kinds pass
// through and fail the test.
template <class F>
std::string messageOf(F&& f) {
    try {
        f();
    } catch (const Error& error) {
        return error.what();
    }
    return "none";
}

TEST(JsonObject, GettersConvertNumbersAndNameWhatIsWrong) {
    const JsonObject json(R"({"a":7,"b":-7.9,"c":4294967297,"d":1e300,"t":"text","n":null,"o":{"x":[1,2.5,"s",{}]}})");
    EXPECT_EQ(json.getInteger("a"), 7);
    // Fractions are cut towards zero. 4294967297 is 2^32 + 1, so an int keeps its low 32 bits,
    // which are 1, whereas a long stops at its largest value for 1e300.
    EXPECT_EQ(json.getInteger("b"), -7);
    EXPECT_EQ(json.getInteger("c"), 1);
    EXPECT_EQ(json.getLong("c"), 4294967297);
    EXPECT_EQ(json.getLong("d"), INT64_MAX);
    EXPECT_EQ(json.getFloat("a"), 7.0f);
    EXPECT_EQ(json.getString("t"), "text");
    // On an object, a number or a missing key reads as empty text; on an array the same mismatch
    // throws InvalidCast.
    EXPECT_EQ(json.getString("a") + json.getString("missing"), "");
    EXPECT_FALSE(json.getJsonObject("a"));

    const JsonArray x = json.getJsonObject("o").getJsonArray("x");
    EXPECT_EQ(x.size(), 4);
    EXPECT_EQ(x.getInteger(1), 2);
    EXPECT_TRUE(x.getJsonObject(3));
    EXPECT_FALSE(x.getJsonObject(0));

    EXPECT_EQ(messageOf([&] { json.getInteger("z"); }), "getInteger fail : can't find key : z");
    EXPECT_EQ(messageOf([&] { json.getLong("t"); }), "getLong fail : unknwon type - String");
    EXPECT_EQ(messageOf([&] { x.getFloat(4); }), "getFloat fail : index out of range");
    EXPECT_EQ(messageOf([&] { x.getDouble(2); }), "getDouble fail : unknown type - String");
    EXPECT_THROW(x.getString(0), InvalidCast);
    EXPECT_THROW(json.getBool("a"), InvalidCast);
}

TEST(JsonObject, BranchesAreSharedWithTheirParent) {
    JsonObject json;
    json.put("n", 3);
    json.put("flag", true);
    json.put("text", "a\"\n\xff");
    json.put("none", nullptr);
    JsonArray list;
    json.put("list", list);
    list.add(JsonObject());
    list.add(0.5f);
    // list is already inside json, so this change must show in the encoded parent.
    list.getJsonObject(0).put("x", 1);
    // Putting a name again replaces the value but keeps its place at the front.
    json.put("n", 4);
    // Whole numbers are printed with ".0", and the stray byte 0xff becomes the three bytes of
    // U+FFFD.
    EXPECT_EQ(json.encode(), R"({"n":4.0,"flag":true,"text":"a\"\n)"
                             "\xef\xbf\xbd"
                             R"(","none":null,"list":[{"x":1.0},0.5]})");
    EXPECT_EQ(JsonObject(json.encode()).getInteger("n"), 4);
}

TEST(JsonObject, WhatIsNoObjectIsNone) {
    for (std::string_view text : {"", "[1]", "{", "{\"a\":1}x", "5"}) EXPECT_FALSE(JsonObject::parse(text)) << text;
    EXPECT_FALSE(JsonArray("{}"));
    EXPECT_THROW(JsonObject("[]").contains("a"), NoObject);
    // A million open brackets must be refused without using up the stack.
    EXPECT_FALSE(JsonArray(std::string(1'000'000, '[')));
}

}  // namespace
}  // namespace tarnhold
