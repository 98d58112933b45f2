namespace Lexora.Configs;

/// <summary>The packs of the emoji levels.</summary>
public sealed class EmojiLevelCollectionConfig : LevelCollections;
