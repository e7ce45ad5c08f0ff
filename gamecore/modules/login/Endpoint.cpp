/*
 * Builds the web addresses the game asks and tells them which edition and which device is asking.
 * The domain set by setDomain, or else one from the native side, gets a page and escaped values;
 * edition supplies the platform and channel among such values. Device gives a lasting number and
 * the names of model and system, of which the number also decides whether this is a developer's
 * device. That check has to run before edition and isDeveloper, which read its result.
 */
#include "gamecore/modules/login/Endpoint.h"

#include <sys/utsname.h>

#include <algorithm>
#include <random>

#include "engine/base/Singleton.h"
#include "engine/files/Settings.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/config/CommonConfig.h"
#include "gamecore/config/device.h"
#include "gamecore/manager/Native.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/platform/ios/SdkScriptInterface.h"
#include "gamecore/util/Text.h"

namespace {

// Percent-encodes the text byte by byte and keeps letters, digits and -._~ as they are: "a b&c"
// becomes "a%20b%26c". A character of several UTF-8 bytes gets one code for each byte.
std::string escaped(std::string_view text) {
    constexpr char kHex[] = "0123456789ABCDEF";
    std::string out;
    // Unsigned, because a negative char would be undefined for isalnum and give a wrong index into
    // kHex.
    for (const unsigned char c : text) {
        if (std::isalnum(c) || std::strchr("-._~", c)) out += char(c);
        else out += {'%', kHex[c >> 4], kHex[c & 15]};
    }
    return out;
}

// A type of its own, so that its singleton is shared with no other string.
struct Domain {
    std::string url;
};
std::string& gDomainURL() { return singleton<Domain>().url; }

// Compares beginnings only, so "developer" and "development" both count.
bool isDeveloperWord(std::string_view word) { return word.starts_with("develo") || word.starts_with("iosdev"); }

/// Set on a device by hand.
std::string platformSetting() {
    // Any other word in the setting counts as none.
    const std::string word(trimmed(Settings::getText("ccplatformname")));
    return isDeveloperWord(word) ? word : std::string();
}

}  // namespace

void Endpoint::setDomain(std::string address) { gDomainURL() = std::move(address); }

// The page has to bring its own slash, as those at the end of the domain are cut off. Page "/list"
// with a=1 and b="2 3" ends in "/list?a=1&b=2%203". Names are not escaped, only values.
std::string Endpoint::address(std::string_view page, const Values& values) {
    std::string out = gDomainURL().empty() ? msd().callBackForScript(1) : gDomainURL();
    while (out.ends_with('/')) out.pop_back();
    out += page;
    char sign = '?';
    for (const auto& [name, value] : values) {
        // Gives the question mark for the first value and an ampersand for those after it.
        out += std::exchange(sign, '&');
        out.append(name) += '=' + escaped(value);
    }
    return out;
}

// Later rules win over earlier ones: the device's setting or else the game's platform, then the
// special cases of that platform, then the configured name, and last the one selected by hand. The
// order of these steps is therefore the order of their rank.
Endpoint::Values Endpoint::edition() {
    const DataGlobalState& data = DataGlobal();
    std::string platform = platformSetting(), channel = "all";
    if (platform.empty()) platform = data.gamePlatForm;
    if (data.gamePlatForm == "xx_xx_xx") channel = data.ChannelNumber;
    if (data.gamePlatForm == "all" || data.isDevelopDevice) platform = "developer";
    else if (data.gamePlatForm == "debugiosany") platform = "iosdev";
    else if (data.gamePlatForm == "weixin") platform = "qq";
    if (!CommonConfig().platform_name.empty()) {
        platform = CommonConfig().platform_name;
        // The 12 is the length of "debugrelease": "x_debugrelease" becomes "x_debug".
        if (const size_t at = platform.find("debugrelease"); at != platform.npos) platform.replace(at, 12, "debug");
        channel = "all";
    }
    // Replaces only the platform; the channel stays as found above.
    if (!data.manulSelectPlatform.empty()) platform = data.manulSelectPlatform;
    return {{"platform", platform}, {"channelnumber", channel}};
}

