using System.Globalization;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Where a window stands on the desktop; one that fills its screen keeps the place to which it returns.</summary>
public readonly record struct WindowPlacement(int X, int Y, int Width, int Height, bool IsLargest = false)
{
    /// <summary>What <see cref="ToString"/> wrote; none from any other text.</summary>
    public static WindowPlacement? Parse(string text)
    {
        var parts = text.Split(' ');
        var numbers = parts
            .Select(static part =>
                int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0
            )
            .ToArray();
        return numbers is [var x, var y, > 0 and var width, > 0 and var height, var largest]
            ? new(x, y, width, height, largest == 1)
            : null;
    }

    /// <summary>Whether the window can be seen and moved on a screen: its middle is there, and so is its upper edge.</summary>
    public bool IsOn(SKRectI screen) =>
        Width <= screen.Width
        && Height <= screen.Height
        && Y >= screen.Top
        && screen.Contains(X + Width / 2, Y + Height / 2);

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{X} {Y} {Width} {Height} {(IsLargest ? 1 : 0)}");
}
