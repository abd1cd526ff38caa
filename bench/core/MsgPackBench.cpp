// Packing and unpacking a typical answer of the game server, beside another implementation of the format
// with the same values, in the form that suits it best: text keys, and rows as arrays. "allocations" counts
// those of one round.

#include <benchmark/benchmark.h>

#include <atomic>
#include <cstdlib>
#include <new>
#include <nlohmann/json.hpp>

#include "core/codec/MsgPackMessage.h"
#include "core/codec/MsgPackUtil.h"

namespace {
// Raised by the replaced operator new below and read in measure(). Static storage makes it start
// at zero.
std::atomic<std::int64_t> allocations;
}

// Replaces the global operator new for the whole program, so what the containers and the JSON
// library allocate through it is counted too. Relaxed order is enough, because only the number
// matters and no other data is published through it.
void* operator new(std::size_t size) {
    allocations.fetch_add(1, std::memory_order_relaxed);
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Must stay paired with the malloc above: both forms of delete hand the memory to free.
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}

namespace tarnhold {
namespace {

struct CardRow {
    std::int32_t slot_id = 0, card_id = 0, level = 1, count = 0;
    std::int64_t exp = 0;
    float rate = 0;
    bool is_new = false;
    std::string note;
    FIELDS(CardRow, slot_id, card_id, level, count, exp, rate, is_new, note)
};

constexpr int field_count = 40, row_count = 300;

// Derived from the index alone, so answer() and sameAnswer() get equal rows. From row 3 on exp no
// longer fits in 32 signed bits, and 0.25 is exact as float and as double.
CardRow rowAt(int i) {
    return {i, 100 + i, 5, i * 37, i * 1'000'000'000ll, 0.25f, i % 7 == 0, "card"};
}

// One map of fields, and an array of rows in it.
MsgPackMessage answer() {
    // Unpack and Pack register nothing themselves; both call answer() before their first packing
    // or reading.
    MsgPackReflectionCache::Register<MsgPackMessage>();
    MsgPackReflectionCache::Register<CardRow>();
    MsgPackReflectionCache::RegisterDictionary<std::int32_t, Value>();
    MsgPackMessage message;
    for (int i = 0; i < field_count; ++i)
        message.put("field_" + std::to_string(i), i % 4 ? Value(i * 1000) : Value("a short text"));
    std::vector<CardRow> rows;
    for (int i = 0; i < row_count; ++i) rows.push_back(rowAt(i));
    message.put("rows", Value::of(rows));
    return message;
}

// Mirrors answer(): a change to the fields or rows there must be made here too, or the two sides
// measure different data. Its keys are the decimal text of the name's hash31, except for "rows".
nlohmann::json sameAnswer() {
    nlohmann::json message;
    for (int i = 0; i < field_count; ++i) {
        nlohmann::json& value = message[std::to_string(hash31("field_" + std::to_string(i)))];
        if (i % 4)
            value = i * 1000;
        else
            value = "a short text";
    }
    for (int i = 0; i < row_count; ++i) {
        const CardRow row = rowAt(i);
        // The first push_back turns the null made by operator[] into an array. Eight plain values
        // in braces become an array in the order of CardRow's fields.
        message["rows"].push_back(
            {row.slot_id, row.card_id, row.level, row.count, row.exp, row.rate, row.is_new, row.note});
    }
    return message;
}

void pack(const MsgPackMessage& message, std::string& out) {
    out.clear();
    MsgPackWriter writer(out);
    MsgPackUtil::PackObject(writer, message);
}

// Runs the round once before counting, so buffers that grow only the first time don't show in the
// result. The counter is an average: 3,000 allocations in 1,000 rounds give 3.
void measure(benchmark::State& state, std::size_t bytes, auto&& round) {
    round();
    const std::int64_t before = allocations;
    for (auto _ : state) round();
    state.counters["allocations"] = static_cast<double>(allocations - before) / static_cast<double>(state.iterations());
    state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(bytes));
}

// The unpacked object dies at the end of each round, so freeing it is part of the time.
void Unpack(benchmark::State& state) {
    std::string bytes;
    pack(answer(), bytes);
    measure(state, bytes.size(), [&] {
        MsgPackReader reader(bytes);
        benchmark::DoNotOptimize(MsgPackUtil::UnpackObject<MsgPackMessage>(reader));
    });
}
void UnpackWithJsonLibrary(benchmark::State& state) {
    const auto bytes = nlohmann::json::to_msgpack(sameAnswer());
    measure(state, bytes.size(), [&] { benchmark::DoNotOptimize(nlohmann::json::from_msgpack(bytes)); });
}

// The first pack() gives the size for the throughput and lets out grow, so the timed rounds can
// reuse its memory.
void Pack(benchmark::State& state) {
    const MsgPackMessage message = answer();
    std::string out;
    pack(message, out);
    measure(state, out.size(), [&] {
        pack(message, out);
        benchmark::DoNotOptimize(out);
    });
}
void PackWithJsonLibrary(benchmark::State& state) {
    const nlohmann::json message = sameAnswer();
    std::vector<std::uint8_t> out = nlohmann::json::to_msgpack(message);
    measure(state, out.size(), [&] {
        // to_msgpack appends to the vector, so without this each round would add another copy of
        // the message.
        out.clear();
        nlohmann::json::to_msgpack(message, out);
        benchmark::DoNotOptimize(out);
    });
}

BENCHMARK(Unpack);
BENCHMARK(UnpackWithJsonLibrary);
BENCHMARK(Pack);
BENCHMARK(PackWithJsonLibrary);

}  // namespace
}  // namespace tarnhold
