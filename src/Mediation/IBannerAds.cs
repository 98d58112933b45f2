namespace Lexora.Mediation;

/// <summary>
/// Banner ads. A banner loads as soon as it is created, but is only visible after <see cref="Show"/>.
/// </summary>
public interface IBannerAds
{
    event Action<string, MediationAdInfo>? Loaded;

    event Action<string, MediationErrorInfo>? LoadFailed;

    event Action<string, MediationAdInfo>? RevenuePaid;

    /// <summary>Creates and loads the banner of an ad unit, replacing its previous one.</summary>
    /// <param name="isAdaptive">Whether the height depends on the width of the screen.</param>
    void Create(string adUnitId, BannerPosition position, bool isAdaptive = true);

    /// <param name="color">The color as ARGB, one byte each.</param>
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
