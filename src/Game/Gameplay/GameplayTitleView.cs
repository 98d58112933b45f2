using Lexora.Engine;

namespace Lexora.UI;

/// <summary>The title in the place of the moves, while these are not counted yet.</summary>
public sealed class GameplayTitleView : Component
{
    public void ShowTitle()
    {
    }

    public void ShowSeasonLevel(int levelIndex)
    {
    }

    public void Hide()
    {
    }
}
