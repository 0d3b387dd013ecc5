#pragma once
// CrashNote: what the process writes down in its last moment, for the next start: why it ended, and the
// stack.

#include <QByteArray>
#include <QString>

namespace System {

// From now on a crash leaves a note in this file. Returns the one before, empty when the last run had none:
//     SIGSEGV Segmentation fault
//     /usr/bin/QuillonPlus(_ZN6System5StartEv+0x1f) [0x55d0c0a1]
QByteArray KeepCrashNotes(const QString& path);

// The calls that have led here, the newest first, in lines like those of a note.
QByteArray DescribeStack();

} // namespace System
