/*
 * Builds a readable report of the player's consents and writes it to the info log. ConsentService
 * calls Write once it has set its summary properties, so the report shows the finished evaluation.
 * Write collects every section in one StringBuilder through its local functions, then hands the
 * text to the chunked logger.
 */
using System.Text;

namespace EmberwickGames.Consent;

/// <summary>Logs all consents in detail.</summary>
public static class ConsentDetails
{
    /// <summary>
    /// Counts only the message text; prefix, labels and line breaks come on top, so a logged entry
    /// can be longer.
    /// </summary>
    private const int MaxMessageLength = 900;

    public static void Write(
        ConsentService service,
        IReadOnlyList<ServiceConsent>? consents,
        TcfData tcf,
        IReadOnlyList<TcfItem>? providers
    )
    {
        var text = new StringBuilder();
        Section("Non-TCF Consents", consents, static consent =>
            $"{consent.dataProcessor} | templateId: {consent.templateId} | status: {consent.status} | isEssential: {consent.isEssential} | type: {consent.type}"
        );
        Section("TCF Vendors", tcf.vendors, WithInterest);
        Section("TCF Purposes", tcf.purposes, WithInterest);
        Section("TCF Special Features", tcf.specialFeatures, Short);
        Section("Additional Consent Mode (ACM) Vendors", providers, Short);
        // Null values print as nothing, so HasUserConsent stays blank for players in the EU.
        text.Append(
            CultureInfo.InvariantCulture,
            $"""

            --- Summary ---
              IsEuRegion: {service.IsEuRegion}
              HasUserConsent: {service.HasUserConsent}
              HasUserConsentInternal: {service.HasUserConsentInternal}
              HasUserPartialConsent: {service.HasUserPartialConsent}
            """
        );
        LogInChunksIfMessageTooLong(Log.Info, "ConsentDetails", $"{text}");

        static string Short(TcfItem item) => $"id: {item.id} | name: {item.name} | consent: {item.consent}";

        static string WithInterest(TcfItem item) =>
            $"{Short(item)} | legitimateInterestConsent: {item.legitimateInterestConsent} | showConsentToggle: {item.showConsentToggle}";

        void Section<T>(string title, IReadOnlyList<T>? items, Func<T, string> describe)
        {
            text.Append(CultureInfo.InvariantCulture, $"\n--- {title} ---\n");
            if (items == null)
            {
                // Marks a missing list, whereas an empty one leaves just its title.
                text.Append("  (null)\n");
            }

            foreach (var (index, item) in (items ?? []).Index())
            {
                text.Append(CultureInfo.InvariantCulture, $"  [{index}] {describe(item)}\n");
            }
        }
    }

    /// <summary>Splits long messages into numbered chunks, because some log viewers truncate them.</summary>
    public static void LogInChunksIfMessageTooLong(Action<string> log, string prefix, string message)
    {
        // A message of exactly 900 characters still goes out whole; 901 is the first length to be
        // split.
        if (message.Length <= MaxMessageLength)
        {
            log($"[{prefix}]\n{message}");
            return;
        }

        foreach (var (index, chunk) in message.SplitByLength(MaxMessageLength).Index())
        {
            // Repeated below the chunk, so a missing closing label reveals that a viewer cut the
            // text.
            var label = $"[{prefix}#{index + 1}]";
            log($"{label}\n{chunk}\n{label}");
        }
    }
}
