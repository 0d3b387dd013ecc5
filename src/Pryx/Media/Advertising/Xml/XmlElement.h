#pragma once
// XmlElement: a document from an ad server as a tree. Names match exactly, and only outside any namespace.
//     const XmlElement root = XmlElement::Parse(bytes);
//     const QString title = root.Child(u"Ad/InLine/AdTitle").Text(); // null when there is none

#include "Platform/Foundation/Foundation.h"

#include <QXmlStreamAttributes>

namespace Pryx::Media::Advertising {

FAILURE(XmlFailure, Failure, "The document is not well-formed.", 0x80131940)

class XmlElement {
public:
    // Also refuses what could exhaust time, memory or stack: huge or very deep documents, and entities of
    // their own.
    static XmlElement Parse(const QByteArray& document);

    explicit operator bool() const { return !localName_.isNull(); } // false for one that was not found
    bool Is(QStringView name) const { return !isInNamespace_ && localName_ == name; }
    const QString& LocalName() const { return localName_; }

    const QXmlStreamAttributes& Attributes() const { return attributes_; }
    QString Attribute(const QString& name) const; // null when it is missing

    // Each step of a path goes to the first child of that name; the last step of Children goes to all.
    const XmlElement& Child(QStringView path) const;
    std::vector<const XmlElement*> Children(QStringView path) const;
    const XmlElement& FirstChild() const;
    qint64 CountElements() const; // itself and all inside

    QString Text() const; // of all that is inside, without the white space that stands alone between tags
    bool HasOwnText() const;

private:
    static const XmlElement& Missing();
    void Read(QXmlStreamReader& reader, int depth);
    void AddText(QString text);

    QString localName_; // null for a run of text
    bool isInNamespace_ = false;
    QXmlStreamAttributes attributes_;
    QString text_;                    // of a run
    std::vector<XmlElement> content_; // elements and runs of text
};

} // namespace Pryx::Media::Advertising
