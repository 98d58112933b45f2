namespace Vex.Core.Utils;

/// <summary>Orientation of a screen.</summary>
public enum Orientation
{
    Portrait,
    Landscape,
}
