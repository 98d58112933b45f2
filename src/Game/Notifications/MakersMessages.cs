/*
 * Runs a polling loop that losing focus starts and any further focus change stops. The time of the
 * next question outlives the loop, so switching windows often doesn't cause more downloads. IDs
 * already passed on are kept in the key-value store, across runs of the game.
 */
using System.Text.Json.Nodes;

namespace Lexora.Services;

/// <summary>Asks the content host for messages of the makers while the game is open behind other windows, and passes on each once.</summary>
public sealed class MakersMessages : Component
{
    private const string SeenKey = "SeenMessages";

    /// <summary>Seconds between two questions.</summary>
    private const double Interval = 60 * 60;

    private Routine? asking;
    private double next;

    protected override void OnCreated() => Object.StaysAcrossScenes = true;

    protected override void OnEnabled() => Object.Stage!.FocusChanged += Follow;

    protected override void OnDisabled() => Object.Stage!.FocusChanged -= Follow;

    private void Follow(bool isInFront)
    {
        // Stopping first keeps two loops from running side by side.
        asking?.Stop();
        if (!isInFront && NoticeCenter.IsAllowed && ServicesController.Instance.LoadedServices.HasFlag(LoadedServices.RemoteConfigs))
        {
            asking = Run(async token =>
            {
                while (true)
                {
                    // If the next question is due at 3600 and the loop restarts at 1000, it waits
                    // 2600 seconds.
                    await Frame.Delay(Math.Max(0, next - Clock.Real), Time.Real, token);
                    // Set before asking, so a failed download also waits the full interval.
                    next = Clock.Real + Interval;
                    await Ask();
                    token.ThrowIfCancellationRequested();
                }
            });
        }
    }

    private static async Task Ask()
    {
        try
        {
            var text = await ConfigContentLoader.LoadContent($"{URLBuilder.BuildBaseUrl("prod")}/messages.gz");
            foreach (var message in JsonNode.Parse(text)!.AsArray())
            {
                // Read again for each message, so an ID that occurs twice in one download is
                // passed on once. IDs are separated by spaces and can't contain any.
                var (id, seen) = ((string)message!["id"]!, KeyValueStore.Current.GetText(SeenKey)?.Split(' ') ?? []);
                if (!seen.Contains(id))
                {
                    // Saved before the texts are read: a message without a title fails once, then
                    // no longer blocks those after it.
                    KeyValueStore.Current.Set(SeenKey, string.Join(' ', [.. seen, id]));
                    OneSignalService.Instance.Receive(Words(message["title"]!), Words(message["text"]!));
                }
            }
        }
        catch (Exception exception) when (exception is ConfigsLoadException or System.Text.Json.JsonException or InvalidOperationException or NullReferenceException)
        {
            Log.Info($"[MakersMessages] None can be had: {exception.Message}");
        }

        static string Words(JsonNode byLanguage) => (string?)byLanguage[Locally.SelectedLanguage] ?? (string?)byLanguage[Locally.DefaultLanguage] ?? "";
    }
}
