/*
 * Keeps a map of texts in one file sealed with AES-256-GCM, under a random key that lies in a
 * second file beside it. Nothing is cached: a get reads, decrypts and parses the files anew, and a
 * set does the same before it writes the merged whole back. Inside the seal the pairs are
 * length-prefixed texts, written by put and read by take in the same order. One instance serves
 * the process, made at the first call of credentials() unless another was set before.
 */
#include "engine/storage/Credentials.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <charconv>
#include <optional>

#include "core/base/Error.h"
#include "engine/storage/Files.h"

namespace tarnhold::engine {
namespace {

constexpr int key_size = 32, nonce_size = 12, tag_size = 16;

struct FreeCipher {
    void operator()(EVP_CIPHER_CTX* cipher) const { EVP_CIPHER_CTX_free(cipher); }
};
using Cipher = std::unique_ptr<EVP_CIPHER_CTX, FreeCipher>;

unsigned char* bytes(std::string& text, std::size_t at = 0) {
    return reinterpret_cast<unsigned char*>(text.data() + at);
}
const unsigned char* bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

std::string randomBytes(int count) {
    std::string random(static_cast<std::size_t>(count), '\0');
    if (RAND_bytes(bytes(random), count) != 1) throw Error("no random bytes");
    return random;
}

// nonce, tag, then the content
std::string encrypt(std::string_view content, std::string_view key) {
    // A fresh nonce for each call, since GCM must not use one twice under the same key. The
    // content keeps its length when encrypted: 100 bytes become 12 + 16 + 100 = 128.
    std::string sealed = randomBytes(nonce_size);
    sealed.resize(nonce_size + tag_size + content.size());
    const Cipher cipher(EVP_CIPHER_CTX_new());
    int done = 0;
    // The tag exists only after the final step, so it is fetched last and put into the gap left
    // for it.
    const bool whole =
        EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytes(key), bytes(sealed)) == 1 &&
        EVP_EncryptUpdate(cipher.get(), bytes(sealed, nonce_size + tag_size), &done, bytes(content),
                          static_cast<int>(content.size())) == 1 &&
        EVP_EncryptFinal_ex(cipher.get(), bytes(sealed, sealed.size()), &done) == 1 &&
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, tag_size, bytes(sealed, nonce_size)) == 1;
    if (!whole) throw Error("credentials can't be encrypted");
    return sealed;
}

// None when the text is shorter than 28 bytes, the key has the wrong length or the tag doesn't
// match. The final step compares the tag, so it has to be set before, and the decrypted content is
// given out only once that step agrees.
std::optional<std::string> decrypt(std::string sealed, std::string_view key) {
    if (sealed.size() < nonce_size + tag_size || key.size() != key_size) return {};
    std::string content(sealed.size() - nonce_size - tag_size, '\0');
    const Cipher cipher(EVP_CIPHER_CTX_new());
    int done = 0;
    const bool whole =
        EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytes(key), bytes(sealed)) == 1 &&
        EVP_DecryptUpdate(cipher.get(), bytes(content), &done, bytes(sealed, nonce_size + tag_size),
                          static_cast<int>(content.size())) == 1 &&
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, tag_size, bytes(sealed, nonce_size)) == 1 &&
        EVP_DecryptFinal_ex(cipher.get(), bytes(content, content.size()), &done) == 1;
    return whole ? std::optional(std::move(content)) : std::nullopt;
}

// "abc" becomes "3:abc". With the length in front a text may itself hold colons, digits or null
// bytes.
void put(std::string& content, std::string_view text) {
    (content += std::to_string(text.size()) += ':') += text;
}
std::string take(std::string_view& content) {
    std::size_t size = 0;
    const auto [end, error] = std::from_chars(content.data(), content.data() + content.size(), size);
    content.remove_prefix(static_cast<std::size_t>(end - content.data()));
    // For "3:abc" four bytes are left after the number, and 3 fits into 4 - 1. The test for empty
    // comes first, as the subtraction would wrap around.
    if (error != std::errc() || content.empty() || size > content.size() - 1) throw FormatError();
    std::string text(content.substr(1, size));
    content.remove_prefix(1 + size);
    return text;
}

class CredentialFiles : public Credentials {
public:
    explicit CredentialFiles(std::string folder)
        : _entries_file(folder + "/credentials"), _key_file(folder + "/credentials.key") {}

    std::string get(std::string_view key) override {
        const Entries entries = load();
        const auto found = entries.find(key);
        return found == entries.end() ? std::string() : found->second;
    }
    void set(const Entries& changed) override {
        Entries entries = changed;
        // merge adds only keys that aren't there yet, so the changed ones win: {a: 2} over a
        // stored {a: 1, b: 3} gives {a: 2, b: 3}.
        entries.merge(load());
        save(entries);
    }
    // The key file stays, and the next save uses it again.
    void clear() override { files::remove(_entries_file); }

private:
    Entries load() const {
        Entries entries;
        // A missing file counts as an empty text, which decrypt refuses as too short, so the first
        // start simply finds no entries.
        const auto content = decrypt(files::read(_entries_file).value_or(""), files::read(_key_file).value_or(""));
        if (!content) return entries;
        for (std::string_view rest = *content; !rest.empty();) {
            // The key needs a statement of its own: in an assignment the right side is evaluated
            // first, which would take the value before its key.
            std::string key = take(rest);
            entries[std::move(key)] = take(rest);
        }
        return entries;
    }

    void save(const Entries& entries) const {
        std::string key = files::read(_key_file).value_or("");
        if (key.size() != key_size) {
            key = randomBytes(key_size);
            // The key is on disk before anything is encrypted with it. A crash in between costs
            // nothing more, as no key of the right length was there for the old entries.
            files::replace(_key_file, key, files::Readers::own_user);
        }
        std::string content;
        for (const auto& [name, text] : entries) {
            put(content, name);
            put(content, text);
        }
        files::replace(_entries_file, encrypt(content, key), files::Readers::own_user);
    }

    std::string _entries_file, _key_file;
};

std::unique_ptr<Credentials> process_credentials;

}  // namespace

std::unique_ptr<Credentials> openCredentialFiles(std::string folder) {
    return std::make_unique<CredentialFiles>(std::move(folder));
}

Credentials& credentials() {
    if (!process_credentials) process_credentials = openCredentialFiles(folders().persistent);
    return *process_credentials;
}
void setCredentials(std::unique_ptr<Credentials> credentials) {
    // Destroys the previous object, so references from credentials() end here. After a null
    // pointer the next call opens the files again.
    process_credentials = std::move(credentials);
}

}  // namespace tarnhold::engine
