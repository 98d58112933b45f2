namespace Lexora.Kit;

/// <summary>The game's colors.</summary>
public static class Palette
{
    public static readonly SKColor Ink = 0xFF173840;
    public static readonly SKColor InkSoft = 0xFF4A666C;
    public static readonly SKColor RevealedInk = 0xFF12262D;
    public static readonly SKColor Moonlight = 0xFFF4EEE2;
    public static readonly SKColor Paper = 0xFFFFFCF5;
    public static readonly SKColor Cream = 0xFFF8F1E4;
    public static readonly SKColor Panel = 0xFFF3EBDC;
    public static readonly SKColor ClaySide = 0xFFD8C9AC;
    public static readonly SKColor Shadow = 0xFF06181D;
    public static readonly SKColor Dim = ((SKColor)0xFF0B1F26).Fade(0.66f);

    public static readonly SKColor Sun = 0xFFFFCB66;
    public static readonly SKColor SunText = 0xFF4A2C07;
    public static readonly SKColor Leaf = 0xFF2F8463;

    /// <summary>Green text on light backgrounds.</summary>
    public static readonly SKColor LeafText = 0xFF24694D;
    public static readonly SKColor Berry = 0xFFC93F4B;
    public static readonly SKColor Ember = 0xFFE2704F;
    public static readonly SKColor EmberText = 0xFFA8391F;
    public static readonly SKColor Gold = 0xFFF2BE55;
    public static readonly SKColor DisabledText = 0xFF57544B;

    /// <summary>
    /// Light backgrounds of panels and emblems, for example mint for selected items and butter for rewards.
    /// </summary>
    public static readonly SKColor Mint = 0xFFDDF0E2;
    public static readonly SKColor Ice = 0xFFDCEBF5;
    public static readonly SKColor Butter = 0xFFFFF0CC;
    public static readonly SKColor SwitchedOff = 0xFF8A8476;

    /// <summary>Color of secondary symbols, such as the arrow at the end of a row.</summary>
    public static readonly SKColor Muted = 0xFF94897B;

    public static readonly SKColor Tile = 0xFFFAF3E6;
    public static readonly SKColor Refusal = 0xFF8C3A3F;

    public static readonly Fill Moves = new(0xFFFFB84A, 0xFFFFD873, IsHorizontal: true);
    public static readonly Fill Reached = new(0xFF4FA77D, 0xFF6CC096, IsHorizontal: true);
    public static readonly Fill FewMoves = new(0xFFE2704F, 0xFFF09A78, IsHorizontal: true);
}
