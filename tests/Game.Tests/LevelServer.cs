using System.Net;
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests;

/// <summary>
/// Content server that serves only levels. The test provides the response for a collection and a range of levels.
/// </summary>
internal sealed partial class LevelServer : HttpMessageHandler
{
    private readonly Func<string, int, int, string?> answer;

    private LevelServer(Func<string, int, int, string?> answer) => this.answer = answer;

    /// <summary>
    /// If this is set, the first levels of each collection are only sent after it has completed.
    /// </summary>
    public static Task? Delay { get; set; }

    /// <summary>Replaces the game's content server until <see cref="Close"/> is called.</summary>
    /// <param name="answer">Returns the response, or null for "not found".</param>
    public static void Open(Func<string, int, int, string?> answer)
    {
        Web.LocalHosts[ContentHostSettings.Here] = () => new LevelServer(answer);
        if (Stage.Current != null)
        {
            NetworkManager.TestNetworkOn();
        }
    }

    /// <summary>Serves a level for every number of every collection.</summary>
    public static void Open(Func<int, Level> level) =>
        Open(
            (_, first, last) =>
                JsonSerializer.Serialize(Enumerable.Range(first, last - first + 1).Select(level), Level.Json)
        );

    public static void Close()
    {
        Web.LocalHosts.TryRemove(ContentHostSettings.Here, out _);
        Delay = null;
    }

    protected override async Task<HttpResponseMessage> SendAsync(
        HttpRequestMessage request,
        CancellationToken cancellationToken
    )
    {
        var levels = Levels().Match(request.RequestUri!.ToString());
        if (Delay != null && levels.Groups[2].Value == "0")
        {
            await Delay;
        }

        return
            levels.Success
            && answer(levels.Groups[1].Value, int.Parse(levels.Groups[2].Value) + 1, int.Parse(levels.Groups[3].Value))
                is { } text
            ? new HttpResponseMessage { Content = new StringContent(text) }
            : new HttpResponseMessage(HttpStatusCode.NotFound);
    }

    [GeneratedRegex(@"/prod/(.+)\.gz\?q=%5B(\d+)%3A(\d+)%5D")]
    private static partial Regex Levels();
}
