namespace Lexora.Observer;

/// <summary>The player has started to drag a tile.</summary>
public record struct WordDragStartedEvent(WordItem word, int originalPosition);

/// <summary>A dragged tile was released. The swap has not happened yet.</summary>
public record struct WordDragEndedEvent(WordItem word, int finalPosition, bool wasSuccessfulDrop);

/// <summary>A move was made and costs energy, before its swap is applied.</summary>
public record struct MoveMadeEvent;

/// <summary>The player wants two tiles swapped. With a glued group, the lead is not always the first word.</summary>
public record struct SwapWordsEvent(WordItem dragLead, WordItem word1, WordItem word2, bool checkForCategoryCompletion);

/// <summary>The board has swapped two tiles.</summary>
public record struct TilesSwappedEvent(WordItem word1, WordItem word2);

/// <summary>A category is complete, or was so already in a saved board. Who counts them does it in <see cref="WordManager"/>.CompleteCategories.</summary>
/// <param name="lastSwappedWord">The tile that completed it; none in a saved board.</param>
/// <param name="remainingCategories">How many categories are still to be found.</param>
/// <param name="completionResult">What the board did; empty in a saved board.</param>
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

/// <summary>The reveal of a found category has finished. With none remaining the level is won.</summary>
public record struct CategoryRevealedEvent(string categoryName, bool isExtraCategory, int remainingCategories);

/// <summary>The categories of a level are set up.</summary>
public record struct CategoriesInitializedEvent(
    IReadOnlyList<string> categoryNames,
    int totalCategories,
    int remainingCategories
);

/// <summary>The look of a category was refreshed.</summary>
public record struct CategoryUIUpdateEvent;

/// <summary>The player found every category of the level.</summary>
[Unused]
public record struct AllCategoriesFoundEvent(int totalCategories);

/// <summary>A level started with categories that were already found.</summary>
[Unused]
public record struct CategoriesFoundDuringInitEvent(int foundAmount);

/// <summary>The completion of a category was reported to analytics.</summary>
[Unused]
public record struct CategoryCompleteLoggedEvent(bool isLogged);

/// <summary>The search for the extra category started.</summary>
[Unused]
public record struct ExtraCategoryModeStartedEvent(string extraCategory, bool canAutoComplete);

/// <summary>The grid of a level is laid out. The total counts the extra row of picture levels.</summary>
public record struct GridConfiguredEvent(
    int totalRows,
    int totalColumns,
    int visibleRows,
    int totalSlots,
    GridController gridController
);

/// <summary>Tiles moved to new positions in the grid.</summary>
[Unused]
public record struct GridPositionsUpdatedEvent(int affectedWords, bool withAnimation);

/// <summary>The player has used a hint.</summary>
public record struct HintUsedEvent(int level);

/// <summary>The moves left have changed.</summary>
public record struct EnergyChangedEvent(int currentEnergy, int totalEnergy, bool instant);

/// <summary>The score changed.</summary>
[Unused]
public record struct ScoreChangedEvent(int newScore, int previousScore, int scoreIncrease, string reason);

/// <summary>A marker has painted a tile or taken its paint off.</summary>
public record struct WordPaintChangedEvent(int markerIndex, string wordText, bool isAdded, bool isHinted);

/// <summary>The player has tapped the picture badge of a word.</summary>
public record struct WordIconTooltipClickedEvent(WordItemData wordData, WordIconTooltip tooltip);
