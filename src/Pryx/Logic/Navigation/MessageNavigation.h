#pragma once
// The kinds of messages, what the message page is opened with and what it answers.

#include "Platform/Foundation/Foundation.h"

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
    KoreaVerifyAgeMessage,
    PlaybackError, // can be tried again, as the next
    PlaybackNetworkError
)

ENUM(MessagePageResult, NoButtonClicked, PrimaryButtonClicked, SecondaryButtonClicked)

// What the message page is opened with.
struct MessageNavigation : RecordOf<MessageNavigation> {
    Logic::MessageType MessageType = Logic::MessageType::UnexpectedError;
    QString OverriddenMessage; // in place of the usual text, where the kind allows it
    AnyRef Context;            // of what the message speaks, for reports

    RECORD(FIELD(MessageType, "messageType"), FIELD(OverriddenMessage, "overriddenMessage"), LOCAL(Context))
};

} // namespace Pryx::Logic
