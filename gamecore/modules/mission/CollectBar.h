#pragma once
#include <functional>

#include "engine/node/Node.h"

class Label;
class ProgressBar;

/// Fills while the player gathers something; whoever walks away has given up.
class CollectBar : public Node {
public:
    CollectBar(const char* deed, float seconds, std::function<void()> onFull);
    void onExit() override;

private:
    void show(float part);

    ProgressBar* bar_;
    Label* percent_;
    Node* marker_;
};
