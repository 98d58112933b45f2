namespace Lexora.Gameplay.Grid;

/// <summary>The label at the top edge of the board that names the level mode.</summary>
public static class ModeTag
{
    private const float Height = 42;
    private const float Raise = 4;

    /// <summary>
    /// Builds the tag of a level mode. The tag for season events marks hard levels, because events have no other tag.
    /// </summary>
    /// <param name="isOnPaper">
    /// Whether the background is light. Light tags then swap their colors to stay visible.
    /// </param>
    public static SceneObject Build(LevelModeUI kind, bool isOnPaper = false)
    {
        var key = kind switch
        {
            LevelModeUI.Hard or LevelModeUI.SeasonEvent => LocallyKeys.HARD,
            LevelModeUI.Emoji => LocallyKeys.EMOJI_LEVEL,
            LevelModeUI.Color => LocallyKeys.COLOR_LEVELS,
            LevelModeUI.DailyChallenge => LocallyKeys.DAILY_CHALLENGE_TITLE,
            _ => "",
        };
        var mode = key == LocallyKeys.HARD ? Mode.Hard : Mode.Of(kind);
        var box = Box.Sized(0, Height, Anchor.Top with { Pivot = new(0.5f) }, 0, Raise);
        var (face, text) = isOnPaper && !mode.IsDark ? (mode.TagText, mode.Tag) : (mode.Tag, mode.TagText);
        return key.Length == 0 ? new("No tag") : Pill.Tag(box, key, face, text);
    }

    /// <summary>Shows the tag of the current level's mode, and hides the others.</summary>
    /// <param name="tags">Contains the tags in the order of <see cref="LevelModeUI"/>.</param>
    public static void Show(SceneObject tags, LevelModeUI mode)
    {
        tags.EnableChild((int)mode);
        if (mode == LevelModeUI.SeasonEvent)
        {
            tags.Children[(int)mode].Active =
                LevelManager.Instance.GetCurrentLevelDifficulty() == LevelDifficultyState.Hard;
        }
    }
}
