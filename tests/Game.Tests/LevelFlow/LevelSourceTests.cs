/*
 * Tests the source that loads levels in files of 100, from the cache if possible, else from the
 * server, else from the levels shipped with the game. `Host` starts a server that logs requests,
 * and `Open` creates a source over the same cache folder, so opening a second source acts like a
 * restart of the game. `CachedFiles` shows what is left on disk. A file is checked as a whole
 * before it is used, and an invalid one must not stay in the cache.
 */
namespace Lexora.Game.Tests.LevelFlow;

public sealed class LevelSourceTests : FlowTest
{
    private readonly List<string> requests = [];

    private static string CacheFolder => Path.Combine(Files.DataFolder, "configs", "levels");

    /// <summary>
    /// Sorted ordinally, because the file system guarantees no order and the tests compare whole
    /// lists.
    /// </summary>
    private static string[] CachedFiles =>
        !Directory.Exists(CacheFolder)
            ? []
            :
            [
                .. Directory
                    .GetFiles(CacheFolder, "*", SearchOption.AllDirectories)
                    .Select(file => Path.GetRelativePath(CacheFolder, file))
                    .Order(StringComparer.Ordinal),
            ];

    [Fact]
    public void Level_file_is_downloaded_once_and_then_read_from_the_cache()
    {
        Start();
        Host(250);
        var source = Open(250);

        // Both levels lie in 101-200 and are requested before either has loaded, so they must
        // share one download.
        var one = source.GetLevelAsync(101, false);
        var other = source.GetLevelAsync(200, false);
        Finish(Task.WhenAll(one, other));
        Finish(source.GetLevelAsync(250, false));

        Assert.Equal((101, 200), (one.Result.levelNumber, other.Result.levelNumber));
        // The last range is cut at the total, 250, instead of ending at 300.
        Assert.Equal(["en//main 101-200", "en//main 201-250"], requests);
        // The folder is named after the version, and the slashes of the collection name become an
        // underscore in the file name.
        Assert.Equal(["5/en_main_101-200.dat", "5/en_main_201-250.dat"], CachedFiles);

        // A new source has nothing in memory, so an unchanged request count shows that level 150
        // came from disk.
        Finish(Open(250).GetLevelAsync(150, false));
        Assert.Equal(2, requests.Count);
    }

    [Fact]
    public void New_version_of_the_level_collection_deletes_the_cached_files_of_the_old_one()
    {
        Start();
        Host(250);
        Finish(Open(250).GetLevelAsync(101, false));
        // This file belongs to another collection, so it must survive although it lies in the
        // folder of the old version.
        File.WriteAllText(Path.Combine(CacheFolder, "5", "fr_main_1-100.dat"), "of others");

        Finish(Open(250, version: 6).GetLevelAsync(1, false));
        // The old file may be deleted after the level has been returned, so the test polls until
        // two of the three files are left.
        Finish(Task.Run(() => SpinWait.SpinUntil(() => CachedFiles.Length == 2, 5000)));

        Assert.Equal(["5/fr_main_1-100.dat", "6/en_main_1-100.dat"], CachedFiles);
    }

    /// <summary>
    /// An empty list, text that isn't JSON, and a list that has just level 1 of its range, with a
    /// word that lacks its category.
    /// </summary>
    [Theory]
    [InlineData("[]")]
    [InlineData("<html>")]
    [InlineData("""[{"levelNumber":1,"words":"[{\"t\":\"APPLE\"}]","layouts":"[]","gridSize":"1x1"}]""")]
    public void Shipped_levels_are_used_if_the_server_response_is_invalid(string answer)
    {
        Start();
        LevelServer.Open((_, _, _) => answer);
        var source = Open(500);

        var level = source.GetLevelAsync(2, false);
        Finish(level);

        Assert.NotNull(level.Result.wordsRaw);
        Assert.Empty(CachedFiles);

        // The server has 500 levels, but only 300 are shipped with the game. When a level above 300 can't be
        // downloaded, the total changes to 300.
        Assert.Equal(500, source.TotalLevels);
        var later = source.GetLevelAsync(312, false);
        // The continuation ends normally even though the download fails, so waiting for it doesn't
        // throw and the fault can be checked below.
        Finish(later.ContinueWith(static _ => { }));
        Assert.True(later.IsFaulted);
        Assert.Equal(300, source.TotalLevels);
    }

