namespace Lexora.Game.Tests.Sight;

/// <summary>
/// Looks at every frame of a played game, and notes what flashes, what comes again while it leaves, what opens while the cover or the
/// tiles move, and what flies over a text.
/// </summary>
internal sealed class Onlooker
{
    /// <summary>Seconds that anything has to be seen for a player to see more than a flash.</summary>
    private const double ShortestLook = 0.2;

    /// <summary>Seconds after a press in which its answer comes.</summary>
    private const double Answer = 0.3;

    /// <summary>Units of the canvas from one frame to the next.</summary>
    private const float Flying = 8;

    /// <summary>Seconds from one frame to the next.</summary>
    private const double Step = 1 / 60.0;

    private const float Faint = 0.05f;
    private const float Ghostly = 0.15f;
    private const float Half = 0.5f;
    private const float Blink = 0.06f;

    /// <summary>What is meant to be so, with its reason.</summary>
    private static readonly (string Element, string Reason)[] Exceptions =
    [
        ("Coming/", "the pale word below a carried tile follows the hand"),
        ("Lobby/Path/", "whoever plays on at once doesn't wait until the path lies still"),
        ("Background/Lobby/Word mark/", "it goes on from the splash without a break"),
        ("Splash/", "it stays for as long as the machine needs to start"),
    ];

    private static readonly string[]? FilmWish = Environment.GetEnvironmentVariable("LEXORA_FILM")?.Split(' ');

    private readonly PlayedGame game;
    private readonly Dictionary<object, Look> looks = [];
    private readonly Dictionary<Graphic, (Vector2 Middle, int Steps)> places = [];
    private readonly Dictionary<string, string> found = [];
    private double pressed = double.NegativeInfinity;
    private readonly List<Component> speakers = [];
    private readonly List<(double Time, float Darkness)> darknesses = [];
    private readonly Dictionary<Picture, bool> carried = [];
    private float rise = float.NaN;

    /// <summary>The time between two in which the game is dark.</summary>
    private (double From, double To) light = (double.NegativeInfinity, double.NaN);

    public Onlooker(PlayedGame game)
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

    /// <summary>What is played at the moment.</summary>
    public string Moment { get; set; } = "";

    /// <summary>Each fault once: the element, its place and the moment.</summary>
    public IEnumerable<string> Found => found.Values;

    private double Now => game.Screen.Time.Seconds;

    private static Stage Stage => Stage.Current!;

