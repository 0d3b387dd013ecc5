#pragma once
// ScreenSaverManager: keeps the display on while something plays.

#include "Platform/System/Desktop.h"

namespace Pryx::Media {

class IScreenSaverManager {
public:
    virtual ~IScreenSaverManager() = default;
    virtual void DisableScreenSaver() = 0; // one Enable undoes any number of these
    virtual void EnableScreenSaver() = 0;
};

class ScreenSaverManager final : public Object, public IScreenSaverManager {
public:
    explicit ScreenSaverManager(Ref<System::IKeepAwake> keepAwake) : keepAwake_(std::move(keepAwake)) {}

    void DisableScreenSaver() override {
        if (!displayRequest_)
            displayRequest_ = keepAwake_->Request("Playing a video");
    }
    void EnableScreenSaver() override { displayRequest_ = {}; }

private:
    Ref<System::IKeepAwake> keepAwake_;
    AnyRef displayRequest_;
};

} // namespace Pryx::Media
