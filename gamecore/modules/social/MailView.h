#pragma once
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/ui/UITabBasePanel.h"

/// The letters that came, and a page to write one.
class MailView : public UITabBasePanel {
public:
    explicit MailView(const LetterWindow& asked);
    void writeTo(const LetterWindow& asked) { asked_ = asked; }
    void reply(const std::string& name);

private:
    std::string takeName();
    LetterWindow asked_;
    std::string reply_;  // for the next page only
};
