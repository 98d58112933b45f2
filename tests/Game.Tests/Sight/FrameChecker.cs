namespace Lexora.Game.Tests.Sight;

/// <summary>
/// Examines every frame of a running game. Reports elements that flicker, reappear while closing, open during a screen
/// transition or a tile animation, or fly over a text.
/// </summary>
internal sealed class FrameChecker
{
    /// <summary>Elements that are visible for less than this many seconds count as flickering.</summary>
    private const double MinVisibleTime = 0.2;

    /// <summary>Within this many seconds after a press, changes count as a response to it.</summary>
    private const double ResponseTime = 0.3;

    /// <summary>Pictures that move more canvas units than this per frame count as flying.</summary>
    private const float Flying = 8;

    /// <summary>Duration of a frame in seconds.</summary>
    private const double Step = 1 / 60.0;

    private const float Faint = 0.05f;
    private const float Ghostly = 0.15f;
    private const float Half = 0.5f;
    private const float Blink = 0.06f;

    /// <summary>Elements that are exempt from the check, with the reason.</summary>
    private static readonly (string Element, string Reason)[] Exceptions =
    [
        ("Drop preview/", "follows the dragged tile"),
        ("Lobby/Path/", "may still be animated when the player starts a level"),
        ("Background/Lobby/Word mark/", "continues seamlessly from the splash screen"),
        ("Splash/", "is visible until the game has loaded, however short that is"),
    ];

    private static readonly string[]? FilmSettings = Environment.GetEnvironmentVariable("LEXORA_FILM")?.Split(' ');

    private readonly TestGame game;
    private readonly Dictionary<object, Look> looks = [];
    private readonly Dictionary<Graphic, (Vector2 Middle, int Steps)> places = [];
    private readonly Dictionary<string, string> found = [];
    private double pressed = double.NegativeInfinity;
    private readonly List<Component> speakers = [];
    private readonly List<(double Time, float Darkness)> darknesses = [];
    private readonly Dictionary<Picture, bool> carried = [];
    private float rise = float.NaN;

    /// <summary>Start and end of the last period without a dimmer.</summary>
    private (double From, double To) light = (double.NegativeInfinity, double.NaN);

    public FrameChecker(TestGame game)
    {
        this.game = game;
        var settle = game.Screen.BeforeFrame;
        game.Screen.PointerMoved += (_, isPressing) => pressed = isPressing ? Now : pressed;
        game.Screen.BeforeFrame = () =>
        {
            Film();
            Watch();
            settle?.Invoke();
        };
    }

    /// <summary>Description of what the test is doing in the game, for the report.</summary>
    public string Context { get; set; } = "";

    /// <summary>The reported problems without duplicates, each with its element, position and time.</summary>
    public IEnumerable<string> Found => found.Values;

    private double Now => game.Screen.Time.Seconds;

    private static Stage Stage => Stage.Current!;

    /// <summary>The path of the element in the scene, with its text.</summary>
    private static string NameOf(SceneObject thing)
    {
        var path = string.Join(
            '/',
            VisibleGraphic
                .Above(thing)
                .Reverse()
                .Skip(1)
                .Select(static part => part.Name)
                .Where(static name => name.Length > 0)
        );
        return thing.Get<Label>() is { Text.Length: > 0 } label
            ? $"{path} \"{label.Text.ReplaceLineEndings(" ")}\""
            : path;
    }

    private bool isFilming;

    /// <summary>
    /// Saves frames as images if LEXORA_FILM is set to a folder, a start time and an end time ("FOLDER 12.5 13.5").
    /// </summary>
    private void Film()
    {
        if (
            !isFilming
            && FilmSettings is [var folder, var from, var to]
            && Now >= double.Parse(from, CultureInfo.InvariantCulture)
            && Now <= double.Parse(to, CultureInfo.InvariantCulture)
        )
        {
            isFilming = true;
            game.Screen.SaveScreenshot(Path.Combine(folder, $"{Now:000.000}.png"));
            isFilming = false;
        }
    }

