namespace Lexora.Kit;

/// <summary>
/// The side from which a hand points at an object. Choose one where the hand covers nothing important.
/// </summary>
public enum HandSide
{
    Below,
    Above,
    Right,
}
