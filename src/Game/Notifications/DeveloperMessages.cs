using System.Text.Json.Nodes;

namespace Lexora.Services;

/// <summary>Asks the content host for messages of the makers while the game is open behind other windows, and passes on each once.</summary>
public sealed class DeveloperMessages : Component
{
    private const string SeenKey = "SeenMessages";

    /// <summary>Seconds between two questions.</summary>
    private const double Interval = 60 * 60;

    private Routine? polling;
    private double next;

    protected override void OnCreated() => Object.StaysAcrossScenes = true;

    protected override void OnEnabled() => Object.Stage!.FocusChanged += OnFocusChanged;

    protected override void OnDisabled() => Object.Stage!.FocusChanged -= OnFocusChanged;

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
                    await Frame.Delay(Math.Max(0, next - Clock.Real), Time.Real, token);
                    next = Clock.Real + Interval;
                    await CheckForMessages();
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
            foreach (var message in JsonNode.Parse(text) as JsonArray ?? [])
            {
                Receive(message as JsonObject);
            }
        }
        catch (Exception exception) when (exception is ConfigsLoadException or System.Text.Json.JsonException)
        {
            Log.Info($"[MakersMessages] None can be had: {exception.Message}");
        }
    }

    private static void Receive(JsonObject? message)
    {
        // Spaces part those that were seen.
        if (
            message?["id"]?.ToString().Replace(' ', '-') is not { Length: > 0 } id
            || Words(message["title"]) is not { Length: > 0 } title
        )
        {
            Log.Error($"[MakersMessages] One has no id or no title, and so is left out: {message?.ToJsonString()}");
            return;
        }

        var seen = KeyValueStore.Current.GetText(SeenKey)?.Split(' ') ?? [];
        if (!seen.Contains(id))
        {
            KeyValueStore.Current.Set(SeenKey, string.Join(' ', [.. seen, id]));
            OneSignalService.Instance.Receive(title, Words(message["text"]));
        }

        static string Words(JsonNode? byLanguage) =>
            byLanguage is JsonObject words
                ? (words[Locally.SelectedLanguage] ?? words[Locally.DefaultLanguage])?.ToString() ?? ""
                : "";
    }
}
