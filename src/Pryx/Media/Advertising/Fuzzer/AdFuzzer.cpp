// Any bytes, read as both kinds of ad document, give a result or a Failure.
#include "Pryx/Media/Advertising/FreeWheel/FreeWheelFactory.h"
#include "Pryx/Media/Advertising/Vast/AdModelFactory.h"

#include <QCoreApplication>

using namespace Pryx::Media::Advertising;

static Task<QByteArray> Answer(QByteArray document) {
    co_return document;
}

extern "C" int LLVMFuzzerInitialize(int* argc, char*** argv) {
    static const QCoreApplication application(*argc, *argv);
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    const QByteArray document(data, qsizetype(size));
    auto itself = [&](QUrl, CancellationToken) { return Answer(document); }; // where its wrappers lead
    try {
        RunToEnd(Vast::AdModelFactory::LoadAsync(document, 2, true, itself));
    } catch (const Failure&) {}
    try {
        FreeWheel::FreeWheelFactory::CreateFromSmartXml(document);
    } catch (const Failure&) {}
    return 0;
}