    private void Watch()
    {
        if (!Stage.NeedsDrawing)
        {
            // The frame is unchanged, so only add its duration.
            foreach (var look in looks.Values)
            {
                look.Strong += look.Last >= Half ? Step : 0;
            }

            return;
        }

        Stage.NeedsDrawing = false;
        speakers.Clear();
        var parts = VisibleGraphic.On(Stage, speakers);
        var ridge = parts.FindLast(static part => part.Graphic is RisingRidge).Graphic as RisingRidge;
        var isRising = ridge?.Progress > rise && rise > 0;
        var isMoving = ridge != null && ridge.Progress != rise && !float.IsNaN(rise);
        rise = ridge?.Progress ?? float.NaN;

        // Ignore the movement while the transition covers the whole screen: what opens behind it isn't visible yet.
        isMoving &= rise < 1;
        var areTilesComing = WordManager.Instance.visibleWords.Exists(static word =>
            word.animator.CurrentState == "LevelStart.Rise"
        );
        var covers = parts
            .Index()
            .Where(static part => IsCover(part.Item))
            .Select(static part => (part.Index, part.Item.Graphic, part.Item.Graphic.Box.CanvasRect))
            .ToList();
        var seen = new HashSet<object>();
        var dims = parts.Index().Where(static part => IsDim(part.Item)).ToList();
        WatchDark(dims.ConvertAll(static dim => dim.Item));
        foreach (var (index, part) in parts.Index())
        {
            if (part.Graphic is Label { Text.Length: > 0 } label)
            {
                var isHidden = IsHidden(part, index, covers);
                seen.Add(label);
                if (
                    Follow(
                        label,
                        label.Object,
                        isHidden
                            ? 0
                            : dims.Where(dim => dim.Index > index && !HasHoles(dim.Item))
                                .Aggregate(part.Alpha, static (alpha, dim) => alpha * (1 - DarknessOf(dim.Item)))
                    ) && isRising
                )
                {
                    Note(label.Object, "appears while the screen transition starts");
                }
            }
            else if (part.Graphic is Particles particles)
            {
                WatchParticles(particles, index, parts);
            }
            else if (part.Graphic is Picture picture && !IsOnTile(picture))
            {
                var middle = picture.Box.CanvasCenter;
                var (previous, steps) = places.GetValueOrDefault(picture, (middle, 0));
                steps = Vector2.Distance(previous, middle) > Flying && part.Alpha > Half ? steps + 1 : 0;
                places[picture] = (middle, steps);
                if (steps > 2)
                {
                    WatchFlight(picture, index, parts, isMoving || areTilesComing);
                }
            }
        }

        foreach (var speaker in speakers)
        {
            // Use the opacity of the popup or speech bubble itself, even while a screen transition covers it.
            seen.Add(speaker);
            var content = speaker is PopUp ? speaker.Object.Find("Content") ?? speaker.Object : speaker.Object;
            var alpha = VisibleGraphic
                .Above(content)
                .Aggregate(1f, static (all, above) => all * (above.Get<Group>()?.Alpha ?? 1));
            if (Follow(speaker, speaker.Object, alpha) && Now - pressed > ResponseTime && (isMoving || areTilesComing))
            {
                Note(speaker.Object, isMoving ? "opens during a screen transition" : "opens while the tiles appear");
            }

            if (speaker is PopUp { InputEnabled: true } && alpha > Half && areTilesComing)
            {
                Note(speaker.Object, "covers tiles while they appear");
            }
        }

        foreach (var gone in looks.Keys.Where(key => !seen.Contains(key)).ToList())
        {
            Follow(gone, ((Component)gone).Object, 0);
        }
    }

    /// <summary>Reports a dimmer that disappears only briefly between two popups.</summary>
    private void WatchDark(List<VisibleGraphic> dims)
    {
        var darkness = 1 - dims.Aggregate(1f, static (light, dim) => light * (1 - DarknessOf(dim)));
        WatchBlinks(darkness);
        if (darkness < 0.1f)
        {
            light = (double.IsNaN(light.From) ? Now : light.From, double.NaN);
            return;
        }

        light.To = double.IsNaN(light.To) ? Now : light.To;
        if (darkness > 0.4f)
        {
            // Ignore gaps during which the player has pressed something, because the press may have opened the next
            // popup.
            if (light.To - light.From < MinVisibleTime && pressed < light.From)
            {
                Note(dims[^1].Graphic.Object, $"is dimmed again after {light.To - light.From:0.00} s without a dimmer");
            }

            light = (double.NaN, double.NaN);
        }
    }

