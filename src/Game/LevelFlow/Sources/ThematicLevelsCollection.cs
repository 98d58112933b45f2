namespace Lexora.Configs;

/// <summary>Level collections of the current season event, one per language.</summary>
public sealed class ThematicLevelsCollection : LevelCollections;
