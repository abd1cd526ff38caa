#pragma once

#include <array>
#include <string>

#include "refdata/lobby/RefSkin.h"
#include "userdata/skins/CosmeticOffer.h"
#include "userdata/sync/UserDataBase.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

class EmoticonInfo : public CosmeticOffer {
public:
    explicit EmoticonInfo(Row<RefEmoticon> emoticon);

    const Row<RefEmoticon>& ref_emoticon() const { return _emoticon; }
    const Row<RefPurchaseInfo>& ref_purchase() const { return purchase(); }
    int emoticon_id() const { return _emoticon->emoticon_id; }
    int view_sequence() const { return _emoticon->view_sequence; }
    const std::string& data_name() const { return _emoticon->param1; }
    void LoadFailAsset() { _activation = false; }

    // the screens' own marks
    bool check_asset = false;
    bool loadasset_faile = false;

private:
    bool isDiscountedThisSeason() const override;

    Row<RefEmoticon> _emoticon;
};

// All emoticons, those that the player has and the rest, and the deck that goes into a match.
class EmoticonManager_Client : public UserDataKeeper {
public:
    static constexpr int deck_slot_count = 8;

    EmoticonManager_Client() { Initialize(); }
    static Ptr<EmoticonManager_Client> instance();
    static bool IsValidSingleInstance();
    static bool CheckDiscount(int emoticon_id);

    void Initialize();
    void Clear();
    void LoadEmoticionInfos();
    void LoadDeckInfo();
    // Once the player's rows have changed.
    void CheckAndUpdateAquired();

    bool IsAquired(int id) const { return dic_aquireds.contains(id); }
    bool HasEmoticon(int id) const { return IsAquired(id); }
    Shared<EmoticonInfo> GetAquiredEmoticonInfo(int id) const { return dic_aquireds.get(id); }
    Shared<EmoticonInfo> GetEmoticonInfo(int id) const { return dic_aquireds.get(id, dic_not_aquireds.get(id)); }
    // In the order in which they are shown.
    RowList<EmoticonInfo> aquried_array() const;
    RowList<EmoticonInfo> not_aquried_array() const;
    int aquire_revision() const { return _aquire_revision; }

    // Stores the deck at once; false when there is no such slot.
    bool UpdateDeckSlot(int slot, int emoticon_id);
    Shared<EmoticonInfo> GetDeckEmoticonInfo(int slot) const;
    // 0 asks for an empty slot.
    bool IsDeckRegistered(int id) const;
    bool checkSameEmoticon(int id) const { return id != 0 && IsDeckRegistered(id); }
    int deck_revision() const { return _deck_revision; }

private:
    std::array<int, deck_slot_count> deck_slot_ids{};
    RowMap<EmoticonInfo> dic_aquireds;
    RowMap<EmoticonInfo> dic_not_aquireds;
    int _deck_revision = -1;
    int _aquire_revision = -1;
};

}  // namespace tarnhold
