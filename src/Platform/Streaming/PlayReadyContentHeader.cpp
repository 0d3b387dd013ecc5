#include "PlayReadyContentHeader.h"

#include <QStringConverter>
#include <QXmlStreamReader>

namespace Streaming {

namespace {
struct Element {
    QXmlStreamAttributes Attributes;
    QString Text;   // of the element and everything in it
    QString Source; // with its own tags
};

using Elements = QHash<QString, QList<Element>>; // by name, in the order of their start

Elements ReadElements(const QString& xml) {
    struct Open {
        QString Name;
        qsizetype Index;
        qsizetype Start;
    };
    Elements elements;
    QList<Open> open;
    QXmlStreamReader reader(xml);
    while (!reader.atEnd()) {
        switch (reader.readNext()) {
        case QXmlStreamReader::StartElement: {
            QList<Element>& sameName = elements[reader.name().toString()];
            // The reader stands behind the tag.
            const qsizetype start = xml.lastIndexOf('<', reader.characterOffset() - 1);
            open += {reader.name().toString(), sameName.size(), start};
            sameName += Element{reader.attributes(), {}, {}};
            break;
        }
        case QXmlStreamReader::Characters:
            for (const Open& element : open)
                elements[element.Name][element.Index].Text += reader.text();
            break;
        case QXmlStreamReader::EndElement: {
            const Open ended = open.takeLast();
            elements[ended.Name][ended.Index].Source =
                xml.mid(ended.Start, reader.characterOffset() - ended.Start);
            break;
        }
        default: break;
        }
    }
    if (reader.hasError())
        throw MalformedContentHeader(reader.errorString());
    return elements;
}

QString ReadXml(const QString& uri) {
    const QString marker = "base64,";
    const qsizetype start = uri.indexOf(marker);
    if (start < 0)
        throw MalformedContentHeader();
    const QByteArray payload = uri.mid(start + marker.size()).section(marker, 0, 0).toLatin1();
    const auto decoded = QByteArray::fromBase64Encoding(payload, QByteArray::AbortOnBase64DecodingErrors);
    const QString text = QStringDecoder(QStringConverter::Utf16LE).decode(decoded.decoded);
    const qsizetype header = text.indexOf("<WRMHEADER");
    if (!decoded || header < 0)
        throw MalformedContentHeader();
    return text.mid(header);
}

// The first three fields are little-endian.
QUuid ReadId(const QString& base64) {
    const QByteArray bytes = QByteArray::fromBase64(base64.toLatin1());
    if (bytes.size() != 16)
        throw MalformedContentHeader("The identifier has the wrong size: " + base64);
    QByteArray ordered = bytes;
    std::reverse(ordered.begin(), ordered.begin() + 4);
    std::reverse(ordered.begin() + 4, ordered.begin() + 6);
    std::reverse(ordered.begin() + 6, ordered.begin() + 8);
    return QUuid::fromRfc4122(ordered);
}

QUrl ReadUrl(const QList<Element>& elements) {
    if (elements.size() != 1)
        return {};
    const QUrl url(elements[0].Text);
    if (!url.isValid() || url.isRelative())
        throw MalformedContentHeader("The address is malformed: " + elements[0].Text);
    return url;
}

PlayReadyEncryptionAlgorithm ReadAlgorithm(const QString& text) {
    using enum PlayReadyEncryptionAlgorithm;
    return text == "AESCTR"  ? Aes128Ctr
        : text == "AESCBC"   ? Aes128Cbc
        : text == "COCKTAIL" ? Cocktail
                             : Unspecified;
}
} // namespace

Ref<PlayReadyContentHeader> ReadPlayReadyContentHeader(const QString& keyAddress) {
    if (!keyAddress.contains("base64", Qt::CaseInsensitive))
        return {};
    const Elements elements = ReadElements(ReadXml(keyAddress));
    const auto header = New<PlayReadyContentHeader>();
    header->LicenseAcquisitionUrl = ReadUrl(elements["LA_URL"]);
    header->LicenseAcquisitionUserInterfaceUrl = ReadUrl(elements["LUI_URL"]);

    QString algorithm;
    const QList<Element> keyIds = elements["KID"];
    if (elements["ALGID"].size() == 1) { // version 4.0 of the header has one key
        if (keyIds.isEmpty())
            throw MalformedContentHeader();
        algorithm = elements["ALGID"][0].Text;
        header->KeyIds.push_back({ReadId(keyIds[0].Text), keyIds[0].Text});
    } else {
        for (const Element& keyId : keyIds) {
            if (!keyId.Attributes.hasAttribute("ALGID"))
                throw MalformedContentHeader("A key names no algorithm.");
            const QString text = keyId.Attributes.value("VALUE").toString();
            algorithm = keyId.Attributes.value("ALGID").toString();
            header->KeyIds.push_back({ReadId(text), text});
        }
    }
    header->EncryptionAlgorithm = ReadAlgorithm(algorithm);

    if (elements["DS_ID"].size() == 1)
        header->DomainServiceId = ReadId(elements["DS_ID"][0].Text);
    if (!elements["CUSTOMATTRIBUTES"].isEmpty())
        header->CustomAttributes = elements["CUSTOMATTRIBUTES"][0].Source;
    return header;
}

} // namespace Streaming
