using System.Net;
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests;

/// <summary>A content host that has only levels: what it is asked for, by collection, first and last number, is the test's to answer.</summary>
internal sealed partial class LevelHost : HttpMessageHandler
{
    private readonly Func<string, int, int, string?> answer;

    private LevelHost(Func<string, int, int, string?> answer) => this.answer = answer;

    /// <summary>Takes the place of the game's own host, until another one does or <see cref="Close"/>.</summary>
    /// <param name="answer">A null is no answer at all.</param>
    public static void Open(Func<string, int, int, string?> answer)
    {
        Web.LocalHosts[ContentHostSettings.Here] = () => new LevelHost(answer);
        if (Stage.Current != null)
        {
            NetworkManager.TestNetworkOn();
        }
    }

    /// <summary>Has a level for every number, whatever the collection.</summary>
    public static void Open(Func<int, Level> level) =>
        Open(
            (_, first, last) =>
                JsonSerializer.Serialize(Enumerable.Range(first, last - first + 1).Select(level), Level.Json)
        );

    public static void Close() => Web.LocalHosts.TryRemove(ContentHostSettings.Here, out _);

    protected override Task<HttpResponseMessage> SendAsync(
        HttpRequestMessage request,
        CancellationToken cancellationToken
    )
    {
        var levels = Levels().Match(request.RequestUri!.ToString());
        return
            levels.Success
            && answer(levels.Groups[1].Value, int.Parse(levels.Groups[2].Value) + 1, int.Parse(levels.Groups[3].Value))
                is { } text
            ? Task.FromResult(new HttpResponseMessage { Content = new StringContent(text) })
            : Task.FromResult(new HttpResponseMessage(HttpStatusCode.NotFound));
    }

    [GeneratedRegex(@"/prod/(.+)\.gz\?q=%5B(\d+)%3A(\d+)%5D")]
    private static partial Regex Levels();
}
