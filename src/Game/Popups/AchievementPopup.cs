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

    /// <summary>Builds the popup. Its content must contain <see cref="Rays"/>.</summary>
    protected SceneObject BuildCelebration(SceneObject content) => Celebration.AddTo(BuildTree(content));
}
