namespace Lexora.Gameplay;

/// <summary>A shape or picture in a configurable color, for example that of a category.</summary>
public sealed class WordItemColoredImage : ColoredImageView
{
    /// <summary>The name of the picture.</summary>
    public string sprite
    {
        get => Get<Picture>()?.Name ?? "";
        set => Get<Picture>()?.Name = value;
    }
}
