#pragma once
#include <array>
#include <functional>
#include <string>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"
#include "proto/p_letter_info.h"
#include "proto/p_letter_simple.h"

/// The letters at the left, the opened one with what came in it at the right. The choice is a letter, not a row: the
/// list is sorted anew whenever it comes.
class MailReadPage : public BaseLayer {
public:
    using Reply = std::function<void(const std::string& name)>;
    MailReadPage(Size room, Reply reply);
    void onEnter() override;

protected:
    void refresh() override;

private:
    void choose(int row);
    void showLetter();
    void takeAll();
    void answer();
    void remove();
    const p_letter_info* getOpened() const;  // the chosen one, once it has come

    Layout layout_;
    Reply reply_;
    int64_t chosen_ = 0;  // a letter's id and table
    int table_ = 0;
    int row_ = 0;  // where it stood
    class TableView* list_ = nullptr;
    std::array<Node*, 2> pages_;  // the list and the letter
    Node* whole_;                 // one page instead of them, while there is nothing
    Node *letter_ = nullptr, *none_ = nullptr, *take_ = nullptr;
    class Label* hint_ = nullptr;
    class UIButton *takeAll_, *remove_, *answer_;
};
