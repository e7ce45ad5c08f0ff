#pragma once
#include <string>
#include <vector>

class Label;

#include "gamecore/common/goods/RankTable.h"
#include "gamecore/ui/Layout.h"
#include "proto/p_family_member.h"

/// Who belongs to the guild. A tap on somebody opens what one can do with him.
class FamilyMemberView : public BaseLayer {
public:
    explicit FamilyMemberView(Size room);
    void onEnter() override;

    struct Entry {
        const char* name;
        int ownAtMost = 99, targetAtMost = 99, gives = 0;
        void (*act)(const p_family_member& who);
    };
    /// What somebody of that position can do with another one, in the menu's order.
    static std::vector<const Entry*> menuFor(int own, int target);
    static std::string stateOf(const p_family_member& who, int64_t now);

private:
    void addButtons();
    void refresh() override;
    void openMenu(const p_family_member& who, Vec2 at);

    Layout layout_;
    RankTable<p_family_member>* table_;
    Label* count_;
    class CheckBoxButton* onlyOnline_;
    int64_t chosen_ = 0;  // the person, wherever his row is by now
    int64_t recruitedUntil_ = 0;
};
