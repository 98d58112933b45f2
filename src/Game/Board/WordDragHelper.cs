namespace Lexora.Managers;

/// <summary>Calculates how much two areas overlap on the screen.</summary>
public static class WordDragHelper
{
    public static SKRect GetWorldRect(Box rect) => rect.CanvasRect;

    public static float CalculateOverlapArea(SKRect a, SKRect b) =>
        Math.Max(0, Math.Min(a.Right, b.Right) - Math.Max(a.Left, b.Left))
        * Math.Max(0, Math.Min(a.Bottom, b.Bottom) - Math.Max(a.Top, b.Top));
}
