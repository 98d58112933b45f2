namespace Lexora.Kit;

/// <summary>
/// Drawing order of layers. Objects in a higher layer are drawn above all others, wherever they are in the scene.
/// </summary>
public static class Layers
{
    public const int Dragged = 1,
        Popups = 10,
        Tutorial = 11,
        Cover = 20,
        Banner = 700,
        Page = 750,
        Ads = 800,
        Debug = 900,
        Warnings = 1000,
        Selection = 2000;
}
