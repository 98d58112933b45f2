namespace Lexora.FTUE;

/// <summary>Welcomes a new player. The game's logo moves up from its position on the splash screen.</summary>
public sealed class FTUEFirstOpenPopup : SceneryPopup
{
    private const float LogoHeight = 236;
    private const float RiseTime = 0.3f;

    private static readonly AnimationStateMachine StateMachine = BuildSceneryClips(RiseTime);

    private readonly SceneObject wordMark = WordMark.Build(LogoHeight);

    protected override AnimationStateMachine Clips => StateMachine;

    public static SceneObject Build()
    {
        var popUp = new FTUEFirstOpenPopup();
        var tree = popUp.WithScenery(
            Mode.Normal,
            Horizon.Lobby,
            LocallyKeys.FTUE_FIRST_OPEN_TITLE,
            LocallyKeys.FTUE_FIRST_OPEN_DESC,
            435,
            new SceneObject("Found") { Box.At(50, 1070, FoundRow.Width, FoundRow.Height), new ExampleFoundRow() },
            Button.Build(
                Box.At(220, 1392, 640, PlayButtonView.Height),
                LocallyKeys.PLAY,
                popUp.PlayButtonClick,
                icon: "play"
            )
        );
        tree.Find(CONTENT)!.Add(new SceneObject("Name") { Box.Canvas(), popUp.wordMark });
        return tree;
    }

    public override void AppearSound() => AudioService.PlaySFX("welcome_appear");

    public void PlayButtonClick() => CloseClicked();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        MoveLogo(0);
        Tween.Run(wordMark, RiseTime, MoveLogo, Ease.InOut, clock: Time.Unscaled);
    }

    private void MoveLogo(float progress) =>
        wordMark.Box.Offset = new(0, (1 - progress) * (LogoHeight - WordMark.SplashHeight));
}
