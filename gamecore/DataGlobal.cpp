#include "gamecore/DataGlobal.h"

#include <cstdlib>

#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Native.h"

DataGlobalState& DataGlobal() { return singleton<DataGlobalState>(); }

static std::string editionId() { return msd().callBackForScript(2); }

DataGlobalState::DataGlobalState() : gamePlatForm(editionId()), chatGroupChannel(gamePlatForm) {}

void DataGlobalState::setManulSelectPlatform(std::string platform) {
    // a desktop talks in the groups of the edition it pretends to be
    if (!platform.empty() && GameGlobal().targetPlatform == Platform::Desktop) chatGroupChannel = platform;
    manulSelectPlatform = std::move(platform);
}

bool DataGlobalState::isdebugPlatform() const {
    const std::string id = editionId();
    return id.starts_with("debug") || id == "all";
}
bool DataGlobalState::isNoSdkPlatform() const {
    const std::string id = editionId();
    return id == "qudaoceshi" || id == "banshudebug" || id == "xinbantiyan" || isdebugPlatform();
}
bool DataGlobalState::isQRLogin() const {
    return GameGlobal().targetPlatform == Platform::Android && editionId() == "saomabangding";
}
bool DataGlobalState::isNeedStartMovie() const {
    const Platform platform = GameGlobal().targetPlatform;
    return platform == Platform::Ios || (platform == Platform::Android && isdebugPlatform());
}
bool DataGlobalState::isAppstore() const {
    const std::string id = editionId();
    const size_t first = id.find('_'), second = first == id.npos ? first : id.find('_', first + 1);
    return second != id.npos && id.find('_', second + 1) == id.npos && id.compare(first + 1, 11, "iosappstore") == 0;
}
int DataGlobalState::getCppVersion() const { return std::atoi(msd().callBackForScript(8).c_str()); }
int DataGlobalState::getWiVersion() const { return std::atoi(msd().callBackForScript(9).c_str()); }
