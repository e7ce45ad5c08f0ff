#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "vuzivu/GameSocket.h"
#include "vuzivu/Http.h"

namespace vuzivu {

/// What the build is and what it runs on; the start-up code fills it in.
struct AppInfo {
    std::string baseUrl;  // of the web endpoints
    std::string editionId;
    std::string appVersion;               // decimal, empty counts as 0
    std::string libraryVersion = "3007";  // what this extension can do, as callers test it
    bool debug = false;
    std::filesystem::path cacheDir;    // for app packages; empty: there is none
    std::string browser = "xdg-open";  // called with the address to show
    /// Shows a dialog and ends the app when the player presses `ok`.
    std::function<void(const std::string& title, const std::string& text, const std::string& ok,
                       const std::string& cancel)>
        exitDialog;
    /// What only a phone knows or can do, by the name of the question; nothing: there is none, or it can't.
    std::function<std::optional<std::string>(std::string_view question, const std::string& about)> phone;
};

/// What the extension calls in the game, each on the game thread.
struct ScriptHandlers {
    /// A message from the game server; `length` is all it took in the stream.
    std::function<void(int moduleId, int methodId, size_t length, std::string_view body)> message;
    std::function<int()> heapSize;            // of the game logic, KB
    std::function<int()> netDelay;            // milliseconds
    std::function<void(int state)> netState;  // a NetState
    /// From the desktop tool; kind 1 carries an account name.
    std::function<void(int kind, int a, int b, const std::string& text)> desktopTool;
};

/// The game's way out of its process: game server, web, device. Nothing here waits unless it says so, and every answer
/// is given in `pump`.
class MessageDispatcher {
public:
    MessageDispatcher();
    void setAppInfo(AppInfo info) { app_ = std::move(info); }
    /// Once a frame, on the game thread.
    void pump();

    /// registerScriptHandler(&ScriptHandlers::netState, callBackNetState); replaces the one before.
    template <class Handler>
    void registerScriptHandler(Handler ScriptHandlers::*id, std::type_identity_t<Handler> handler) {
        handlers_.*id = std::move(handler);
    }
    template <class Handler>
    void unregisterScriptHandler(Handler ScriptHandlers::*id) {
        handlers_.*id = nullptr;
    }
    /// What the game answers to heapSize or netDelay; 0 when nobody does.
    int askScript(std::function<int()> ScriptHandlers::*id) const { return handlers_.*id ? (handlers_.*id)() : 0; }

    void startNetWork(const std::string& ip, int port) { socket_.connect(ip, port); }
    void closeNetWork() { socket_.close(); }
    /// Raw bytes; false when there is no connection to take them.
    bool sendMessageToServer(std::string_view bytes) { return socket_.send(bytes); }
    /// The message that is being told fills this frame: the others follow in the next one.
    void restFromMessages() { socket_.rest(); }

    HttpRequest httpGet(const std::string& url, const HttpOptions& options, Http::Done done) {
        return http_.get(url, options, std::move(done));
    }
    HttpRequest httpDownload(const std::string& url, const std::filesystem::path& file, const HttpOptions& options,
                             Http::Done done) {
        return http_.download(url, file, options, std::move(done));
    }
    /// Waits for the answer, at most five seconds; empty when it fails.
    std::string getFileContentByUrl(const std::string& url);

    /// 1 base URL, 2 edition id, 8 app version, 9 library version; anything else is empty.
    std::string callBackForScript(int query, std::string_view = {}) const;
    bool isDebug() const { return app_.debug; }
    /// The settings key under which the version installed from this address is kept.
    std::string keyOfSomeThing(std::string_view name, std::string_view baseUrl) const;

    /// Empty when there is none.
    std::string getDiskCacheDir() const;
    /// The phone's installer takes over; false: nobody here installs app packages.
    bool openApkFile(const std::string& path);

    /// Web addresses only.
    bool openUrl(const std::string& url);
    void arpgexit(const std::string& title, const std::string& text, const std::string& ok, const std::string& cancel);
    void sayFromDesktopTool(int kind, int a, int b, std::string text);

    /// "isNetConnected", "isWifiConnected", "isMobileConnected", "ExistSDCard".
    bool isNetConnected(std::string_view what) const;
    /// "getExternalStorageAvailableSize", "getInternalStorageAvailableSize" (MB), "getDisplayRotation"; −1 unknown.
    int jniReturnIntNoParam(std::string_view name) const;
    int getMobileSubType() const { return -1; }
    int getConnectedType() const { return -1; }
    std::string getPhoneIMEI() const { return askPhone("getPhoneIMEI").value_or(std::string()); }

    void setSegLoaderStatus(bool on) { segLoader_ = on; }
    bool getSegLoaderStatus() const { return segLoader_; }

private:
    std::optional<std::string> askPhone(std::string_view question, const std::string& about = {}) const {
        return app_.phone ? app_.phone(question, about) : std::nullopt;
    }

    struct ToolMessage {
        int kind, a, b;
        std::string text;
    };

    AppInfo app_;
    ScriptHandlers handlers_;
    GameSocket socket_;
    Http http_;
    std::vector<ToolMessage> toolMessages_;
    bool segLoader_ = true;
};

}  // namespace vuzivu
