/*
 * Runs the page on which the player sets up a training match against a bot: the map, the
 * difficulty and the heroes of both sides. Show prepares the bot list, the map list and both
 * members; stepping then only moves indexes, and OnBtnStartMatch turns the choices into ids and
 * creates the match. Random choices are drawn at that moment, not earlier. The AI data is bound
 * before the creation and unbound again if that fails.
 */
#include "ui/modes/rooms/UIBotTrainingMatch.h"

#include "core/base/Log.h"
#include "core/constants/PresentationConst.h"
#include "core/math/Random.h"
#include "core/services/LocalPref.h"
#include "core/util/Util.h"
#include "match/client/MatchClientFactory.h"
#include "match/client/files/AIDataLoader.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefAiCardPick.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/base/UIBase.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/main/UIMenuPage.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/rooms/UIBotTrainingMatch_Member.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"

namespace tarnhold {

namespace {

// The first marks the map entry that stands for a draw; the second is left out of that draw.
constexpr int random_map_id = 1, undrawn_map_id = 1000;
constexpr int first_fallback_hero = 1000, last_fallback_hero = 1007;
// Indexed by the difficulty, so the order has to match that of icon_check.
constexpr std::array difficulty_keys{"TRAINING_DIFFICULTY_EASY", "TRAINING_DIFFICULTY_NORMAL",
                                     "TRAINING_DIFFICULTY_HARD"};

}  // namespace

void UIBotTrainingMatch::InitUserData() {
    OnBtnDifficulty(_cur_difficulty);
    ClearMatchMapList();
    player->Init();
    opponent->Init();
}

void UIBotTrainingMatch::Show() {
    // Taken before UIBase::Show, so that the page is not part of its own background.
    background->SnapScreen();
    background->RefreshColor();
    UIBase::Show();
    // A successful start leaves the button off, so it is turned on again here.
    btn_start->interactable = true;
    InitRefBotList();
    InitMatchMapList();
    SetMapInfo();
    opponent->SetupAllHero(false);
    player->SetupAllHero(true);
    OnBtnCloseDifficultyPopUp();
    OnAnimEventEnalbeHeroPortrait(false);
    OnPlayerEdgeAni();
    SoundControl::PlayUISound(Const::UISound_Deck, 1);
}

void UIBotTrainingMatch::Hide() {
    UIBase::Hide();
    if (const auto menu = UIMenu::instance()) setShown(menu, true);
    removeHeroSkins();
}

void UIBotTrainingMatch::HideNLockAni() {
    removeHeroSkins();
    UIBase::HideNLockAni();
}

// Back from a match, whose start has hidden the heroes' names.
void UIBotTrainingMatch::onEnabled() {
    setShown(player->tr_ui_root, true);
    setShown(opponent->tr_ui_root, true);
}

void UIBotTrainingMatch::InitMatchMapList() {
    // A filled list is kept across openings, and the chosen map with it.
    if (!_ref_match_map.empty()) return;
    userData().league()->cur_ref_league()->pickPlayableMapList(
        MatchClientFactory::getClientCodeVersion(GameConst::MatchType::training), _ref_match_map);
    // Two maps make three entries, the last being the random one; a single map gets neither that
    // entry nor the selection buttons.
    const bool has_choice = _ref_match_map.size() >= 2;
    if (has_choice) _ref_match_map.push_back(RefDataManager::GetRefData<RefMatchMap>(random_map_id));
    showAll(btn_select_map, has_choice);
    // A remembered index may lie beyond a new, shorter list: 3 in a list of 3 goes back to 0.
    if (_cur_map_index >= std::ssize(_ref_match_map)) _cur_map_index = 0;
    SetMapInfo();
}

const Rows<RefMatchMap>& UIBotTrainingMatch::GetSelectMapList() {
    InitMatchMapList();
    return _ref_match_map;
}

void UIBotTrainingMatch::SetMapInfo() {
    if (!_ref_match_map.empty()) modes::showMap(_ref_match_map.at(_cur_map_index)->id, img_cur_map, txt_map_name);
    setShown(btn_map_info, false);
}

void UIBotTrainingMatch::OnBtnDifficulty(int difficulty) {
    showOnly(icon_check, difficulty);
    _cur_difficulty = difficulty;
    txt_difficulty->setKey(difficulty_keys.at(difficulty));
}

void UIBotTrainingMatch::OnBtnStartMatch() {
    // Turned off at once, so that a second press cannot start another match.
    btn_start->interactable = false;
    try {
        BindLocalAIData();
        // An empty list makes at() throw in the Select methods, which ends in the handler below
        // just like a failed creation.
        MatchClientFactory::getSingleton()->createTraining(SelectMapId(), player->selected_hero_id(), SelectAIHero(),
                                                           SelectAIBotId(), _cur_difficulty);
    } catch (const std::exception& error) {
        logWarning(std::string("training could not start: ") + error.what());
        btn_start->interactable = true;
        return UnbindLocalAIDAta();
    }
    LocalPref::setIntPrivate(Const::PrefID_Castle_Inform_Soldier, 1);
    player->DelayHideSkinUI(0.09f);
    opponent->DelayHideSkinUI(0.09f);
}

void UIBotTrainingMatch::OnBtnClose() {
    TurnOnManager::Show_UI();
    Hide();
}

void UIBotTrainingMatch::BindLocalAIData() {
    if (ai_data_loader) ai_data_loader->BindAIData();
}

void UIBotTrainingMatch::UnbindLocalAIDAta() {
    if (ai_data_loader) ai_data_loader->UnbindAIData();
}

void UIBotTrainingMatch::OnPlayerEdgeAni() {
    player->OnActiveSelectHeroEdge();
}

void UIBotTrainingMatch::OnAnimEventEnalbeHeroPortrait(bool enabled) {
    player->OnEnableHeroPortait(enabled);
    opponent->OnEnableHeroPortait(enabled);
}

bool UIBotTrainingMatch::from_game_mode_() {
    return UIMenuPage::instance()->GetCurPage() == LobbyTab::adventure;
}

void UIBotTrainingMatch::InitRefBotList() {
    _ref_bot_list.clear();
    for (const auto& [id, bot] : allRows<RefBot>()) _ref_bot_list.push_back(bot);
}

void UIBotTrainingMatch::stepMap(int step) {
    _cur_map_index = modes::stepAround(_cur_map_index, step, _ref_match_map.size());
    SetMapInfo();
}

void UIBotTrainingMatch::stepDifficulty(int step) {
    // The number of check icons sets how many difficulties there are to step through.
    OnBtnDifficulty(modes::stepAround(_cur_difficulty, step, icon_check.size()));
}

void UIBotTrainingMatch::removeHeroSkins() {
    player->RemoveHeroSkin();
    opponent->RemoveHeroSkin();
}

// With the random entry chosen, a list of 12, 1000, 15 and 1 leaves 12 and 15 to draw from. Map
// 1000 can still be chosen directly.
int UIBotTrainingMatch::SelectMapId() const {
    if (const int chosen = _ref_match_map.at(_cur_map_index)->id; chosen != random_map_id) return chosen;
    std::vector<int> ids;
    for (const auto& map : _ref_match_map)
        if (map->id != random_map_id && map->id != undrawn_map_id) ids.push_back(map->id);
    // Range is given the size itself as its bound, whereas Util::IntRandom below gets the size
    // less one; keep this in mind when swapping them.
    return ids.at(Random::Range(0, static_cast<int>(ids.size())));
}

// Without a selected card, the hero is drawn from those ids between 1000 and 1007 that belong to
// heroes.
int UIBotTrainingMatch::SelectAIHero() const {
    if (opponent->selected_hero_card()) return opponent->selected_hero_id();
    std::vector<int> heroes;
    for (int id = first_fallback_hero; id <= last_fallback_hero; ++id)
        if (RefActor::IsHero(id)) heroes.push_back(id);
    return heroes.at(Util::IntRandom(0, static_cast<int>(heroes.size()) - 1));
}

// Returns the key of the drawn row, not its position in the list.
int UIBotTrainingMatch::SelectAIBotId() const {
    return _ref_bot_list.at(Util::IntRandom(0, static_cast<int>(_ref_bot_list.size()) - 1))->GetKey();
}

}  // namespace tarnhold
