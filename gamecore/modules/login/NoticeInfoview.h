#pragma once
#include <string>
#include <vector>

#include "gamecore/modules/login/FullScreenView.h"

/// The operator's announcements, one page for each kind.
class NoticeInfoview : public FullScreenView {
public:
    static constexpr int kZ = 1001;
    NoticeInfoview();
    void onEnter() override;
    void onCloseClickedHandler() override;
    /// Rich text; "#####" stands between the pages.
    void show(std::string text);

private:
    void getNotice(int attempt);
    void changeTab(int index);

    Node *window_ = nullptr, *page_ = nullptr;
    std::vector<std::string> contents_;
};
