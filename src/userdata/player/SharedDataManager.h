/*
 * Stores six lists, for skins, emoticons, their discounts, event triggers and the match schedule,
 * in one map each. Update is overloaded by row type, so the type of the incoming list alone
 * decides which map SharedDataBase::Replace works on. Readers get the maps by const reference, and
 * Reset empties them together.
 */
#pragma once

#include "userdata/events/ClientEventTrigger.h"
#include "userdata/matches/MatchScheduleManager.h"
#include "userdata/skins/SkinManager.h"

namespace tarnhold {

// The lists of the login that are the same for all players.
class SharedDataManager : public UserDataKeeper {
public:
    void Update(const RowList<ClientSkin>& rows) { SharedDataBase::Replace(dic_client_skin, rows); }
    void Update(const RowList<ClientEmoticon>& rows) { SharedDataBase::Replace(dic_client_emoticon, rows); }
    void Update(const RowList<ClientSkinDiscount>& rows) { SharedDataBase::Replace(dic_client_skin_dc, rows); }
    void Update(const RowList<ClientEmoticonDiscount>& rows) { SharedDataBase::Replace(dic_client_emoticon_dc, rows); }
    void Update(const RowList<ClientEventTrigger>& rows) { SharedDataBase::Replace(dic_client_event_trigger, rows); }
    void Update(const RowList<ClientMatchSchedule>& rows) { SharedDataBase::Replace(dic_client_match_schedule, rows); }

    // Each map has to be named here; one left out would carry its rows over into whatever follows
    // the reset.
    void Reset() override {
        dic_client_skin.clear();
        dic_client_emoticon.clear();
        dic_client_skin_dc.clear();
        dic_client_emoticon_dc.clear();
        dic_client_event_trigger.clear();
        dic_client_match_schedule.clear();
    }

    // These getters return the stored maps themselves, not copies, so a reference that is kept
    // sees later updates and is empty after Reset.
    const RowMap<ClientSkin>& dic_skin() const { return dic_client_skin; }
    const RowMap<ClientEmoticon>& dic_emoticon() const { return dic_client_emoticon; }
    const RowMap<ClientSkinDiscount>& dic_skin_dc() const { return dic_client_skin_dc; }
    const RowMap<ClientEmoticonDiscount>& dic_emoticon_dc() const { return dic_client_emoticon_dc; }
    const RowMap<ClientEventTrigger>& dic_event_trigger() const { return dic_client_event_trigger; }
    const RowMap<ClientMatchSchedule>& dic_match_schedule() const { return dic_client_match_schedule; }

private:
    // Private, so that outside code can change the maps only through Update and Reset.
    RowMap<ClientSkin> dic_client_skin;
    RowMap<ClientEmoticon> dic_client_emoticon;
    RowMap<ClientSkinDiscount> dic_client_skin_dc;
    RowMap<ClientEmoticonDiscount> dic_client_emoticon_dc;
    RowMap<ClientEventTrigger> dic_client_event_trigger;
    RowMap<ClientMatchSchedule> dic_client_match_schedule;
};

}  // namespace tarnhold
