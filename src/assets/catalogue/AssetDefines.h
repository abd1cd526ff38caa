#pragma once

#include <string_view>
#include <vector>

#include "core/base/InheritableEnum.h"

namespace tarnhold::AssetDefines {

enum class eOSType { Invalid = -1, Android, iOS, WebGL, Standalone, Max };

constexpr eOSType GetOSType() {
    return eOSType::Android;
}
// The name of the platform's folder in the package, and of the text with its versions.
inline constexpr std::string_view os_name = "Android";

// Kinds of assets. A derived class adds its own by constructing them.
class AssetObjectEnum {
public:
    static const AssetObjectEnum None;

    // The first with this value, else None.
    static const AssetObjectEnum& from(int value);
    static const std::vector<const AssetObjectEnum*>& GetEnums() { return ListEnums(); }
    static int Max() { return static_cast<int>(ListEnums().size()); }

    AssetObjectEnum(const AssetObjectEnum&) = delete;
    explicit operator int() const { return Value; }

    const int Value;

protected:
    explicit AssetObjectEnum(int value);

private:
    static std::vector<const AssetObjectEnum*>& ListEnums();
};

// Groups of servers. Numbers and names are looked up in the class of which a value was constructed last.
class ServerEnum : public InheritableEnum {
public:
    static const Members& members();
    static ServerEnum None() { return {-1, *m_EnumType()}; }
    // Returns none when nothing matches.
    static ServerEnum from(int value);
    static ServerEnum from(std::string_view name);

protected:
    ServerEnum(int value, const Members& type) : InheritableEnum(value, type) { m_EnumType() = &type; }

private:
    static const Members*& m_EnumType();
};

struct ChildAttribute {};

}  // namespace tarnhold::AssetDefines

namespace tarnhold {

class OVAssetEnum : public AssetDefines::AssetObjectEnum {
public:
    static const OVAssetEnum SceneObject, Sound, Image, Preset;

private:
    OVAssetEnum() : AssetObjectEnum(AssetIndexValue++) {}
    static inline int AssetIndexValue = 0;
};

class OVServerEnum : public AssetDefines::ServerEnum {
public:
    static const Members& members();
    static const OVServerEnum Dev, QA, Review, Release;

private:
    explicit OVServerEnum(int value) : ServerEnum(value, members()) {}
};

}  // namespace tarnhold
