#pragma once
// Precompiled for every library that has view models or pages: most of their files spend most of their time
// on these. Each change to one of them rebuilds all features.

#include "Precompiled.h"

#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Content/Model/KavoAsset.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"
