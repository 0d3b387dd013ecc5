/*
 * Checks which query asks for the formats of a language and how its answer is read, with an
 * `IQueries` that records the request and replies with fixed JSON.
 */
#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Strings/PryxGlobalizationService.h"

namespace {

using namespace Kest::Sdk::Orchestration;

struct Queries : Object, IQueries {
    Task<Ref<GraphQl::GraphQlResponse>> SendAsync(RequestRow request, Ref<Record> input, CancellationToken)
        override {
        Document = DocumentOf(request);
        Variables = VariablesOf(request, input).Write();
        const auto response = New<GraphQl::GraphQlResponse>();
        response->Data = Json::Parse(R"({"globalization": {"uiLanguage": "de", "formats": [
            {"language": "de", "format": {"time": [{"origin": "default", "format": "HH:mm"}]}}
        ]}})");
        // Needs the data set above, from which the typed result is read.
        ReadResult(request, *response);
        co_return response;
    }

    QString Document;
    QByteArray Variables;
};

TEST(Globalization, AsksForOneLanguageAndAllThatIsShown) {
    const auto queries = New<Queries>();
    const auto service = New<Pryx::Logic::PryxGlobalizationService>(queries);
    const auto globalization = RunToEnd(service->GetGlobalizationConfigurationAsync("de-AT", "1.1.0", {}));
    // Compared as written bytes, so the names and their order count as well as the values.
    EXPECT_EQ(queries->Variables, R"({"preferredLanguages":["de-AT"],"version":"1.1.0"})");
    EXPECT_EQ(globalization->UiLanguage, "de");
    EXPECT_EQ(globalization->Formats[0]->Format->Time[0]->Format, "HH:mm");
    // Fields that the query doesn't name would not be in an answer, so a few are looked for in its
    // text.
    for (const char* part : {"shortDate", "time {", "fontFamily", "codesToSymbol"})
        EXPECT_TRUE(queries->Document.contains(part)) << part;

    RunToEnd(service->GetGlobalizationConfigurationAsync("de", {}, {}));
    // An absent version is left out altogether, not sent as null.
    EXPECT_EQ(queries->Variables, R"({"preferredLanguages":["de"]})");
}

} // namespace
