/*
 * Sets the words of all levels in one language on a single tile, one after another, and collects
 * those whose font had to shrink below the minimum size. The languages come from the level
 * folders, and the words from the regular and the seasonal level files. The language must be
 * chosen before the game is created.
 */
namespace Lexora.Game.Tests.Board;

/// <summary>Measures every word of every level on a tile.</summary>
public sealed class WordSizeTests : IDisposable
{
    private const float MinFontSize = 35;

    private readonly TestFiles files = new();

    public static TheoryData<string> Languages =>
        [
            .. Directory
                .GetDirectories(Path.Combine(Files.ContentFolder, "levels"))
                .Select(static folder => Path.GetFileName(folder)!),
        ];

    [Theory]
    [MemberData(nameof(Languages))]
    public void Every_word_fits_its_tile_at_a_readable_size(string language)
    {
        Locally.SaveDeviceLanguageCode(language);
        using var game = new TestGame();
        var tile = WordManager.Instance.visibleWords[0];
        var label = tile.wordText.Get<Label>()!;
        var ink = tile.colorConfig.GetColorSettingInfo(ColorSetting.WordTextColor)!;

        // The size of a tile on the levels with the most rows.
        tile.Box.Size = new(236, 168);
        // Collects the failures instead of stopping at the first one, so that one run names each
        // word that is too long, with its size.
        var small = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var word in Words(language))
        {
            tile.wordData = word;
            tile.SetupTextMode(ink);
            if (label.FontSize < MinFontSize)
            {
                small.Add($"{word.GetLocalizedWord()} ({label.FontSize})");
            }
        }

        Assert.Empty(small);
    }

    public void Dispose()
    {
        files.Dispose();
        Locally.Cleanup();
    }

    /// <summary>
    /// GetDirectories returns paths that already begin with ContentFolder. If they are rooted,
    /// Path.Combine drops its first argument, so they work as well as the plain name "levels".
    /// Collections without this language are skipped, and so are emoji levels.
    /// </summary>
    private static IEnumerable<WordItemData> Words(string language) =>
        from collection in Directory.GetDirectories(Path.Combine(Files.ContentFolder, "season_levels")).Append("levels")
        let path = Path.Combine(Files.ContentFolder, collection, language, "levels.bin")
        where File.Exists(path)
        from level in JsonSerializer.Deserialize<List<Level>>(
            LevelsIO.DecompressGzip(File.ReadAllBytes(path)),
            Level.Json
        )!
        where level.type != LevelType.Emoji.ToAnalyticsString()
        from cell in level.GetWords()
        select new WordItemData(cell.GetWordText(), cell.GetLocalizedWordText(), sequenceIndex: -1);
}
