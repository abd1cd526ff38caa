#pragma once

#include <functional>
#include <string>

#include "core/constants/Const.h"
#include "refdata/battle/RefActor.h"
#include "ui/framework/Forward.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

struct CardItem;
class MatchClient;

// What the screens of the modes do alike.
namespace modes {

inline constexpr int default_hero = 1003, challenge_boss = 500;

int currentHero();
// The league points that open co-op.
int coopGate();

void warnOfCreateError(int error_code);
void warnOfJoinError(int error_code);
// A guest can begin nothing else until the match of the room starts or the room is gone.
void lockUntilStarted(Ref<MatchClient> guest);
// Asks for the words that go with a call to the guild, and writes them there once the chat accepts them.
void askGuildMessage(int limit, std::function<void(const std::string&)> typed);
void takeGuildMessage(std::string typed, Ref<Text> into);

// The hero of a card, the random one for none or for hero 0.
void showHero(const Shared<CardItem>& card, Ref<Image> icon, Ref<UICardHeroEdge> edge, Ref<Text> name = {});
void showMap(int map_id, Ref<Image> icon, Ref<Text> name);
void resetCloseTween(const UIBase& screen);
void goToAdventureTab();

// One step through so many entries, from the last to the first again.
constexpr int stepAround(int index, int step, std::size_t count) {
    const int size = static_cast<int>(count);
    return size == 0 ? 0 : ((index + step) % size + size) % size;
}

}  // namespace modes

}  // namespace tarnhold
