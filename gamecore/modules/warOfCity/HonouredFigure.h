#pragma once
#include <string>

#include "engine/node/Node.h"
#include "proto/p_skin.h"

class Label;

/// Somebody whom the whole city honours: at his feet, with his title and name over his head.
class HonouredFigure : public Node {
public:
    struct Look {
        int sex = 2;
        p_skin skin;
        std::string name;  // empty: the place is vacant, and a dark shape of that class waits there
        int title = 0;     // of titleVO; of a vacant place in words only
        bool inLight = false;
        bool isNamed = true;  // over his head; else it is told beside him
    };
    explicit HonouredFigure(float scale) : scale_(scale) {}
    void show(const Look& look);

private:
    float scale_;
};
