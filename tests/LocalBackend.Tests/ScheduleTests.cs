namespace Lexora.LocalBackend.Tests;

public sealed class ScheduleTests : IDisposable
{
    private static readonly DateTime From = new(2026, 1, 5, 0, 0, 0, DateTimeKind.Utc);

    private readonly string folder = Directory.CreateTempSubdirectory("lexora-schedule").FullName;

    public ScheduleTests()
    {
        foreach (var file in (string[])["segments.json", "schedule.json"])
        {
            File.Copy(Path.Combine(AppContext.BaseDirectory, "content", "backend", file), Path.Combine(folder, file));
        }

        MakeLevels(version: 3);
    }

    [Fact]
    public void Events_and_their_levels_change_in_the_same_moment_and_never_end()
    {
        var former = At(From.AddTicks(-1));
        for (var turn = 0; turn < 60; turn++)
        {
            var (first, last) = (At(From.AddDays(14 * turn)), At(From.AddDays(14 * turn + 14).AddTicks(-1)));
            Assert.Equal(first, last);
            if (turn > 0)
            {
                Assert.All(first.Zip(former), static pair => Assert.True(pair.First.V > pair.Second.V && pair.First.Text != pair.Second.Text));
            }

            Assert.Contains($"\"id\":{turn + 1},", first[0].Text);
            Assert.Contains("\"totalLevels\":25", first[1].Text);
            former = last;
        }
    }

    [Fact]
    public void The_levels_of_an_event_replace_shipped_ones_that_were_made_after_it_began()
    {
        var made = new DateTimeOffset(From.AddDays(20)).ToUnixTimeSeconds();
        MakeLevels(made);
        Assert.True(At(From.AddDays(21))[1].V > made);
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    private void MakeLevels(long version)
    {
        var themes = ((string[])["", ".blossom-1", ".seaside-1", ".harvest-1", ".snowfall-1"]).Select(theme =>
            $$"""
            "ThematicLevelsCollection{{theme}}": { "v": {{version}}, "content": { "levelCollectionConfigData": [{ "baseUrl": "levels{{theme}}", "totalLevels": 40 }] } }
            """);
        File.WriteAllText(Path.Combine(folder, "collections.json"), $"{{{string.Join(',', themes)}}}");
    }

    /// <summary>What a player is told of the event, of its levels and of the offer.</summary>
    private List<(long V, string Text)> At(DateTime now)
    {
        var settings = BackendContent.Read(Path.Combine(folder, "segments.json"), now).SettingsOf("default").ToList();
        return [.. new[] { "ThematicEventCollection", "ThematicLevelsCollection", "HolidayOfferSettings" }
            .Select(name => settings.Single(link => link.Config == name).Variant).Select(static variant => (variant.V, $"{variant.Content}"))];
    }
}
