namespace Lexora.Gameplay.Grid;

/// <summary>The small sign on the edge of the tray that names the kind of level.</summary>
public static class ModeTag
{
    public static SceneObject Build(LevelModeUI kind)
    {
        var key = kind switch
        {
            LevelModeUI.Hard => LocallyKeys.HARD,
            LevelModeUI.Emoji => LocallyKeys.EMOJI_LEVEL,
            LevelModeUI.Color => LocallyKeys.COLOR_LEVELS,
            LevelModeUI.DailyChallenge => LocallyKeys.DAILY_CHALLENGE_TITLE,
            _ => "",
        };
        var (mode, box) = (Mode.Of(kind), Box.Sized(0, 42, Anchor.Top with { Pivot = new(0.5f) }, 0, 4));
        return key.Length == 0 ? new("No tag") : Pill.Tag(box, key, mode.Tag, mode.TagText);
    }
}
