#pragma once
#include "gamecore/modules/login/FullScreenView.h"

class Label;
class Progress;
class Sprite;
struct p_role_details;

/// Loads the game a little every frame: tables, features, the chosen role, the first sheets. Then the map opens, which
/// closes this screen.
class LoadingView : public FullScreenView {
public:
    LoadingView();
    void onEnter() override;
    void onExit() override;
    void leave() override;  // as soon as there is something to see

    /// Loads what this role and the people around it look like, too. Nothing once everything is loaded.
    static void addFigures(const p_role_details& role);
    void update_progress(float percent);

private:
    void step();
    void finish();
    void offerWayBack();
    void showTip();

    Sprite* circle_ = nullptr;
    Progress* bar_ = nullptr;
    Label *percent_ = nullptr, *tip_ = nullptr;
    bool running_ = false;
    double loadedAt_ = 0;
    Ref<> question_;
};