    /// <summary>The names from the scene down, with what the element says.</summary>
    private static string NameOf(SceneObject thing)
    {
        var path = string.Join(
            '/',
            SeenPart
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

    /// <summary>Saves the frames of a time as pictures: LEXORA_FILM="FOLDER 12.5 13.5".</summary>
    private void Film()
    {
        if (
            !isFilming
            && FilmWish is [var folder, var from, var to]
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
            // Nothing looks different, only longer.
            foreach (var look in looks.Values)
            {
                look.Strong += look.Last >= Half ? Step : 0;
            }

            return;
        }

        Stage.NeedsDrawing = false;
        speakers.Clear();
        var parts = SeenPart.On(Stage, speakers);
        var ridge = parts.FindLast(static part => part.Graphic is RisingRidge).Graphic as RisingRidge;
        var (isRising, isMoving) = (
            ridge?.Progress > rise && rise > 0,
            ridge != null && ridge.Progress != rise && !float.IsNaN(rise)
        );
        rise = ridge?.Progress ?? float.NaN;

        // What opens behind the whole cover is seen when that sinks.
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
        foreach (var (place, part) in parts.Index())
        {
            if (part.Graphic is Label { Text.Length: > 0 } label)
            {
                var isHidden = IsHidden(part, place, covers);
                seen.Add(label);
                if (
                    Follow(
                        label,
                        label.Object,
                        isHidden
                            ? 0
                            : dims.Where(dim => dim.Index > place && !HasHoles(dim.Item))
                                .Aggregate(part.Alpha, static (alpha, dim) => alpha * (1 - DarknessOf(dim.Item)))
                    ) && isRising
                )
                {
                    Note(label.Object, "comes into sight while the cover rises");
                }
            }
            else if (part.Graphic is Particles particles)
            {
                WatchParticles(particles, place, parts);
            }
            else if (part.Graphic is Picture picture && !IsOnTile(picture))
            {
                var middle = picture.Box.CanvasCenter;
                var (previous, steps) = places.GetValueOrDefault(picture, (middle, 0));
                steps = Vector2.Distance(previous, middle) > Flying && part.Alpha > Half ? steps + 1 : 0;
                places[picture] = (middle, steps);
                if (steps > 2)
                {
                    WatchFlight(picture, place, parts, isMoving || areTilesComing);
                }
            }
        }

        foreach (var speaker in speakers)
        {
            // Its own fading, wherever the cover may be.
            seen.Add(speaker);
            var content = speaker is PopUp ? speaker.Object.Find("Content") ?? speaker.Object : speaker.Object;
            var alpha = SeenPart
                .Above(content)
                .Aggregate(1f, static (all, above) => all * (above.Get<Group>()?.Alpha ?? 1));
            if (Follow(speaker, speaker.Object, alpha) && Now - pressed > Answer && (isMoving || areTilesComing))
            {
                Note(speaker.Object, isMoving ? "opens while the cover moves" : "opens while tiles come");
            }

            if (speaker is PopUp { InputEnabled: true } && alpha > Half && areTilesComing)
            {
                Note(speaker.Object, "stands before tiles that come");
            }
        }

        foreach (var gone in looks.Keys.Where(key => !seen.Contains(key)).ToList())
        {
            Follow(gone, ((Component)gone).Object, 0);
        }
    }

    /// <summary>Whatever is said after something else keeps the game dark, or leaves it light for long enough to be seen.</summary>
    private void WatchDark(List<SeenPart> dims)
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
            // Who presses something in the light wants it to end.
            if (light.To - light.From < ShortestLook && pressed < light.From)
            {
                Note(dims[^1].Graphic.Object, $"grows dark again after {light.To - light.From:0.00} s of light");
            }

            light = (double.NaN, double.NaN);
        }
    }

    /// <summary>What takes the dark over from something else leaves it as it is.</summary>
    private void WatchBlinks(float darkness)
    {
        darknesses.Add((Now, darkness));
        darknesses.RemoveAll(previous => Now - previous.Time > 2 * ShortestLook);
        var low = darknesses.MinBy(static previous => previous.Darkness);
        if (
            low.Darkness > 0.1f
            && darkness > low.Darkness + Blink
            && darknesses.Exists(previous => previous.Time < low.Time && previous.Darkness > low.Darkness + Blink)
        )
        {
            Note("The dark", Stage.Root, $"blinks, {low.Darkness:0.00} in place of {darkness:0.00}");
            darknesses.Clear();
        }
    }

    /// <summary>Whether it comes into sight now.</summary>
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
            if (look.Peak > 0.6f && look.Strong < ShortestLook - 0.001)
            {
                Note(look.Name, thing, $"is seen for {look.Strong:0.00} s only");
            }
            else if (look.Peak > Ghostly && Now - look.Start < ShortestLook && key is PopUp or Bubble)
            {
                Note(look.Name, thing, $"shimmers through for {Now - look.Start:0.00} s");
            }

