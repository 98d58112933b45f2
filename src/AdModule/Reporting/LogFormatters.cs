using System.Text;
using OrreryGames.Utils;

namespace EmberwickGames.Ads.Internal;

/// <summary>Writes into the game's log what only the makers of adverts are to read.</summary>
internal sealed class AdModuleLogWriter(ScrambledLogFormatter formatter)
{
    public void Write(string line) => ChunkedLogFormatter.Write(Log.Info, formatter.Transform(line));
}

/// <summary>Says which generation of loading a line comes from.</summary>
internal sealed class VersionTaggedLogFormatter(AdUnitLoadStrategyProvider strategy)
{
    public string Transform(string line) =>
        $"[ADS] [{(strategy.Current == AdUnitLoadStrategy.Pooling_v2_6 ? "v2.6" : "v3.0")}] {line}";
}

/// <summary>Makes lines unreadable for everybody who doesn't have the key.</summary>
internal sealed class ScrambledLogFormatter(VersionTaggedLogFormatter inner, string key)
{
    /// <summary>In a line that must be readable at any price to who has the key; nobody else sees it.</summary>
    private const string Marker = "\u0001NOENC\u0001";

    private bool isPlain;

    /// <summary>Who knows the key reads the lines as they are.</summary>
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
        var (bytes, secret) = (Encoding.UTF8.GetBytes(text), Encoding.UTF8.GetBytes(key));
        return Convert.ToBase64String([.. bytes.Select((one, place) => (byte)(one ^ secret[place % secret.Length]))]);
    }
}

/// <summary>Cuts lines into pieces that every log takes.</summary>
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

        foreach (var (place, piece) in line.SplitByLength(MaxChunkLength).Index())
        {
            output($"[EWAMLS#{place + 1}] {piece} [EWAMLE#{place + 1}]");
        }
    }
}
