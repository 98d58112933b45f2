namespace OrreryGames.PopUps;

/// <summary>The dark behind a popup. However many come and go at a time, the game below is never darker or lighter than with one of them.</summary>
public sealed class Shade : Component
{
    /// <summary>How far it has come, for clips.</summary>
    internal static readonly Channel Coming = Channel.Of<Shade>(nameof(Depth), static shade => shade.Depth, static (shade, depth) => shade.Depth = depth);

    /// <summary>As dark as it gets.</summary>
    public SKColor Colour { get; set; }

    /// <summary>What is seen of it.</summary>
    public Shape Shape { get; } = new() { Enabled = false };

    /// <summary>How far it has come, 0 to 1.</summary>
    public float Depth
    {
        get;
        set
        {
            field = value;
            PopUpsManager.MixShades();
        }
    }

    /// <param name="shades">From the highest to the lowest.</param>
    internal static void Mix(IEnumerable<Shade> shades)
    {
        var (depths, sum, above) = (0f, 0f, 0f);
        foreach (var shade in shades)
        {
            depths += shade.Depth;
            sum += shade.Depth * shade.Colour.Alpha / 255;

            // So dark is what lies below this one to be, and so dark it is already.
            var wanted = Math.Max(above, sum / Math.Max(1, depths));
            shade.Show(above < 1 ? (wanted - above) / (1 - above) : 0);
            above = wanted;
        }
    }

    private void Show(float darkness)
    {
        if (Shape.Enabled = darkness > 0)
        {
            Shape.Body = Bodies.Flat(Colour.WithAlpha((byte)MathF.Round(255 * darkness)), 0);
        }
    }
}
