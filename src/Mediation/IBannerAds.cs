namespace Lexora.Mediation;

/// <summary>The strips at the edge of the screen. A banner loads as soon as it is created, and shows only when it is told to.</summary>
public interface IBannerAds
{
    event Action<string, MediationAdInfo>? Loaded;

    event Action<string, MediationErrorInfo>? LoadFailed;

    event Action<string, MediationAdInfo>? RevenuePaid;

    /// <summary>Makes the banner of an ad unit and begins to load it. A second one replaces the first.</summary>
    /// <param name="isAdaptive">Whether its height follows the width of the screen.</param>
    void Create(string adUnitId, BannerPosition position, bool isAdaptive = true);

    /// <param name="color">Alpha, red, green and blue, a byte each.</param>
    void SetBackgroundColor(string adUnitId, uint color);

    void SetPlacement(string adUnitId, string? placement);

    void Show(string adUnitId);

    void Hide(string adUnitId);

    void Destroy(string adUnitId);

    void StartAutoRefresh(string adUnitId);

    void StopAutoRefresh(string adUnitId);

    void SetExtraParameter(string adUnitId, string key, string? value);

    /// <inheritdoc cref="IFullscreenAds.SetLocalExtraParameter"/>
    void SetLocalExtraParameter(string adUnitId, string key, object? value);
}
