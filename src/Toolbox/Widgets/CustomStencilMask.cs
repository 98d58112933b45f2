namespace Lexora.Kit;

/// <summary>Makes a graphic a mask for what is drawn after it, cuts it to the masks before it, or both.</summary>
public sealed class CustomStencilMask : Component
{
    private const int Layers = 32;

    public enum Mode
    {
        None,
        Mask,
        Masked,
        MaskAndMasked,
        InverseMasked,
        InverseMaskAndMasked,
    }

    /// <summary>What it works on. When nothing is named, the graphic of the same object.</summary>
    public Graphic _graphic
    {
        get => field ??= Get<Graphic>()!;
        init;
    }

    public Mode mode { get; init; } = Mode.Mask;

    /// <summary>The layer with the masks that cut the graphic. Here and below, numbers count round from 0 to 31.</summary>
    public int readLayer { get; init; }

    /// <summary>The layer in which the graphic is a mask.</summary>
    public int writeLayer { get; init; }

    public bool hideGraphicWhenWriting { get; init; }

    private int Read => readLayer & (Layers - 1);

    private int Write => writeLayer & (Layers - 1);

    protected override void OnEnabled() =>
        _graphic.Stencil = mode switch
        {
            Mode.Mask => new() { Marks = Write, IsHidden = hideGraphicWhenWriting },
            Mode.Masked => new() { Within = Read },
            Mode.MaskAndMasked => new()
            {
                Within = Read,
                Marks = Write,
                IsHidden = hideGraphicWhenWriting,
            },
            Mode.InverseMasked => new() { Outside = Read },
            Mode.InverseMaskAndMasked => new()
            {
                Outside = Read,
                Marks = Write,
                IsHidden = hideGraphicWhenWriting,
            },
            _ => null,
        };

    protected override void OnDisabled() => _graphic.Stencil = null;
}
