#pragma once
// SuspensionManager: what brings the application back to where it was. It suspends and resumes all pages and
// keeps the histories of the frames and the states of services in one file.
//     co_await suspension->SuspendAsync();       // pages save what they want to find again
//     co_await suspension->SaveAsync();
//     … the next start: co_await suspension->RestoreAsync();
// What is kept must be of a type that Ui::KnownTypes knows. Secrets never are: a page asks for them again.

#include "Platform/System/Folder.h"
#include "Platform/Ui/Frame.h"
#include "Platform/Ui/ModalHost.h"

namespace Pryx::Core::UI {

class ISuspendable {
public:
    virtual ~ISuspendable() = default;
    virtual Task<> SuspendAsync() = 0;
    virtual Task<> ResumeAsync() = 0;
};

class SuspensionManager : public Object {
public:
    explicit SuspensionManager(Ref<System::IFolder> folder) : folder_(std::move(folder)) {}

    // A frame is known by its name and forgotten with its history when it ends. One that was saved
    // under this name and not claimed yet goes on where it was.
    void RegisterFrame(Ui::Frame* frame);
    void RegisterModals(Ui::ModalHost* modals);
    Ui::Frame* FindFrame(const QString& name) const; // null when there is none now

    // What a service keeps under its name. Ask each time: restoring replaces it.
    Ui::PageState& GetServiceState(const QString& name);

    Task<> SuspendAsync();
    Task<> ResumeAsync();
    Task<> SaveAsync();
    // The pages come back if they may, which is asked when the states of services are there. Fails and
    // changes nothing when there is no whole file.
    Task<bool> RestoreAsync(std::function<bool()> mayShowPages = [] { return true; });
    Event<> StateSaved;
    Event<> StateRestored;

private:
    std::vector<Ui::Frame*> Frames() const; // those that are still there

    Ref<System::IFolder> folder_;
    std::vector<QPointer<Ui::Frame>> frames_;
    std::vector<QPointer<Ui::ModalHost>> modals_;
    Dict<Json> unclaimed_; // histories of frames that do not exist yet
    Values serviceStates_;
};

} // namespace Pryx::Core::UI
