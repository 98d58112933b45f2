namespace Lexora.Kit;

/// <summary>From where a hand reaches for a thing, so that it covers nothing that matters.</summary>
public enum HandSide
{
    Below,
    Above,
    Right,
}
