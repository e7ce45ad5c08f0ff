#pragma once
#include "gamecore/events/EventPage.h"

class HtmlLabel;

/// What pays double: the cheapest package on a stage, beside what one gets for it, and all that do today.
class DoublePage : public EventPage {
public:
    explicit DoublePage(const Place& place);
    void onEnter() override;

private:
    void show(const EventRecord& now) override;
    void showPackages(const std::vector<int64_t>& packages);

    HtmlLabel* paid_;
    Node *gained_ = nullptr, *packages_;
};
