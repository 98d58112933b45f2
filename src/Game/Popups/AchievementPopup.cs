namespace Lexora.Popups;

/// <summary>
/// Base class of popups for achievements that take many levels. They are celebrated longer than a single level.
/// </summary>
public abstract class AchievementPopup : PopUp
{
    private const int Bursts = 3;

    protected override SKColor DimmerColor => MedalPopup.Darkness;

    public override void Opened()
    {
        base.Opened();
        Object.Find<Celebration>()!.Play(Bursts, CardScaler.FindCard(this));
    }

    protected static SceneObject BuildTitle(string key, float middle) =>
        Caption.Build(Box.Sized(820, 110, Anchor.Top, 0, 55 - middle), key, TextStyles.Result);

    /// <summary>Builds the popup. The card must contain <see cref="Rays"/>.</summary>
    protected SceneObject BuildCelebration(SceneObject card) => Celebration.AddTo(BuildTree(card));
}
