namespace Lexora.Observer;

/// <summary>The player has started to drag a tile.</summary>
public record struct WordDragStartedEvent(WordItem word, int originalPosition);

/// <summary>A dragged tile was released. The swap has not happened yet.</summary>
public record struct WordDragEndedEvent(WordItem word, int finalPosition, bool wasSuccessfulDrop);

/// <summary>
/// The player has made a move: swapped tiles, painted a word or removed its paint. Raised before a swap is applied.
/// </summary>
public record struct MoveMadeEvent;

/// <summary>
/// Requests the swap of two tiles. <c>dragLead</c> is the dragged tile. In a glued group, it may differ from
/// <c>word1</c>.
/// </summary>
public record struct SwapWordsEvent(WordItem dragLead, WordItem word1, WordItem word2, bool checkForCategoryCompletion);

/// <summary>The board has swapped two tiles.</summary>
public record struct TilesSwappedEvent(WordItem word1, WordItem word2);

/// <summary>
/// A category is complete. Also raised for each completed category of a restored board, so don't count completions with
/// this event. Count them in <see cref="WordManager"/>.CompleteCategories instead.
/// </summary>
/// <param name="lastSwappedWord">The tile that completed the category, or null on a restored board.</param>
/// <param name="remainingCategories">Number of categories still to be found.</param>
/// <param name="completionResult">Changes to the board, or default on a restored board.</param>
public record struct CategoryFoundEvent(
    string categoryName,
    string localizedCategoryName,
    IReadOnlyList<WordItem> wordsInCategory,
    WordItem? lastSwappedWord,
    int rowIndex,
    int remainingCategories,
    int totalCategories,
    BoardCategoryCompleteResult completionResult
)
{
    public readonly bool IsPictureCategory => wordsInCategory.Any(word => word.IsPictureCategory);
}

/// <summary>The tiles of a picture category have merged into one icon.</summary>
public record struct PictureCategoryFoundEvent(
    WordItem word,
    string oldCategoryName,
    IReadOnlyList<WordItem> wordsInCategory
);

/// <summary>The reveal animation of a found category has finished. The level is won if no categories remain.</summary>
public record struct CategoryRevealedEvent(string categoryName, bool isExtraCategory, int remainingCategories);

/// <summary>The categories of a level have been set up.</summary>
public record struct CategoriesInitializedEvent(
    IReadOnlyList<string> categoryNames,
    int totalCategories,
    int remainingCategories
);

/// <summary>The name of a found category has appeared on the board.</summary>
public record struct CategoryUIUpdateEvent;

/// <summary>All categories of the level were found.</summary>
[Unused]
public record struct AllCategoriesFoundEvent(int totalCategories);

/// <summary>A level started with categories already found.</summary>
[Unused]
public record struct CategoriesFoundDuringInitEvent(int foundAmount);

/// <summary>The completion of a category was reported to analytics.</summary>
[Unused]
public record struct CategoryCompleteLoggedEvent(bool isLogged);

/// <summary>The search for the extra category has started.</summary>
[Unused]
public record struct ExtraCategoryModeStartedEvent(string extraCategory, bool canAutoComplete);

/// <summary>
/// The grid of a level was laid out. <c>totalRows</c> includes the hidden row of levels with picture categories.
/// </summary>
public record struct GridConfiguredEvent(
    int totalRows,
    int totalColumns,
    int visibleRows,
    int totalSlots,
    GridController gridController
);

/// <summary>Tiles have moved to new grid positions.</summary>
[Unused]
public record struct GridPositionsUpdatedEvent(int affectedWords, bool withAnimation);

/// <summary>The player has used a hint.</summary>
public record struct HintUsedEvent(int level);

/// <summary>The number of moves left has changed.</summary>
public record struct EnergyChangedEvent(int currentEnergy, int totalEnergy, bool instant);

/// <summary>The score changed.</summary>
[Unused]
public record struct ScoreChangedEvent(int newScore, int previousScore, int scoreIncrease, string reason);

/// <summary>A marker has painted a tile or removed its paint.</summary>
public record struct WordPaintChangedEvent(int markerIndex, string wordText, bool isAdded, bool isHinted);

/// <summary>The player has tapped the picture badge of a word.</summary>
public record struct WordIconTooltipClickedEvent(WordItemData wordData, WordIconTooltip tooltip);