// On a desktop the platform's name decides: with "ios" somewhere in it the answer is ios,
// otherwise android.
std::string Endpoint::deviceKind() {
    const Platform platform = GameGlobal().targetPlatform;
    if (platform != Platform::Desktop) return platform == Platform::Ios ? "ios" : "android";
    return DataGlobal().gamePlatForm.find("ios") != std::string::npos ? "ios" : "android";
}

bool Endpoint::isDeveloper() {
    // a player finds the setting, too, so it opens nothing in a release
    return isDeveloperWord(DataGlobal().gamePlatForm) || DataGlobal().isDevelopDevice ||
           (GameGlobal().isDebug && !platformSetting().empty());
}

void Endpoint::detectDevelopDevice() {
    const auto& all = kDevelopDevices;
    DataGlobal().isDevelopDevice =
        Settings::getText("nodevice") != "nodevice" && std::find(all.begin(), all.end(), Device::facNo()) != all.end();
}

void Endpoint::fetch(const std::string& url, vuzivu::Http::Done done) { msd().httpGet(url, {}, std::move(done)); }

std::string Endpoint::unescapedHtml(std::string text) {
    // The ampersand comes last: "&amp;lt;" has to become "&lt;", and decoded first it would go on
    // to become "<".
    constexpr std::pair<const char*, const char*> kSigns[] = {{"&quot;", "\""}, {"&#039;", "'"}, {"&#39;", "'"},
                                                              {"&lt;", "<"},    {"&gt;", ">"},   {"&amp;", "&"}};
    for (const auto& [code, sign] : kSigns)
        for (size_t at = 0; (at = text.find(code, at)) != text.npos; ++at) text.replace(at, std::strlen(code), sign);
    return text;
}

// Accepts digits with single dots between them: "7" and "1.20.3" pass; "", ".1", "1." and "1..2"
// don't.
bool Endpoint::isVersion(std::string_view text) {
    return !text.empty() && text.front() != '.' && text.back() != '.' && text.find("..") == text.npos &&
           std::all_of(text.begin(), text.end(), [](char c) { return (c >= '0' && c <= '9') || c == '.'; });
}

// Found once and then kept for the whole run. The phone's own number comes first, then a saved one
// of 32 characters, and only then a random one.
const std::string& Device::facNo() {
    struct Number {
        std::string text = Settings::getText("facno");
        Number() {
            // a phone knows itself again after the game was installed anew
            const bool isIos = GameGlobal().targetPlatform == Platform::Ios;
            const auto own = isIos ? Bridge::call(Bridge::kIosApp, "getSFHFKey",
                                                  {{"username", "username"}, {"serviceName", "serviceName"}})
                                   : Bridge::call(Bridge::kActivity, "getUniID");
            const std::string_view known = trimmed(own ? *own : std::string_view());  // phones end it with a line end
            if (!known.empty()) text = known;
            // A number from the phone is taken at any length and not saved. A saved one of another
            // length than 32 is thrown away and replaced.
            if (text.size() == 32 || !known.empty()) return;
            text.clear();
            std::random_device dice;
            while (text.size() < 32) text += "0123456789ABCDEF"[dice() & 15];
            // Saved, so that the next start finds the same number.
            Settings::setText("facno", text);
        }
    };
    return singleton<Number>().text;
}

static const utsname& machine() {
    static const utsname here = [] {
        // Zeroed first, so the names are empty strings if uname fails.
        utsname u{};
        uname(&u);
        return u;
    }();
    return here;
}
/// Phones know what they are called; what they run on would be the same for most of them.
static std::string told(const char* key, const std::string& otherwise) {
    // Only Android is asked through the activity, where a missing answer counts as empty; an empty
    // name leads to the uname value given by the caller.
    const std::string own = GameGlobal().targetPlatform == Platform::Android
                                ? Bridge::call(Bridge::kActivity, "getDeviceInfByKey", {key}).value_or(std::string())
                                : SdkScriptInterface::getDeviceInfo(key);
    return own.empty() ? otherwise : own;
}
std::string Device::model() { return told("MODEL", machine().machine); }
std::string Device::system() { return told("SYSTEM_INF", std::string(machine().sysname) + " " + machine().release); }
