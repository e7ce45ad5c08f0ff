#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <unordered_set>

#include "engine/node/Ref.h"

/// State that several features share and none owns. What one feature owns lives in its model.
struct DataGlobalState {
    DataGlobalState();
    std::string gamePlatForm;            // edition id; a developer may choose another one on the login screen
    std::string chatGroupChannel;        // edition id of the chat groups
    std::string ChannelNumber = "arpg";  // of the store this build is for; the standard one has none
    std::string manulSelectPlatform;     // that choice; write it through setManulSelectPlatform
    int myCategory = 1, mySex = 1;
    int64_t myId = 1;
    std::unordered_set<std::string> segCache;  // resource files that are not on the device yet
    std::map<int, int> actlist_list;           // activity → 1 open, 2 closed
    bool is_cross_server = false;
    bool month_vip = false;
    int month_vip_lv = 0;
    std::function<void()> change_map_callback;  // runs once when the next map change is complete
    std::string server_maintain_str = "停机维护中";
    bool beforeLoadingView = true;
    std::string agent_name, reloginToken;
    bool isDevelopDevice = false;
    bool isCouldNotUseItem = false;
    bool isSingleMan = false;  // as the marriage record tells
    int childrenNum = 0;
    Ref<> blackLayer;  // shared dimming layer that tooltip and quest dialog hide while they are shown

    void setManulSelectPlatform(std::string platform);

    // editions by rule; they answer for the id the client was built with. What else they differ in: platform/Edition.h
    bool isdebugPlatform() const;
    bool isNoSdkPlatform() const;
    bool isQRLogin() const;  // the account comes from a scanned picture
    bool isNeedStartMovie() const;
    bool isAppstore() const;

    int getCppVersion() const;
    int getWiVersion() const;
    bool largeThenVersion_0_2_7() const { return getWiVersion() >= 2007; }
    bool largeThenVersion_0_2_8() const { return getWiVersion() >= 2008; }
    bool largeThenVersion_0_3_2() const { return getWiVersion() >= 3002; }
};
DataGlobalState& DataGlobal();
