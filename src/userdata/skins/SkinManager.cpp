/*
 * Binds the server's skin paths to the maps that hold the player's rows.
 */
#include "userdata/skins/SkinManager.h"

#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {

SkinManager::SkinManager() {
    hold("/user/skin/system", user_skin_system);
    hold("/user/skin/skin", dic_user_skin);
    hold("/user/skin/skin_slot", dic_user_skin_slot);
    holdBy("/user/skin/emoticon", dic_user_emoticon, [this](SyncParam& param) {
        merge(dic_user_emoticon, param.json_value_data);
        // Must follow the merge, since CheckAndUpdateAquired reads the merged rows. A manager
        // created later reads them itself.
        if (EmoticonManager_Client::IsValidSingleInstance())
            EmoticonManager_Client::instance()->CheckAndUpdateAquired();
    });
    hold("/user/skin/emoticon_slot", dic_user_emoticon_slot);
}

}  // namespace tarnhold
