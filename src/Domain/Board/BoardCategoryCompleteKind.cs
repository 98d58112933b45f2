namespace Lexora.Gameplay.Domain;

/// <summary>How a completed row leaves play: revealed in place, or merged into one icon tile.</summary>
public enum BoardCategoryCompleteKind
{
    NormalCategory = 0,
    PictureMerge = 1,
}
