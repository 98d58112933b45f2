namespace PlayableLevel.Pages;

/// <summary>What a page tells the game: a path, and after a question mark its arguments, as in an address.</summary>
public sealed record PageMessage(string Path, IReadOnlyDictionary<string, string> Arguments, string RawMessage)
{
    public static PageMessage Parse(string message)
    {
        var (path, query) = message.Split('?', 2) is [var before, var after] ? (before, after) : (message, "");
        var arguments = new Dictionary<string, string>();
        foreach (var argument in query.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            var pair = argument.Split('=', 2);
            arguments[Uri.UnescapeDataString(pair[0])] = Uri.UnescapeDataString(pair.ElementAtOrDefault(1) ?? "");
        }

        return new(path, arguments, message);
    }
}
