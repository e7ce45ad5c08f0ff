/*
 * Computes SHA-256 and MD5 digests and makes and checks Ed25519 signatures with OpenSSL's EVP
 * functions. Bytes leave as lower-case hexadecimal through `hexOf` and come back through
 * `bytesOf`, so what `SigningKey` returns can go straight into `isSigned`. `Digest` serves both
 * the digests of memory and those of files.
 */
#include "vuzivu/Proof.h"

#include <openssl/evp.h>

#include <fstream>
#include <optional>
#include <vector>

namespace vuzivu {
namespace {

using Bytes = std::vector<unsigned char>;
using Context = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;
using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;

std::string hexOf(const unsigned char* bytes, size_t size) {
    constexpr char kDigits[] = "0123456789abcdef";
    std::string text;
    for (size_t i = 0; i < size; ++i) text += {kDigits[bytes[i] >> 4], kDigits[bytes[i] & 15]};
    return text;
}

// Decodes exactly `size` bytes; a wrong length, an upper-case letter or any other character gives
// nothing.
std::optional<Bytes> bytesOf(std::string_view hex, size_t size) {
    if (hex.size() != size * 2) return {};
    Bytes bytes(size);
    for (size_t i = 0; i < hex.size(); ++i) {
        const char c = hex[i];
        const int digit = c >= '0' && c <= '9' ? c - '0' : c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
        if (digit < 0) return {};
        // The first digit of a pair is moved up by the second: "a7" makes 10, then 10 << 4 | 7 =
        // 167.
        bytes[i / 2] = static_cast<unsigned char>(bytes[i / 2] << 4 | digit);
    }
    return bytes;
}

const unsigned char* data(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

// Good for one digest: `text` finishes the context, so nothing may be added after it.
class Digest {
public:
    explicit Digest(const EVP_MD* kind) { EVP_DigestInit_ex(context_.get(), kind, nullptr); }
    void add(std::string_view bytes) { EVP_DigestUpdate(context_.get(), bytes.data(), bytes.size()); }
    std::string text() {
        unsigned char out[EVP_MAX_MD_SIZE];
        unsigned size = 0;
        EVP_DigestFinal_ex(context_.get(), out, &size);
        return hexOf(out, size);
    }

private:
    Context context_{EVP_MD_CTX_new(), EVP_MD_CTX_free};
};

std::string digestOf(const std::filesystem::path& file, const EVP_MD* kind) {
    std::ifstream in(file, std::ios::binary);
    if (!in) return {};
    Digest digest(kind);
    std::vector<char> buffer(1 << 18);
    // The last read usually comes up short and fails, but its bytes still count, hence the test of
    // `gcount`. A file of 300000 bytes gives 262144, then 37856, then 0.
    while (in.read(buffer.data(), std::streamsize(buffer.size())), in.gcount() > 0)
        digest.add({buffer.data(), size_t(in.gcount())});
    // The end of the file sets other flags than `bad`, which stands for a read error. An empty
    // file thus has a proper digest, while a failure gives an empty string.
    return in.bad() ? std::string() : digest.text();
}

}  // namespace

static std::string digestOf(std::string_view bytes, const EVP_MD* kind) {
    Digest digest(kind);
    digest.add(bytes);
    return digest.text();
}
std::string sha256(std::string_view bytes) { return digestOf(bytes, EVP_sha256()); }
std::string md5(std::string_view bytes) { return digestOf(bytes, EVP_md5()); }
std::string sha256OfFile(const std::filesystem::path& file) { return digestOf(file, EVP_sha256()); }
std::string md5OfFile(const std::filesystem::path& file) { return digestOf(file, EVP_md5()); }

bool isSigned(std::string_view text, std::string_view signature, std::string_view publicKey) {
    constexpr size_t kKey = 32, kSignature = 64;
    const auto key = bytesOf(publicKey, kKey), proof = bytesOf(signature, kSignature);
    if (!key || !proof) return false;
    // Ed25519 does its own hashing, which is why no digest is named here or in the calls that sign
    // and verify.
    const Key known(EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, key->data(), key->size()), EVP_PKEY_free);
    const Context context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    // Compared with 1 because OpenSSL may also return negative numbers for errors, which would
    // pass as true. A malformed key or signature ends in false like a wrong one.
    return known && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, known.get()) == 1 &&
           EVP_DigestVerify(context.get(), proof->data(), proof->size(), data(text), text.size()) == 1;
}

// Copies of a `SigningKey` share one key, freed with the last of them. The pointer is to void, so
// the deleter has to restore the type.
SigningKey::SigningKey()
    : key_(EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519"),
           [](void* key) { EVP_PKEY_free(static_cast<EVP_PKEY*>(key)); }) {}

std::string SigningKey::publicKey() const {
    unsigned char out[32];
    size_t size = sizeof out;
    EVP_PKEY_get_raw_public_key(static_cast<EVP_PKEY*>(key_.get()), out, &size);
    return hexOf(out, size);
}

std::string SigningKey::sign(std::string_view text) const {
    const Context context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    unsigned char out[64];
    size_t size = sizeof out;
    EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, static_cast<EVP_PKEY*>(key_.get()));
    EVP_DigestSign(context.get(), out, &size, data(text), text.size());
    return hexOf(out, size);
}

}  // namespace vuzivu