    /// <summary>Reports a visible change in the brightness when one dimmer replaces another.</summary>
    private void WatchBlinks(float darkness)
    {
        darknesses.Add((Now, darkness));
        darknesses.RemoveAll(previous => Now - previous.Time > 2 * MinVisibleTime);
        var low = darknesses.MinBy(static previous => previous.Darkness);
        if (
            low.Darkness > 0.1f
            && darkness > low.Darkness + Blink
            && darknesses.Exists(previous => previous.Time < low.Time && previous.Darkness > low.Darkness + Blink)
        )
        {
            Note("The dimmer", Stage.Root, $"flickers, opacity {low.Darkness:0.00} instead of {darkness:0.00}");
            darknesses.Clear();
        }
    }

    /// <summary>Updates the visibility of an element. Returns true if it has just become visible.</summary>
    private bool Follow(object key, SceneObject thing, float alpha)
    {
        if (!looks.TryGetValue(key, out var look))
        {
            if (alpha <= Faint)
            {
                return false;
            }

            looks[key] = new()
            {
                Name = NameOf(thing),
                Start = Now,
                Peak = alpha,
                Last = alpha,
                Lowest = alpha,
            };
            return true;
        }

        if (alpha <= Faint)
        {
            looks.Remove(key);
            if (look.Peak > 0.6f && look.Strong < MinVisibleTime - 0.001)
            {
                Note(look.Name, thing, $"is visible for only {look.Strong:0.00} s");
            }
            else if (look.Peak > Ghostly && Now - look.Start < MinVisibleTime && key is PopUp or Bubble)
            {
                Note(look.Name, thing, $"is faintly visible for {Now - look.Start:0.00} s");
            }

            return false;
        }

        look.Strong += alpha >= Half ? Step : 0;
        look.Last = alpha;
        look.Lowest = alpha > look.Peak ? alpha : Math.Min(look.Lowest, alpha);
        look.Peak = Math.Max(look.Peak, alpha);
        if (look.Peak > 0.9f && look.Lowest < 0.7f && alpha > look.Lowest + 0.2f && key is PopUp or Bubble)
        {
            Note(thing, "reappears while closing");
            look.Lowest = alpha;
        }

        return false;
    }

    private void WatchFlight(Picture picture, int index, List<VisibleGraphic> parts, bool isStageMoving)
    {
        // Ignore pictures in popups and speech bubbles, because they move together with them.
        if (
            VisibleGraphic
                .Above(picture.Object)
                .Any(static above => above.Get<PopUp>() != null || above.Get<Bubble>() != null)
        )
        {
            return;
        }

        if (TextBelow([picture.Box.CanvasRect], index, parts) is { } text)
        {
            Note(picture.Object, $"flies over {NameOf(text.Object)}");
        }

        if (isStageMoving && Now - pressed > ResponseTime)
        {
            Note(picture.Object, "flies during a screen transition or while tiles appear");
        }
    }

    private void WatchParticles(Particles particles, int index, List<VisibleGraphic> parts)
    {
        var flying = particles
            .VisibleParticles.Where(static particle => particle.Opacity > Half)
            .Select(static particle =>
                SKRect.Inflate(particle.Place, -particle.Place.Width / 5, -particle.Place.Height / 5)
            )
            .ToList();
        if (
            flying.Count > 0
            && parts[index].Alpha > Half
            && TextBelow(flying, index, parts, [particles.Box.CanvasCenter, particles.Target?.CanvasCenter ?? default])
                is { } text
        )
        {
            Note(particles.Object, $"flies over {NameOf(text.Object)}");
        }
    }

