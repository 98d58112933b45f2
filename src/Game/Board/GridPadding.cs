namespace Lexora.Gameplay.Grid;

/// <summary>The padding inside the edges of an area.</summary>
public readonly record struct GridPadding(float left, float right, float top, float bottom)
{
    public static implicit operator GridPadding(float all) => new(all, all, all, all);
}
