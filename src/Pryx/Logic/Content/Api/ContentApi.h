#pragma once
// How the catalogue is asked: what this library needs of the service client.

#include "Kest/Sdk/Content/ContentApi.h"
#include "Pryx/Logic/Account/ContentViewer.h"

namespace Pryx::Logic {

using Kest::Sdk::Content::ContentQuery;
using Kest::Sdk::Content::GraphQlPersistedQuery;
using Kest::Sdk::Content::GraphQlQuery;
using Kest::Sdk::Content::IContentApi;
using Kest::Sdk::Content::RestQuery;
using Kest::Sdk::Content::SearchOverrides;

} // namespace Pryx::Logic
