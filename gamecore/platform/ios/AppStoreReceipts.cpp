/*
 * Keeps receipts in the settings and asks the server about them. Each owner has an index, a list
 * of MD5 digests in one text, and each receipt lies under its own digest. Adding one writes both
 * and sets a timer for its check; deleting takes the receipts away first and then shortens the
 * index to fit. The two must agree, since a digest without a receipt can no longer be checked.
 */
#include "gamecore/platform/ios/AppStoreReceipts.h"

#include <algorithm>

#include "engine/files/Settings.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "proto/phone.h"
#include "vuzivu/Proof.h"

namespace {

constexpr float kFirstCheck = 35;  // seconds: by then the shop has told the server itself
constexpr std::string_view kBetween = "%%";

std::string keyOf(const std::string& owner) { return "appstorereceiptkey" + owner; }

void store(const std::string& owner, const std::vector<std::string>& digests) {
    std::string index;
    // The divider goes between digests only: "a%%b", with none at the end.
    for (const std::string& digest : digests) index += (index.empty() ? "" : std::string(kBetween)) + digest;
    Settings::setText(keyOf(owner), index);
}

}  // namespace

void AppStoreReceipts::addReceipt(const std::string& owner, const std::string& receipt) {
    if (!GameGlobal().isDebug) return;
    auto digests = getCurrentReceiptKey(owner);
    digests.push_back(vuzivu::md5(receipt));
    store(owner, digests);
    Settings::setText(digests.back(), receipt);
    // The timer has its own copy of the receipt, so the check is sent even if the stored one has
    // been deleted by then.
    TimerManager::addTimeOut([receipt](float) { validReceiptInfo(receipt); }, kFirstCheck);
}

std::vector<std::string> AppStoreReceipts::getCurrentReceiptKey(const std::string& owner) {
    std::vector<std::string> digests;
    if (!GameGlobal().isDebug) return digests;
    const std::string index = Settings::getText(keyOf(owner));
    for (size_t from = 0; from < index.size();) {
        // In "a%%b" the first round ends at 1 and goes on at 3; the second finds no divider, so
        // the end of the text, 4, closes "b". An empty index gives an empty list.
        const size_t end = std::min(index.find(kBetween, from), index.size());
        digests.push_back(index.substr(from, end - from));
        from = end + kBetween.size();
    }
    return digests;
}

void AppStoreReceipts::deleteInvalidKey(const std::string& owner, const std::vector<std::string>& invalid) {
    if (!GameGlobal().isDebug) return;
    auto digests = getCurrentReceiptKey(owner);
    for (const std::string& digest : invalid) Settings::remove(digest);
    // Judged by what is left in the settings and not by the list passed in, so digests whose
    // receipts were lost earlier go too.
    std::erase_if(digests, [](const std::string& digest) { return Settings::getText(digest).empty(); });
    store(owner, digests);
}

void AppStoreReceipts::requestReceiptInfo(const std::string& owner) {
    if (GameGlobal().isDebug) ProtoManager::send(m_appstore_receipt_info_tos{.receipts = getCurrentReceiptKey(owner)});
}

void AppStoreReceipts::validReceiptInfoBymd5(const std::string& digest) {
    if (!GameGlobal().isDebug) return;
    const std::string receipt = Settings::getText(digest);
    if (receipt.empty()) debugprint("no such receipt");
    else validReceiptInfo(receipt);
}

void AppStoreReceipts::validReceiptInfo(const std::string& receipt) {
    if (GameGlobal().isDebug)
        ProtoManager::send(m_appstore_receipt_verify_tos{.md5 = vuzivu::md5(receipt), .receipt = receipt});
}
