namespace Lexora.Gameplay.Grid;

/// <summary>The small sign on the edge of the tray that names the kind of level.</summary>
public static class ModeTag
{
    /// <summary>So far it stands out above the board.</summary>
    public const float Overhang = Height / 2 + Raise;

    private const float Height = 42;
    private const float Raise = 4;

    /// <param name="isOnPaper">Pale signs are dark there, where they would be lost.</param>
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
        var (mode, box) = (Mode.Of(kind), Box.Sized(0, Height, Anchor.Top with { Pivot = new(0.5f) }, 0, Raise));
        var (face, text) = isOnPaper && !mode.IsDark ? (mode.TagText, mode.Tag) : (mode.Tag, mode.TagText);
        return key.Length == 0 ? new("No tag") : Pill.Tag(box, key, face, text);
    }
}
