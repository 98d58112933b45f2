using Lexora.Engine;

namespace Lexora.Gameplay;

/// <summary>The screen around the board: it shows itself for a level and follows what happens in it.</summary>
public sealed class GameplayController : Component
{
    public void Show() => Object.Active = true;

    public void Hide() => Object.Active = false;

    public void UpdateCategoryStatus(int remainingCategories, int totalCategories, bool playAnimation)
    {
    }

    public void RefreshTitle()
    {
    }

    public void OnSettingButtonClicked()
    {
    }

    public void OnShopButtonClicked()
    {
    }

    public void ShowWrongLevelPopup()
    {
    }
}
