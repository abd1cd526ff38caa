#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace tarnhold::engine {

// Access keys and the like, by text key: apart from the store, unreadable for others, never logged.
class Credentials {
public:
    virtual ~Credentials() = default;
    // empty when absent or unreadable
    virtual std::string get(std::string_view key) = 0;
    // All of them or none, whatever happens meanwhile.
    using Entries = std::map<std::string, std::string, std::less<>>;
    virtual void set(const Entries& entries) = 0;
    // Works on a full disk, too.
    virtual void clear() = 0;
};

// Two files in the folder that only their user may read: the entries, encrypted, and their key.
std::unique_ptr<Credentials> openCredentialFiles(std::string folder);

// The process's credentials: files in the persistent folder unless the platform brings a key store.
Credentials& credentials();
void setCredentials(std::unique_ptr<Credentials> credentials);

}  // namespace tarnhold::engine
