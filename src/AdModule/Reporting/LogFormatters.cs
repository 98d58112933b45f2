using System.Text;
using OrreryGames.Utils;

namespace EmberwickGames.Ads.Internal;

/// <summary>
/// Writes to the game's log. If a key is configured, the lines are encoded, so that only the developers of the ad
/// module can read them.
/// </summary>
internal sealed class AdModuleLogWriter(ScrambledLogFormatter formatter)
{
    public void Write(string line) => ChunkedLogFormatter.Write(Log.Info, formatter.Transform(line));
}

/// <summary>Adds the version of the loading strategy to a line.</summary>
internal sealed class VersionTaggedLogFormatter(AdUnitLoadStrategyProvider strategy)
{
    public string Transform(string line) =>
        $"[ADS] [{(strategy.Current == AdUnitLoadStrategy.Pooling_v2_6 ? "v2.6" : "v3.0")}] {line}";
}

/// <summary>Encodes lines so that they can't be read without the key.</summary>
/// <param name="key">Empty to write plain text.</param>
internal sealed class ScrambledLogFormatter(VersionTaggedLogFormatter inner, string key)
{
    /// <summary>Marker that is removed from log lines. Lines with this marker are encoded like all others.</summary>
    private const string Marker = "\u0001NOENC\u0001";

    private bool isPlain;

    /// <summary>Sets a developer's key. If it is correct, log lines are written as plain text.</summary>
    public void SetDecryptionKey(string? decryptionKey) => isPlain = key.Length > 0 && decryptionKey == key;

    public string Transform(string line)
    {
        var text = inner.Transform(line);
        var marker = text.IndexOf(Marker, StringComparison.Ordinal);
        text = marker < 0 ? text : text.Remove(marker, Marker.Length);
        return isPlain || key.Length == 0 ? text : Scramble(text);
    }

    private string Scramble(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        var secret = Encoding.UTF8.GetBytes(key);
        return Convert.ToBase64String([.. bytes.Select((one, index) => (byte)(one ^ secret[index % secret.Length]))]);
    }
}

/// <summary>Splits long lines, because some logs limit their length.</summary>
internal static class ChunkedLogFormatter
{
    private const int MaxChunkLength = 900;

    public static void Write(Action<string> output, string line)
    {
        if (line.Length <= MaxChunkLength)
        {
            output($"[EWAMLS] {line} [EWAMLE]");
            return;
        }

        foreach (var (index, piece) in line.SplitByLength(MaxChunkLength).Index())
        {
            output($"[EWAMLS#{index + 1}] {piece} [EWAMLE#{index + 1}]");
        }
    }
}
