#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct GuildMessage;

class UISocial_ChatItem_Base : public Component {
public:
    Shared<GuildMessage> GetMessage(int index) const {
        unbuilt("UISocial_ChatItem_Base::GetMessage");
        return {};
    }
    virtual void UpdateCreationTime() { unbuilt("UISocial_ChatItem_Base::UpdateCreationTime"); }
    virtual void SetupRtMask(Ref<Node> mask) {}

protected:
    Shared<GuildMessage> _message;
};

}  // namespace tarnhold
