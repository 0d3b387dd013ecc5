#pragma once
// The names of the string services, for code that only holds them or passes them on. Code that reads a text
// includes the header of its dictionary, such as AppStrings.h, in the .cpp: it changes with each new text.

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
