#include "TestPage.h"

namespace Testing {

void TestPageViewModel::OnInitialize() {
    const Value* saved = State().Find("Text");
    SetText((saved ? *saved : Parameter()).ToText());
}

Task<> TestPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    Log += "activating " + Text();
    if (Activate)
        co_await Activate(cancellation);
}

Task<> TestPageViewModel::OnDeactivateAsync() {
    Log += "deactivated";
    co_return;
}

} // namespace Testing

#include "moc_TestPage.cpp"
