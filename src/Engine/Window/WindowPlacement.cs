using System.Globalization;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// Position and size of a window on the desktop. For a maximized window, this is the placement to which it returns.
/// </summary>
public readonly record struct WindowPlacement(int X, int Y, int Width, int Height, bool IsMaximized = false)
{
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
