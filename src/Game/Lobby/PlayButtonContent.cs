namespace Lexora.UI;

/// <summary>The appearance of the play button.</summary>
/// <param name="HasGift">Whether the offered bonus level has a reward.</param>
public readonly record struct PlayButtonContent(PlayButtonState State, bool HasGift);
