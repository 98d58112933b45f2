namespace Lexora.LevelCompiler.Words;

/// <summary>A true, surprising sentence for the end of a level.</summary>
/// <param name="Word">The word that it is about, which must be on the board; none when it is about the whole category.</param>
internal sealed record Fact(Word? Word, string Sentence);
