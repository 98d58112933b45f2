namespace Lexora.Gameplay.Grid;

/// <summary>The label at the top edge of the board that names the level mode.</summary>
public static class ModeTag
{
    private const float Height = 42;
    private const float Raise = 4;

    /// <param name="isOnPaper">
    /// Whether the background is light. Light tags then swap their colors to stay visible.
    /// </param>
    public static SceneObject Build(LevelModeUI kind, bool isOnPaper = false)
    {
        var key = kind switch
        {
            LevelModeUI.Hard => LocallyKeys.HARD,
            LevelModeUI.Emoji => LocallyKeys.EMOJI_LEVEL,
            LevelModeUI.Color => LocallyKeys.COLOR_LEVELS,
            LevelModeUI.DailyChallenge => LocallyKeys.DAILY_CHALLENGE_TITLE,
            _ => "",
        };
        var mode = Mode.Of(kind);
        var box = Box.Sized(0, Height, Anchor.Top with { Pivot = new(0.5f) }, 0, Raise);
        var (face, text) = isOnPaper && !mode.IsDark ? (mode.TagText, mode.Tag) : (mode.Tag, mode.TagText);
        return key.Length == 0 ? new("No tag") : Pill.Tag(box, key, face, text);
    }
}
