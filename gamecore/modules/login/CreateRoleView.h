#pragma once
#include <string>

#include "gamecore/modules/login/FullScreenView.h"

class EditBox;
class UIButton;

/// Three classes to look at, a name, and the hero is born.
class CreateRoleView : public FullScreenView {
public:
    CreateRoleView();
    void onEnter() override;
    void onExit() override { endWaiting(); }

private:
    void onSelectRole(int index);
    void createAnimationNode(int index);
    void showGround(int index);
    void moveAside(Node* node, float share) const;
    float narrowness() const;
    Owned<Node> createInfoPanel(int index);
    void onNameTyped();
    void onNameReceived(const std::string& name);
    void createRole();
    void endWaiting();

    int currSelect_ = -1;     // index of the class, from 0
    bool isAction_ = false;   // the panels are changing
    bool isPending_ = false;  // the server has not answered yet
    int patience_ = 0;        // time-out: then it may be asked again
    std::string received_;    // the last random name; a typed one is never overwritten
    Node* panels_[3] = {};
    UIButton* heads_[3] = {};
    UIButton* create_ = nullptr;
    Node* figure_ = nullptr;
    Node* ground_ = nullptr;
    Node* terrace_ = nullptr;
    EditBox* edit_ = nullptr;
};
