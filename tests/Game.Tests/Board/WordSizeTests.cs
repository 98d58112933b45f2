namespace Lexora.Game.Tests.Board;

/// <summary>Every word of every level, on the tile that shows it.</summary>
public sealed class WordSizeTests : IDisposable
{
    private const float Least = 35;

    private readonly OwnFiles files = new();

    public static TheoryData<string> Languages =>
        [
            .. Directory
                .GetDirectories(Path.Combine(Files.ContentFolder, "levels"))
                .Select(static folder => Path.GetFileName(folder)!),
        ];

    [Theory]
    [MemberData(nameof(Languages))]
    public void Every_word_can_be_read_at_a_glance(string language)
    {
        Locally.SaveDeviceLanguageCode(language);
        using var game = new PlayedGame();
        var tile = WordManager.Instance.visibleWords[0];
        var label = tile.wordText.Get<Label>()!;
        var ink = tile.colorConfig.GetColorSettingInfo(ColorSetting.WordTextColor)!;

        // The most rows that a level has leave the least room.
        tile.Box.Size = new(236, 168);
        var small = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var word in Words(language))
        {
            tile.wordData = word;
            tile.SetupTextMode(ink);
            if (label.FontSize < Least)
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
