/*
 * Turns the answer to a validation request, a JSON array, into records of the fitting classes.
 * TypeOf compares the _type of an item with the wire names of ValidationResultType and picks the
 * class, from which ReadValidationResults makes one record for each item, in their order. A
 * failure at one item throws, and the results before it are lost with it.
 */
#include "ValidationResult.h"

namespace Kest::Sdk {

static const RecordType& TypeOf(const Json& json) {
    const Json* name = json.Find(u"_type");
    if (!name)
        throw JsonFailure("Could not find '_type' property.");
    const QString text = name->ToText();
    if (text.isEmpty())
        throw JsonFailure("'_type' property was null or empty.");
    for (const EnumInfo::Entry& entry : InfoOf<ValidationResultType>().Entries()) {
        if (entry.Wire != text)
            continue;
        switch (ValidationResultType(entry.Value)) {
        case ValidationResultType::Other: return ValidationResult::StaticType();
        case ValidationResultType::Success: return ValidationResultSuccess::StaticType();
        case ValidationResultType::UnknownTypeError: return ValidationResultUnknownTypeError::StaticType();
        case ValidationResultType::EventDataDecodeError:
            return ValidationResultEventDataDecodeError::StaticType();
        // The wire name of this value can be matched like the others. The break leaves only the
        // switch, so the loop runs on to its end and the name is refused like an unknown one.
        case ValidationResultType::ErrorSubmitingPayload: break;
        }
    }
    throw JsonFailure("Could not find matching ValidationResultType.");
}

List<Ref<ValidationResult>> ReadValidationResults(const Json& json) {
    // Null counts as no results, while an object such as {} is refused below.
    if (json.IsNull())
        return {};
    if (json.GetKind() != Json::Kind::Array)
        throw JsonFailure("No object created.");
    auto results = List<Ref<ValidationResult>>::Empty();
    for (const Json& item : json.Members())
        results.Add(MakeRecord(TypeOf(item), item).As<ValidationResult>());
    return results;
}

} // namespace Kest::Sdk
