/*
 * Turns a ticket's row into texts and icons by building a key from its tier or role and looking
 * that up. A caller may pass an id, since Ticket converts it by GetRefTicket before the method
 * runs. The manager itself holds no state.
 */
#include "userdata/cards/CardTicketManager_Client.h"

#include "refdata/shop/RefCardPack.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {

Ptr<CardTicketManager_Client> CardTicketManager_Client::instance() {
    static CardTicketManager_Client manager;
    return &manager;
}

Row<RefCardTicket> CardTicketManager_Client::GetRefTicket(int id) {
    return RefDataManager::GetRefData<RefCardTicket>(id);
}

std::string CardTicketManager_Client::GetPremiumTicketName(const Ticket& ticket) {
    return ticket.row ? StringManager::GetCardPackName(ticket.row->ticket_id) : std::string();
}

std::string CardTicketManager_Client::GetTicketTierText(const Ticket& ticket) {
    // Tier 2 looks up DECK_TAB_Tier2; tier 0 gives an empty text without a lookup.
    if (!ticket.row || ticket.row->tier == 0) return {};
    return StringManager::FindUIString(formatText("DECK_TAB_Tier{0}", ticket.row->tier));
}

void CardTicketManager_Client::GetTicketTierIcon(const Ticket& ticket, SpriteCallback callback) {
    if (ticket.row)
        SpriteSource::find(formatText("icon_{0}tier", ticket.row->tier), std::move(callback));
    else if (callback)
        callback(nullptr);
}

std::string CardTicketManager_Client::GetTicketRoleTypeText(const Ticket& ticket) {
    if (!ticket.row || ticket.row->role_type == 0) return {};
    return StringManager::FindUIString(formatText("MANAGEMENT_UNIT_ROLE_TYPE{0}", ticket.row->role_type));
}

void CardTicketManager_Client::GetTicketRoleTypeIcon(const Ticket& ticket, SpriteCallback callback) {
    // Role -1 has no picture. D2 pads to two digits, so role 3 asks for Type_03.
    if (ticket.row && ticket.row->role_type != -1)
        SpriteSource::find(formatText("Type_{0:D2}", ticket.row->role_type), std::move(callback));
    else if (callback)
        callback(nullptr);
}

}  // namespace tarnhold
