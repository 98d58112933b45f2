namespace Lexora.FTUE;

/// <summary>Introduces planks and the screwdrivers that take them off.</summary>
public sealed class FTUEScrewdriver : NewsPopup
{
    public static SceneObject Build()
    {
        var popUp = new FTUEScrewdriver();
        return popUp.WithNews(Mode.Normal, LexoraKeys.SCREWDRIVERS, LexoraKeys.SCREWDRIVERS_DESC, popUp.BoardedTiles());
    }
}
