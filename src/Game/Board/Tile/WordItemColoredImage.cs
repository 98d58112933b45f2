namespace Lexora.Gameplay;

/// <summary>A shape or picture that takes the colour of a category.</summary>
public sealed class WordItemColoredImage : ColoredImageView
{
    /// <summary>The name of the picture shown.</summary>
    public string sprite
    {
        get => Get<Picture>()?.Name ?? "";
        set => Get<Picture>()?.Name = value;
    }
}
