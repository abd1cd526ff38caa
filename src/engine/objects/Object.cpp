#include "engine/objects/Object.h"

#include <utility>

namespace tarnhold::engine {
namespace {
std::vector<std::uint32_t> free_places;
int last_id = 0;
}  // namespace

// The first place stays empty: handles that were never set point there.
std::vector<Object::Place> Object::places(1);

Object::Object() : _id(++last_id) {
    if (free_places.empty()) {
        _place = static_cast<std::uint32_t>(places.size());
        places.emplace_back();
    } else {
        _place = free_places.back();
        free_places.pop_back();
    }
    places[_place] = {this, _id};
}

Object::~Object() {
    expire();
}

void Object::expire() {
    if (expired()) return;
    places[_place] = {};
    free_places.push_back(_place);
}

bool Object::expired() const {
    return places[_place].id != _id;
}

}  // namespace tarnhold::engine
