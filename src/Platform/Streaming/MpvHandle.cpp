#include "MpvHandle.h"

#include "Libav.h"
#include "Libmpv.h"
#include "Patience.h"

#include <clocale>

namespace Streaming {

MpvHandle::MpvHandle(const MpvOptions& options) {
    // FFmpeg would write to the terminal. For a log, set libmpv's option log-file.
    av_log_set_level(AV_LOG_FATAL);
    std::setlocale(LC_NUMERIC, "C"); // libmpv refuses to start otherwise, and Qt has set the user's
    handle_ = mpv_create();
    for (const auto& [name, value] : options.asKeyValueRange())
        if (mpv_set_option_string(handle_, name, value) < 0)
            Alert(QStringLiteral("libmpv has no option %1=%2").arg(name, value));
    mpv_initialize(handle_);
}

// To end libmpv is to wait for its core, which may wait for the sound server.
MpvHandle::~MpvHandle() {
    QThreadPool::globalInstance()->start([handle = handle_] {
        const Patience patience;
        mpv_terminate_destroy(handle);
    });
}

void MpvHandle::Set(const char* property, const QByteArray& value) const {
    const char* text = value.constData();
    mpv_set_property_async(handle_, 0, property, MPV_FORMAT_STRING, &text);
}

void MpvHandle::Command(const QByteArrayList& words, quint64 id) const {
    std::vector<const char*> arguments;
    for (const QByteArray& word : words)
        arguments.push_back(word.constData());
    arguments.push_back(nullptr);
    mpv_command_async(handle_, id, arguments.data());
}

} // namespace Streaming
