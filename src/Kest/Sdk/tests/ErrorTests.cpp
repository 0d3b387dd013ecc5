#include "Kest/Sdk/Errors/ErrorCases.h"

#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
