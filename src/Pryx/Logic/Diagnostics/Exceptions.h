#pragma once
// What the application's own services and pages fail with. The error service knows them by their class.

#include "Platform/Ui/PageViewModel.h"
#include "Pryx/Core/ServiceFailures.h"

namespace Pryx::Logic {

// clang-format off
FAILURE(ActiveProfileNotFoundException, Core::ServiceResponseException, "The active profile could not be found")
FAILURE(BrandContentNotFoundException, Core::ServiceResponseException, "The brand collection could not be found")
FAILURE(ConfigurationAcquisitionException, Core::ServiceResponseException, "Failed to obtain configuration data.")
FAILURE(ProfileUpdateFailedException, Core::ServiceResponseException,
    "The profile update operation was not completed successfully.")
FAILURE(LumraOnboardingFailedException, Core::ServiceResponseException,
    "Onboarding the account/profile to Lumra was not completed successfully.")
FAILURE(FileOperationTimedOutException, Failure, "The file operation did not complete within the given time.")
FAILURE(ContentNotFoundException, Failure, "Content not found.")
FAILURE(ContentUnavailableException, Failure, "Content not available in your region.")
FAILURE(QuendaMediaUnavailableException, Failure, "Media content is not available.")

// ---- Why a page cannot be shown: it decides what stands in its place. Some bring texts of their own.

FAILURE(ActiveProfileNotFoundActivationException, Ui::ActivationException,
    "ActiveProfileNotFound occurred during view model activation.")
FAILURE(ContentNotFoundActivationException, Ui::ActivationException,
    "Content based exception occurred during view model activation.")
FAILURE(ExpiredAuthenticationActivationException, Ui::ActivationException,
    "ExpiredAuthenticationException occurred during view model activation.")
FAILURE(GroupStateActivationException, Ui::ActivationException,
    "GroupStateActivationException occurred during view model activation.")
FAILURE(MediaActivationException, Ui::ActivationException,
    "Media based exception occurred during view model activation.")
FAILURE(NotEntitledActivationException, Ui::ActivationException,
    "NotEntitledException occurred during view model activation.")
// clang-format on

struct NoInternetConnectionActivationException : Ui::ActivationException {
    explicit NoInternetConnectionActivationException(
        QString message = "No internet connection.", bool isMediaException = false, Caught inner = {}
    )
        : ActivationException(std::move(message), std::move(inner)),
          IsMediaException(isMediaException) {}

    bool IsMediaException;
};

struct AccountGrantInvalidActivationException : Ui::ActivationException {
    explicit AccountGrantInvalidActivationException(
        QString message = "Invalid account grant based exception occurred during view model activation.",
        QString title = {},
        Caught inner = {}
    )
        : ActivationException(std::move(message), std::move(inner)),
          Title(std::move(title)) {}

    QString Title;
};

struct StreamConcurrencyActivationException : Ui::ActivationException {
    explicit StreamConcurrencyActivationException(
        QString message = "StreamConcurrencyActivationException occurred during view model activation.",
        QString title = {},
        Caught inner = {}
    )
        : ActivationException(std::move(message), std::move(inner)),
          Title(std::move(title)) {}

    QString Title;
};

struct ClientUpgradeRequiredActivationException : Ui::ActivationException {
    explicit ClientUpgradeRequiredActivationException(
        QString message = "ClientUpgradeRequiredActivationException occurred during view model activation.",
        QString title = {},
        Caught inner = {}
    )
        : ActivationException(std::move(message), std::move(inner)),
          Title(std::move(title)) {}

    QString Title;
};

struct PconRestrictedActivationException : Ui::ActivationException {
    explicit PconRestrictedActivationException(
        QString title = {},
        QString message = "PconRestrictedActivationException occurred during view model activation.",
        QString buttonText = {},
        Caught inner = {}
    )
        : ActivationException(std::move(message), std::move(inner)),
          Title(std::move(title)),
          ButtonText(std::move(buttonText)) {}

    QString Title;
    QString ButtonText;
};

} // namespace Pryx::Logic
