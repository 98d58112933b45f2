namespace OrreryGames.Utils;

/// <summary>A part of a picture.</summary>
/// <param name="Pivot">The point by which it is placed, from 0 at the left and bottom to 1 at the right and top.</param>
public sealed record Sprite(SKImage Texture, SKRectI Rect, Vector2 Pivot);

/// <summary>Whole pictures and their parts.</summary>
public static class SpriteExtensions
{
    public static Sprite? ToSprite(this SKImage? texture) =>
        texture == null ? null : new(texture, texture.Info.Rect, new(0.5f));

    /// <summary>The part as a picture of its own; what is as wide as its picture is that picture.</summary>
    public static SKImage ConvertSpriteToTexture(this Sprite sprite) =>
        sprite.Rect.Width == sprite.Texture.Width ? sprite.Texture : sprite.Texture.Subset(sprite.Rect);
}
