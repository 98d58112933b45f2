namespace Lexora.LevelCompiler.Words;

/// <summary>Lines of word files that cannot be used, each with its place and the reason.</summary>
internal sealed class WordFileException(IEnumerable<string> faults)
    : Exception(string.Join(Environment.NewLine, faults));
