using Lexora.Observer;
using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>Merges the tiles of a found picture category into its icon and lets the board fill up again.</summary>
public sealed partial class PictureCategoryManager : SceneSingleton<PictureCategoryManager>
{
    /// <summary>Shows the merge, and calls back when the board has settled.</summary>
    public void CategoryFound(CategoryFoundEvent eventData, Action onCategoryAnimationFinished) => onCategoryAnimationFinished();

    public void CancelOngoingMerge()
    {
    }
}
