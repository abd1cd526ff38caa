#include "assets/versions/ClientVersionManager.h"

#include "assets/versions/OVVersionManager.h"
#include "core/text/Format.h"
#include "core/text/Pieces.h"
#include "engine/storage/Store.h"

namespace tarnhold {

void ClientVersionManager::Initialize(bool isServerSelect) {
    ResFileName();
    if (ResVersion() < 1) setResVersion(0);
    const int attached = OVVersionManager::instance()->GetAssetFileVersion(true);
    if (ABVersion() < std::max(attached, 1)) setABVersion(attached);
}

void ClientVersionManager::Clear() {
    setResFileName("");
    setResVersion(-1);
    setABVersion(-1);
}

std::string ClientVersionManager::ResFileName() {
    return ResVersionName = engine::store().getText(key_resname, "");
}
void ClientVersionManager::setResFileName(const std::string& name) {
    engine::store().setText(std::string(key_resname), ResVersionName = name);
}

int ClientVersionManager::ResVersion() {
    return CurrResVersion = engine::store().getInt(key_builtinresversion);
}
void ClientVersionManager::setResVersion(int version) {
    engine::store().setInt(key_builtinresversion, CurrResVersion = version);
}

int ClientVersionManager::ABVersion() {
    return CurrABVersion = engine::store().getInt(key_builtinabversion);
}
void ClientVersionManager::setABVersion(int version) {
    engine::store().setInt(key_builtinabversion, CurrABVersion = version);
}

std::string ClientVersionManager::BuildServerTypeString() {
    using enum EServerGroupType;
    return CurrServer == QA ? "QA" : CurrServer == Review ? "Review" : CurrServer == Release ? "Release" : "Dev";
}

std::string ClientVersionManager::BuildVersionDetailString() {
    if (m_BuildVersionDetailString.empty()) m_BuildVersionDetailString = GetServerVersion(CurrStore, CurrServer);
    return m_BuildVersionDetailString;
}

std::string ClientVersionManager::GetServerVersion(EStoreType storeType, EServerGroupType serverType) {
    using enum EServerGroupType;
    const std::string version(storeType == EStoreType::IOS ? Version::CIOS::Version : Version::CAOS::Version);
    auto pieces = piecesOf(version, '.');
    std::erase(pieces, "");
    const auto build = pieces.size() >= 4 ? decimalIn(pieces[3]) : std::nullopt;
    if (serverType == Dev || !build) return version;
    const int behind = serverType == Release ? 3 : serverType == Review ? 2 : serverType == QA ? 1 : 0;
    return formatText("{0}.{1}.{2}.{3:D6}", pieces[0], pieces[1], pieces[2], *build - behind);
}

}  // namespace tarnhold
