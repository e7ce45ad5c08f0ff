#include "gamecore/update/UpdatePage.h"

#include "engine/files/Settings.h"
#include "gamecore/BuildSettings.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/Version.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Native.h"
#include "gamecore/util/Text.h"

namespace {

std::string channelId() { return msd().callBackForScript(2); }

bool isDirect(std::string_view channel) {
    std::istringstream words(BuildSettings::get("directChannels"));
    for (std::string word; words >> word;)
        if (channel.starts_with(word)) return true;
    return false;
}

/// A developer sends his device elsewhere; a player's settings do nothing.
std::string overridden() {
    if (!GameGlobal().isDebug || trimmed(Settings::getText("ccplatformname")) != "developer") return {};
    const std::string other = Settings::getText("vkzi772fnc");
    return trimmed(other).empty() ? std::string() : std::string(trimmed(other)) + channelId();
}

std::string withoutSlash(std::string address) {
    while (address.ends_with('/')) address.pop_back();
    return address;
}

}  // namespace

std::string UpdatePage::globalGetDomainURL(int attempt, int group) {
    constexpr int kKnowsItsAddress = 3007;
    const std::string native = msd().callBackForScript(1), host = withoutSlash(BuildSettings::get("updateHost"));
    const bool isNativesTurn = (attempt + group - 1) / group % 2 == 0;
    if ((isNativesTurn && DataGlobal().getWiVersion() >= kKnowsItsAddress) || host.empty() || isDirect(channelId()))
        return native;
    const bool isDesktop = GameGlobal().targetPlatform == Platform::Desktop;
    return host + (isDesktop ? "/debugserverlists/" : "/") + channelId() + "/";
}

UpdatePage::Addresses UpdatePage::addresses(int attempt) {
    Addresses a;
    a.base = globalGetDomainURL(attempt);
    a.root = withoutSlash(overridden().empty() ? a.base : overridden());
    const std::string channel = channelId(), &store = DataGlobal().ChannelNumber;
    const bool isIos = GameGlobal().targetPlatform == Platform::Ios;
    const bool hasOwnFolder = isIos && !store.empty() && (channel == "iosany" || channel == "iosanydeveloper");
    a.packages = a.root + (isIos ? "/ios" : "/android") + (hasOwnFolder ? vuzivu::encodeUrl(store) : "") + "/";
    a.page = a.root + (isIos ? "/ios" : "/android") + "/version.php?channelnumber=" + vuzivu::encodeUrl(store) +
             "&version=" + Version().currentVersion;
    return a;
}

void UpdatePage::ask(const std::string& page, Heard heard) {
    // an update may not hold up the start for long
    const vuzivu::HttpOptions hasty{.connectTimeout = std::chrono::seconds(3), .maxSize = 1 << 20};
    msd().httpGet(page, hasty, [heard = std::move(heard)](const vuzivu::HttpResult& reply) {
        Manifest manifest;
        const auto read =
            reply.ok() ? manifest.read(reply.body, BuildSettings::get("updateKey")) : Manifest::Answer::NotOurs;
        if (read == Manifest::Answer::Forged) gprint("the update page is not signed by us");
        heard(read == Manifest::Answer::Good     ? Answer::Good
              : read == Manifest::Answer::Forged ? Answer::Forged
                                                 : Answer::Unreachable,
              manifest);
    });
}
