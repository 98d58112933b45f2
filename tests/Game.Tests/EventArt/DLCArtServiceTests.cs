/*
 * Runs the singleton DLCArtService inside a TestGame and checks what it reports, keeps on disk and
 * hands out for the art of an event. The tests create TestFiles before the game, so that the game
 * is disposed first. Register only starts the work, and its outcome shows in IsReady or HasFailed
 * while the game runs, so a test must let the game go on with WaitFor or Wait before it checks the
 * result.
 */
namespace Lexora.Game.Tests.EventArt;

public sealed class DLCArtServiceTests
{
    private static DLCArtService Art => DLCArtService.Instance;

    [Fact]
    public void Each_change_in_the_availability_of_event_artwork_is_reported_once()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        var heard = new List<(string, bool)>();
        EventManager.Instance.Subscribe(
            new EventListener<DLCArtReadyChangedEvent>(changed => heard.Add((changed.eventID, changed.isReady)))
        );

        // Delay the download, so that the event art is registered again while it is still being downloaded.
        game.Screen.Stage.FindAll<ContentHost>().Single().Host.Delay = TimeSpan.FromSeconds(0.1);
        Register("none", "EventArt/unheard");
        Register("none", "EventArt/unheard");
        game.WaitFor(static () => Art.HasFailed("none"), "the failure");
        Register("some", "EventArt/seaside");
        game.WaitFor(static () => Art.IsReady("some"), "the art");
        // The sprite is fetched while the art is ready and kept beyond Unregister. Its size must
        // exist before and be gone after, which shows that the picture itself is released.
        Assert.True(Art.TryGetSprite("some", "SE_Badge", out var sprite));
        Assert.NotNull(Pictures.SizeOf(sprite));
        Art.Unregister("some");
        Assert.Null(Pictures.SizeOf(sprite));
        // The order counts as well: two registrations of "none" give a single false, and "some"
        // gives true, then false.
        Assert.Equal(
            [("none", false), ("some", true), ("some", false)],
            heard.Where(static change => change.Item1 is "none" or "some")
        );

        heard.Clear();
        Register("late", "EventArt/harvest");
        Art.Unregister("late");
        // WaitFor can't wait for a report that must not come, so the game runs on long enough for
        // a forgotten download to report itself.
        game.Wait(3);
        Assert.DoesNotContain(("late", true), heard);
        Assert.False(Art.IsRegistered("late"));
    }

    [Theory]
    [InlineData("atlas.png", 0)]
    [InlineData("atlas.png", 0.5)]
    [InlineData("pack.json", 0)]
    [InlineData("pack.json", 0.5)]
    [InlineData("pack.json", 0, "{}")]
    public void Damaged_event_art_is_downloaded_again(string file, double left, string rest = "")
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        Show();
        Art.Unregister("some");
        var path = Directory
            .GetFiles(Path.Combine(Files.DataFolder, "art", "EventArt", "seaside"), file, SearchOption.AllDirectories)
            .Single();
        var whole = File.ReadAllBytes(path);
        // Keeps the first part of the file and appends the rest. With 0.5, a file of 1001 bytes is
        // cut to 500; with 0 and "{}", it becomes valid JSON without any content.
        File.WriteAllBytes(
            path,
            [.. whole[..(int)(left * whole.Length)], .. rest.Select(static letter => (byte)letter)]
        );

        Show();
        Assert.Equal(whole, File.ReadAllBytes(path));

        void Show()
        {
            Register("some", "EventArt/seaside");
            // Waiting for either outcome ends the wait as soon as the art fails, and the next line
            // then tells which one it was.
            game.WaitFor(static () => Art.IsReady("some") || Art.HasFailed("some"), "the art");
            Assert.True(Art.IsReady("some"));
        }
    }

    [Theory]
    [InlineData("blossom")]
    [InlineData("seaside")]
    [InlineData("harvest")]
    [InlineData("snowfall")]
    public void Texts_of_an_event_are_readable(string name)
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        Register("some", $"EventArt/{name}");
        game.WaitFor(static () => Art.IsReady("some"), "the art");
        var mode = Art.GetMode("some")!;

        // The event's window shows the help text in front of the middle hill.
        Assert.InRange(mode.Help.ContrastWith(mode.Ridges[2]), 4.5, 21);
        Assert.InRange(mode.Text.ContrastWith(mode.Card), 4.5, 21);
    }

    private static void Register(string eventId, string key) =>
        Art.Register(
                new()
                {
                    eventId = eventId,
                    eventType = DLCEventType.SeasonEvent,
                    atlasCatalogKey = key,
                    preloadOnRegister = true,
                }
            )
            .Forget();
}
