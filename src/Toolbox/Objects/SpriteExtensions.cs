namespace OrreryGames.Utils;

/// <summary>A part of an image.</summary>
/// <param name="Pivot">
/// The point used for positioning, from (0, 0) at the lower left to (1, 1) at the upper right.
/// </param>
public sealed record Sprite(SKImage Texture, SKRectI Rect, Vector2 Pivot);

/// <summary>Converts between images and sprites.</summary>
public static class SpriteExtensions
{
    public static Sprite? ToSprite(this SKImage? texture) =>
        texture == null ? null : new(texture, texture.Info.Rect, new(0.5f));

    /// <summary>
    /// Returns the part of the image that the sprite shows, or the whole image if both have the same width.
    /// </summary>
    public static SKImage ConvertSpriteToTexture(this Sprite sprite) =>
        sprite.Rect.Width == sprite.Texture.Width ? sprite.Texture : sprite.Texture.Subset(sprite.Rect);
}
