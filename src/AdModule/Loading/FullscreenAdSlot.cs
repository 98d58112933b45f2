namespace EmberwickGames.Ads.Internal;

/// <summary>
/// One full-screen ad unit at the network. A load and a show are a task each, with one outcome, which is taken up in a later
/// round of the main thread than it came.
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
        (this.format, this.adUnitId) = (format, adUnitId);
        format.Loaded += OnLoaded;
        format.LoadFailed += OnLoadFailed;
        format.DisplayFailed += OnDisplayFailed;
        format.RewardReceived += OnRewardReceived;
        format.Hidden += OnHidden;
        format.ReviewCreativeIdGenerated += OnReviewCreativeIdGenerated;
    }

    /// <summary>An advert has gone that nobody had shown.</summary>
    public event Action? HiddenUnexpectedly;

    /// <summary>Names the picture that was shown last; empty as long as there is none.</summary>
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

    /// <summary>Ends when the advert has gone, and tells whether there was a reward before that.</summary>
    /// <param name="failsInstead">For tests: the advert can't be displayed.</param>
    /// <exception cref="AdDisplayFailedException">It didn't come onto the screen.</exception>
    public async Task<bool> Show(Guid loadId, bool failsInstead)
    {
        (showing, shownId, hasReward, ReviewCreativeId) = (
            new(TaskCreationOptions.RunContinuationsAsynchronously),
            loadId,
            false,
            ""
        );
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

    /// <summary>Hears nothing any more. Who still waits for the end of a show has what was earned until now.</summary>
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
