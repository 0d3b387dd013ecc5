#pragma once

#include "Platform/Foundation/Json.h"

namespace LocalService {

class Server;

void AddServer(Server& server);

void AddConfiguration(Server& server); // the documents that a client starts with
void AddControl(Server& server);       // faults on request

// The settings of data/client.json, with an endpoint for each route that names one.
Foundation::Json ClientDocument(const Server& server);
inline constexpr char ClientDocumentPath[] =
    "/kest-sdk/{configuration}/{client}/{family}/{version}/{runtime}/{profile}/{environment}.json";

} // namespace LocalService
