namespace Vex.Core.Utils;

/// <summary>
/// Dimensions of the screen in world units, canvas units and pixels. Until <see cref="Initialize"/> is called, they are
/// those of a phone in portrait orientation, except for <see cref="Aspect"/>.
/// </summary>
public static class ScreenUtil
{
    private const float LongSide = 1920;

    /// <summary>Canvas units per world unit.</summary>
    private const float WorldUnit = 100;

    /// <summary>Ratio of width to height; 1 until <see cref="Initialize"/> is called.</summary>
    public static float Aspect { get; private set; } = 1;

    public static Vector2 WorldDimensions { get; private set; } = new(10.8f, 19.2f);

    public static Vector2 UIDimensions { get; private set; } = new(1080, LongSide);

    public static Vector2 ScreenDimensions { get; private set; } = new(1080, LongSide);

    /// <param name="camera">The stage whose window is measured.</param>
    public static void Initialize(Stage camera, Orientation orientation)
    {
        Aspect = camera.PixelSize.X / camera.PixelSize.Y;
        WorldDimensions = new Vector2(Aspect, 1) * LongSide / WorldUnit;
        UIDimensions = orientation switch
        {
            Orientation.Portrait => new(Aspect * LongSide, LongSide),
            Orientation.Landscape => new(LongSide, LongSide / Aspect),
            _ => UIDimensions,
        };
        ScreenDimensions = camera.PixelSize;
    }
}
