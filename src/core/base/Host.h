#pragma once

#include "core/base/Ptr.h"

namespace tarnhold {

// What a lower folder asks of a higher one. Where nobody answers, a plain T does.
template <class T>
class Host {
public:
    static T& current() {
        static T nobody;
        return _host ? *_host : nobody;
    }
    // none: nobody answers
    static void set(Ptr<T> host) { _host = host; }

private:
    static inline Ptr<T> _host;
};

}  // namespace tarnhold
