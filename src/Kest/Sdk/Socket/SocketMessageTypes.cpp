#include "SocketMessageTypes.h"

namespace Kest::Sdk::Socket {

template <class... Data>
static void Add(SocketMessageTypes& types) {
    (types.insert(Data::EventUrn, &Data::StaticType()), ...);
}

SocketMessageTypes GetSdkSupportedTypes() {
    SocketMessageTypes types;
    Add<AuthenticatedMessageData,
        UnauthenticatedMessageData,
        ReconnectMessageData,
        TokenRefreshMessageData,
        ReceivedMessageData,
        OffDeviceTokenRefreshMessageData>(types);
    for (const EnumInfo::Entry& state : InfoOf<AgeVerificationFlowState>().Entries())
        types.insert(state.Wire, &AgeVerificationMessageData::StaticType());
    return types;
}

} // namespace Kest::Sdk::Socket
