using Lexora.Engine;

namespace Lexora.Categories;

/// <summary>Counts the found categories above the board.</summary>
public sealed class CategoryStatusUI : Component
{
    /// <summary>The counter at the right of the top bar.</summary>
    public static SceneObject Build() => new("Found categories") { Box.At(840, 40, 208, 112), new CategoryStatusUI() };

    public void UpdateCategoryStatus(int remainingCategories, int totalCategories, bool playAnimation)
    {
    }

    /// <summary>Takes the look of a kind of level.</summary>
    public void UpdateBackground(int index)
    {
    }
}
