namespace Lexora.DailyChallenge;

/// <summary>Introduces the calendar in the lobby, once.</summary>
public sealed class DailyChallengeSplashView : PopUp
{
    private static readonly TextStyle Title = TextStyles.Result with { Size = 116 };
    private static readonly TextStyle Body = TextStyles.Paragraph with { Size = 50, Fill = Palette.Ink, Lines = 2 };

    protected override SKColor Dimmer => SKColors.Transparent;

    public static SceneObject Build()
    {
        var view = new DailyChallengeSplashView();
        return view.With(
            new SceneObject("Scenery") { new Landscape(Mode.Daily, Horizon.Lobby) },
            new SceneObject("Canvas")
            {
                Box.Canvas(),
                Vase("vase lagoon", 230, 330, -6),
                Vase("vase rose", 540, 270, 0),
                Vase("vase iris", 850, 330, 6),
                Caption.Build(Box.At(60, 700, 960, 150), LocallyKeys.DAILY_CHALLENGE_SPLASH_HEADER, Title),
                Caption.Build(Box.At(120, 850, 840, 150), LocallyKeys.DAILY_CHALLENGE_SPLASH_BODY, Body),
                Button.Build(Box.At(220, 1392, 640, PlayButtonView.Height), LocallyKeys.CONTINUE, view.CloseClicked),
            });
    }

    public override void AppearSound() => AudioService.PlaySFX("daily_goal_splash");

    public override void Closed()
    {
        base.Closed();
        DailyChallengeManager.Instance.SplashShown();
    }

    private static SceneObject Vase(string picture, float middle, float top, float turn)
    {
        var box = Box.At(middle - 180, top, 360, 360);
        box.Turn = turn;
        return new("Vase") { box, new Picture(picture) };
    }
}
