namespace Lexora.Mediation;

/// <summary>Where a banner lies on the screen. Settings name it by number.</summary>
public enum BannerPosition
{
    TopLeft,
    TopCenter,
    TopRight,
    Centered,
    CenterLeft,
    CenterRight,
    BottomLeft,
    BottomCenter,
    BottomRight,
}
