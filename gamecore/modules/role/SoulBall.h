#pragma once
#include "engine/node/Node.h"

struct SoulAttribute;
class Label;
class Liquid;

/// An attribute of soul training: a ball that fills up to its cap, and what the last run would change.
class SoulBall : public Node {
public:
    explicit SoulBall(int index);  // from 0
    void show(const SoulAttribute& attribute);
    void celebrate();  // the change that it showed was saved

private:
    Liquid* ball_ = nullptr;
    Node *shade_ = nullptr, *full_ = nullptr, *up_ = nullptr, *down_ = nullptr;
    Label *name_ = nullptr, *value_ = nullptr, *cap_ = nullptr, *change_ = nullptr;
};
