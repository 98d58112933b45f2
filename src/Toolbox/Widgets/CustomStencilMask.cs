namespace Lexora.Kit;

/// <summary>Uses a graphic as a mask for graphics that are drawn later, clips it with earlier masks, or both.</summary>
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

    /// <summary>The graphic that masks others or is masked by them. By default, the one on the same object.</summary>
    public Graphic _graphic
    {
        get => field ??= Get<Graphic>()!;
        init;
    }

    public Mode mode { get; init; } = Mode.Mask;

    /// <summary>Layer of the masks that clip the graphic. Layer numbers wrap around after 31.</summary>
    public int readLayer { get; init; }

    /// <summary>Layer to which the graphic's mask belongs.</summary>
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
