namespace Lexora.UI;

/// <summary>Content of the play button.</summary>
public readonly record struct PlayButtonContent(PlayButtonState State, bool HasGift);
