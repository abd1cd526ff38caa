#pragma once

#include <string>
#include <string_view>

#include "core/base/Singleton.h"
#include "net/config/ResourceRequest.h"

namespace tarnhold {

// The versions of tables and catalogue that this device has completed, and that of the build.
class ClientVersionManager {
public:
    static constexpr std::string_view key_builtinresversion = "builtinresversion";
    static constexpr std::string_view key_builtinabversion = "builtinabversion";
    static constexpr std::string_view key_resname = "resfilename";

    static void Initialize(bool isServerSelect = false);
    static void Clear();

    // These are stored.
    static std::string ResFileName();
    static void setResFileName(const std::string& name);
    static int ResVersion();
    static void setResVersion(int version);
    static int ABVersion();
    static void setABVersion(int version);
    static int BuiltInResVersion() { return 0; }

    static std::string BuildServerTypeString();
    static std::string BuildVersionDetailString();
    static void setBuildVersionDetailString(std::string text) { m_BuildVersionDetailString = std::move(text); }
    // The store's build version; its last number tells the group of servers.
    static std::string GetServerVersion(EStoreType storeType, EServerGroupType serverType);

    static inline int AttachABVersion = -1;  // of the package's catalogue
    static inline std::string SvnVersion = "1";
    static inline EStoreType CurrStore = EStoreType::AOS;
    static inline EServerGroupType CurrServer = EServerGroupType::Release;
    // as last read or written
    static inline std::string ResVersionName;
    static inline int CurrResVersion = 0, CurrABVersion = 0;

private:
    static inline std::string m_BuildVersionDetailString;
};

// What start-up loads besides bundles: so far nothing.
class DataManager : public Singleton<DataManager> {
public:
    void Load() {}
    void Clear() {}
};

}  // namespace tarnhold
