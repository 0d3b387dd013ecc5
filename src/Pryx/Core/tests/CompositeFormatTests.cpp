#include "Platform/Testing/Testing.h"
#include "Pryx/Core/CompositeFormat.h"

namespace {

using namespace Pryx;

TEST(CompositeFormat, FillsNumbersAndKeepsWhatTheArgumentsHold) {
    EXPECT_EQ(Core::Format("{1}/{0}/{1}", {"{1}", "b"}), "b/{1}/b");
    EXPECT_EQ(Core::Format("{{{0}}}", {"a"}), "{a}");
    for (const char* pattern : {"{1}", "{", "}", "{a}", "{0"})
        EXPECT_THROW(Core::Format(pattern, {"a"}), ArgumentFailure) << pattern;
}

} // namespace
