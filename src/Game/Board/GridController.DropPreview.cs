namespace Lexora.Gameplay.Grid;

/// <content>A carried tile hides its target: the place that it has left shows the word that will land there, pale.</content>
public sealed partial class GridController
{
    private readonly SceneObject dropPreview = new("Coming words");

    /// <summary>Shows which tile would come to which place, in place of what was shown before.</summary>
    public void ShowDropPreview(IEnumerable<(WordItem Word, int Place)> coming)
    {
        const float Paleness = 0.5f;
        Empty(dropPreview);
        foreach (var (word, place) in coming)
        {
            var group = new Group { Alpha = 0 };
            dropPreview.Add(
                new SceneObject("Coming")
                {
                    Box.Sized(CellSize.X, CellSize.Y, x: GetCellPosition(place).X, y: GetCellPosition(place).Y),
                    group,
                    word.BuildDropPreview(),
                }
            );
            Tween.Fade(group, Paleness, 0.12f);
        }
    }
}
