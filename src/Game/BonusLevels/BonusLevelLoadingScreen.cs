namespace Lexora.BonusLevels;

/// <summary>Shown while the page of a bonus level loads, with a button to cancel.</summary>
public static class BonusLevelLoadingScreen
{
    private static readonly TextStyle Title = TextStyles.Result with { Size = 88, Fill = Palette.Paper };

    public static SceneObject Build(Action leave)
    {
        var spinner = LoadingSpinner.Build(150);
        spinner.Box.Position = new(0, Stage.CanvasHeight / 2 - 864);
        return new("Loading")
        {
            Box.Canvas(),
            spinner,
            Caption.Build(Box.At(90, 1166, 900, 110), LexoraKeys.BONUS_LEVEL, Title),
            Button.Build(Box.Square(112, Anchor.TopLeft, 32, -40), "", leave, SurfaceStyle.Porcelain, "close"),
        };
    }
}
