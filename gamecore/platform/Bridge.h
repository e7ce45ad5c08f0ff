#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

/// The one way between the game and the phone it runs on: its own functions, the publisher's SDK, the store.
///     Bridge::call(Bridge::kActivity, "rebootApp");
///     if (const auto sum = Bridge::call(Bridge::kActivity, "getFileMD5", {path})) …
///     Bridge::hear("VoiceController.onVoiceResult", [](const std::string& text) { … });  // phones call the game by
///     name
/// A desktop has no phone: every call gives nothing, and its caller skips the step. All of it happens on the game
/// thread. What passes here may be a secret of the player: it stands in no log.
namespace Bridge {

// classes of an Android phone
inline constexpr std::string_view kActivity = "MainActivity", kApp = "AppActivity", kGameUtil = "com/vembra/GameUtil",
                                  kFusionSdk = "com/vembra/sdk/FusionSdkUtils", kCommonSdk = "com/vembra/sdk/CommonSdk",
                                  kScriptSdk = "com/sdk/scriptadapter/SDKInterface";
// classes of an iPhone; they take named values
inline constexpr std::string_view kIosApp = "VussScriptObjectCBridg", kIosSdk = "SDKInterface";

using Heard = std::function<void(const std::string& text)>;

/// A text, a number, or a function that the phone calls later, as often as it likes.
struct Value {
    using Is = std::variant<std::string, int64_t, Heard>;
    Value(const char* text) : is(std::string(text)) {}
    Value(std::string text) : is(std::move(text)) {}
    Value(int64_t number) : is(number) {}
    Value(int number) : is(int64_t(number)) {}
    Value(Heard fn) : is(std::move(fn)) {}
    Value(std::string name_, Value value) : is(std::move(value.is)), name(std::move(name_)) {}

    Is is;
    std::string name;
    std::string text() const;  // a number is written out
};
using Values = std::vector<Value>;

/// What the phone answers: a text, "true" or "false", a number written out, a dictionary as JSON, or "" for a call that
/// has no result. Nothing: there is no phone, it has no such method, or the call failed.
std::optional<std::string> call(std::string_view owner, std::string_view method, const Values& values = {});

/// What the phone calls by this name; a later listener takes the place of the former.
void hear(std::string_view name, Heard fn);
/// What the phone asks by this name; nothing: the game does not know it yet.
using Answer = std::function<std::optional<std::string>()>;
void answer(std::string_view name, Answer fn);

// --- for who is the phone ---

class Phone {
public:
    virtual ~Phone() = default;
    virtual std::optional<std::string> call(std::string_view owner, std::string_view method, const Values& values) = 0;
};
void connect(std::shared_ptr<Phone> phone);
bool isConnected();
/// False: nobody listens to that name.
bool tell(std::string_view name, const std::string& text = {});
std::optional<std::string> ask(std::string_view name);

}  // namespace Bridge
