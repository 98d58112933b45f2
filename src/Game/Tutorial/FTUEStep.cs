namespace Lexora.FTUE;

/// <summary>The tutorials. Analytics events contain these names and numbers, so don't change them.</summary>
public enum FTUEStep
{
    Intro = 1,
    CategoryComplete,
    Merge,
    ContinueLevel,
    Hint,
    ExtraCategory,
    HardMode,
    ColorLevel,
    EnergySystem,
    DailyChallenge,
    GluedTiles,
    Screwdriver,
    SeasonEventUnlocked,
    SeasonEventWidget,
    SeasonEventHowToPlay,
    SeasonEventPlayLevel1,
}
