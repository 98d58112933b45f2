/*
 * Polls a remote list of messages while the game is in the background and turns new ones into
 * notifications. Each change of focus stops the running routine, and leaving the game starts
 * another if notifications are allowed and the remote configs are loaded. The routine waits until
 * nextCheck, downloads the list and passes each entry to Receive, which compares its ID with those
 * in the key-value store.
 */
using System.Text.Json.Nodes;

namespace Lexora.Services;

/// <summary>
/// Downloads messages from the developers while the game is in the background, and shows each message once as a
/// notification.
/// </summary>
public sealed class DeveloperMessages : Component
{
    private const string SeenKey = "SeenMessages";

    /// <summary>Seconds between two downloads.</summary>
    private const double Interval = 60 * 60;

    private Routine? polling;
    /// <summary>
    /// Outlives the routine, so switching back and forth does not cause extra downloads. After a
    /// check at 100 it is 3700, and leaving the game again at 1000 waits 2700 seconds. At first it
    /// is 0, so the first check comes at once.
    /// </summary>
    private double nextCheck;

    protected override void OnCreated() => Object.StaysAcrossScenes = true;

    protected override void OnEnabled() =>
        Subscribe(OnFocusChanged, on => Object.Stage!.FocusChanged += on, off => Object.Stage!.FocusChanged -= off);

    private void OnFocusChanged(bool isInFront)
    {
        polling?.Stop();
        if (
            !isInFront
            && NotificationCenter.IsAllowed
            && ServicesController.Instance.LoadedServices.HasFlag(LoadedServices.RemoteConfigs)
        )
        {
            polling = Run(async token =>
            {
                while (true)
                {
                    await Frame.Delay(Math.Max(0, nextCheck - Clock.Real), Time.Real, token);
                    // Set before the download, so a failed one is also not repeated until the
                    // interval has passed.
                    nextCheck = Clock.Real + Interval;
                    await CheckForMessages();
                    // The download does not get the token, so a stop during it takes effect here.
                    token.ThrowIfCancellationRequested();
                }
            });
        }
    }

    private static async Task CheckForMessages()
    {
        try
        {
            var text = await ConfigContentLoader.LoadContent($"{URLBuilder.BuildBaseUrl("prod")}/messages.gz");
            // Content that is valid JSON but not an array counts as no messages.
            foreach (var message in JsonNode.Parse(text) as JsonArray ?? [])
            {
                Receive(message as JsonObject);
            }
        }
        catch (Exception exception) when (exception is ConfigsLoadException or System.Text.Json.JsonException)
        {
            Log.Info($"[DeveloperMessages] Failed to load messages: {exception.Message}");
        }
    }

    private static void Receive(JsonObject? message)
    {
        // Replace spaces in the ID, because they separate the stored IDs of seen messages.
        if (
            message?["id"]?.ToString().Replace(' ', '-') is not { Length: > 0 } id
            || GetText(message["title"]) is not { Length: > 0 } title
        )
        {
            Log.Error($"[DeveloperMessages] Ignored a message without an ID or a title: {message?.ToJsonString()}");
            return;
        }

        var seen = KeyValueStore.Current.GetText(SeenKey)?.Split(' ') ?? [];
        if (!seen.Contains(id))
        {
            // Stored before the notification is shown, so an interruption between the two loses
            // the message rather than repeating it.
            KeyValueStore.Current.Set(SeenKey, string.Join(' ', [.. seen, id]));
            OneSignalService.Instance.Receive(title, GetText(message["text"]));
        }

        // Expects an object with one text per language code and takes the selected language, then
        // English. Anything else gives an empty text, which rejects a message as a title but is
        // accepted as its body.
        static string GetText(JsonNode? node) =>
            node is JsonObject texts
                ? (texts[Locally.SelectedLanguage] ?? texts[Locally.DefaultLanguage])?.ToString() ?? ""
                : "";
    }
}
