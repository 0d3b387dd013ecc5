#pragma once
// What pages and modals are opened with: one record for each that takes more than an id, by feature in the
// folder Parameters. They are stored in the history, which outlasts the process: a new record has its line in
// RegisterNavigationTypes. Members marked Secret are never written, so that a page asks for them again after
// a restart.

#include "NavigationPages.h"

namespace Pryx::Logic {

void RegisterNavigationTypes(); // at the start

// Any of these records, a text or a number, inside another record.
struct NavigationParameter : Value {
    using Value::Value;
    NavigationParameter() = default;
    NavigationParameter(Value value) : Value(std::move(value)) {}

    void Read(const Json& json);
    Json Write() const;
};

// What opens over the first page after signing in.
ENUM(ModalState, None, TvConnectSuccess, OffDeviceSuccess, MaturityRatingConfirmation, PromptToSetProfilePin)

// A page to reach next, with what it is opened with.
struct NavigationDetail : RecordOf<NavigationDetail> {
    NavigationPage Page = NavigationPage::HomePage;
    NavigationParameter Parameter;

    RECORD(FIELD(Page, "page"), FIELD(Parameter, "parameter"))
};

} // namespace Pryx::Logic
