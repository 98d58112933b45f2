namespace Lexora.Transition;

/// <summary>What comes onto the stage, in this order.</summary>
public enum PresentationPriority
{
    /// <summary>Fills the screen: a welcome, the moon of a hard level. It is there when the cover sinks.</summary>
    FullScreen,

    /// <summary>The tiles of a level.</summary>
    Tiles,

    /// <summary>What flies to its place, as new hints do.</summary>
    Flight,

    /// <summary>Lessons and popups.</summary>
    PopUp,
}
