#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/ui/BaseLayer.h"

/// How one comes to a contest: who or what waits there, when it is held, from which level, its rules, what there is to
/// win, and "进入战场". It stands on a page of its window. Whether he may enter decides the server.
///     make<ContestEntry>(room, ContestEntry::Options{.activities = {57}, .rules = 113, .enter = [] { … }})
class ContestEntry : public BaseLayer {
public:
    struct Button {
        std::string text;
        std::function<void()> press;
        std::function<bool()> notice{};  // a tap pays now
    };
    struct Options {
        std::vector<int> activities;  // rows of `activity`: days, hours and level; a guide points at the door meanwhile
        int rules = 0;                // row of `gameDesc`; or
        std::string rulesText{};      // as another table has them
        std::function<void()> enter;
        int monster = 0;             // who stands there, before the land if there is one
        int land = 0;                // where it is held; or
        std::string picture{};       // 420 x 300
        GoodsList rewards{};         // none: those of the activity
        std::vector<Button> more{};  // "奖励预览", "战功奖励"
        std::string door = "进入战场";
        bool pointsAlways = false;  // at the door, also for who needs no arrows any more
    };
    ContestEntry(Size size, Options options);
    void onEnter() override;
    Node* getPicture() const { return picture_; }  // who stands in it ends at its frame

private:
    void addWords(Size size);
    Options options_;
    Node* picture_ = nullptr;
    class UIButton* door_;
};
