#include "refdata/loader/RuntimeDatas.h"

#include <charconv>

#include "core/base/Log.h"
#include "core/codec/MsgPackReflectionCache.h"
#include "net/api/HttpClient.h"
#include "net/wire/MsgPackMessageExtention.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefShop.h"
#include "refdata/store/JsonCell.h"
#include "refdata/store/RefConfig.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

namespace {

using Kind = JsonCell::Kind;

// By the names of their classes.
OrderedMap<std::string_view, std::shared_ptr<RefTable>> runtime_datas;

template <class T>
void RegisterRuntimeData() {
    static_assert(std::is_base_of_v<RuntimeDataItem, T>);
    if (!refdata::lookup_of<T>.row_class) {
        static const RefClass row_class = refdata::describe<T>();
        refdata::lookup_of<T>.row_class = &row_class;
    }
    const auto table = std::make_shared<RefTable>(refClass<T>());
    refdata::lookup_of<T>.pushed = table.get();
    runtime_datas.set(T::classInfo().name, table);
}

template <class... T>
void registerAll() {
    (RegisterRuntimeData<T>(), ...);
}

// ---- rows

void expectKind(Kind expected, const JsonCell& cell) {
    if (cell.kind != expected) throw FormatError("a value of another kind: " + std::string(cell.json));
}

template <class T>
T parsed(const JsonCell& cell) {
    T value = 0;
    const char* end = cell.json.data() + cell.json.size();
    const auto [stop, error] = std::from_chars(cell.json.data(), end, value);
    if (error != std::errc() || stop != end) throw FormatError("no such number: " + std::string(cell.json));
    return value;
}

DateTime date(const JsonCell& cell) {
    const auto parsed = DateTime::parse(cell.text(), "yyyy-MM-dd HH:mm:ss.f");
    if (!parsed) throw FormatError("no date: " + std::string(cell.json));
    return *parsed;
}

template <class T>
void put(void* to, T value) {
    *static_cast<T*>(to) = std::move(value);
}

void assign(const FieldType& type, void* to, const JsonCell& cell) {
    switch (type.kind) {
        case FieldKind::boolean:
            expectKind(Kind::boolean, cell);
            return put(to, cell.truth());
        case FieldKind::uint8:
            expectKind(Kind::number, cell);
            return put(to, static_cast<std::uint8_t>(cell.truncated()));
        case FieldKind::int32:
            expectKind(Kind::number, cell);
            return put(to, cell.truncated());
        case FieldKind::int64:
            return put(to, parsed<std::int64_t>(cell));
        case FieldKind::float32:
            return put(to, parsed<float>(cell));
        case FieldKind::float64:
            return put(to, parsed<double>(cell));
        case FieldKind::text:
            return put(to, cell.kind == Kind::null ? std::string() : cell.text());
        case FieldKind::date:
            return put(to, date(cell));
        default:
            throw InvalidCast("a pushed table can't have a column of this type");
    }
}

void decodeRow(const RefTable& table, std::size_t at, std::string_view json) {
    void* const record = table.record(at);
    RuntimeDatas::DecodeRow(json, table.row_class().info, record);
    static_cast<RuntimeDataItem&>(table.row_class().item(record)).OnDecoded();
}

// Anything but an array is an empty table.
std::vector<std::string_view> rowsOf(std::string_view json) {
    std::vector<std::string_view> rows;
    JsonScanner scan(json);
    if (scan.enterArray())
        while (scan.nextElement()) rows.push_back(scan.value().json);
    else
        scan.value();
    scan.expectEnd();
    return rows;
}

// The rows before a wrong one stay.
void decodeTable(RefTable& table, std::string_view json) {
    table.allocate(0);
    const auto rows = rowsOf(json);
    table.allocate(rows.size());
    std::size_t decoded = 0;
    try {
        for (; decoded < rows.size(); ++decoded) decodeRow(table, decoded, rows[decoded]);
    } catch (...) {
        table.index(decoded);
        throw;
    }
    table.index(decoded);
    table.linkRows();
}

}  // namespace

void RuntimeDatas::InitRuntimeDatas() {
    MsgPackReflectionCache::Register<RuntimeDataVersionCheckResult>();
    runtime_monitor = makeShared<RuntimeDataMonitor>();
    registerAll<RefPurchaseInfo, RefShop, RefShopConfig, RefLeaguePackage, RefLeaguePackageProduct, RefScheduleGroup,
                RefScheduleProduct, RefCommonPackage, RefSeasonalSchedule, RefSeasonalPackage, RefSeasonalBonus,
                RefEventCoin, RefEventCoinShop, RefEventToken, RefEventTokenPick, RefEventBurning, RefEventRuby,
                RefEventPanelAttendance, RefEventPanelCoin, RefEventPanelToken, RefEventPanelBurning, RefEventPanelRuby,
                RefEventPanelOnly>();
}

void RuntimeDatas::HandleRuntimePacks(const std::optional<Snapshots>& snapshots) {
    if (!snapshots) return;
    Decode(*snapshots);
    runtime_monitor->OnChanged();
}

void RuntimeDatas::Decode(const Snapshots& snapshots) {
    const bool whole = guarded("pushed tables", [&] {
        for (const auto& snapshot : snapshots) {
            if (!snapshot) continue;
            const bool is_monitored = runtime_monitor->Update(*snapshot);
            const auto* table = runtime_datas.find(snapshot->clazz_name);
            if (is_monitored && table) decodeTable(**table, snapshot->rows);
        }
    });
    if (whole) return;
    for (const auto& snapshot : snapshots)
        if (snapshot) runtime_monitor->Update(*snapshot);
}

void RuntimeDatas::DecodeRow(std::string_view json, const ClassInfo& row_class, void* row) {
    OrderedMap<std::string, JsonCell> members;
    JsonScanner scan(json);
    if (!scan.enterObject()) throw FormatError("a row is no object");
    for (std::string name; scan.nextMember(name);) members.set(name, scan.value());

    row_class.each(row, [&](const Field& field, void* to) {
        if (!(field.use & fields::columns)) return;
        if (const JsonCell* cell = members.find(std::string(field.name)))
            assign(*field.type, to, *cell);
        else if (field.type->kind == FieldKind::text)
            put(to, std::string());
    });
}

void RuntimeDatas::LoadRuntimeDatas() {
    const int mask = runtime_monitor->GetDeprecatedTypeMask();
    if (mask == 0) return;
    HttpClient::LoadRuntimeDatas(mask, [](const MsgPackMessage& answer) {
        if (answer.succeeded()) LoadRuntimeDatas_Success(answer);
    });
}

void RuntimeDatas::LoadRuntimeDatas_Success(const MsgPackMessage& answer) {
    HandleRuntimeSyncData(MsgPackMessageExtention::getSyncData(answer));
    HandleRuntimePacks(ClientSyncData::GetSyncDataMulti<RuntimeDataSnapshot>("runtime_snapshots", answer));
}

void RuntimeDatas::HandleRuntimeSyncData(const Shared<tarnhold::SyncData>& tree) {
    if (tree && host) host->SyncData(tree);
}

void RuntimeDatas::ProcessVersionCheckResult(const MsgPackMessage& answer) {
    const Value value = answer.get("runtime.version.check.result");
    const auto* results = value.getIf<std::vector<RuntimeDataVersionCheckResult>>();
    if (!results) return;
    bool is_monitored = false;
    for (const auto& result : *results) is_monitored |= runtime_monitor->Update(result);
    if (is_monitored) runtime_monitor->Monitoring();
}

}  // namespace tarnhold
