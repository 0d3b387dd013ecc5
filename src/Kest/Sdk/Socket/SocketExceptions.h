/*
 * Declares the failures of the event socket in two layers. Those in Kest::Sdk::Socket are what
 * SocketApi throws itself, while those in Services::Socket arise beneath it, while connecting,
 * talking to the service or sending. A refused send crosses both: SocketManager throws the lower
 * SendMessageFailureException, and SocketApi wraps it in the upper one of the same name, so a
 * handler must name the right namespace.
 */
#pragma once
// What can go wrong with the event socket. The application sees only what SocketApi throws.

#include "Kest/Sdk/Errors/ServiceExceptions.h"

namespace Kest::Sdk::Socket {

// SocketManager settles this once, when it is constructed. Platform comes first: without a way to
// make web sockets it is the reason even if the configuration is missing too. None means that the
// socket may be used.
ENUM(SocketDisabledReason, Configuration, Platform, None)

struct SocketDisabledException : Failure {
    explicit SocketDisabledException(SocketDisabledReason reason)
        : Failure("Socket connections are disabled, check Reason property for details."),
          Reason(reason) {}

    SocketDisabledReason Reason;
};

// StartAsync throws this in place of a RetryFailedException, which it hands over as the cause.
FAILURE(
    ConnectionStartException, Failure, "Socket connection could not be successfully opened, please retry."
)
FAILURE(SendMessageFailureException, Failure, "Failed to send message, check inner exception for reason.")

} // namespace Kest::Sdk::Socket

namespace Kest::Sdk::Services::Socket {

// Their values are what the close frame carries.
ENUM(
    ConnectionClosedReason,
    None,
    Other,
    NormalClosure = 1000,
    IncompatibleDataTransmitted = 1003,
    ClientUnresponsive = 1008,
    InternalError = 1011,
    ServerRequestedReconnect = 1013,
    AuthenticationTimeout = 4000,
    AuthenticationError = 4001,
    UnrecognizedClientProtocolNegotiated = 4002,
    UnrecognizedServerProtocolNegotiated = 4003
)

// By the status of a refused connection
FAILURE(ConnectBadRequestException, BadRequestException, "Incompatible data supplied to the service.")
FAILURE(ConnectForbiddenException, ForbiddenException, "Unauthorized access.")
FAILURE(
    ConnectUnsupportedMediaTypeException, UnsupportedMediaTypeException, "Unsupported media type received."
)
FAILURE(
    ConnectUpgradeRequiredException, UpgradeRequiredException, "Upgrade to a different protocol required."
)
FAILURE(ConnectServerError, ServerErrorException, "Service is temporarily unavailable.")

FAILURE(ConnectEmptyRegionException, Failure, "The access token names no region.")
FAILURE(ConnectUnrecognizedRegionException, ServiceException, "There is no event socket for this region.")
FAILURE(UnrecognizedProtocolException, ServiceException, "The service chose a protocol that was not offered.")
FAILURE(IncorrectEventTypeException, Failure, "The service answered with another message than expected.")
FAILURE(SendMessageFailureException, Failure, "Failed to send message, check inner exception for reason.")

struct ConnectionClosedException : Failure {
    // The reason goes into the text as well, so AuthenticationTimeout reads "The connection has
    // ended: AuthenticationTimeout".
    explicit ConnectionClosedException(ConnectionClosedReason reason)
        : Failure("The connection has ended: " + NameOf(reason)),
          Reason(reason) {
        // Set whatever the reason is, for NormalClosure as for InternalError; only Reason tells
        // them apart.
        IsTransient = true;
    }

    ConnectionClosedReason Reason;
};

} // namespace Kest::Sdk::Services::Socket
