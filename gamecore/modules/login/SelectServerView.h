#pragma once
#include <vector>

#include "gamecore/modules/login/FullScreenView.h"
#include "gamecore/modules/login/ServerList.h"

class TableView;

/// The servers in groups of eight, the newest first, and those the player knows already.
class SelectServerView : public FullScreenView {
public:
    static constexpr int kZ = 10;
    SelectServerView();
    void onEnter() override;
    void onCloseClickedHandler() override;

    /// The entries of each group. The first holds what is left over, all others eight.
    static std::vector<std::vector<ServerEntry>> groupsOf(const std::vector<ServerEntry>& servers);
    /// "17—19服" for group `index` (from 0); servers count from the oldest.
    static std::string groupLabel(size_t servers, size_t index);

private:
    void updateView();
    void showGroup(int index);
    void showOwn();
    void buildSearch();
    void search(const std::string& text);
    enum class List { Group, Own, Found };
    void showGrid(std::vector<ServerEntry> servers, List list);

    Node *window_ = nullptr, *content_ = nullptr;
    TableView *groupList_ = nullptr, *grid_ = nullptr;
    Node* ownLight_ = nullptr;
    std::vector<std::vector<ServerEntry>> groups_;
    int group_ = -1;
    bool hasRecent_ = false;
};