    /// <summary>Finds a visible text that is covered by one of the flying elements.</summary>
    /// <param name="ends">Start and end of the flight. Texts there may be covered.</param>
    private static Label? TextBelow(List<SKRect> flying, int index, List<VisibleGraphic> parts, params Vector2[] ends)
    {
        foreach (var below in parts.Take(index))
        {
            if (
                below is { Graphic: Label { Text.Length: > 0 } text, Alpha: > Half }
                && !IsAtEnd(text)
                && VisibleGraphic.Above(text.Object).Any(static above => above.Get<PopUp>() != null)
                && flying.Exists(TextBounds.Of(text).IntersectsWith)
            )
            {
                return text;
            }
        }

        return null;

        // A text is at an end of the flight if its parent contains that point. Ignore texts whose parent is the whole
        // card, because the card contains every point of the flight.
        bool IsAtEnd(Label text) =>
            text.Object.Parent!.Get<CardScaler>() == null && Array.Exists(ends, text.Object.Parent.Box.Contains);
    }

    /// <summary>Whether the graphic is a semi-transparent dimmer that covers the whole screen.</summary>
    private static bool IsDim(VisibleGraphic part) =>
        part.Graphic is Shape { Body.Fill.From.Alpha: > 0 and < 255 } shape
        && shape.Box.CanvasRect.Contains(SKRect.Inflate(Stage.VisibleRect, -1, -1));

    private static bool HasHoles(VisibleGraphic dim) => dim.Graphic.Object.Parent!.Get<Mask>() != null;

    private static float DarknessOf(VisibleGraphic dim) => dim.Alpha * ((Shape)dim.Graphic).Body.Fill.From.Alpha / 255f;

    /// <summary>Whether the picture belongs to a tile and moves with it.</summary>
    private bool IsOnTile(Picture picture)
    {
        if (!carried.TryGetValue(picture, out var isCarried))
        {
            carried[picture] = isCarried = VisibleGraphic
                .Above(picture.Object)
                .Any(static above => above.Get<WordItem>() != null);
        }

        return isCarried;
    }

    /// <summary>Whether the graphic is opaque and large enough to hide a text.</summary>
    private static bool IsCover(VisibleGraphic part) =>
        part.Alpha >= 0.95f
        && part.Graphic switch
        {
            Landscape or RisingRidge => true,
            Shape shape => shape.Body.Fill.From.Alpha > 240 && shape.Box is { Width: > 300, Height: > 100 },
            _ => false,
        };

    private static bool IsHidden(VisibleGraphic part, int index, List<(int Place, Graphic Graphic, SKRect Rect)> covers)
    {
        var rect = part.Graphic.Box.CanvasRect;
        var middle = new SKPoint(rect.MidX, rect.MidY);
        return !part.Clip.Contains(middle)
            || covers.Exists(cover =>
                cover.Place > index
                && cover.Graphic switch
                {
                    Landscape => true,
                    RisingRidge ridge => middle.Y
                        > ((1 - ridge.Progress) * Stage.VisibleRect.Bottom) + (ridge.Progress * Stage.VisibleRect.Top),
                    _ => cover.Rect.Contains(rect),
                }
            );
    }

    private void Note(SceneObject thing, string fault) => Note(NameOf(thing), thing, fault);

    private void Note(string name, SceneObject thing, string fault)
    {
        if (!Array.Exists(Exceptions, exception => name.Contains(exception.Element, StringComparison.Ordinal)))
        {
            var middle = thing.IsDestroyed ? Vector2.Zero : thing.Box.CanvasCenter;

            // Ignore digits, so that the same problem with another amount or time is reported once.
            found.TryAdd(
                string.Concat($"{name} {fault}".Where(static letter => !char.IsDigit(letter))),
                $"{Context}, {Now:0.00} s: {name} at {middle.X:0},{middle.Y:0} {fault}"
            );
        }
    }

    private sealed class Look
    {
        public required string Name { get; init; }

        public double Start { get; init; }

        /// <summary>Seconds in which the element was clearly visible.</summary>
        public double Strong { get; set; }

        public float Peak { get; set; }

        public float Last { get; set; }

        public float Lowest { get; set; }
    }
}
