#pragma once

#include "core/codec/JsonObject.h"
#include "engine/Names.h"

namespace tarnhold {

// A member's name and picture in the statistics of a match.
struct MemberInfo {
    Ref<Text> txt_member_name;
    Ref<Image> img_player_icon;

    void UpdateMember(const JsonObject& member) const;

    FIELDS(MemberInfo, txt_member_name, img_player_icon)
};

}  // namespace tarnhold
