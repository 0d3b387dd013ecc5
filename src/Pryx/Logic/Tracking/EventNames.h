#pragma once
// The names of all events. Reports are made of them, so that a name never changes, however it is spelt:
//     app:page:home:state:Activated            what became of a page
//     app:page:home:interaction:AssetClicked   what the user did
//     app:page:error:logIn:UnexpectedError     what went wrong in front of the user

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

bool IsEventName(const QString& eventUrn);

} // namespace Pryx::Logic
