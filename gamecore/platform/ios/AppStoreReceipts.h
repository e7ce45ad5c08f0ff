#pragma once
#include <string>
#include <vector>

/// Proofs of purchases in the App Store, kept for the server until it has checked them; each owner has his own. Only
/// debug builds keep any.
namespace AppStoreReceipts {
void addReceipt(const std::string& owner, const std::string& receipt);    // the server is told a little later
std::vector<std::string> getCurrentReceiptKey(const std::string& owner);  // digests, oldest first
void deleteInvalidKey(const std::string& owner, const std::vector<std::string>& digests);
void requestReceiptInfo(const std::string& owner);  // what the server thinks of them
void validReceiptInfoBymd5(const std::string& digest);
void validReceiptInfo(const std::string& receipt);
}  // namespace AppStoreReceipts
