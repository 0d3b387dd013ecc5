#pragma once
// IMessageService: tells or asks the user something, over whatever is shown. The texts of each kind stand in
// MessageCatalogue.cpp.
//     if (co_await messages->ShowAsync(MessageType::DeleteProfile) == MessagePageResult::PrimaryButtonClicked) …

#include "Platform/Ground/Ground.h"

namespace Pryx::Logic {

ENUM(
    MessageType,
    UnexpectedError,
    BlackoutError,
    DrmError,
    ExpiredAuthenticationError,
    LocationAcquisitionError,
    LocationNotAllowedError,
    NetworkError,
    NoInternetConnectionError,
    NotEntitledError,
    CorventError,
    ParentalControlError,
    EditParentalControls,
    StreamConcurrencyError,
    ContactCustomerService,
    LogInNotFound,
    AccountNotFound,
    FinishSubscribingLater,
    DeleteProfile,
    ContentNotFoundError,
    ContentUnavailableError,
    WatchlistAddError,
    WatchlistRemoveError,
    EmailResentConfirmation,
    AccountBlocked,
    MediaUnavailableError,
    RequestBlockedError,
    BrandContentNotFoundError,
    AccountGrantInvalidError,
    StartNewTandro,
    LeaveTandro,
    EndTandro,
    TandroError,
    TandroHasEnded,
    RejoinTandro,
    ClientUpgradeRequiredError,
    SubscriberNotFoundError,
    SubscriptionNotFoundError,
    ProfilePinRetrievalFailedError,
    DeleteProfilePinFailedError,
    PconRestrictedError,
    PconTravelMessage,
    ProfileNotFoundError,
    R21UnderageError,
    R21AgePrompt,
    R21CancelCreatePin,
    R21CancelVerifyAge,
    SecurityFlaggedRedirect,
    KoreaVerifyAgeMessage
)

ENUM(MessagePageResult, NoButtonClicked, PrimaryButtonClicked, SecondaryButtonClicked)

// What the message page is opened with.
struct MessageNavigation : RecordOf<MessageNavigation> {
    Logic::MessageType MessageType = Logic::MessageType::UnexpectedError;
    QString OverriddenMessage; // in place of the usual text, where the kind allows it
    AnyRef Context;            // of what the message speaks, for reports

    RECORD(FIELD(MessageType, "messageType"), FIELD(OverriddenMessage, "overriddenMessage"), LOCAL(Context))
};

class IMessageService {
public:
    virtual ~IMessageService() = default;

    // Ends when the message has closed. Cancelling closes it and fails with Cancelled.
    virtual Task<MessagePageResult> ShowAsync(
        MessageType messageType,
        QString overriddenMessage = {},
        AnyRef context = {},
        CancellationToken cancellation = {}
    ) = 0;
    Task<MessagePageResult> ShowAsync(MessageType messageType, CancellationToken cancellation) {
        return ShowAsync(messageType, {}, {}, std::move(cancellation));
    }
};

} // namespace Pryx::Logic
