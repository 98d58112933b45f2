namespace Lexora.SeasonEvent;

/// <summary>The event's levels as the level collections have them.</summary>
public sealed class RepositorySeasonLevelChain(ISeasonEventStore store, ISeasonEventCatalog catalog) : ISeasonLevelChain
{
    private readonly ISeasonEventStore _store = store;

    public bool IsAvailable => catalog.IsEnabled && LevelsRepositoryService.Instance.IsSeasonEventCollectionAvailable;

    public int CurrentLevelIndex => _store.CurrentLevelIndex;

    public bool HasResume => _store.CompletedLevels < _store.CurrentLevelIndex;

    /// <summary>Goes on with the level that was begun, or begins the next one. After the last there is none.</summary>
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
