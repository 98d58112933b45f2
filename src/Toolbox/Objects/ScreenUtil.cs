namespace Vex.Core.Utils;

/// <summary>What a screen shows, in the units of the world, of the canvas and in pixels. Until it is asked to look, a phone held upright.</summary>
public static class ScreenUtil
{
    private const float LongSide = 1920;

    /// <summary>Canvas units in one of the world.</summary>
    private const float WorldUnit = 100;

    /// <summary>The width for a height of 1.</summary>
    public static float Aspect { get; private set; } = 1;

    public static Vector2 WorldDimensions { get; private set; } = new(10.8f, 19.2f);

    public static Vector2 UIDimensions { get; private set; } = new(1080, LongSide);

    public static Vector2 ScreenDimensions { get; private set; } = new(1080, LongSide);

    /// <param name="camera">The stage that fills the screen.</param>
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
