#pragma once
// PageTable: which QML file is behind the name of each page and each modal. The features fill it through the
// Registry.

#include "Platform/Foundation/Foundation.h"

#include <map>
#include <set>

namespace Pryx::Core::UI {

// Anybody: on the way in and out, while nobody has chosen a profile.
enum class PageFor { Viewer, Anybody };

class PageTable : public Object {
public:
    class QmlFiles {
    public:
        void Set(int name, const QString& qmlName);
        // Another form of the same page, which takes its place while the condition holds.
        void SetAlternative(int name, const QString& qmlName, std::function<bool()> condition);

        QString Find(int name) const; // null without one
        std::optional<int> NameOf(const QString& qmlName) const;

    private:
        struct Row {
            QString Name;
            QString Alternative;
            std::function<bool()> PrefersAlternative;
        };
        std::map<int, Row> rows_;
    };

    QmlFiles Pages;
    std::set<int> PagesForAnybody;
    QmlFiles Modals;
};

} // namespace Pryx::Core::UI
