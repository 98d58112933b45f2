/*
 * Resizes the window through 144 sizes, 130 to 141 by 230 to 241, and checks in a screenshot of
 * each that the background reaches all four corners.
 */
namespace Lexora.Kit.Tests;

public sealed class LandscapeTests : StageTest
{
    [Fact]
    public void Landscape_background_fills_windows_of_every_size()
    {
        Stage.Open(new("Background") { new SceneObject("Landscape") { new Landscape(Mode.Normal, Horizon.Lobby) } });
        foreach (
            var (width, height) in from width in Enumerable.Range(0, 12)
            from height in Enumerable.Range(0, 12)
            select (130 + width, 230 + height)
        )
        {
            Stage.Resize(width, height);
            Run();
            using var picture = SKBitmap.FromImage(Stage.TakeScreenshot());
            // A gap at an edge would leave a corner that isn't fully opaque. The size is part of
            // both tuples only so that a failure names it.
            Assert.All(
                [
                    picture.GetPixel(0, 0),
                    picture.GetPixel(width - 1, 0),
                    picture.GetPixel(0, height - 1),
                    picture.GetPixel(width - 1, height - 1),
                ],
                corner => Assert.Equal((width, height, 255), (width, height, corner.Alpha))
            );
        }
    }
}
