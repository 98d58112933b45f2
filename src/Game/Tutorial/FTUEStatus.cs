namespace Lexora.Configs;

/// <summary>The steps of the tutorial that are done.</summary>
public sealed class FTUEStatus
{
    public bool isIntroCompleted;
    public bool isMergeCompleted;
    public bool isCategoryCompleted;
    public bool isHintCompleted;
    public bool isContinueLevelCompleted;
    public bool isExtraCategoryCompleted;
    public bool isHardModeCompleted;
    public bool isColorLevelSplashShown;
    public bool isColorLevelCompleted;
    public bool isFirstOutOfMovesCompleted;
    public bool isEnergyFTUECompleted;
    public bool isGluedTilesFTUECompleted;
    public bool isScrewdriverFTUECompleted;
}
