/*
 * Declares a tabbed window that is built from a request, takes a later one through turnTo, and
 * holds a Ref to a nested TabbedPage.
 */
#pragma once
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/ui/UITabBasePanel.h"

class TabbedPage;

/// Friends, letters and the team in one window.
class SocialView : public UITabBasePanel {
public:
    explicit SocialView(const SocialWindow& asked);
    void turnTo(const SocialWindow& asked);

private:
    Owned<Node> friends(Size room);
    Owned<Node> letters(Size room);
    Owned<Node> team(Size room);

    SocialWindow asked_;
    Ref<TabbedPage> team_;
};
