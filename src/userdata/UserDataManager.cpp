/*
 * Creates the hub on first use, collects changed rows and sends them at most once a second from
 * onFrame, answers simple questions from the rows, and owns the managers. The getters that read
 * _game_data need it to have arrived from the server.
 */
#include "userdata/UserDataManager.h"

#include <algorithm>

#include "engine/loop/Clocks.h"
#include "engine/objects/Node.h"
#include "net/api/HttpClient.h"
#include "refdata/store/RefConfig.h"
#include "userdata/mail/UserNotifyManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/shop/UserSafeBox.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {
namespace {

engine::Ref<UserDataManager> the_hub;

}  // namespace

// Defined here because _keepers owns UserDataKeeper objects through unique_ptr, and the header
// only declares that class.
UserDataManager::UserDataManager() = default;
UserDataManager::~UserDataManager() = default;

engine::Ref<UserDataManager> UserDataManager::instance() {
    if (!the_hub) {
        the_hub = engine::Node::make("UserDataManager")->add<UserDataManager>();
        the_hub->node()->survives_scenes = true;
    }
    return the_hub;
}

// Asks without creating the hub, which instance() would do.
bool UserDataManager::is_instance_created() {
    return static_cast<bool>(the_hub);
}

void UserDataManager::ChangeHero(int hero_id) {
    if (_game_data->hero == hero_id) return;
    _game_data->hero = hero_id;
    ++_game_data->revision;
    SetDirty(_game_data);
}

void UserDataManager::SetDirty(const Shared<UserDataBase>& row) {
    row->dirty = true;
    // Listed once however often it changes: three hero changes between two sends cost one request,
    // with the last hero.
    if (!std::ranges::count(dirty_item_list, row)) dirty_item_list.push_back(row);
}

void UserDataManager::ApplyDirtyDataToServer() {
    // The hero is all that the server takes from a client.
    for (const auto& row : std::exchange(dirty_item_list, {}))
        if (dynamic_cast<UserGameData*>(row.get())) HttpClient::ChangeHero(_game_data);
}

void UserDataManager::onFrame() {
    if (engine::now() < next_update_time) return;
    // After a send at 10.0, a change at 10.2 leaves with the first frame at 11.0 or later.
    next_update_time = engine::now() + 1;
    ApplyDirtyDataToServer();
}

bool UserDataManager::is_gm() const {
    return _game_data->user_grade == GameConst::UserGrade::gm;
}

int UserDataManager::castle_level() const {
    return _game_data->castle_level;
}

int UserDataManager::castle_exp() const {
    return _game_data->castle_exp;
}

float UserDataManager::castle_exp_ratio() const {
    return _game_data->exp_ratio();
}

bool UserDataManager::can_use_roadshop() const {
    return castle_level() >= RefCommonConfig::GetValueInt(hash31("roadshop_openlevel"));
}

bool UserDataManager::CheckExceptionActors(int ref_id) const {
    return std::ranges::count(list_exception_actors_id, ref_id) > 0;
}

void UserDataManager::eachRow(const SyncHandler::RowVisitor& visit) const {
    if (_game_data) visit("/user/game", *_game_data);
    if (_tutorial) visit("/user/tutorial", *_tutorial);
    if (_agreement) visit("/user/agreement", *_agreement);
    if (_safe_box) visit("/user/safebox", *_safe_box);
    for (const auto& [slot, notification] : _notify_map) visit("/user/notify", *notification);
    // Empty slots and managers that aren't a SyncHandler both give null from the cast and are
    // skipped.
    for (const auto& keeper : _keepers)
        if (const auto* manager = dynamic_cast<const SyncHandler*>(keeper.get())) manager->eachRow(visit);
}

// Takes ownership. Numbers follow the first use of each class, not creation, so number 5 may
// arrive when there are three slots; the vector grows to six and slots 3 and 4 stay null, which
// hasKeeper reads as not made.
void UserDataManager::adopt(std::size_t number, UserDataKeeper* keeper) {
    if (number >= _keepers.size()) _keepers.resize(number + 1);
    _keepers[number].reset(keeper);
}

}  // namespace tarnhold
