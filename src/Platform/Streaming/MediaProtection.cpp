#include "MediaProtection.h"

#include "MediaFailure.h"

#include <QXmlStreamReader>
#include <QXmlStreamWriter>

namespace Streaming {

namespace {
QStringList KeysOf(const PlayReadyContentHeader& header) {
    QStringList keys;
    for (const PlayReadyContentHeader::KeyId& key : header.KeyIds)
        keys += key.Text;
    return keys;
}

// <License><KID>…</KID><Nonce>…</Nonce></License>
QStringList ReadElements(const QByteArray& license, QStringView name) {
    QStringList texts;
    QXmlStreamReader reader(license);
    while (!reader.atEnd())
        if (reader.readNext() == QXmlStreamReader::StartElement && reader.name() == name)
            texts += reader.readElementText();
    return reader.hasError() ? QStringList() : texts;
}
} // namespace

class MediaProtectionManager::Request final : public Object, public ILicenseRequest {
public:
    Request(Ref<MediaProtectionManager> manager, const PlayReadyContentHeader& header)
        : manager_(std::move(manager)),
          keys_(KeysOf(header)) {}

    Challenge MakeChallenge(const QByteArray& customData) override {
        Challenge challenge{
            .Headers = {{"Content-Type", "text/xml; charset=utf-8"}}, .KeyId = keys_.value(0)
        };
        QXmlStreamWriter writer(&challenge.Body);
        writer.writeStartElement("AcquireLicense");
        for (const QString& key : keys_)
            writer.writeTextElement("KID", key);
        writer.writeTextElement("Nonce", nonce_);
        if (!customData.isNull())
            writer.writeTextElement("CustomData", QString::fromLatin1(customData));
        writer.writeEndElement();
        return challenge;
    }

    void Accept(const QByteArray& license) override {
        if (ReadElements(license, u"Nonce") != QStringList{nonce_} || ReadElements(license, u"KID") != keys_)
            throw MediaLicenseFailure("The licence is not the one that was asked for.");
        for (const QString& key : keys_)
            manager_->licensedKeys_ += key;
    }

    void Complete(bool succeeded) override { Completed.Set(succeeded); }

    Completion<bool> Completed;

private:
    Ref<MediaProtectionManager> manager_;
    QStringList keys_;
    QString nonce_ = QUuid::createUuid().toString(QUuid::Id128); // ties the answer to this request
};

bool MediaProtectionManager::HasLicense(const PlayReadyContentHeader& header) const {
    return std::ranges::any_of(KeysOf(header), [&](const QString& key) {
        return licensedKeys_.contains(key);
    });
}

Task<> MediaProtectionManager::AcquireLicenseAsync(
    Ref<PlayReadyContentHeader> header, CancellationToken cancellation
) {
    if (HasLicense(*header))
        co_return;
    if (!ServiceRequested.HasHandlers())
        throw MediaLicenseFailure();
    const auto request = New<Request>(Ref(this), *header);
    ServiceRequested.Raise({request});
    const bool succeeded = co_await Wait(request->Completed.Task(), cancellation);
    if (!succeeded || !HasLicense(*header))
        throw MediaLicenseFailure();
}

bool PlayReadyLicenseSession::HasUsableLicense(const Ref<PlayReadyContentHeader>& header) const {
    return manager_->HasLicense(*header);
}

Ref<ILicenseRequest> PlayReadyLicenseSession::CreateLicenseRequest(const Ref<PlayReadyContentHeader>& header
) const {
    return New<MediaProtectionManager::Request>(manager_, *header);
}

} // namespace Streaming
