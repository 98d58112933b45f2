namespace Lexora.FTUE;

/// <summary>Introduces glued tiles.</summary>
public sealed class FTUEGluedTiles : NewsPopup
{
    public static SceneObject Build()
    {
        var popUp = new FTUEGluedTiles();
        var glued = Bodies.Tile(Coat.Porcelain).Glued();
        return popUp.WithNews(
            Mode.Normal, LexoraKeys.GLUED_TILES, LexoraKeys.GLUED_TILES_DESC,
            popUp.Tile(-124, glued),
            popUp.Tile(124, glued),
            new SceneObject("Seam") { Box.Sized(20, 144, y: 4), new GlueSeam() });
    }
}
