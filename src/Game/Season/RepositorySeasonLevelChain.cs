namespace Lexora.SeasonEvent;

/// <summary>The event's levels, loaded from its level collection.</summary>
public sealed class RepositorySeasonLevelChain(ISeasonEventStore store, ISeasonEventCatalog catalog) : ISeasonLevelChain
{
    private readonly ISeasonEventStore _store = store;

    public bool IsAvailable => catalog.IsEnabled && LevelsRepositoryService.Instance.IsSeasonEventCollectionAvailable;

    public int CurrentLevelIndex => _store.CurrentLevelIndex;

    public bool HasResume => _store.CompletedLevels < _store.CurrentLevelIndex;

    /// <summary>Resumes the started level or starts the next one. Does nothing after the last level.</summary>
    public void LaunchNext()
    {
        var index = HasResume ? CurrentLevelIndex : _store.CompletedLevels + 1;
        if (catalog.TotalLevels is >= 1 and var total && index > total)
        {
            return;
        }

        _store.SetCurrentLevelIndex(index);
        _store.Save();
        AdsManager.Instance.SeasonEventPlayButtonClicked(index, static _ =>
        {
            GameManager.Instance.GameTypeSelected(GameType.SeasonEvent);
            EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.Gameplay, playAnimation: true));
        });
    }
}
