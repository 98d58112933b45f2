namespace Lexora.UI;

/// <summary>What the play button shows.</summary>
public readonly record struct PlayButtonContent(PlayButtonState State, bool HasGift);