    /// <summary>
    /// The faults in turn: an empty grid, a grid that isn't numeric, two grids of 3 cells for 2
    /// words, a layout that uses word 0 twice, no layouts, broken glue JSON, and a negative move
    /// count other than -1.
    /// </summary>
    [Theory]
    [InlineData("0x0", "[]", "[]")]
    [InlineData("wide", "[]", "[]")]
    [InlineData("3x1", "[]", "[]")]
    [InlineData("1x3", "[]", "[]")]
    [InlineData("2x1", "[{\"l\":[0,0]}]", "[]")]
    [InlineData("2x1", null, "[]")]
    [InlineData("2x1", "[]", "{")]
    [InlineData("2x1", "[]", "[]", -7)]
    public void Downloaded_level_file_with_an_invalid_level_is_removed_from_the_cache(
        string grid,
        string? arrangements,
        string glue,
        int moves = -1
    )
    {
        Start();
        // Level 13 is the faulty one, while the test asks for level 12. One bad level is enough to
        // reject its whole file.
        Level Serve(int number) =>
            new()
            {
                levelNumber = number,
                wordsRaw = """[{"t":"APPLE","c":"FRUIT"},{"t":"PEAR","c":"FRUIT"}]""",
                gridSize = number == 13 ? grid : "2x1",
                layoutsRaw = number == 13 ? arrangements : "[]",
                gluedRaw = number == 13 ? glue : null,
                energy = number == 13 ? moves : -1,
            };
        // The server offers the same faulty level as the cached file, so downloading again doesn't
        // help.
        LevelServer.Open(Serve);
        var kept = Path.Combine(CacheFolder, "5", "en_main_1-100.dat");
        Files.Write(kept, JsonSerializer.SerializeToUtf8Bytes(Enumerable.Range(1, 100).Select(Serve), Level.Json));

        var level = Open(300).GetLevelAsync(12, false);
        Finish(level);

        // Served levels are 2x1, so a size of 4x6 shows that the shipped level was used.
        Assert.Equal("4x6", level.Result.GetSize());
        Assert.Empty(CachedFiles);
    }

    [Fact]
    public void Damaged_level_file_in_the_cache_is_downloaded_again()
    {
        Start();
        Host(250);
        Finish(Open(250).GetLevelAsync(1, false));
        // Cut off in the middle of a property name, as after an interrupted write.
        File.WriteAllText(Path.Combine(CacheFolder, "5", "en_main_1-100.dat"), """[{"levelNumb""");

        var level = Open(250).GetLevelAsync(1, false);
        Finish(level);

        // The second request is the repeated download.
        Assert.Equal((1, 2), (level.Result.levelNumber, requests.Count));
    }

    [Fact]
    public void Types_of_neighboring_levels_are_found_even_if_the_levels_are_in_different_files()
    {
        Start();
        Host(105);
        var types = Open(105).GetLevelTypeAroundAsync(98, false);
        Finish(types);

        // The range is 10 levels to each side, 88 to 108, cut at the total of 105. That leaves 18
        // levels, from the files 1-100 and 101-105.
        Assert.Equal(Enumerable.Range(88, 18), types.Result.Keys);
        // A special type such as "color" wins over the difficulty. For a "basic" level the
        // difficulty is reported instead.
        Assert.Equal(("hard", "color", "easy"), (types.Result[90], types.Result[101], types.Result[102]));
    }

    private static ChunkedLevelCollectionSource Open(int total, long version = 5) =>
        new("en//main", "en", "levels", total, 100, version);

    /// <summary>
    /// Starts a content server with this number of levels. Levels 10, 20… are hard, and 1, 11… are color levels.
    /// </summary>
    private void Host(int total) =>
        LevelServer.Open(
            (collection, first, last) =>
            {
                // Logged before the answer is built, so the list holds the requests that reached
                // the server and none that the cache answered.
                requests.Add($"{collection} {first}-{last}");
                return JsonSerializer.Serialize(
                    new LevelsRoot
                    {
                        levelCollectionData = new()
                        {
                            levels =
                            [
                                .. Enumerable
                                    .Range(first, Math.Min(last, total) - first + 1)
                                    .Select(number => new Level
                                    {
                                        levelNumber = number,
                                        wordsRaw = """[{"t":"APPLE","c":"FRUIT"}]""",
                                        layoutsRaw = "[]",
                                        gridSize = "1x1",
                                        type = number % 10 == 1 ? "color" : "basic",
                                        levelDifficulty = number % 10 == 0 ? "hard" : "easy",
                                    }),
                            ],
                        },
                    },
                    Level.Json
                );
            }
        );
}
