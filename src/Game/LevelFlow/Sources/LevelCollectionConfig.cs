namespace Lexora.Configs;

/// <summary>The packs of the main levels.</summary>
public sealed class LevelCollectionConfig : LevelCollections;
