namespace Lexora.Gameplay.Domain;

public sealed partial class BoardModel
{
    /// <summary>Finds the completions that a restored arrangement already holds, and marks them.</summary>
    public BoardHydrationResult HydrateCompletionsFromCurrentState() => throw new NotImplementedException();
}
