/*
 * Puts a moon above the shared title and description of hard levels, on the lobby's horizon
 * without its sun and in the colors of the hard mode. Subclasses call BuildHard and pass their own
 * parts, which are added after the moon. A click anywhere closes the popup.
 */
namespace Lexora.FTUE;

/// <summary>
/// Base class of the full-screen popups that introduce hard levels with a moon and a night landscape.
/// </summary>
public abstract class HardLevelPopup : SceneryPopup
{
    private static readonly SKColor Moonstone = 0xFFF8E7C6;

    public override void OnPointerClick(PointerEvent press) => CloseClicked();

    protected SceneObject BuildHard(params SceneObject[] parts) =>
        WithScenery(
            Mode.Hard,
            Horizon.Lobby with
            {
                Sun = null,
            },
            LocallyKeys.FTUE_HARD_LEVEL_TITLE,
            LocallyKeys.FTUE_HARD_LEVEL_DESC,
            960,
            [Moon(), .. parts]
        );

    private static SceneObject Moon()
    {
        var moon = new SceneObject("Moon") { Box.At(350, 429, 380, 380) };
        // Listed from back to front: two faint halos, the opaque disc, then three spots that lie
        // within its radius of 190. Inside 500 the halos overlap, so their opacities combine to
        // about 19%.
        foreach (
            var (side, x, y, color) in ((float, float, float, SKColor)[])
                [
                    (660, 0, 0, Moonstone.Fade(0.08f)),
                    (500, 0, 0, Moonstone.Fade(0.12f)),
                    (380, 0, 0, Moonstone),
                    (56, -70, 60, 0xFFE5D3AE),
                    (38, 74, 76, 0xFFE5D3AE),
                    (78, 54, -64, 0xFFE5D3AE),
                ]
        )
        {
            moon.Add(new SceneObject("Disc") { Box.Square(side, x: x, y: y), new Shape(Bodies.Flat(color)) });
        }

        return moon;
    }
}
