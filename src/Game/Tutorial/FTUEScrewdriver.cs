namespace Lexora.FTUE;

/// <summary>Introduces planks and the screwdrivers that take them off.</summary>
public sealed class FTUEScrewdriver : NewsPopup
{
    private static readonly Glaze Colour = Glazes.Lagoon;

    public static SceneObject Build()
    {
        var popUp = new FTUEScrewdriver();
        var tool = new SceneObject("Screwdriver") { Box.Square(180, y: -58), new Picture("screwdriver", Colour.Medium) };
        tool.Box.Turn = -6;
        var carrier = popUp.Tile(-160, up: 16);
        carrier.Add(tool);

        var plank = new SceneObject("Plank")
        {
            Box.Sized(244, 56, y: 5),
            new Shape(Bodies.Plank),
            new SceneObject("Grain") { Box.Stretch(bottom: 7), new Picture("grain") },
            Screw(9),
            Screw(207),
        };
        plank.Box.Turn = -9;
        return popUp.WithNews(
            Mode.Normal, LexoraKeys.SCREWDRIVERS, LexoraKeys.SCREWDRIVERS_DESC,
            carrier,
            new SceneObject("Boarded") { Box.Sized(236, 200, x: 160), new Shape(Bodies.Tile(Coat.Boarded)), plank });
    }

    private static SceneObject Screw(float x) => new("Screw")
    {
        Box.At(x, 14, 28, 28),
        new Picture("screw", Colour.Medium),
        new SceneObject("Slot") { new Picture("slot 0", Colour.Text) },
    };
}