            return false;
        }

        look.Strong += alpha >= Half ? Step : 0;
        look.Last = alpha;
        look.Lowest = alpha > look.Peak ? alpha : Math.Min(look.Lowest, alpha);
        look.Peak = Math.Max(look.Peak, alpha);
        if (look.Peak > 0.9f && look.Lowest < 0.7f && alpha > look.Lowest + 0.2f && key is PopUp or Bubble)
        {
            Note(thing, "comes again while it leaves");
            look.Lowest = alpha;
        }

        return false;
    }

    private void WatchFlight(Picture picture, int place, List<SeenPart> parts, bool isStageMoving)
    {
        // What moves with a popup is no flight.
        if (
            SeenPart
                .Above(picture.Object)
                .Any(static above => above.Get<PopUp>() != null || above.Get<Bubble>() != null)
        )
        {
            return;
        }

        if (TextBelow([picture.Box.CanvasRect], place, parts) is { } text)
        {
            Note(picture.Object, $"flies over {NameOf(text.Object)}");
        }

        if (isStageMoving && Now - pressed > Answer)
        {
            Note(picture.Object, "flies while the cover or the tiles move");
        }
    }

    private void WatchParticles(Particles particles, int place, List<SeenPart> parts)
    {
        var flying = particles
            .VisibleParticles.Where(static particle => particle.Opacity > Half)
            .Select(static particle =>
                SKRect.Inflate(particle.Place, -particle.Place.Width / 5, -particle.Place.Height / 5)
            )
            .ToList();
        if (
            flying.Count > 0
            && parts[place].Alpha > Half
            && TextBelow(flying, place, parts, [particles.Box.CanvasCenter, particles.Target?.CanvasCenter ?? default])
                is { } text
        )
        {
            Note(particles.Object, $"flies over {NameOf(text.Object)}");
        }
    }

    /// <summary>An open text over which one of these lies.</summary>
    /// <param name="ends">What flies from one sum to another begins and ends there.</param>
    private static Label? TextBelow(List<SKRect> flying, int place, List<SeenPart> parts, params Vector2[] ends)
    {
        foreach (var below in parts.Take(place))
        {
            if (
                below is { Graphic: Label { Text.Length: > 0 } text, Alpha: > Half }
                && !IsAtEnd(text)
                && SeenPart.Above(text.Object).Any(static above => above.Get<PopUp>() != null)
                && flying.Exists(TextInk.Of(text).IntersectsWith)
            )
            {
                return text;
            }
        }

        return null;

        // The card around it all is no end.
        bool IsAtEnd(Label text) =>
            text.Object.Parent!.Get<CardScaler>() == null && Array.Exists(ends, text.Object.Parent.Box.Contains);
    }

    /// <summary>Whether it takes light from the whole screen behind it, but for its holes.</summary>
    private static bool IsDim(SeenPart part) =>
        part.Graphic is Shape { Body.Fill.From.Alpha: > 0 and < 255 } shape
        && shape.Box.CanvasRect.Contains(SKRect.Inflate(Stage.VisibleRect, -1, -1));

    private static bool HasHoles(SeenPart dim) => dim.Graphic.Object.Parent!.Get<Mask>() != null;

    private static float DarknessOf(SeenPart dim) => dim.Alpha * ((Shape)dim.Graphic).Body.Fill.From.Alpha / 255f;

    /// <summary>What lies on a tile goes where the tile goes.</summary>
    private bool IsOnTile(Picture picture)
    {
        if (!carried.TryGetValue(picture, out var isCarried))
        {
            carried[picture] = isCarried = SeenPart
                .Above(picture.Object)
                .Any(static above => above.Get<WordItem>() != null);
        }

        return isCarried;
    }

    /// <summary>Whether nothing shines through it, and it is large enough to hide a text.</summary>
    private static bool IsCover(SeenPart part) =>
        part.Alpha >= 0.95f
        && part.Graphic switch
        {
            Landscape or RisingRidge => true,
            Shape shape => shape.Body.Fill.From.Alpha > 240 && shape.Box is { Width: > 300, Height: > 100 },
            _ => false,
        };

    private static bool IsHidden(SeenPart part, int place, List<(int Place, Graphic Graphic, SKRect Rect)> covers)
    {
        var rect = part.Graphic.Box.CanvasRect;
        var middle = new SKPoint(rect.MidX, rect.MidY);
        return !part.Clip.Contains(middle)
            || covers.Exists(cover =>
                cover.Place > place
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

            // Those that differ by an amount or a time are one.
            found.TryAdd(
                string.Concat($"{name} {fault}".Where(static letter => !char.IsDigit(letter))),
                $"{Moment}, {Now:0.00} s: {name} at {middle.X:0},{middle.Y:0} {fault}"
            );
        }
    }

    private sealed class Look
    {
        public required string Name { get; init; }

        public double Start { get; init; }

        /// <summary>Seconds in which it could be seen well.</summary>
        public double Strong { get; set; }

        public float Peak { get; set; }

        public float Last { get; set; }

        public float Lowest { get; set; }
    }
}
