#pragma once
#include "engine/node/Node.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/modules/login/ServerList.h"

class Label;
class Sprite;

/// One server as a plate: its name, how it stands and, for those the player knows, his hero there.
class ServerCell : public Node {
public:
    static constexpr Size kSize{286, 50};
    ServerCell() : ServerCell(kSize) {}
    explicit ServerCell(Size size);
    void show(const ServerEntry& server, bool isNewest);
    /// As a developer finds it: with the day it opened.
    void showFound(const ServerEntry& server, bool isNewest);
    void showHero(const ServerEntry& server, const std::vector<GameUtil::HeroRecord>& heroes);

private:
    enum class Look { Open, New, Soon, Closed };
    void dress(const ServerEntry& server, Look look);
    void showDay(const ServerEntry& server);
    void showTwoLines(const std::string& second);
    static Look lookOf(const ServerEntry& server);

    Label *name_, *level_;  // the second line also tells the day
    Sprite *dot_, *mark_, *class_, *veil_, *glow_;
};
