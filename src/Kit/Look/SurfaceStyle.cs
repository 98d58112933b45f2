namespace Lexora.Kit;

/// <summary>
/// The surface of a tile or button: the color of its face, its side, its text and the opacity of the light on its upper
/// rim.
/// </summary>
public sealed record SurfaceStyle(Fill Face, SKColor Side, SKColor Text, float Rim = 0.85f)
{
    public static readonly SurfaceStyle Porcelain = new(new(0xFFFFFDF8, 0xFFFAF3E6), Palette.ClaySide, Palette.Ink);
    public static readonly SurfaceStyle HardLevel = new(new(0xFFF7F2EC, 0xFFEAE2DA), 0xFFB3A5A8, Palette.Ink);
    public static readonly SurfaceStyle Target = new(new(0xFFFFF9E8, 0xFFFFEBBD), 0xFFDDA544, Palette.Ink);
    public static readonly SurfaceStyle Refused = new(new(0xFFDAD6D2, 0xFFCBC6C2), 0xFF6E5A5C, Palette.Ink);
    public static readonly SurfaceStyle Boarded = new(new(0xFFCFC8BA, 0xFFC2B9A8), 0xFF968C79, Palette.Ink);

    public static readonly SurfaceStyle Sun = new(new(0xFFFFDA85, 0xFFFFC75C), 0xFFD48C22, Palette.SunText);
    public static readonly SurfaceStyle Leaf = new(new(0xFF2E8262, 0xFF267354), 0xFF154A38, SKColors.White, 0.45f);
    public static readonly SurfaceStyle Disabled = new(new(0xFFE2DED4, 0xFFD8D3C7), 0xFFBAB4A5, Palette.DisabledText);

    /// <summary>Style of small secondary buttons on cards.</summary>
    public static readonly SurfaceStyle Linen = new(new(0xFFF3EBDC, 0xFFE9DFCA), 0xFFCDBE9F, Palette.Ink);

    /// <summary>Style of hard levels on the level path.</summary>
    public static readonly SurfaceStyle Night = new(new(0xFF464A82, 0xFF3A3E75), 0xFF21244E, Palette.Moonlight, 0.28f);

    /// <summary>Returns the style of icon buttons in front of the landscape.</summary>
    public static SurfaceStyle Of(Mode mode) =>
        mode.IsDark ? new(mode.Button, mode.ButtonSide, mode.Text, 0.28f) : Porcelain;

    /// <summary>Returns the style of colored surfaces, such as revealed tiles, completed rows and won levels.</summary>
    public static SurfaceStyle Colored(ColorShades shades) =>
        new(new(shades.Sheen, shades.Medium), shades.Dark, Palette.RevealedInk);

    public static SurfaceStyle Hinted(ColorShades shades) =>
        new(
            new(shades.Light.Mix(shades.Medium, 0.3f), shades.Light.Mix(shades.Medium, 0.7f)),
            shades.Dark,
            Palette.Ink
        );
}
