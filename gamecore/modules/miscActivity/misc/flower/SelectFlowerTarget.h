#pragma once
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "proto/p_friend.h"

class EditBox;

/// Asks for whom the flowers are: a friend, or any name.
class SelectFlowerTarget : public BasePanel {
public:
    explicit SelectFlowerTarget(const ItemWindow& flowers);

private:
    void offerFriends();
    void goOn();

    const int kind_;
    EditBox* name_;
    Node* link_;
    p_friend friend_;  // id 0: none was chosen
};
