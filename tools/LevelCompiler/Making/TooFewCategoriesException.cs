namespace Lexora.LevelCompiler.Making;

/// <summary>A level that finds no categories, since too many of them rest or do not go together.</summary>
internal sealed class TooFewCategoriesException(int level) : Exception($"there are too few categories for level {level}");
