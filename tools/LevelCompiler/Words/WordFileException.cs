namespace Lexora.LevelCompiler.Words;

/// <summary>
/// Thrown for invalid lines in word files. The message has the position and the reason of each error.
/// </summary>
internal sealed class WordFileException(IEnumerable<string> errors)
    : Exception(string.Join(Environment.NewLine, errors));
