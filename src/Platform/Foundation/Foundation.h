#pragma once
// All of Foundation. Every file has it, precompiled: a change to any header of this folder rebuilds
// everything.

#include "Alert.h"
#include "Async.h"
#include "AsyncLock.h"
#include "Event.h"
#include "Guard.h"
#include "LatestOnly.h"
#include "MainThread.h"
#include "Record.h"
#include "Require.h"
#include "SharedRun.h"
#include "Value.h"
#include "Worker.h"

// Its names are used everywhere without prefix. Where a type of equal name hides one, write
// Foundation::Event.
using namespace Foundation;
