#pragma once
#include <string>

#include "engine/node/Node.h"

class Label;

/// A name at the left and its value at the right, in a field of their own; placed by its left middle.
class AttrRow : public Node {
public:
    AttrRow(const std::string& name, float width);
    void setValue(const std::string& text);

private:
    Label* value_;
    float room_;  // for the value
};
