#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/modules/activity/ActivityModel.h"
#include "gamecore/ui/BaseLayer.h"

class TableView;

/// A page of the hall: pictures, four to a row.
class ActivityCards : public BaseLayer {
public:
    struct Card {
        std::string name, picture, below;
        int level = 0;  // from which on one may join
        bool isLit = false, hasNews = false;
        std::function<void()> press;
    };
    using Source = std::function<std::vector<Card>()>;
    static Source calendar(int specificType);
    static Source launchers(ActivityModel::Kind kind);

    /// A picture may fill the room that few cards leave.
    ActivityCards(Size room, Source source, std::string_view ground = {});
    void onEnter() override;

private:
    void refresh() override;
    void showGround();
    Source source_;
    std::vector<Card> cards_;
    TableView* list_;
    Node *empty_, *ground_ = nullptr, *picture_ = nullptr;
};
