namespace Lexora.FTUE;

/// <summary>
/// Base class of tutorials that highlight parts of the screen and explain them. A click anywhere closes them.
/// </summary>
public abstract class SpotlightTutorial : PopUp, ITutorial, IEventObserver<ScreenTransitionEvent>
{
    private readonly SceneObject spotlight;
    private readonly SceneObject bubble;
    private readonly LayoutUpdater layoutUpdater;

    /// <param name="text">Text key of the explanation.</param>
    /// <param name="maxTargets">Maximum number of highlighted parts.</param>
    protected SpotlightTutorial(string text, int maxTargets = 1)
    {
        layoutUpdater = new(this, UpdateLayout);
        spotlight = Spotlight.Build(maxTargets, glowing: maxTargets);
        bubble = BoardTutorial.BuildSpeechBubble(940, 236, text, lines: 3, TapToContinueLabel.BuildInBubble());
    }

    /// <summary>Outlines of the highlighted parts.</summary>
    protected abstract Cutout[] Places { get; }

    private SKRect[] PlaceRects => Array.ConvertAll(Places, static place => place.Bounds);

    public bool IsCompleted { get; private set; }

    protected override bool OpensAutomatically => true;

    protected override SKColor DimmerColor => SKColors.Transparent;

    protected override AnimationStateMachine Clips => FadeOnlyClips;

    /// <summary>Closes the tutorial when the player leaves the level. It isn't marked as completed then.</summary>
    public void OnNotify(ScreenTransitionEvent transition) => Closed();

    public override void AppearSound() => AudioService.PlaySFX("tutorial_tooltip_appear");

    public override void OnPointerClick(PointerEvent press) => CloseClicked();

    public override void Close()
    {
        IsCompleted = true;
        base.Close();
    }

    protected SceneObject BuildTutorial() => BuildTree(spotlight, bubble);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        IsCompleted = false;
        UpdateLayout();
        layoutUpdater.Start();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        layoutUpdater.Stop();
    }

    private void UpdateLayout()
    {
        spotlight.Get<Spotlight>()!.Highlight(Places);

        // Place the speech bubble next to one target after another, from top to bottom, until it covers none of them.
        var targets = PlaceRects;
        _ = Array.Exists([.. targets.OrderBy(static target => target.Top)], target =>
            bubble.Get<Bubble>()!.PointAt(target, targets)
        );
    }
}
