namespace Lexora.LevelCompiler.Words;

/// <summary>A true, surprising sentence for the end of a level.</summary>
/// <param name="Word">
/// The word that the fact is about. It must be on the board. Null if the fact is about the whole category.
/// </param>
internal sealed record Fact(Word? Word, string Sentence);
