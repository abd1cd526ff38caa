/*
 * Keeps two maps of preferences in memory and writes them to the store as Base64 text of packed
 * bytes. The static accessors reach a map through shared or private_, which load it when needed; a
 * change only raises the map's revision, and update writes the maps whose revision differs from
 * the saved one. InitSingleton must have run before the first access, since both the store and the
 * account come from it.
 */
#include "core/services/LocalPref.h"

#include <memory>

#include "core/base/Log.h"
#include "core/codec/MsgPackUtil.h"
#include "core/util/Util.h"

namespace tarnhold {
namespace {

constexpr double seconds_between_tries = 1;

std::unique_ptr<LocalPref> single_instance;

}  // namespace

void LocalPref::InitSingleton(Ptr<PrefStore> store, std::function<std::string()> account) {
    MsgPackReflectionCache::Register<MsgPackMessage>();
    MsgPackReflectionCache::RegisterDictionary<std::int32_t, Value>();
    MsgPackReflectionCache::RegisterDictionary<std::string, Value>();
    single_instance = std::make_unique<LocalPref>();
    single_instance->_store = store;
    single_instance->_account = std::move(account);
}

Ptr<LocalPref> LocalPref::instance() {
    return single_instance.get();
}

void LocalPref::update(double now) {
    if (now < _next_try || (!_shared.changed() && !_private.changed())) return;
    // Both saves run before either result is looked at, so a failure of one map doesn't hold back
    // the other. After a failure at 10 seconds the next try comes at 11.
    const bool saved_shared = save(_shared);
    const bool saved_private = save(_private);
    if (!saved_shared || !saved_private) _next_try = now + seconds_between_tries;
}

bool LocalPref::save(Map& map) {
    // Also true when there was nothing to save.
    return !map.changed() || guarded("saving preferences", [&] { map.save(*_store); });
}

// Maps are loaded at their first use.
LocalPref::Map& LocalPref::shared() {
    const Ptr<LocalPref> pref = instance();
    // An empty name marks a map that has not been loaded yet.
    if (pref->_shared.name().empty()) pref->_shared = Map(*pref->_store, "localpref.shared");
    return pref->_shared;
}

LocalPref::Map& LocalPref::private_() {
    const Ptr<LocalPref> pref = instance();
    std::string account = pref->_account ? pref->_account() : std::string();
    // The account is asked for at each access, so a change of player is noticed at the next one.
    // The old map is saved first, under its own name, because the assignment drops its entries.
    if (pref->_private.name().empty() || pref->_private_account != account) {
        pref->save(pref->_private);
        pref->_private = Map(*pref->_store, account.empty() ? "loadpref.private.null"
                                                            : "localpref.private." + Util::ComputeHash(account));
        pref->_private_account = std::move(account);
    }
    return pref->_private;
}

// What can't be read counts as empty; it stays in the store until the map is saved.
LocalPref::Map::Map(PrefStore& store, std::string name) : _name(std::move(name)) {
    const std::string text = store.getText(_name);
    if (text.empty()) return;
    guarded("reading " + _name, [&] {
        const std::string bytes = Util::fromBase64(text);
        MsgPackReader reader(bytes);
        // Moved in only after the whole text was unpacked, so a failed reading leaves no
        // half-filled map.
        if (const auto entries = MsgPackUtil::UnpackObject<MsgPackMessage>(reader)) _entries = std::move(*entries);
    });
}

void LocalPref::Map::save(PrefStore& store) {
    std::string bytes;
    MsgPackWriter writer(bytes);
    MsgPackUtil::PackObject(writer, _entries);
    store.setText(_name, Util::toBase64(bytes));
    // Comes last: if packing or storing throws, the map still counts as changed and update tries
    // again.
    _saved_revision = _revision;
}

void LocalPref::Map::remove(int id) {
    // Removing what isn't there leaves the revision alone and causes no write.
    if (!contains(id)) return;
    _entries.remove(id);
    ++_revision;
}

void LocalPref::Map::set(int id, Value value) {
    _entries.put(id, std::move(value));
    // Raised even when the value is the same as before, so each set leads to a write.
    ++_revision;
}

DateTime LocalPref::Map::getDateTime(int id, DateTime def) const {
    return contains(id) ? Util::DateTimeFromUnixTimestamp(_entries.getLong(id)) : def;
}

void LocalPref::Map::setDateTime(int id, DateTime value) {
    set(id, Util::UnixTimestampFromDateTime(value));
}

}  // namespace tarnhold
