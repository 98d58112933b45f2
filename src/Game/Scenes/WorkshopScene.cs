/*
 * Lays out a canvas with three lines of text, a tray of draggable word tiles and a button that
 * opens a popup. Each tile handles its own pointer events: pressing lifts it, dragging moves it,
 * and releasing or cancelling plays it back to the position it had on creation. Lift and return
 * are tweens with the tile as their owner, so each one stops the other before it starts.
 */
namespace Lexora.Scenes;

/// <summary>A small demo of the engine with only a few of the game's services: <c>./play --workshop</c>.</summary>
public static class WorkshopScene
{
    private static readonly string[] Words = ["WILLOW", "TIRAMISU", "हाथी", "قمر"];

    public static Scene Build()
    {
        var tray = new SceneObject("Tray") { Box.At(32, 700, 1016, 236), new Shape(Bodies.Tray(Mode.Normal)) };
        for (var i = 0; i < Words.Length; i++)
        {
            // Tiles are 236 wide and start every 248, which leaves gaps of 12. The four words
            // start at 18, 266, 514 and 762, so the last tile ends at 998 and the 1016 wide tray
            // keeps a margin of 18 on both sides. A fifth word wouldn't fit.
            tray.Add(LooseTile.Build(Words[i], 18 + i * 248));
        }

        return new("Workshop")
        {
            new ConfigController(),
            new PlayerSave(),
            new SaveManager(),
            new AudioService(),
            new HapticsManager(),
            new SceneObject("Background") { new Landscape(Mode.Normal, Horizon.Board) },
            new SceneObject("Canvas")
            {
                Box.Canvas(),
                Line("Welcome to Lexora", TextStyles.Title, 260),
                Line("أهلًا بك في ليكسورا", TextStyles.Help, 380),
                Line("लेक्सोरा में आपका स्वागत है", TextStyles.Help, 460),
                tray,
                Button.Build(
                    Box.Sized(560, 150, Anchor.Bottom, 0, 420),
                    "Open",
                    () => PopUpsManager.ShowInfoPopUp("This popup closes with an animation", "Close"),
                    icon: "play"
                ),
            },
            PopUpsCanvas.Build(),
        };
    }

    private static SceneObject Line(string text, TextStyle style, float top) =>
        new("Line") { Box.At(60, top, 960, 90), new Label(text, style) };

    /// <summary>A tile that can be dragged and returns to its position when it is released.</summary>
    private sealed class LooseTile(Shape shape) : Component, IPointerDown, IPointerDrag, IPointerUp, IPointerCancel
    {
        private static readonly Body Resting = Bodies.Tile(SurfaceStyle.Porcelain);

        private Vector2 startPosition;
        private Vector2 dragOffset;

        public float DragThreshold => 0;

        public static SceneObject Build(string word, float left)
        {
            // The tile's component gets the same Shape that is added to the object, because it
            // swaps the body of the visible shape while the tile is held.
            var shape = new Shape(Resting);
            return new(word)
            {
                Box.At(left, 18, 236, 200),
                new BitmapCache(),
                shape,
                new LooseTile(shape),
                new SceneObject("Word") { Box.Stretch(17, 26, 17, 36), new Label(word, TextStyles.Word) },
            };
        }

        public void OnPointerDown(PointerEvent press)
        {
            // A tile can be caught while it is still returning. Without this, the return tween
            // would keep setting the position against the drag.
            Tween.Kill(this);
            // Keeps the grabbed point under the pointer. If the tile is at x = 266 and the press
            // maps to 300, the offset is -34, and a move to 400 puts the tile at 366 instead of
            // jumping to 400.
            dragOffset = Box.Position - Box.PositionAt(press.Position);
            Object.MoveToFront();
            shape.Body = Resting.Lift();
            Tween.Run(this, 0.12f, t =>
            {
                Box.Scale = new(1 + (0.08f * t));
                Box.Rotation = -3 * t;
            });
        }

        public void OnDrag(PointerEvent move) => Box.Position = Box.PositionAt(move.Position) + dragOffset;

        public void OnPointerUp(PointerEvent release) => Return();

        public void OnPointerCancel() => Return();

        /// <summary>
        /// Remembered once, before any drag, so repeated drags can't shift the place to which the
        /// tile returns.
        /// </summary>
        protected override void OnCreated() => startPosition = Box.Position;

        private void Return()
        {
            // A short press can end before the 0.12 s lift does, and both tweens set scale and
            // rotation.
            Tween.Kill(this);
            // The return starts from the current values, even after an unfinished lift. Released
            // at t = 0.5, the tile starts at scale 1.04 and rotation -1.5. The lifted body stays
            // until the tween completes.
            var position = Box.Position;
            var scale = Box.Scale;
            var rotation = Box.Rotation;
            Tween.Run(
                this,
                0.25f,
                t =>
                {
                    Box.Position = Vector2.Lerp(position, startPosition, t);
                    Box.Scale = Vector2.Lerp(scale, Vector2.One, t);
                    Box.Rotation = rotation * (1 - t);
                },
                completed: () => shape.Body = Resting
            );
        }
    }
}
