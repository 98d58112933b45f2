/*
 * Looks up each entry of the "sounds" table in the bonus level configuration and checks that its
 * "file" value, with .flac appended, exists in the content folder.
 */
namespace Lexora.Game.Tests.Audio;

public sealed class MiniGameSoundTests
{
    /// <summary>The mini-games play the game's own sound files. A missing one would just be silent.</summary>
    [Fact]
    public void Every_sound_of_the_mini_games_is_shipped_with_the_game()
    {
        var path = Path.Combine(DocumentationTests.Root, "content/bonus-levels/games.json");
        using var json = JsonDocument.Parse(
            File.ReadAllText(path),
            new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true }
        );
        var sounds = json.RootElement.GetProperty("sounds").EnumerateObject().ToList();
        // Assert.All passes on an empty list, so an empty table would go unnoticed without this
        // check.
        Assert.NotEmpty(sounds);
        Assert.All(sounds, static sound =>
            Assert.True(
                File.Exists(Path.Combine(Files.ContentFolder, "sounds", $"{sound.Value.GetProperty("file")}.flac")),
                sound.Name
            )
        );
    }
}
