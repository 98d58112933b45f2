namespace Lexora.Game.Tests.Effects;

/// <summary>Compares the behavior of the game with a reviewed table in this folder.</summary>
internal static class ReviewedTable
{
    /// <summary>
    /// Fails with the lines that differ from the reviewed file. If the changes are intended, review them and replace
    /// the file by the new one, whose path is in the message.
    /// </summary>
    public static void AssertMatches(string name, IEnumerable<string> lines)
    {
        var path = Path.Combine(AppContext.BaseDirectory, "Effects", name);
        var actual = string.Join('\n', lines).Split('\n');
        var expected = File.ReadAllLines(path);
        if (actual.SequenceEqual(expected))
        {
            return;
        }

        File.WriteAllLines(path + ".new", actual);
        Assert.Fail(
            $"{name} differs from {path}.new:\n"
                + string.Concat(expected.Except(actual).Select(static line => $"expected: {line}\n"))
                + string.Concat(actual.Except(expected).Select(static line => $"actual:   {line}\n"))
        );
    }
}
