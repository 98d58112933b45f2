namespace Lexora.Gameplay.Grid;

/// <content>
/// Preview of a swap during a drag. The dragged tile covers its target, so the word that would move is shown
/// semi-transparent at its new position.
/// </content>
public sealed partial class GridController
{
    private readonly SceneObject dropPreview = new("Drop preview");

    /// <summary>Replaces the current preview. An empty list hides it.</summary>
    /// <param name="moves">The words that would move, each with its new grid index.</param>
    public void ShowDropPreview(IEnumerable<(WordItem Word, int Place)> moves)
    {
        const float Opacity = 0.5f;
        Empty(dropPreview);
        foreach (var (word, place) in moves)
        {
            var group = new Group { Alpha = 0 };
            dropPreview.Add(
                new SceneObject("Preview")
                {
                    Box.Sized(CellSize.X, CellSize.Y, x: GetCellPosition(place).X, y: GetCellPosition(place).Y),
                    group,
                    word.BuildDropPreview(),
                }
            );
            Tween.Fade(group, Opacity, 0.12f);
        }
    }
}
