#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class EditBox;
class UIButton;

/// For developers, on the login screen: another publisher's servers, a button for each account used before on this
/// device that logs in at once, and in a build for many stores which one it shall pass for.
class LoginToolView : public BaseLayer {
public:
    LoginToolView(Size screen, std::function<void(const std::string& account)> login);

    struct Channel {
        std::string name, title;  // the platform's id, and what it is called
    };
    /// Of `gamecore/config/platname.xml`: those whose title holds the keyword, and "debug" always.
    static std::vector<Channel> channels(std::string_view xml, std::string_view keyword);

private:
    void initChannelInfor(const std::string& keyword);
    void addAccounts(const std::function<void(const std::string&)>& login);
    void addStores();
    void initIOSPlatDropBtnView(Vec2 top);
    void initAndroidPlatDropBtnView(Vec2 top);
    void openStores(Vec2 top, std::string_view phone, Size row);
    void openList();

    Layout layout_;
    std::vector<Channel> channels_;
    Node* corner_;  // the upper left one
    UIButton* channel_;
    class Label* store_ = nullptr;
    EditBox* keyword_;
};
