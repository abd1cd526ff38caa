#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class MainBattleCoopTicket : public Component {
public:
    static int daily_chargable_max_ticket() {
        unbuilt("MainBattleCoopTicket::daily_chargable_max_ticket");
        return 0;
    }
};

}  // namespace tarnhold
