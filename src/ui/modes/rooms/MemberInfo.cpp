/*
 * Writes a member's name and icon from a JSON object into its widgets.
 */
#include "ui/modes/rooms/MemberInfo.h"

#include "core/codec/JsonObject.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/store/RefDataManager.h"
#include "ui/modes/ModeKit.h"

namespace tarnhold {

void MemberInfo::UpdateMember(const JsonObject& member) const {
    txt_member_name->text = engine::literal(member.getString("user_name"));
    // Without an icon id, or with an unknown one, the picture stays as it was.
    if (!member.contains("player_icon")) return;
    if (const auto icon = RefDataManager::GetRefData<RefHonorPlayerIcon>(member.getInteger("player_icon")))
        icon->GetIconSprite(into(img_player_icon));
}

}  // namespace tarnhold
