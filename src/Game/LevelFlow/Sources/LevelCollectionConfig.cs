namespace Lexora.Configs;

/// <summary>Level collections of the main game, one per language.</summary>
public sealed class LevelCollectionConfig : LevelCollections
{
    /// <summary>Defaults to the first English levels, which are always shipped with the game.</summary>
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

    // English levels are required, because languages without their own levels use them.
    public override string? MissingRequirement => HasLevels(Locally.DefaultLanguage) ? null : "levels";
}
