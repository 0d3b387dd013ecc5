/*
 * Lists the legal documents and shows the text of the selected one. Loading gets the disclosures,
 * from the parameter or from the service, flattens them into items and selects the first to show.
 * Both loading and the command go through SetSelectedDocumentAsync, which marks the selection at
 * once and fills in header and text when the text is there. Several of these calls can overlap, so
 * SelectedDocument decides whose result counts, and texts_ lets them share one request per code.
 */
#include "LegalCenterPageViewModel.h"

#include "Pryx/Logic/Shell/TrackingHelper.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

using Corvent::LegalSiteDisclosure;

// Each once, in the order of the service.
static List<Ref<LegalCenterItemViewModel>> DocumentsOf(const List<Ref<LegalSiteDisclosure>>& disclosures) {
    List<Ref<LegalCenterItemViewModel>> documents;
    QStringList codes;
    for (const Ref<LegalSiteDisclosure>& disclosure : disclosures) {
        if (!disclosure || !disclosure->Content)
            continue;
        for (const auto& link : disclosure->Content->Links) {
            // Codes that differ only in case are one document: links with the codes a, B and A
            // give two items, and the first a supplies the label.
            if (!link || codes.contains(link->DocumentCode, Qt::CaseInsensitive))
                continue;
            codes += link->DocumentCode;
            const auto document = documents.Add(New<LegalCenterItemViewModel>());
            document->SetTitle(link->Label);
            document->SetCode(link->DocumentCode);
        }
    }
    return documents;
}

Task<> LegalCenterPageViewModel::LoadAsync(CancellationToken cancellation) {
    const List<Document> documents = DocumentsOf(co_await GetDisclosuresAsync(cancellation));
    for (const Document& document : documents)
        document->SetCommand(ShowDocumentCommand());
    Documents()->Reset(documents);
    const std::optional<QString> wantedCode = Parameter().As<QString>();
    // Without a code in the parameter wantedCode is empty and equals no item. Here, unlike above,
    // the case has to match.
    const auto wanted =
        std::ranges::find_if(documents, [&](const Document& each) { return each->Code() == wantedCode; });
    // The wanted document, else the first, else null for an empty list, which leaves header and
    // text empty.
    const Document first = wanted != documents.end() ? *wanted : documents.empty() ? nullptr : documents[0];
    co_await SetSelectedDocumentAsync(first, cancellation);
}

Task<List<Ref<LegalSiteDisclosure>>> LegalCenterPageViewModel::GetDisclosuresAsync(
    CancellationToken cancellation
) {
    // Disclosures that come with the parameter are used as they are, without looking up country or
    // language.
    if (const auto given = Parameter().To<LegalCenterNavigation>(); given && given->Disclosures)
        co_return given->Disclosures;
    // Country and language are set on the service and not passed with the request, so both have to
    // be set before it.
    needs_.Corvent->SetCountryCode(co_await GetCountryAsync(cancellation));
    needs_.Corvent->SetLanguagePreference(needs_.Localization->LocationUiLanguage());
    co_return co_await needs_.Corvent->GetDisclosuresAsync(cancellation);
}

Task<QString> LegalCenterPageViewModel::GetCountryAsync(CancellationToken cancellation) {
    if (needs_.Identity->IsLoggedIn())
        co_return co_await needs_.Account->GetRegistrationLocationAsync(cancellation);
    const auto session = co_await needs_.Session->GetSessionAsync(cancellation);
    // A session without a location gives a null string as the country.
    co_return session->Location ? session->Location->CountryCode : QString();
}

// The command does not wait, so that the user can go on to the next document meanwhile.
void LegalCenterPageViewModel::ShowDocument(Document document) {
    if (document && !document->Code().isEmpty())
        Detach(TryShowDocumentAsync(document), "Unable to show a legal document");
}

Task<> LegalCenterPageViewModel::TryShowDocumentAsync(Document document) {
    const DateTime started = Clock::Now();
    // A failure to load a document that is no longer selected is swallowed by the empty handler;
    // for the one still selected it is not.
    const auto isOutdated = [this, document](const Caught&) { return document != SelectedDocument(); };
    co_await TryActionAsync(SetSelectedDocumentAsync(document, PageToken()), When(isOutdated, [] {}));
    TrackPageLoaded(
        TrackingService(),
        LegalCenterPageUrns::LegalItemLoadedUrn,
        started,
        Clock::Now() - started,
        CreateTrackingVariables()
    );
}

Task<> LegalCenterPageViewModel::SetSelectedDocumentAsync(Document document, CancellationToken cancellation) {
    // Selected before the wait, so that a late text can be recognised. If A is chosen and then B,
    // A's text finds B selected and changes nothing.
    SetSelectedDocument(document);
    QString text;
    if (document && !document->Code().isEmpty())
        text = co_await GetTextAsync(document->Code(), cancellation);
    if (document != SelectedDocument())
        co_return; // the user has chosen another meanwhile
    // Set only now, so that header and text change together.
    SetDocumentHeader(document ? document->Title().trimmed() : "");
    SetDocumentText(text.trimmed());
}

Task<QString> LegalCenterPageViewModel::GetTextAsync(QString code, CancellationToken cancellation) {
    // The map keeps the task and not the text, so a second request for a code joins the one
    // already running.
    if (!texts_.contains(code))
        texts_.emplace(code, needs_.Corvent->GetDisclosureDocumentTextAsync(code, cancellation));
    const auto text = co_await Settle(texts_.at(code));
    // A failed task must not stay, or every later request for this code would meet the same
    // failure.
    if (text.Failure)
        texts_.erase(code);
    // Gives the text, or throws the failure that Settle has held back.
    co_return co_await text.Work;
}

Task<bool> LegalCenterPageViewModel::OnBackRequestedAsync() {
    TrackEvent(LegalCenterPageUrns::BackClickedUrn);
    co_return true;
}

Values LegalCenterPageViewModel::CreateTrackingVariables(Values variables) const {
    variables = ViewModelBase::CreateTrackingVariables(std::move(variables));
    const QString title = SelectedDocument() ? SelectedDocument()->Title() : QString();
    // Without a selection or a title the variable is an empty string, not a null one.
    variables[TrackingKeys::LegalCenterItemTitle] = title.isNull() ? QString("") : title;
    return variables;
}

} // namespace Pryx::Logic

#include "moc_LegalCenterPageViewModel.cpp"
