using Lexora.Engine;
using Lexora.Gameplay.Grid;
using Lexora.Managers;
using Lexora.Shop;
using Lexora.UI;

namespace Lexora.Gameplay;

/// <summary>The screen on which a level is played, as it looks from top to bottom.</summary>
public static class GameplayScreen
{
    public static SceneObject Build()
    {
        var screen = new GameplayController();
        return new("Gameplay")
        {
            screen,
            new SceneObject("Canvas")
            {
                Box.Canvas(),
                TopUIView.Build(screen.OnSettingButtonClicked),
                GridController.Build(),
                WordIconTooltipUI.Build(),
            },
            new SceneObject("Bottom bar")
            {
                Box.Sized(1016, 136, y: -614),
                new SafePaddingBottom(),
                HintButton.Build(),
                Marker.BuildBar(),
                ShopFloatingButton.Build(Box.Square(136, Anchor.Right), screen.OnShopButtonClicked),
            },
        };
    }
}
