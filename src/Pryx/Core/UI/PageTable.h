#pragma once
// PageTable: which QML file is behind the name of each page and each modal. The features fill it through the
// Registry.

#include "Platform/Foundation/Foundation.h"

#include <map>

namespace Pryx::Core::UI {

class PageTable : public Object {
public:
    class Documents {
    public:
        void Set(int name, const QString& document);
        // Another form of the same page, which takes its place while the condition holds.
        void SetAlternative(int name, const QString& document, std::function<bool()> condition);

        QString Find(int name) const; // null without one
        std::optional<int> NameOf(const QString& document) const;

    private:
        struct Row {
            QString Document;
            QString Alternative;
            std::function<bool()> PrefersAlternative;
        };
        std::map<int, Row> rows_;
    };

    Documents Pages;
    Documents Modals;
};

} // namespace Pryx::Core::UI
