#include "SuspensionManager.h"

#include "Platform/Ui/KnownTypes.h"

namespace Pryx::Core::UI {

static const QString SessionStateFilename = QStringLiteral("_sessionState.json");

void SuspensionManager::RegisterFrame(Ui::Frame* frame) {
    std::erase_if(frames_, [&](const auto& known) { return !known || known == frame; });
    frames_.emplace_back(frame);
    if (const Json* history = unclaimed_.Find(frame->Name())) {
        const Json claimed = *history;
        unclaimed_.Remove(frame->Name());
        frame->RestoreHistory(claimed);
    }
}

void SuspensionManager::RegisterModals(Ui::ModalHost* modals) {
    std::erase_if(modals_, [&](const auto& known) { return !known || known == modals; });
    modals_.emplace_back(modals);
}

std::vector<Ui::Frame*> SuspensionManager::Frames() const {
    std::vector<Ui::Frame*> frames;
    for (const auto& frame : frames_)
        if (frame && frame->window()) // a page that was left lives on until the event loop ends it
            frames.push_back(frame);
    return frames;
}

Ui::Frame* SuspensionManager::FindFrame(const QString& name) const {
    for (Ui::Frame* frame : Frames())
        if (frame->Name() == name)
            return frame;
    return nullptr;
}

Ui::PageState& SuspensionManager::GetServiceState(const QString& name) {
    Value& state = serviceStates_[name];
    if (!state.ToDict())
        state = Ui::PageState();
    return *state.ToDict();
}

Task<> SuspensionManager::SuspendAsync() {
    std::vector<AnyTask> pages;
    for (Ui::Frame* frame : Frames())
        pages.push_back(frame->SuspendAsync());
    for (const auto& modals : std::vector(modals_))
        if (modals)
            pages.push_back(modals->SuspendAsync());
    return WhenAll(pages);
}

Task<> SuspensionManager::ResumeAsync() {
    std::vector<AnyTask> pages;
    for (Ui::Frame* frame : Frames())
        pages.push_back(frame->ResumeAsync());
    for (const auto& modals : std::vector(modals_))
        if (modals)
            pages.push_back(modals->ResumeAsync());
    return WhenAll(pages);
}

Task<> SuspensionManager::SaveAsync() {
    Json frames = Json::Object();
    for (const auto& history : unclaimed_)
        frames.Add(history.Name, history.Value);
    for (Ui::Frame* frame : Frames())
        frames.Add(frame->Name(), frame->SaveHistory());
    Json session = Json::Object();
    session.Add("frames", frames);
    session.Add("services", Ui::KnownTypes::Write(serviceStates_));
    co_await folder_->WriteAsync(SessionStateFilename, session.Write());
    StateSaved.Raise();
}

Task<bool> SuspensionManager::RestoreAsync(std::function<bool()> mayShowPages) {
    const Json session = Json::Parse(co_await folder_->ReadAsync(SessionStateFilename));
    const Value services = Ui::KnownTypes::Read(session[u"services"]);
    serviceStates_ = services.ToDict() ? *services.ToDict() : Values();
    unclaimed_.Clear();
    const bool showsPages = mayShowPages();
    if (showsPages)
        for (const Json& history : session[u"frames"].Members())
            unclaimed_[history.Name] = history;
    for (Ui::Frame* frame : Frames())
        if (frame->window()) // the page around it may have made way for its restored self
            RegisterFrame(frame);
    StateRestored.Raise();
    co_return showsPages;
}

} // namespace Pryx::Core::UI
