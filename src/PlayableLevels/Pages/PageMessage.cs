namespace PlayableLevel.Pages;

/// <summary>A message from a page to the game. It has the form of a URL: a path, optionally with a query.</summary>
public sealed record PageMessage(string Path, IReadOnlyDictionary<string, string> Arguments, string RawMessage)
{
    public static PageMessage Parse(string message)
    {
        var parts = message.Split('?', 2);
        var query = parts.ElementAtOrDefault(1) ?? "";
        var arguments = new Dictionary<string, string>();
        foreach (var argument in query.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            var pair = argument.Split('=', 2);
            arguments[Uri.UnescapeDataString(pair[0])] = Uri.UnescapeDataString(pair.ElementAtOrDefault(1) ?? "");
        }

        return new(parts[0], arguments, message);
    }
}
