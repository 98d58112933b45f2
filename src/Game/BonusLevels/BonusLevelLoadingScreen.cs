namespace Lexora.BonusLevels;

/// <summary>What stands on the cover while the page of a bonus level loads. Who doesn't want to wait can leave.</summary>
public static class BonusLevelLoadingScreen
{
    private static readonly TextStyle Title = TextStyles.Result with { Size = 88, Fill = Palette.Paper };

    public static SceneObject Build(Action leave)
    {
        var tiles = LoadingSpinner.Build(150);
        tiles.Box.Position = new(0, Stage.CanvasHeight / 2 - 864);
        return new("Loading")
        {
            Box.Canvas(),
            tiles,
            Caption.Build(Box.At(90, 1166, 900, 110), LexoraKeys.BONUS_LEVEL, Title),
            Button.Build(Box.Square(112, Anchor.TopLeft, 32, -40), "", leave, SurfaceStyle.Porcelain, "close"),
        };
    }
}
