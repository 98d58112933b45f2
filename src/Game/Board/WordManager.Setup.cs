using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;
using OrreryGames.Utils;

namespace Lexora.Managers;

/// <content>From a level to its tiles, and back to an empty board.</content>
public sealed partial class WordManager
{
    /// <summary>Lays out the tiles of a level, as it begins or as the player left it.</summary>
    /// <param name="initSequence">The arrangement that the level starts from.</param>
    /// <param name="playerSequence">The arrangement to show: the player's own on a resumed board.</param>
    public void InitializeWords(
        IReadOnlyList<LevelCell> levelCells,
        IReadOnlyList<int>? initSequence,
        IReadOnlyList<int>? playerSequence,
        List<string> pictureCategories,
        (int rows, int columns) gridDimensions,
        GameType gameType,
        LevelType levelType,
        LevelModeUI levelModeUI,
        List<GluedGroupData> gluedData,
        ScrewdriverLevelData screwdriverData)
    {
    }

    /// <summary>Gives all tiles back and ends whatever was still to come on the board.</summary>
    public void ClearExistingWords()
    {
    }
}
