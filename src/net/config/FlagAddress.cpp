/*
 * Makes the address of a flag picture at the primary base, with the code in small letters: KR
 * leads to flags/kr.png.
 */
#include "net/config/FlagAddress.h"

#include "engine/device/Device.h"
#include "net/config/CDNConfig.h"

namespace tarnhold::Const {

std::string makeFlagUrl(std::string_view cc) {
    if (cc.empty() || cc.size() > 2) return {};
    // Compared before the letters are made small, so this special picture needs the code in
    // capitals.
    if (cc == "TW" && engine::device().region == "CN") return CDNConfig::makeURL_Flag(true, "tw_cn");
    std::string name(cc);
    for (char& c : name)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    return CDNConfig::makeURL_Flag(true, name);
}

}  // namespace tarnhold::Const
