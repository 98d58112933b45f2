using Lexora.Mediation;

namespace Lexora.Services;

/// <summary>The simulated ad network and its screen. Wrappers ensure that every request gets a response.</summary>
public sealed class AdNetwork : SceneSingleton<AdNetwork>
{
    public AdNetwork()
    {
        Screen = new();
        var screen = new ReliableScreen(Screen);
        Simulation = new(new(), screen);
        Sdk = new ReliableSdk(Simulation, screen);
        PreBid = new ReliablePreBid(Simulation.PreBid);
        AdQuality = new ReliableAdQuality(Simulation.AdQuality);
    }

    public IMediationSdk Sdk { get; }

    public IPreBidSdk PreBid { get; }

    public IAdQualitySdk AdQuality { get; }

    public AdScreen Screen { get; }

    /// <summary>The simulated network without the wrappers, for tests.</summary>
    public SimulatedNetwork Simulation { get; }

    /// <summary>Height of a banner in canvas units.</summary>
    public float BannerHeight
    {
        get
        {
            // Convert to the network's density-independent pixels, which equal about one pixel on a desktop screen.
            var scale = Object.Stage!.PixelScale;
            return MathF.Round(Sdk.GetAdaptiveBannerHeight(Stage.CanvasWidth * scale) / scale);
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Simulation.Scenario = ConfigController.GetEditorConfig<MediationSettings>().ToScenario();
        Object.Add(Screen.Build());
    }
}
