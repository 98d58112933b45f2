using Lexora.Categories;
using Lexora.Engine;
using Lexora.Gameplay.Grid;

namespace Lexora.Gameplay;

/// <summary>The screen on which a level is played, as it looks from top to bottom.</summary>
public static class GameplayScreen
{
    public static SceneObject Build() => new("Gameplay")
    {
        new GameplayController(),
        new SceneObject("Canvas") { Box.Canvas(), CategoryStatusUI.Build(), GridController.Build() },
    };
}
