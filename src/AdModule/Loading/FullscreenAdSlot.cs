namespace EmberwickGames.Ads.Internal;

/// <summary>
/// A full-screen ad unit at the ad network. Converts the network's events to tasks for loading and showing an ad. Code
/// that awaits these tasks never runs within a callback of the network.
/// </summary>
internal sealed class FullscreenAdSlot
{
    private readonly IFullscreenAds format;
    private readonly string adUnitId;
    private TaskCompletionSource<AdRequestResult>? loading;
    private TaskCompletionSource<bool>? showing;
    private Guid shownId;
    private bool hasReward;

    public FullscreenAdSlot(IFullscreenAds format, string adUnitId)
    {
        this.format = format;
        this.adUnitId = adUnitId;
        format.Loaded += OnLoaded;
        format.LoadFailed += OnLoadFailed;
        format.DisplayFailed += OnDisplayFailed;
        format.RewardReceived += OnRewardReceived;
        format.Hidden += OnHidden;
        format.ReviewCreativeIdGenerated += OnReviewCreativeIdGenerated;
    }

    /// <summary>Raised when the network reports a closed ad although this ad unit isn't showing one.</summary>
    public event Action? HiddenUnexpectedly;

    /// <summary>ID by which the last shown creative can be reviewed; empty until the network has reported it.</summary>
    public string ReviewCreativeId { get; private set; } = "";

    public bool IsLoaded => format.IsReady(adUnitId);

    public async Task<AdRequestResult> Load(CancellationToken token)
    {
        var outcome = loading = new(TaskCreationOptions.RunContinuationsAsynchronously);
        using (token.Register(() => outcome.TrySetCanceled(token)))
        {
            format.Load(adUnitId);
            return await outcome.Task;
        }
    }

    /// <summary>
    /// Shows the loaded ad and completes when it was closed. Returns whether the player received a reward.
    /// </summary>
    /// <param name="failsInstead">For testing: the ad fails to be shown.</param>
    /// <exception cref="AdDisplayFailedException">The ad failed to be shown.</exception>
    public async Task<bool> Show(Guid loadId, bool failsInstead)
    {
        showing = new(TaskCreationOptions.RunContinuationsAsynchronously);
        shownId = loadId;
        hasReward = false;
        ReviewCreativeId = "";
        try
        {
            if (failsInstead)
            {
                Fail(null);
            }
            else
            {
                format.Show(adUnitId);
            }

            return await showing.Task;
        }
        finally
        {
            showing = null;
        }
    }

    public void SetExtraParameter(string key, string value) => format.SetExtraParameter(adUnitId, key, value);

    /// <summary>
    /// Unsubscribes from the ad network. If an ad is still shown, the task of <see cref="Show"/> completes if the
    /// reward was earned, and fails otherwise.
    /// </summary>
    public void Close()
    {
        format.Loaded -= OnLoaded;
        format.LoadFailed -= OnLoadFailed;
        format.DisplayFailed -= OnDisplayFailed;
        format.RewardReceived -= OnRewardReceived;
        format.Hidden -= OnHidden;
        format.ReviewCreativeIdGenerated -= OnReviewCreativeIdGenerated;
        if (hasReward)
        {
            showing?.TrySetResult(true);
        }
        else
        {
            Fail(null);
        }
    }

    private void Fail(MediationErrorInfo? error) =>
        showing?.TrySetException(new AdDisplayFailedException(new(adUnitId, error), shownId));

    private void OnLoaded(string id, MediationAdInfo info)
    {
        if (id == adUnitId)
        {
            loading?.TrySetResult(AdRequestResult.Success(id, info));
        }
    }

    private void OnLoadFailed(string id, MediationErrorInfo error)
    {
        if (id == adUnitId)
        {
            loading?.TrySetResult(AdRequestResult.Failure(id, error));
        }
    }

    private void OnDisplayFailed(string id, MediationErrorInfo error, MediationAdInfo info)
    {
        if (id == adUnitId)
        {
            Fail(error);
        }
    }

    private void OnRewardReceived(string id, MediationReward reward, MediationAdInfo info) =>
        hasReward |= id == adUnitId;

    private void OnHidden(string id, MediationAdInfo info)
    {
        if (id != adUnitId)
        {
            return;
        }

        if (showing?.TrySetResult(hasReward) != true)
        {
            HiddenUnexpectedly?.Invoke();
        }
    }

    private void OnReviewCreativeIdGenerated(string id, string creativeId, MediationAdInfo info)
    {
        if (id == adUnitId && creativeId.Length > 0)
        {
            ReviewCreativeId = creativeId;
        }
    }
}
