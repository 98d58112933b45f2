/*
 * Loads each season popup through its catalog reference, shows it and awaits its Finished task, so
 * callers can run popups in sequence. The main window takes two calls: ShowMainWindowAsync fills
 * and hooks it, then WaitMainWindowClosedAsync waits and unhooks it. While it is hooked, its play
 * and info requests are passed on as this class's own events. Configure or ShowUnlockAsync must
 * come first, because the window is bound to the definition they store.
 */
namespace Lexora.SeasonEvent;

/// <summary>
/// Shows the event's popups. Each call completes when its popup is closed or destroyed, except
/// <see cref="ShowMainWindowAsync"/>, which completes when the window is open.
/// </summary>
public sealed class SeasonEventPresenter : ISeasonEventPresenter, IDisposable
{
    private readonly CatalogReference _unlockPopupRef = CatalogReference.To<SeasonUnlockOverlay>();
    private readonly CatalogReference _howToPlayPopupRef = CatalogReference.To<SeasonHowToPlayPopUp>();
    private readonly CatalogReference _mainWindowPopupRef = CatalogReference.To<SeasonEventScreen>();
    private readonly CatalogReference _lostPopupRef = CatalogReference.To<SeasonFailedPopUp>();
    private readonly CatalogReference _completionPopupRef = CatalogReference.To<SeasonCompletionPopUp>();
    private SeasonEventDefinition? _def;
    /// <summary>
    /// Set by HookScreen and cleared by UnhookScreen. While it is null, calls that update the
    /// window do nothing.
    /// </summary>
    private SeasonEventScreen? _activeScreen;

    public event Action? OnPlayRequested;

    public event Action? OnInfoRequested;

    /// <summary>Whether the event's window is open and not closing.</summary>
    public bool IsMainWindowOpen =>
        _activeScreen is { IsActiveAndEnabled: true, IsClosing: false, VirtuallyClosed: false };

    public void Configure(SeasonEventDefinition def) => _def = def;

    public async Task ShowUnlockAsync(SeasonEventDefinition def, CancellationToken ct)
    {
        _def = def;
        await WaitForCloseAsync(await Show<SeasonUnlockOverlay>(_unlockPopupRef, ct));
    }

    public async Task ShowMainWindowAsync(
        SeasonProgress progress,
        bool isFirstShown,
        bool isAutoOpen,
        bool animateCompletion,
        bool isFtue,
        CancellationToken ct
    )
    {
        // Null if no popup of this type was shown; the method then completes normally with nothing
        // hooked.
        if (await Show<SeasonEventScreen>(_mainWindowPopupRef, ct) is not { } screen)
        {
            return;
        }

        screen.SetFtue(isFtue);
        screen.SetAutoOpen(isAutoOpen);
        // The third argument is the next level, kept in range: 3 of 10 completed gives 4, and 10
        // of 10 stays 10. The inner Max avoids an exception from Clamp when TotalLevels is 0.
        screen.Bind(
            progress,
            _def,
            Math.Clamp(progress.CompletedLevels + 1, 1, Math.Max(1, progress.TotalLevels)),
            animateCompletion
        );
        if (_def != null)
        {
            screen.SetCountdownTarget(_def.EndUtc);
        }

        // Hooked last, so requests are forwarded only once the window has its data.
        HookScreen(screen);
    }

    public void ReleaseMainWindowFtue() => _activeScreen?.SetFtue(false);

    public void RefreshMainWindowProgress(SeasonProgress progress) => _activeScreen?.RefreshProgress(progress);

    public async Task<bool> WaitMainWindowRevealAsync(CancellationToken ct)
    {
        // With no window there is nothing to wait for, so this counts as revealed; cancellation
        // still turns the result to false.
        var isRevealed = _activeScreen == null || await _activeScreen.WaitRevealAsync();
        return isRevealed && !ct.IsCancellationRequested;
    }

