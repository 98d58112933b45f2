namespace Lexora.Transition;

/// <summary>
/// Priority of content that the game shows without a player's action, such as tutorials and rewards. Content with an
/// earlier value is shown first.
/// </summary>
public enum PresentationPriority
{
    /// <summary>
    /// Full-screen popups, such as the welcome screen. They are already visible when a screen transition ends.
    /// </summary>
    FullScreen,

    /// <summary>The animation of the tiles at the start of a level.</summary>
    Tiles,

    /// <summary>Rewards that fly to their counter, such as new hints.</summary>
    Flight,

    /// <summary>Tutorials and popups.</summary>
    PopUp,
}
