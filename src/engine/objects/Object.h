#pragma once

#include <cstdint>
#include <vector>

namespace tarnhold::engine {

// What handles can refer to: nodes and components. Ids start at 1 and are never used again.
class Object {
public:
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    int id() const { return _id; }

protected:
    // From now on every handle to this object reads as none.
    void expire();
    bool expired() const;

private:
    friend class Handle;

    struct Place {
        Object* object = nullptr;
        int id = 0;
    };
    // One place for each living object; places are used again, ids aren't.
    static std::vector<Place> places;

    int _id;
    std::uint32_t _place;
};

}  // namespace tarnhold::engine
