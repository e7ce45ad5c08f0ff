#include "gamecore/DataGlobal.h"

#include <cstdlib>

#include "engine/base/Singleton.h"
#include "gamecore/manager/Native.h"

DataGlobalState& DataGlobal() { return singleton<DataGlobalState>(); }

static std::string edition() { return msd().callBackForScript(2); }

DataGlobalState::DataGlobalState() : gamePlatForm(edition()), chatGroupChannel(gamePlatForm) {}

void DataGlobalState::setManulSelectPlatform(std::string platform) {
    // the desktop build talks in the groups of the edition it pretends to be
    if (!platform.empty()) chatGroupChannel = platform;
    manulSelectPlatform = std::move(platform);
}

bool DataGlobalState::isdebugPlatform() const {
    const std::string id = edition();
    return id.starts_with("debug") || id == "all";
}
bool DataGlobalState::isNoSdkPlatform() const {
    const std::string id = edition();
    return id == "qudaoceshi" || id == "banshudebug" || id == "xinbantiyan" || isdebugPlatform();
}
bool DataGlobalState::isAppstore() const {
    const std::string id = edition();
    const size_t first = id.find('_'), second = first == id.npos ? first : id.find('_', first + 1);
    return second != id.npos && id.find('_', second + 1) == id.npos && id.compare(first + 1, 11, "iosappstore") == 0;
}
int DataGlobalState::getCppVersion() const { return std::atoi(msd().callBackForScript(8).c_str()); }
int DataGlobalState::getWiVersion() const { return std::atoi(msd().callBackForScript(9).c_str()); }
