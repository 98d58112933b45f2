using Lexora.Mediation;

namespace Lexora.Services;

/// <summary>The advertising network of this machine with the screen on which it draws. Whoever asks it gets an answer.</summary>
public sealed class AdNetwork : SceneSingleton<AdNetwork>
{
    public AdNetwork()
    {
        Screen = new();
        var screen = new ReliableScreen(Screen);
        Simulation = new(new(), screen);
        (Sdk, PreBid, AdQuality) = (
            new ReliableSdk(Simulation, screen),
            new ReliablePreBid(Simulation.PreBid),
            new ReliableAdQuality(Simulation.AdQuality)
        );
    }

    public IMediationSdk Sdk { get; }

    public IPreBidSdk PreBid { get; }

    public IAdQualitySdk AdQuality { get; }

    public AdScreen Screen { get; }

    /// <summary>What stands behind the network, for trying things.</summary>
    public SimulatedNetwork Simulation { get; }

    /// <summary>The height of a banner in units of the canvas.</summary>
    public float BannerHeight
    {
        get
        {
            // The network counts in units of 1/160 inch, and a desktop has about 160 pixels in an inch.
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
