namespace EmberwickGames.Consent;

/// <summary>Knows what the player allows to be done with data, once the consent platform has been asked.</summary>
public sealed class ConsentModuleEntryPoint : IDisposable
{
    private readonly DoNotSellFlagProvider doNotSell;

    public ConsentModuleEntryPoint(ConsentPlatform platform, IAmplitude amplitude)
    {
        ConsentService = new(platform);
        DoNotSellAnalytics = new(amplitude);
        doNotSell = new(ConsentService, new(), DoNotSellAnalytics);
    }

    public ConsentService ConsentService { get; }

    public IDoNotSellFlagProvider DoNotSellFlagProvider => doNotSell;

    public IDoNotSellFlagModifier DoNotSellFlagModifier => doNotSell;

    public DoNotSellAnalytics DoNotSellAnalytics { get; }

    /// <summary>Finds out what the player allows, and asks where the law wants it.</summary>
    /// <exception cref="TimeoutException">The consent platform doesn't start.</exception>
    public Task Initialize(ConsentModuleSettings settings, CancellationToken cancellationToken) =>
        ConsentService.LaunchAsync(settings.IsDebugMode, settings.InternetConnectionHandler, cancellationToken);

    /// <summary>Finds out whether data may be sold, once analytics can hear of it.</summary>
    public void InitializeDoNotSell() => doNotSell.Initialize();

    public void Dispose()
    {
        ConsentService.Dispose();
        doNotSell.Dispose();
    }
}
