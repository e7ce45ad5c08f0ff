#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "gamecore/ui/BaseLayer.h"

/// Somebody to join or to invite, as the list shows him.
struct TeamRow {
    int64_t id = 0;
    std::array<std::string, 3> texts;
    std::string state;
    bool isBusy = false, isFull = false;
    std::string name;  // on his sign
    int category = 0;  // his class, where the server tells it
    bool operator==(const TeamRow&) const = default;
};

/// A list of teams or players that follows who is there, each with a button.
class TeamListPage : public BaseLayer {
public:
    struct Options {
        std::function<std::vector<TeamRow>()> rows;  // asked every second
        std::function<void()> everySecond;
        const char* button;
        std::function<void(int64_t id)> act;
        const char* empty;
        std::function<void(const TeamRow& row, Vec2 at)> choose;          // a tap beside the button
        std::vector<std::pair<const char*, std::function<void()>>> more;  // buttons below
    };
    TeamListPage(Size room, Options options);
    void onEnter() override;

protected:
    void refresh() override;

private:
    Options options_;
    std::vector<TeamRow> rows_;
    class TableView* list_ = nullptr;
    Node* none_ = nullptr;
};