    public async Task WaitMainWindowClosedAsync(CancellationToken ct)
    {
        // The local keeps the same screen across the await, even if another one becomes active
        // meanwhile.
        if (_activeScreen is { } screen)
        {
            await WaitForCloseAsync(screen);
            UnhookScreen(screen);
        }
    }

    /// <summary>Shows a gift and waits until it is closed.</summary>
    public async Task ShowRewardAsync(IReadOnlyList<SeasonReward> rewards, RewardSlot slot, CancellationToken ct)
    {
        if (PopUpsManager.ShowPopUp(PopUpType.Gift) is GiftPopup gift)
        {
            gift.Initialize(ToRewardList(rewards).MergeByType(), null);
            await WaitForCloseAsync(gift);
        }
    }

    public async Task ShowFinishedAsync(bool completed, IReadOnlyList<SeasonReward> finalRewards, CancellationToken ct)
    {
        if (!completed)
        {
            await ShowFailedAsync(ct);
        }
        else if (await Show<SeasonCompletionPopUp>(_completionPopupRef, ct) is { } popUp)
        {
            popUp.Bind(finalRewards);
            // Closed only after the completion popup is showing; if that popup can't be shown, the
            // main window stays open.
            _activeScreen?.Close();
            await WaitForCloseAsync(popUp);
        }
    }

    public async Task ShowFailedAsync(CancellationToken ct) =>
        await WaitForCloseAsync(await Show<SeasonFailedPopUp>(_lostPopupRef, ct));

    public async Task ShowHowToPlayAsync(CancellationToken ct) =>
        await WaitForCloseAsync(await Show<SeasonHowToPlayPopUp>(_howToPlayPopupRef, ct));

    public void Dispose()
    {
        // Unhooks before the references are released, so the screen no longer holds handlers of
        // this presenter.
        if (_activeScreen is { } screen)
        {
            UnhookScreen(screen);
        }

        foreach (
            var reference in new[]
            {
                _unlockPopupRef,
                _howToPlayPopupRef,
                _mainWindowPopupRef,
                _lostPopupRef,
                _completionPopupRef,
            }
        )
        {
            AssetCatalogLoader.Release(reference);
        }
    }

    /// <summary>
    /// Drops rewards whose amount is zero or negative before converting the rest.
    /// </summary>
    internal static List<Reward> ToRewardList(IEnumerable<SeasonReward> rewards) =>
        [.. rewards.Where(static reward => reward.Amount > 0).Select(SeasonRewardExtensions.ToReward)];

    /// <summary>
    /// The cast yields null if the popup shown isn't a T, so callers must handle null.
    /// </summary>
    private static async Task<T?> Show<T>(CatalogReference reference, CancellationToken ct)
        where T : PopUp => PopUpsManager.ShowPopUp(await AssetCatalogLoader.LoadComponentAsync<T>(reference, ct)) as T;

    /// <summary>Waits until a popup is closed or destroyed.</summary>
    private static async Task WaitForCloseAsync(PopUp? popUp)
    {
        // A null popup completes at once. Cancellation of Finished counts as closed, so the
        // caller's next steps, such as unhooking, still run.
        try
        {
            await (popUp?.Finished ?? Task.CompletedTask);
        }
        catch (OperationCanceledException) { }
    }

    private void HookScreen(SeasonEventScreen screen)
    {
        _activeScreen = screen;
        screen.OnPlayRequested += Play;
        screen.OnInfoRequested += Explain;
    }

    private void UnhookScreen(SeasonEventScreen screen)
    {
        screen.OnPlayRequested -= Play;
        screen.OnInfoRequested -= Explain;
        // Clears the field only if it still holds this screen, so a window hooked later stays
        // active.
        _activeScreen = _activeScreen == screen ? null : _activeScreen;
    }

    private void Play() => OnPlayRequested?.Invoke();

    private void Explain() => OnInfoRequested?.Invoke();
}
