/*
 * Checks the look of tiles: how they appear, how long words are broken, that animations end, and
 * that neither a reused tile object nor a reactivated screen shows leftovers of an earlier state.
 * The tests load a board, let a simulated time pass with Run, and then read opacity, offsets or
 * label texts, or compare whole pictures of the stage. Later checks depend on the time that has
 * already run, so a change to one Run call can shift the moment at which the next steps happen.
 */
using System.Reflection;

namespace Lexora.Game.Tests.Board;

public sealed class TileTests : BoardTest
{
    private const string Rows = "A1 B1 / B2 A2 / C1 C2";

    private static ColorInfo Shades => Colors.GetMarkerColorInfo(1).color;

    [Fact]
    public void Tiles_of_a_new_level_appear_row_by_row()
    {
        LoadBoard(Rows);
        Run();
        Assert.All(Board.words, static tile => Assert.Equal(0, tile.canvasGroup.Alpha));
        // After 0.1 s the first row is fading in, while the third one still waits for its turn.
        Run(0.1);
        Assert.True(Tile("A1").canvasGroup.Alpha > 0);
        Assert.Equal(0, Tile("C1").canvasGroup.Alpha);

        Run(1);
        Assert.All(Board.words, static tile =>
            Assert.Equal((1, System.Numerics.Vector2.Zero), (tile.canvasGroup.Alpha, tile.Box.Offset))
        );
    }

    [Fact]
    public void Long_German_word_on_a_tile_breaks_between_syllables()
    {
        // The language is static and would carry over to later tests, hence the Cleanup at the
        // end.
        typeof(Locally).GetProperty(nameof(Locally.SelectedLanguage))!.SetValue(null, "de");
        Assert.Equal("SCHACH-\nBRETT", Board.BreakIntoLines("SCHACHBRETT", 9));
        // Letters without German syllables are split in the middle: 12 letters become 6 and 6,
        // within the limit of 9.
        Assert.Equal("ABCDEF-\nGHIJKL", Board.BreakIntoLines("ABCDEFGHIJKL", 9));
        Locally.Cleanup();
    }

    [Fact]
    public void Tile_shows_typographic_apostrophes_and_ellipses() =>
        Assert.Equal("L’EAU…", Board.BreakIntoLines("L'EAU...", 9));

    [Fact]
    public void Every_tile_animation_ends()
    {
        LoadBoard(Rows);
        Run(1);
        var tile = Tile("A1");
        // Animations are found by the names of their methods, so a new Play or Trigger method is
        // tested without a change here.
        foreach (
            var method in typeof(WordAnimationController)
                .GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
                .Where(static method => method.Name.StartsWith("Play") || method.Name.EndsWith("Trigger"))
        )
        {
            foreach (var value in (int[])[0, 1])
            {
                // Each method runs twice, with all its arguments at 0 or false and then at 1 or
                // true. Parameters must be enums or bools, or Invoke throws.
                var arguments = method
                    .GetParameters()
                    .Select(parameter =>
                        parameter.ParameterType.IsEnum ? Enum.ToObject(parameter.ParameterType, value) : value == 1
                    );
                method.Invoke(tile.animationController, [.. arguments]);
                Run(3);
                // A wait of 0 means that the stage still wants another frame at once, 3 s after
                // the animation began.
                Assert.True(Stage.UntilNextFrame(drawn: false) is null or > 0, $"{method.Name} never ends");
            }
        }
    }

