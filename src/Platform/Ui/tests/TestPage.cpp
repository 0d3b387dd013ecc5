#include "TestPage.h"

namespace Testing {

void TestPageViewModel::OnInitialize() {
    const Value* saved = State().Find("Text");
    SetText((saved ? *saved : Parameter()).ToText());
}

Task<> TestPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    Log += "activating " + Text();
    if (const auto activate = Activate) // may replace itself
        co_await activate(cancellation);
}

Task<> TestPageViewModel::OnDeactivateAsync() {
    Log += "deactivated";
    co_return;
}

} // namespace Testing

#include "moc_TestPage.cpp"
