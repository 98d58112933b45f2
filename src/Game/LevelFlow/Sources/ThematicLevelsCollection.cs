namespace Lexora.Configs;

/// <summary>The packs of the season's levels.</summary>
public sealed class ThematicLevelsCollection : LevelCollections;
