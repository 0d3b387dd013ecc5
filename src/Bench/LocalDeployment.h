#pragma once
// LocalDeployment: the local service as a process of its own, which knows its user, and the file that leads
// the application to it. So no figure holds the service's work.

#include "Platform/Foundation/Foundation.h"

#include <QProcess>
#include <QTemporaryDir>

namespace Bench {

class LocalDeployment {
public:
    enum class Profiles { One, Several }; // a user with several is asked who is watching

    explicit LocalDeployment(double sizeOfFilms = 0, Profiles profiles = Profiles::One); // 0: nothing plays
    ~LocalDeployment();
    LocalDeployment(const LocalDeployment&) = delete;
    LocalDeployment& operator=(const LocalDeployment&) = delete;

    QString File() const { return folder_.filePath("deployment.json"); }

    // Does the work while the service has these faults, each as its control address takes it.
    double WithFaults(const QByteArrayList& faults, const std::function<double()>& work) const;
    // Does it while the analytics servers take requests and answer none.
    double WithSilentAnalytics(const std::function<double()>& work) const;

private:
    QByteArray Ask(const QString& path, const QByteArray& verb = "GET", const QByteArray& body = {}) const;

    QTemporaryDir folder_;
    QProcess service_;
    QString origin_;
};

} // namespace Bench
