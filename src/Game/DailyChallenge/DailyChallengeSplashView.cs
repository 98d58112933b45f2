namespace Lexora.DailyChallenge;

/// <summary>Introduces the daily challenge in the lobby, once.</summary>
public sealed class DailyChallengeSplashView : PopUp
{
    private static readonly TextStyle Title = TextStyles.Result with { Size = 116 };
    private static readonly TextStyle Body = TextStyles.Paragraph with { Size = 50, Fill = Palette.Ink, MaxLines = 2 };

    protected override SKColor DimmerColor => SKColors.Transparent;

    protected override AnimationStateMachine Clips => FadeOnlyClips;

    public static SceneObject Build()
    {
        var view = new DailyChallengeSplashView();
        return view.BuildTree(
            new SceneObject("Scenery") { new Landscape(Mode.Daily, new(1060, 730)) },
            new SceneObject("Canvas")
            {
                Box.Canvas(),
                Vase("vase lagoon", 190, -6),
                Calendar(),
                Vase("vase rose", 890, 6),
                Caption.Build(Box.At(60, 700, 960, 150), LocallyKeys.DAILY_CHALLENGE_SPLASH_HEADER, Title),
                Caption.Build(Box.At(120, 850, 840, 150), LocallyKeys.DAILY_CHALLENGE_SPLASH_BODY, Body),
                Button.Build(Box.At(220, 1392, 640, PlayButtonView.Height), LocallyKeys.CONTINUE, view.CloseClicked),
            }
        );
    }

    public override void AppearSound() => AudioService.PlaySFX("daily_goal_splash");

    public override void Closed()
    {
        base.Closed();
        DailyChallengeManager.Instance.SplashShown();
    }

    /// <summary>Builds a small calendar with some completed days.</summary>
    private static SceneObject Calendar()
    {
        const int Done = 5;
        var days = new SceneObject("Days") { Box.Stretch(34, 108, 34, 34), new Shape(Bodies.Flat(Palette.Paper, 44)) };
        for (var day = 0; day < 12; day++)
        {
            var color =
                day < Done ? ShadePalette.Lagoon.Medium
                : day == Done ? Palette.Sun
                : Palette.Panel;
            var disc = new SceneObject("Day")
            {
                Box.At(19 + 78 * (day % 4), 20 + 78 * (day / 4), 60, 60),
                new Shape(Bodies.Flat(color)),
            };
            if (day < Done)
            {
                disc.Add(new("Tick") { Box.Square(42), new Picture("tick", SKColors.White) });
            }

            days.Add(RightToLeftMirror.AddTo(disc));
        }

        return new("Calendar")
        {
            Box.At(340, 250, 400, 400),
            new Shape(Bodies.Flat(DailyChallengeLobbyView.Blue, 72)),
            days,
        };
    }

    private static SceneObject Vase(string picture, float middle, float turn)
    {
        var box = Box.At(middle - 140, 370, 280, 280);
        box.Rotation = turn;
        return new("Vase") { box, new Picture(picture) };
    }
}
