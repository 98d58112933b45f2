namespace Lexora.Game.Tests.Effects;

/// <summary>Compares the behavior of the game with a reviewed table in this folder.</summary>
internal static class ReviewedTable
{
    /// <summary>
    /// Fails with the lines that differ from the reviewed file, and with the command that replaces the file if the
    /// changes are intended.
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
        var source = Path.Combine(DocumentationTests.Root, "tests/Game.Tests/Effects", name);
        Assert.Fail(
            $"The game differs from {name}:\n"
                + string.Concat(expected.Except(actual).Select(static line => $"expected: {line}\n"))
                + string.Concat(actual.Except(expected).Select(static line => $"actual:   {line}\n"))
                + $"If you intended all of these changes, accept them:\ncp '{path}.new' '{source}'"
        );
    }
}