    [Fact]
    public void Reused_tile_object_looks_like_a_new_one()
    {
        LoadBoard(Rows, glued: "A1 B1", planks: "C1 > A2");
        Run(3);
        // The reference is drawn before any tile has been used by another level. The last load
        // must repeat the same glue and planks, or the pictures would differ for that reason
        // alone.
        var fresh = Picture();

        LoadBoard(Rows);
        Run(3);
        foreach (var tile in Board.words)
        {
            // Every tile gets glue, boards and a screwdriver at once, so that each kind of
            // decoration has to be removed by the next load.
            tile.SetGluedRuntimeData(
                0,
                [1],
                [GluedDirection.Up, GluedDirection.Left],
                instant: false,
                waitForLevelStart: false
            );
            tile.SetBoardedRuntimeData(1, [0], init: true, instant: false, waitForLevelStart: false);
            tile.SetScrewdriverRuntimeData(0, 1, null, instant: false, waitForLevelStart: false);
            tile.PlayLockedAnimation();
        }

        Run(0.3);
        Tile("A1").Reveal(Shades, Shades, isMerge: true, isLastCategory: false);
        Tile("A1").SlideToPosition(default, null);
        Tile("B1").ShowHint(new CategoryColorInfo { color = Shades });
        Tile("C1").Reveal(Shades, Shades, isMerge: false, isLastCategory: false);
        Tile("C1").PlayCategoryCompleteAnimation();
        // The next level is loaded while these animations may still run and the pointer still
        // holds B2, so unfinished animations and a pressed tile have to be reset too.
        Run(0.6);
        Stage.Pointer.Press(Tile("B2").Box.CanvasPosition);
        Run(0.1);

        LoadBoard(Rows, glued: "A1 B1", planks: "C1 > A2");
        Run(3);
        Assert.Equal(fresh, Picture());
    }

    [Fact]
    public void Locked_word_is_hidden_until_its_tile_is_unlocked()
    {
        // A1 is locked by the plank, and C1 is the tile that carries its screwdriver.
        LoadBoard("A1 B1 / A2 B2 / C2 C1", planks: "C1 > A1");
        Run(3);
        Assert.DoesNotContain("A1", Texts());
        Assert.False(Tile("A1").CanDrag());

        Tile("A1").SetBoardedRuntimeData(0, [], init: false, instant: false, waitForLevelStart: false);
        Tile("C1").ClearScrewdriverRuntimeData(instant: false);
        Tile("C1").Reveal(Shades, Shades, isMerge: false, isLastCategory: false);

        // Moving the tile during the animation must not keep its word hidden.
        Run(1.5);
        Board.SwapWordsView(Tile("A1"), Tile("B1"));
        Run(2);
        Assert.Contains("A1", Texts());
        Assert.Equal(1, Stage.FindAll<Lexora.Screwdriver.PlankView>().Count(static plank => plank.PlankIndex == -1));
    }

    [Fact]
    public void Tiles_merged_into_a_picture_stay_hidden_after_the_screen_is_reactivated()
    {
        LoadBoard(Rows);
        Run(2);
        // Merges A1 into B1, as if both were joined into one picture. Neither of the two words may
        // show up again below.
        Tile("A1").SlideToPosition(Tile("B1").GridPosition, Tile("B1").Object.Parent);
        Tile("B1").PlayMergeStackAnimation();
        Run(1);

        var screen = Stage.Root.Children.First(child => child.Name == "Canvas");
        screen.Active = false;
        screen.Active = true;
        Run(1);
        // Word labels are told from the other texts on the screen by their length of two
        // characters.
        Assert.Equal("A2 B2 C1 C2", string.Join(' ', Texts().Where(static text => text.Length == 2).Order()));
    }

    private List<string> Texts()
    {
        // Climbs from the label to the root. A single group below half opacity on the way hides
        // the text, even if the label itself is active.
        static bool IsClear(SceneObject? above) =>
            above == null || (above.Get<Group>() is not { Alpha: < 0.5f } && IsClear(above.Parent));
        return
        [
            .. Stage
                .FindAll<Label>()
                .Where(static label => label.IsActiveAndEnabled && IsClear(label.Object))
                .Select(static label => label.Text),
        ];
    }

    private byte[] Picture()
    {
        // Bytes copies the pixels before the bitmap is disposed, so the pictures can be compared
        // later, byte by byte.
        using var picture = new SKBitmap(1080, 1920);
        Stage.NeedsDrawing = true;
        Draw(picture);
        return picture.Bytes;
    }
}
