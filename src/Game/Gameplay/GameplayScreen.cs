using Lexora.Categories;
using Lexora.Engine;
using Lexora.Gameplay.Grid;
using Lexora.Shop;
using Lexora.UI;

namespace Lexora.Gameplay;

/// <summary>The screen on which a level is played, as it looks from top to bottom.</summary>
public static class GameplayScreen
{
    /// <param name="markers">The bar of paints, for colour levels.</param>
    public static SceneObject Build(SceneObject markers)
    {
        var screen = new GameplayController();
        return new("Gameplay")
        {
            screen,
            new SceneObject("Canvas")
            {
                Box.Canvas(),
                PauseButton.Build(screen.OnSettingButtonClicked),
                GameplayTitleView.Build(),
                EnergyTopUIView.Build(),
                CategoryStatusUI.Build(),
                GridController.Build(),
                WordIconTooltipUI.Build(),
            },
            new SceneObject("Row below the board")
            {
                Box.Sized(1016, 136),
                new SafePaddingBottom(),
                HintButton.Build(),
                markers,
                ShopFloatingButton.Build(Box.Square(136, Anchor.Right), screen.OnShopButtonClicked),
            },
        };
    }
}
