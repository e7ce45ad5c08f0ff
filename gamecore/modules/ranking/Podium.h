#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/node/Node.h"
#include "proto/p_skin.h"

/// The first three of a leaderboard, each on his step. Where nobody stands yet a dark shape waits.
class Podium : public Node {
public:
    static constexpr Size kSize{766, 250};
    struct Victor {
        std::string name, rank;  // beside his name
        std::string deed;        // what he is first in
        std::string home;        // over a banner: where the guild comes from
        int category = 0;        // 0: a guild, whose banner is raised
        int sex = 0;             // 0: nobody told how he looks; somebody of his class stands for him
        p_skin skin;
        bool isOwn = false;
        std::function<void()> look;  // none: there is nothing more to see
    };
    Podium();
    void show(const std::vector<Victor>& victors);

private:
    Node* victors_;
};
