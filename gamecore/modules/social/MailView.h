#pragma once
#include <functional>
#include <memory>
#include <string>

#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/ui/UITabBasePanel.h"

/// The letters that came, and a page to write one.
class MailView : public UITabBasePanel {
public:
    explicit MailView(const LetterWindow& asked) : MailView(std::make_shared<Desk>(Desk{asked, {}, {}})) {}
    void writeTo(const LetterWindow& asked) { desk_->asked = asked; }

    /// What its pages share.
    struct Desk {
        LetterWindow asked;
        std::string reply;  // whom to answer, for the next page only
        std::function<void(int tab)> choose;
    };
    static std::vector<Tab> tabs(std::shared_ptr<Desk> desk);

private:
    explicit MailView(const std::shared_ptr<Desk>& desk);
    std::shared_ptr<Desk> desk_;
};
