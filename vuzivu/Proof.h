#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

/// Who made something, and whether it is whole. All values are lower-case hexadecimal digits.
namespace vuzivu {

std::string sha256(std::string_view bytes);
/// Empty when the file cannot be read.
std::string sha256OfFile(const std::filesystem::path& file);
/// Proves nothing against somebody who means harm.
std::string md5(std::string_view bytes);
std::string md5OfFile(const std::filesystem::path& file);

/// An Ed25519 signature.
bool isSigned(std::string_view text, std::string_view signature, std::string_view publicKey);

/// A new key pair; the secret half leaves the process never.
class SigningKey {
public:
    SigningKey();
    std::string publicKey() const;
    std::string sign(std::string_view text) const;

private:
    std::shared_ptr<void> key_;
};

}  // namespace vuzivu
