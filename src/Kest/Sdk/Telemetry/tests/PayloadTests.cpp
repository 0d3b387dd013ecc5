/*
 * Compares the JSON of a stream sample with its exact text, and checks how the answers of a
 * validation are read. The sample is written, read and written again, so a member that reading
 * loses would be missing from the second text. The validation part looks at the class and content
 * of each result, and then at input that must be refused.
 */
#include "Kest/Sdk/Telemetry/TelemetryPayloads.h"
#include "Kest/Sdk/Telemetry/ValidationResult.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;

// Samples wait on disk: what is spread out beside the named members must find back into its dictionary.
TEST(TelemetryTest, StreamSamplesSurviveTheirWire) {
    const auto client = New<StreamSampleClientData>();
    client->PlaybackSessionId = "p1";
    client->TimeStamp = DateTime::FromUnix(1500ms);
    client->PlayheadPosition = FromSeconds(61.4);
    client->ExtraData = {{"cdn", "near"}, {"n", 1}};
    const QByteArray written = ToJson(*client).Write();
    EXPECT_EQ(
        written,
        R"({"event":"urn:kesttech:api:stream-sample","playback_session_id":"p1","timestamp":1500,"play_head":61,)"
        R"("bitrate":0,"interaction_id":null,"cdn":"near","n":1})"
    );
    // Compares texts and not members, because the playhead of 61.4 s has already become 61 in the
    // first one.
    EXPECT_EQ(ToJson(*FromJson<StreamSampleClientData>(Json::Parse(written))).Write(), written);
}

TEST(TelemetryTest, ReadsWhatTheServiceFoundWrong) {
    const auto results = ReadValidationResults(Json::Parse(R"([
        {"_type": "com.vadirizizodidezi.sdp.http.Success", "message": "fine"},
        {"_type": "com.vadirizizodidezi.sdp.http.EventDataDecodeError", "error": {"errorMsg": "bad"}}
    ])"));
    EXPECT_EQ(results[0].As<ValidationResultSuccess>()->Message, "fine");
    EXPECT_EQ(results[1].As<ValidationResultEventDataDecodeError>()->Error->ErrorMessage, "bad");
    // The field is read from _type, and does not keep its default of Other.
    EXPECT_EQ(results[1]->ValidationResultType, ValidationResultType::EventDataDecodeError);

    // In turn: no array, an item without _type, an empty _type, and a name that belongs to no
    // kind.
    for (const char* broken : {"{}", "[{}]", R"([{"_type": ""}])", R"([{"_type": "other"}])"})
        EXPECT_THROW(ReadValidationResults(Json::Parse(broken)), JsonFailure) << broken;
}
