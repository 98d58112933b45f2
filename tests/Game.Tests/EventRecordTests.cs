/*
 * Searches the source files in src as text and compares the events that are declared with the
 * names that follow "new" or "Send<". Nothing is compiled or run, so the result depends on how the
 * declarations are written: the regular expressions need the documentation directly above them, at
 * the start of the line.
 */
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests;

public sealed partial class EventRecordTests
{
    /// <summary>Who waits for such an event would wait in vain, so its summary says so until somebody sends it.</summary>
    [Fact]
    public void Events_that_nobody_sends_say_so()
    {
        var sources = Directory
            .EnumerateFiles(Path.Combine(Folder(), "../../src"), "*.cs", SearchOption.AllDirectories)
            .ToDictionary(static path => path, File.ReadAllText);
        var sent = sources
            .Values.SelectMany(static source => Made().Matches(source))
            .Select(static match => match.Groups[1].Value)
            .ToHashSet();
        var events = sources
            .Where(static file => file.Key.EndsWith("Events.cs"))
            .SelectMany(static file => Records().Matches(file.Value))
            .Concat(sources.Values.SelectMany(static source => AnalyticsEvents().Matches(source)))
            .Select(static match => (Name: match.Groups[2].Value, Summary: match.Groups[1].Value))
            .ToList();

        Assert.NotEmpty(events);
        // Equal values are the error: either the summary says that nobody sends the event although
        // it is sent, or it isn't sent and the summary keeps silent.
        Assert.DoesNotContain(events, record =>
            record.Summary.Contains("Nobody sends it") == sent.Contains(record.Name)
        );
    }

    /// <summary>
    /// The path of this source file is filled in at compile time, so the sources must still be
    /// there when the test runs.
    /// </summary>
    private static string Folder([CallerFilePath] string path = "") => Path.GetDirectoryName(path)!;

    [GeneratedRegex(@"(?:new |Send<)(\w+)")]
    private static partial Regex Made();

    [GeneratedRegex(@"((?:^///.*\n)+)public sealed class (\w+AnalyticsEvent)\b", RegexOptions.Multiline)]
    private static partial Regex AnalyticsEvents();

    [GeneratedRegex(@"((?:^///.*\n)+)public record struct (\w+)", RegexOptions.Multiline)]
    private static partial Regex Records();
}
