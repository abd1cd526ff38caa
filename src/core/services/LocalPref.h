#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "core/base/Ptr.h"
#include "core/codec/MsgPackMessage.h"
#include "core/time/DateTime.h"

namespace tarnhold {

// Where preferences are kept on the device: texts by name. Either the old or the new text of a name
// survives a crash.
class PrefStore {
public:
    virtual ~PrefStore() = default;
    virtual std::string getText(const std::string& name) = 0;  // empty when absent
    virtual void setText(const std::string& name, const std::string& text) = 0;
};

// The player's small settings and memories, by Const::PrefID_*: shared ones for the device, private ones
// for the account on its game server. Reading an entry as another kind than it was written is an error.
// Main thread only.
class LocalPref {
public:
    // Once at start-up. account() names the player while online ("<server address>.<client id>"), and is
    // empty otherwise.
    static void InitSingleton(Ptr<PrefStore> store, std::function<std::string()> account);
    static Ptr<LocalPref> instance();

    // The engine's call on every rendered frame and once at the end: saves the maps that changed. Takes the
    // seconds of a clock that only goes forward.
    void update(double now);

    static bool contains(int id) { return shared().contains(id); }
    static void remove(int id) { shared().remove(id); }
    static int getInt(int id, int def) { return shared().get(id, def); }
    static void setInt(int id, int value) { shared().set(id, value); }
    static std::string getString(int id, std::string def) { return shared().get(id, std::move(def)); }
    static void setString(int id, std::string value) { shared().set(id, std::move(value)); }
    static float getFloat(int id, float def) { return shared().get(id, def); }
    static void setFloat(int id, float value) { shared().set(id, value); }
    static bool getBool(int id, bool def) { return shared().getBool(id, def); }
    static void setBool(int id, bool value) { shared().set(id, value ? 1 : 0); }
    static DateTime getDateTime(int id, DateTime def) { return shared().getDateTime(id, def); }
    static void setDateTime(int id, DateTime value) { shared().setDateTime(id, value); }

    static bool containsPrivate(int id) { return private_().contains(id); }
    static void removePrivate(int id) { private_().remove(id); }
    static int getIntPrivate(int id, int def) { return private_().get(id, def); }
    static void setIntPrivate(int id, int value) { private_().set(id, value); }
    static std::string getStringPrivate(int id, std::string def) { return private_().get(id, std::move(def)); }
    static void setStringPrivate(int id, std::string value) { private_().set(id, std::move(value)); }
    static float getFloatPrivate(int id, float def) { return private_().get(id, def); }
    static void setFloatPrivate(int id, float value) { private_().set(id, value); }
    static bool getBoolPrivate(int id, bool def) { return private_().getBool(id, def); }
    static void setBoolPrivate(int id, bool value) { private_().set(id, value ? 1 : 0); }
    static DateTime getDateTimePrivate(int id, DateTime def) { return private_().getDateTime(id, def); }
    static void setDateTimePrivate(int id, DateTime value) { private_().setDateTime(id, value); }

private:
    // One map, kept under one name of the store.
    class Map {
    public:
        Map() = default;
        Map(PrefStore& store, std::string name);

        const std::string& name() const { return _name; }
        bool contains(int id) const { return _entries.contains(id); }
        void remove(int id);
        template <class T>
        T get(int id, T def) const {
            return contains(id) ? _entries.get(id).get<T>() : def;
        }
        void set(int id, Value value);
        bool getBool(int id, bool def) const { return contains(id) ? get(id, 0) == 1 : def; }
        DateTime getDateTime(int id, DateTime def) const;
        void setDateTime(int id, DateTime value);

        bool changed() const { return _revision != _saved_revision; }
        void save(PrefStore& store);

    private:
        std::string _name;
        MsgPackMessage _entries;
        int _revision = 0;
        int _saved_revision = 0;
    };

    static Map& shared();
    static Map& private_();
    bool save(Map& map);

    Ptr<PrefStore> _store;
    std::function<std::string()> _account;
    Map _shared;
    Map _private;
    std::string _private_account;
    double _next_try = 0;
};

}  // namespace tarnhold
