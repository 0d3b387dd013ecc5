#pragma once
// The films for tests: made by the first process that wants them, and kept for all later ones until their
// maker changes.

#include <QString>

namespace LocalService {

QString KeptFilms(double scale); // their folder; blocks while they are being made

} // namespace LocalService
