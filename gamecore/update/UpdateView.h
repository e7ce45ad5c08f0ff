#pragma once
#include <set>
#include <string>

#include "gamecore/modules/login/FullScreenView.h"
#include "gamecore/update/PackageLoader.h"
#include "gamecore/update/UpdatePage.h"

class Label;
class Progress;
class UIButton;

/// The first screen on a phone: brings the game's data up to date, or tells that a new app is needed, and then enters
/// the game. Nothing of the core runs yet.
class UpdateView : public FullScreenView {
public:
    /// Whether this device asks for updates at all: phones of players do.
    static bool needCheckUpdate();
    /// Up to date already: the game begins at once, without this screen.
    static void startUpdate();

    UpdateView();
    ~UpdateView() override;
    void onEnter() override;

private:
    /// What a press of the button does.
    enum class Upgrade { Retry, LoadApp, Enter, Nothing };

    void act();
    void reupdate();
    void onManifest(UpdatePage::Answer answer, const Manifest& manifest);
    void loadNext();
    void onPackage(PackageLoader::Outcome outcome, const std::string& why);
    void failed(int& times, const std::string& last, const std::string& action);
    void tellFullDisk();
    void stop(const std::string& status, const std::string& action, Upgrade upgrade);
    void clear();

    void tellNewApp();
    void startDownloadApk();
    void printLoadStatus(PackageLoader::Outcome status);
    void checkandupgrade(int attempt, const std::string& md5);
    void openInstaller();

    void showLoading();
    void createUpdateProgress();
    void startWaiterEffect();
    void stoptWaiterEffect();

    Label *progressLable_, *versionTxt_;
    UIButton* forceEnter_;  // only when the player has to decide
    Node *waiterqq_ = nullptr, *groove_ = nullptr, *circle_ = nullptr;
    Progress* updateprocess_ = nullptr;

    Upgrade upgradestatus_ = Upgrade::Retry;
    int startindex_ = 1, retrychecktime_ = 0, retryuncompresschecktime_ = 0;
    UpdatePage::Addresses at_;
    Manifest manifest_;
    PackageLoader loader_;
    std::vector<Package> missing_;                 // of the data, in order
    std::vector<std::filesystem::path> archives_;  // those of them that are here
    std::set<std::string> proved_;                 // digests; a broken line costs none of them
    std::string verb_;                             // before the numbers, while something is loaded
    int64_t total_ = 0, before_ = 0;               // bytes: in all, and of what is here
};
