#pragma once
// The names of the services in StringServices.h, for headers that only hold them. Whoever reads a text
// includes that file, in the .cpp: it changes with each new text.

namespace Pryx::Logic {

class IAccessibilityStringService;
class IAppStringService;
class IDecorationsStringService;
class IDrevikStringService;
class IMediaStringService;
class IOffDeviceStringService;
class IPaywallStringService;
class IPconStringService;
class ISdkErrorsStringService;
class ISubscriptionsStringService;

} // namespace Pryx::Logic
