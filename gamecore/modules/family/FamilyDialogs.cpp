/*
 * Remembers the latest question put through ask(), so that closeAll() can take it off the screen
 * along with the FamilyDialog windows.
 */
#include "gamecore/modules/family/FamilyDialogs.h"

#include "engine/base/Singleton.h"

namespace {
struct Asked {
    Ref<> question;
};
}  // namespace

AlertView* FamilyDialogs::ask(AlertView::Options question) {
    AlertView* shown = ui::createAlertView(std::move(question));
    singleton<Asked>().question = shown;
    return shown;
}

void FamilyDialogs::closeAll() {
    if (Node* question = singleton<Asked>().question.get()) question->removeSelf();
    std::vector<StackedWindow*> dialogs;
    PanelManager::eachView([&](StackedWindow& w) {
        if (dynamic_cast<FamilyDialog*>(&w)) dialogs.push_back(&w);
    });
    // Popped only after the walk, so the views don't change under eachView.
    for (StackedWindow* dialog : dialogs) PanelManager::popView(dialog);
}
