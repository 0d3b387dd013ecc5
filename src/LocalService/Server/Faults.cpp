#include "Faults.h"

#include <QRegularExpression>

namespace LocalService {

static bool Fits(const QString& pattern, const QString& name) {
    const QString expression = QRegularExpression::escape(pattern).replace("\\*", ".*");
    return QRegularExpression('^' + expression + '$').match(name).hasMatch();
}

Ref<Fault> Faults::Take(const QString& endpoint, const QString& path) {
    for (std::size_t i = faults_.size(); i-- > 0;) {
        const Ref<Fault> fault = faults_[i];
        if (!Fits(fault->Where, endpoint) && !Fits(fault->Where, path))
            continue;
        if (fault->Times > 0 && --fault->Times == 0)
            faults_.RemoveAt(i);
        return fault;
    }
    return {};
}

void Faults::Clear() {
    faults_.Clear();
    std::exchange(delays_, CancellationSource()).Cancel();
}

} // namespace LocalService
