namespace Lexora.Gameplay.Domain;

/// <summary>What happens to a completed row: it is revealed in place, or merged into a single icon tile.</summary>
public enum BoardCategoryCompleteKind
{
    NormalCategory = 0,
    PictureMerge = 1,
}
