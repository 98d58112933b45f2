using Lexora.Engine;
using SkiaSharp;

using var window = new Window("Lexora");
using var stage = new Stage();
var tile = new SceneObject("Tile") { Box.Sized(236, 200), new Shape(new Body { Fill = SKColors.Red, Corner = 34 }), new Dragger() };
stage.Open(new Scene("Demo") { new SceneObject("Canvas") { Box.Canvas(), new Shape(new Body { Fill = SKColors.Beige }), tile } });
window.Run(stage);

internal sealed class Dragger : Component, IPointerDrag
{
    public void OnDrag(PointerEvent move) => Box.Position = Box.PositionAt(move.Position);
}
