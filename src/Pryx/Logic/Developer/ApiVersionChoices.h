#pragma once
// ApiVersionChoices: which version of the catalogue's API each endpoint is asked in, and one choice for all.

#include "DebugChoice.h"

namespace Pryx::Logic {

class LocalStorageService;

class ApiVersionChoices : public Ui::ViewModel {
    Q_OBJECT
    QML_ANONYMOUS
    OBJECT(Pryx::Logic::DebugChoice, All, all) // "(mixed)" while the stored versions differ
    LIST(Pryx::Logic::DebugChoice, Endpoints, endpoints)

public:
    explicit ApiVersionChoices(Ref<LocalStorageService> storage);

    void Clear(); // all but the watchlist and the search follow the configuration again

private:
    void Store(const QStringList& keys, const QString& version);
    void ShowStored();

    const Ref<LocalStorageService> storage_;
};

} // namespace Pryx::Logic
