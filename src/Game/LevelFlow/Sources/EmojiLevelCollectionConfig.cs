namespace Lexora.Configs;

/// <summary>Level collections of the emoji levels, one per language.</summary>
public sealed class EmojiLevelCollectionConfig : LevelCollections;
