namespace Vex.Core.Utils;

/// <summary>How a screen is held.</summary>
public enum Orientation
{
    Portrait,
    Landscape,
}
