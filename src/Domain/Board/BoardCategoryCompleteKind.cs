namespace Lexora.Gameplay.Domain;

/// <summary>How a completed row changes: its words are revealed in place, or merged into a single icon tile.</summary>
public enum BoardCategoryCompleteKind
{
    NormalCategory = 0,
    PictureMerge = 1,
}
