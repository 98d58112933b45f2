using System.Globalization;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// Position and size of a window on the desktop. For a maximized window, this is the placement to which it returns.
/// </summary>
public readonly record struct WindowPlacement(int X, int Y, int Width, int Height, bool IsMaximized = false)
{
    /// <summary>Max size of a new window, as a fraction of the screen's size.</summary>
    public const float DefaultFraction = 0.9f;

    /// <summary>Width of an upright window below which long words become small, before scaling by the system.</summary>
    private const float MinUprightWidth = 480;

    /// <summary>
    /// Returns the size of a new window: upright like the canvas, or wide on low screens, where the board fills the
    /// whole height and words are larger.
    /// </summary>
    /// <param name="contentScale">The scale that the system recommends for texts on this screen.</param>
    public static (int Width, int Height) GetDefaultSize(int screenWidth, int screenHeight, float contentScale)
    {
        const float Ratio = Stage.CanvasWidth / Stage.CanvasHeight;
        var height = Math.Min(DefaultFraction * screenHeight, screenWidth / Ratio);
        var width = height * Ratio;
        return width < MinUprightWidth * Math.Max(1, contentScale) && screenWidth > screenHeight
            ? ((int)Math.Min(DefaultFraction * screenWidth, height / Ratio), (int)height)
            : ((int)width, (int)height);
    }

    /// <summary>
    /// Parses the result of <see cref="ToString"/>. Returns null if the text doesn't have five parts or its size is
    /// invalid.
    /// </summary>
    public static WindowPlacement? Parse(string text)
    {
        var parts = text.Split(' ');
        var numbers = parts
            .Select(static part =>
                int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0
            )
            .ToArray();
        return numbers is [var x, var y, > 0 and var width, > 0 and var height, var maximized]
            ? new(x, y, width, height, maximized == 1)
            : null;
    }

    /// <summary>Returns the placement with at least the given size.</summary>
    public WindowPlacement EnlargedTo(int width, int height) =>
        this with
        {
            Width = Math.Max(Width, width),
            Height = Math.Max(Height, height),
        };

    /// <summary>
    /// Whether the window would be usable on a screen: it fits, and its center and upper edge are on the screen.
    /// </summary>
    public bool IsOn(SKRectI screen) =>
        Width <= screen.Width
        && Height <= screen.Height
        && Y >= screen.Top
        && screen.Contains(X + Width / 2, Y + Height / 2);

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{X} {Y} {Width} {Height} {(IsMaximized ? 1 : 0)}");
}
