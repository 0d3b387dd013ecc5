#pragma once
// Figures: what the user waits for, each beside a baseline that is measured in the same run, if there is any.
//     Compare({.Name = "JSON to records", .Unit = "MB/s", .Ours = [&] { … },
//              .Baseline = "QJsonDocument", .Theirs = [&] { … }});

#include "Platform/Foundation/Foundation.h"

namespace Bench {

struct Figure {
    QString Name;
    QString Unit;
    std::function<double()> Ours; // one sample
    QString Baseline;
    std::function<double()> Theirs;
    std::optional<double> AtMost;       // what ours may be
    std::optional<double> AtMostTimes;  // and how many times the baseline
    std::optional<double> AtLeastTimes; // where more is better
    int Samples = 15;
};

void Compare(const Figure& figure); // takes the samples by turns and prints both medians
bool HasMissedALimit();

double Milliseconds(const std::function<void()>& work);
// The main thread's own work so far, in milliseconds: what other programs take does not count.
double BusyTime();

// One for each file of this folder; Main.cpp calls them.
void MeasureData();
void MeasureDetails();
void MeasureHome();
void MeasureLine();
void MeasurePlayback();
void MeasureStart();
void MeasureTasks();
void MeasureTelemetry();
void MeasureTiles();
void MeasureWatching();

} // namespace Bench
