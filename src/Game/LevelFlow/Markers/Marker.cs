using Lexora.Engine;
using Lexora.Gameplay;

namespace Lexora.Managers;

/// <summary>A pot of paint on colour levels.</summary>
public sealed partial class Marker : Component
{
    /// <summary>The number of its colour, from 1.</summary>
    public int TargetColorIndex { get; init; } = 1;

    public int TotalSelectedWords => 0;

    public bool CanPaint => false;

    /// <summary>Takes a tile, or gives it back when it has it already. Answers whether it has it now.</summary>
    public bool TrySelectWord(WordItem word, bool isHinted) => false;

    /// <summary>A row's worth of tiles is painted: the rules say what that means.</summary>
    public void CheckForCategoryCompletion()
    {
    }
}
