namespace Lexora.Configs;

/// <summary>The packs of the main levels.</summary>
public sealed class LevelCollectionConfig : LevelCollections
{
    /// <summary>Without the settings there are still the first English levels, which are in every edition of the game.</summary>
    public LevelCollectionConfig() =>
        levelCollectionConfigData = [
            new()
            {
                id = "levels-en",
                language = Locally.DefaultLanguage,
                baseUrl = "levels/en",
                totalLevels = 100,
            },
        ];

    /// <summary>The English levels serve where a language has none.</summary>
    public override string? MissingRequirement => HasLevels(Locally.DefaultLanguage) ? null : "levels";
}
