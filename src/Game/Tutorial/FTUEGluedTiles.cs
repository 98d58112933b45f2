namespace Lexora.FTUE;

/// <summary>Introduces glued tiles.</summary>
public sealed class FTUEGluedTiles : NewsPopup
{
    public static SceneObject Build()
    {
        var popUp = new FTUEGluedTiles();
        return popUp.WithNews(Mode.Normal, LexoraKeys.GLUED_TILES, LexoraKeys.GLUED_TILES_DESC, popUp.GluedTiles());
    }
}
