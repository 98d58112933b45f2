namespace Lexora.LevelCompiler.Words;

/// <summary>A word with its emoji, if it has one.</summary>
internal sealed record Word(string Text, string? Emoji);
