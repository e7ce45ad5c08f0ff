#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

/// One list of people, six on a page; a tap on one asks what to do with him.
class FriendPage : public BaseLayer {
public:
    static constexpr int kOnPage = 6;
    FriendPage(Size room, int type);
    void onEnter() override;

protected:
    void refresh() override;

private:
    void addByName();

    Layout layout_;
    int type_;
    class PageTableview* list_ = nullptr;
    class EditBox* name_ = nullptr;
    Node* none_ = nullptr;
    class Label* pages_ = nullptr;
    std::vector<class UIButton*> arrows_;  // to the page before, to the next
};
