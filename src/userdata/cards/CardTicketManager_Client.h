#pragma once

#include <string>

#include "refdata/store/SpriteSource.h"

namespace tarnhold {

struct RefCardTicket;

// The texts and pictures of a ticket for a card of some tier and role. An unknown ticket has none.
class CardTicketManager_Client {
public:
    // A ticket's row, or its id.
    struct Ticket {
        Ticket(Row<RefCardTicket> row_) : row(std::move(row_)) {}
        Ticket(int id) : row(GetRefTicket(id)) {}
        Row<RefCardTicket> row;
    };

    static Ptr<CardTicketManager_Client> instance();

    static Row<RefCardTicket> GetRefTicket(int id);
    static std::string GetPremiumTicketName(const Ticket& ticket);
    static std::string GetPremiumTicketName_Color(int id) { return {}; }
    static std::string GetTicketTierText(const Ticket& ticket);
    static void GetTicketTierIcon(const Ticket& ticket, SpriteCallback callback);
    static std::string GetTicketRoleTypeText(const Ticket& ticket);
    static void GetTicketRoleTypeIcon(const Ticket& ticket, SpriteCallback callback);
    static Shared<engine::Sprite> GetTicketRarityImage(const Ticket& ticket) { return {}; }
};

}  // namespace tarnhold
