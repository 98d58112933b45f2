namespace Lexora.UI;

/// <summary>The lobby's way into a level.</summary>
public sealed class PlayButton : Component
{
    /// <summary>The level that was last started here, until the button is shown again; 0 when none.</summary>
    public static int LevelToLoad { get; set; }
}
