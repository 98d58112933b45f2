/*
 * Compares the rectangles of the graphics that are visible at the moment Check is called and
 * collects complaints in Found. Check hashes the layout, narrows the graphics to those of the
 * topmost popup, and then tests texts, pictures, buttons, tutorial speakers and rays, which all
 * report through Note. Set Context before calling Check, because Note copies it into the report
 * and the name of the saved picture. The remembered hashes and complaints live as long as the
 * checker, so a layout that returns costs little and a known problem isn't listed again.
 */
namespace Lexora.Game.Tests.Sight;

/// <summary>
/// Checks the layout of a screen. Reports texts that are cut off or overlap, buttons that are covered, tutorial hints
/// that hide their subject, elements that extend beyond their card, and icons that don't exist. Saves a picture of each
/// problem if LEXORA_FAULTS is set to a folder.
/// </summary>
internal sealed class LayoutChecker(TestGame game)
{
    /// <summary>Tolerance in canvas units.</summary>
    private const float Tolerance = 3;

    /// <summary>Elements that are exempt from the check, with the reason.</summary>
    private static readonly (string Element, string Reason)[] Exceptions = [];

    /// <summary>
    /// The key is the element's path plus the fault, without position or Context, so a problem that
    /// shows on several screens keeps the text of the first one.
    /// </summary>
    private readonly Dictionary<string, string> found = [];
    /// <summary>
    /// Results of LookOf for the layouts that have been checked so far.
    /// </summary>
    private readonly HashSet<int> looks = [];

    /// <summary>Description of the current screen, for the report.</summary>
    public string Context { get; set; } = "";

    /// <summary>The reported problems without duplicates, each with its element, position and screen.</summary>
    public IEnumerable<string> Found => found.Values;

    /// <summary>
    /// A stage must be current whenever the checker runs; the null-forgiving operator doesn't test
    /// that.
    /// </summary>
    private static Stage Stage => Stage.Current!;

    public void Check()
    {
        // This must come before the layout is added to looks. Otherwise a screen seen during a
        // transition or behind a full-screen ad would count as checked and be skipped later.
        if (TransitionScreen.Up != null || AdNetwork.Instance.Screen.IsOpen)
        {
            return;
        }

        var parts = VisibleGraphic.On(Stage);
        // The last match in search order is taken as the topmost popup. Popups with disabled input
        // don't count, and without a match the whole stage is examined.
        var top = Stage
            .FindAll<PopUp>()
            .LastOrDefault(static popUp => popUp is { IsActiveAndEnabled: true, InputEnabled: true });
        var banner = BannerAdsManager.Instance.IsBannerShowing ? AdNetwork.Instance.BannerHeight : 0;
        var window = Stage.VisibleRect;
        // Canvas Y grows downwards, so the banner is taken off the bottom: a window that ends at
        // 1920 with a banner of 150 leaves room down to 1770. Without a banner, room equals
        // window.
        var room = window with { Bottom = window.Bottom - banner };

        // Check each layout only once. If a banner is visible, still check whether it covers anything.
        var isNew = looks.Add(LookOf(parts));
        // LookOf leaves the banner out, so a banner that appears over a known layout doesn't make
        // it new. The text, picture and button checks therefore run again while a banner shows,
        // and Note drops the repeated complaints.
        if (!isNew && banner == 0)
        {
            return;
        }

        // Ignore everything behind the topmost popup.
        var front = parts
            .Where(part =>
                part.Alpha > 0.5f && (top == null || VisibleGraphic.Above(part.Graphic.Object).Contains(top.Object))
            )
            .ToList();
        var texts = front
            .Where(static part => part.Graphic is Label { Text.Length: > 0 })
            .Select(part => (Part: part, Ink: TextBounds.Of((Label)part.Graphic)))
            .ToList();
        // Removing these texts here also keeps them out of the pairwise comparison further down.
        texts.RemoveAll(text => IsScrolled(text.Part));
        foreach (var (part, ink) in texts)
        {
            // A clip equal to the window means that no smaller area cuts the text, so the window's
            // edge is to blame. The banner is considered only if the clip holds the text, which
            // gives one complaint instead of two.
            if (!Holds(part.Clip, ink))
            {
                Note(part.Graphic, part.Clip == window ? "extends beyond the window" : "is cut off");
            }
            else if (!Holds(room, ink))
            {
                Note(part.Graphic, "is covered by the banner");
            }

            if (CardOf(part.Graphic) is { } card && !Holds(card, ink))
            {
                Note(part.Graphic, "extends beyond its card");
            }

            if (SurfaceOf(part.Graphic) is { } surface && !Holds(surface.CanvasRect, ink))
            {
                Note(part.Graphic, $"extends beyond {surface.Object.Name}");
            }

            // Compares a button's text with the named pictures of the same button only. If Find
            // matches nothing, its result has no Graphic and the pattern fails.
            if (
                ButtonOf(part.Graphic) is { } owner
                && front.Find(icon =>
                    icon.Graphic is Picture { Name.Length: > 0 }
                    && ButtonOf(icon.Graphic) == owner
                    && Meets(icon.Graphic.Box.CanvasRect, ink)
                )
                    is { Graphic: { } picture }
            )
            {
                Note(part.Graphic, $"overlaps {NameOf(picture)}");
            }

            // Searches front instead of texts, so this label is also compared with texts in scroll
            // views, which the pairwise comparison leaves out.
            if (
                part.Graphic.Object.Get<TapToContinueLabel>() != null
                && front.Find(below =>
                    below != part
                    && below.Alpha > 0.5f
                    && below.Graphic is Label { Text.Length: > 0 } text
                    && Meets(TextBounds.Of(text), ink)
                )
                    is { Graphic: { } covered }
            )
            {
                Note(part.Graphic, $"overlaps {NameOf(covered)}");
            }
        }

        foreach (var picture in front.Select(static part => part.Graphic).OfType<Picture>())
        {
            // A width of zero inside a 100 by 100 area is the sign of an unknown name. Pictures
            // with an empty name are skipped.
            if (picture.Name.Length > 0 && Pictures.Bounds(picture.Name, SKRect.Create(100, 100)).Width == 0)
            {
                Note(picture, $"shows \"{picture.Name}\", which isn't the name of a picture");
            }
        }

        // Buttons are reached through the graphics on their own object. Distinct is needed because
        // an object with two graphics would otherwise be examined twice.
        foreach (
            var button in front
                .Select(static part => part.Graphic.Object)
                .Distinct()
                .Select(static thing => thing.Get<OrreryButton>())
                .OfType<OrreryButton>()
                .Where(static button => button is { IsActiveAndEnabled: true, Interactable: true })
        )
        {
            LookAt(button, room, parts, isNew);
        }

        // The remaining checks don't involve the banner, so repeating them for a known layout
        // would find nothing new.
        if (!isNew)
        {
            return;
        }

        for (var one = 0; one < texts.Count; one++)
        {
            for (var other = one + 1; other < texts.Count; other++)
            {
                // The intersection itself is kept, because IsCoveredBetween needs it. An overlap
                // of 40 by 2.5 units is tolerated, since both sides must exceed 3.
                var both = SKRect.Intersect(texts[one].Ink, texts[other].Ink);
                if (
                    both is { Width: > Tolerance, Height: > Tolerance }
                    && !IsCoveredBetween(front, texts[one].Part, texts[other].Part, both)
                )
                {
                    Note(texts[other].Part.Graphic, $"overlaps {NameOf(texts[one].Part.Graphic)}");
                }
            }
        }

        foreach (
            var speaker in front.Where(static part => part.Graphic is Hand || part.Graphic.Object.Get<Bubble>() != null)
        )
        {
            LookAtSpeaker(speaker, parts);
        }

        foreach (var rays in front.Where(static part => part.Graphic is Rays))
        {
            var rect = rays.Graphic.Box.CanvasRect;
            // Reach is in the box's own units and is scaled to the canvas: a reach of 200 in a box
            // 100 wide that takes up 150 canvas units becomes 300. Math.Max prevents a division by
            // zero for an empty box.
            var reach = ((Rays)rays.Graphic).Reach * rect.Width / Math.Max(1, rays.Graphic.Box.Width);
            // Rays with a sweep below 360 are checked only from the centre upwards. With a centre
            // at Y 400 and a reach of 300, the area spans 100 to 400 instead of 100 to 700.
            var ink = SKRect.Create(
                rect.MidX - reach,
                rect.MidY - reach,
                2 * reach,
                ((Rays)rays.Graphic).Sweep < 360 ? reach : 2 * reach
            );
            if (!Holds(rays.Clip, ink))
            {
                Note(rays.Graphic, "is cut off");
            }
        }
    }

    private static string NameOf(Graphic graphic)
    {
        // Above runs from the element outwards, so the order is reversed and the outermost object
        // dropped. Line breaks in a text become spaces to keep each report on one line.
        var path = string.Join(
            '/',
            VisibleGraphic
                .Above(graphic.Object)
                .Reverse()
                .Skip(1)
                .Select(static part => part.Name)
                .Where(static name => name.Length > 0)
        );
        return graphic is Label label ? $"{path} \"{label.Text.ReplaceLineEndings(" ")}\"" : path;
    }

    /// <summary>
    /// The order of the arguments matters: the first must contain the second. With a right edge at
    /// 1000, ink up to 1002.9 fits and ink up to 1003 doesn't.
    /// </summary>
    private static bool Holds(SKRect room, SKRect ink) =>
        ink.Left > room.Left - Tolerance
        && ink.Top > room.Top - Tolerance
        && ink.Right < room.Right + Tolerance
        && ink.Bottom < room.Bottom + Tolerance;

    /// <summary>Whether the graphic is inside a scroll view, where it may be cut off.</summary>
    private static bool IsScrolled(VisibleGraphic part) =>
        VisibleGraphic
            .Above(part.Graphic.Object)
            .Any(static above => above.Get<ScrollView>() != null || above.Get<LevelScrollRect>() != null);

    /// <summary>
    /// Only the nearest object named "Card" counts. If it has no box, the result is null and the
    /// card check is skipped.
    /// </summary>
    private static SKRect? CardOf(Graphic graphic) =>
        VisibleGraphic.Above(graphic.Object).FirstOrDefault(static above => above.Name == "Card") is { } card
        && card.Get<Box>() != null
            ? card.Box.CanvasRect
            : null;

    /// <summary>The box of the nearest shape on which the graphic lies, such as a button or a badge.</summary>
    private static Box? SurfaceOf(Graphic graphic) =>
        VisibleGraphic
            .Above(graphic.Object)
            .FirstOrDefault(above => above.Get<Shape>() is { Body.Fill.From.Alpha: > 128 })
            ?.Box;

    private static Button? ButtonOf(Graphic graphic) =>
        VisibleGraphic
            .Above(graphic.Object)
            .Select(static above => above.Get<Button>())
            .FirstOrDefault(static button => button != null);

    /// <summary>Whether an opaque shape between two overlapping texts hides the lower one.</summary>
    private static bool IsCoveredBetween(
        List<VisibleGraphic> parts,
        VisibleGraphic lower,
        VisibleGraphic upper,
        SKRect both
    ) =>
        parts
            .SkipWhile(part => part != lower)
            .TakeWhile(part => part != upper)
            .Any(part =>
                part.Graphic is Shape { Body.Fill.From.Alpha: > 200 } shape && shape.Box.CanvasRect.Contains(both)
            );

    /// <summary>A hash of the positions and texts of all graphics except the banner.</summary>
    private static int LookOf(List<VisibleGraphic> parts)
    {
        var banner = Stage
            .FindAll<BannerAdView>()
            .SelectMany(static view => view.Object.FindAll<Graphic>())
            .ToHashSet();
        // The order of the graphics is part of the hash, as are their exact rectangles, so any
        // movement makes a new layout. Opacity counts only as above or below one half: a fade from
        // 0.6 to 0.9 changes nothing, one from 0.4 to 0.6 does.
        var look = new HashCode();
        foreach (var part in parts.Where(part => !banner.Contains(part.Graphic)))
        {
            look.Add(part.Graphic);
            look.Add(part.Alpha > 0.5f);
            look.Add(part.Graphic.Box.CanvasRect);
            look.Add((part.Graphic as Label)?.Text);
        }

        return look.ToHashCode();
    }

    private void LookAt(OrreryButton button, SKRect room, List<VisibleGraphic> parts, bool isNew)
    {
        var rect = button.Box.CanvasRect;
        // Skips collapsed buttons, those in the level scroll view and those that stick out of a
        // clipping mask, whose hidden part would fail the tests below. Masks that cut holes don't
        // limit a button.
        if (
            rect.Width < 1
            || VisibleGraphic
                .Above(button.Object)
                .Any(above =>
                    above.Get<LevelScrollRect>() != null
                    || (above.Get<Mask>() is { CutsOut: false } && !Holds(above.Box.CanvasRect, rect))
                )
        )
        {
            return;
        }

        // Buttons at least 1000 units wide may cross the edge and go on to the click test. If the
        // full window holds the button, only the banner can be in the way.
        if (!Holds(room, rect) && rect.Width < 1000)
        {
            Note(button, Holds(Stage.VisibleRect, rect) ? "is covered by the banner" : "extends beyond the window");
            return;
        }

        if (!isNew)
        {
            return;
        }

        foreach (
            var (x, y) in ((float, float)[])[(0.5f, 0.5f), (0.15f, 0.5f), (0.85f, 0.5f), (0.5f, 0.2f), (0.5f, 0.8f)]
        )
        {
            // Probes the centre and four points towards the sides. For a button from X 100 with a
            // width of 200, these lie at X 130, 200 and 270.
            var point = new Vector2(rect.Left + (x * rect.Width), rect.Top + (y * rect.Height));
            // A click may land on the button, on something inside it or on an object that contains
            // it. Anything else takes the click away, and the first such point ends the check.
            if (
                Stage.Pointer.ObjectAt(point) is { } taker
                && !VisibleGraphic.Above(taker).Contains(button.Object)
                && !VisibleGraphic.Above(button.Object).Contains(taker)
            )
            {
                Note(button, $"is covered by {taker.Name}, which receives its clicks");
                return;
            }
        }

        // Buttons must not overlap pictures of other elements.
        foreach (
            var below in parts.Where(part =>
                part.Graphic is Picture { Name.Length: > 0 }
                && part.Alpha > 0.5f
                && part.Graphic.Object.Parent == button.Object.Parent?.Parent
            )
        )
        {
            // The loop yields only pictures that sit beside the button's parent, so pictures in
            // the button's own container aren't compared.
            if (SKRect.Intersect(below.Graphic.Box.CanvasRect, rect) is { Width: > Tolerance, Height: > Tolerance })
            {
                Note(button, $"overlaps {NameOf(below.Graphic)}");
            }
        }
    }

    /// <summary>
    /// Checks that speech bubbles and pointing hands of a tutorial don't cover the highlighted element.
    /// </summary>
    private void LookAtSpeaker(VisibleGraphic speaker, List<VisibleGraphic> parts)
    {
        var popUp = VisibleGraphic
            .Above(speaker.Graphic.Object)
            .FirstOrDefault(static above => above.Get<PopUp>() != null);
        if (speaker.Graphic is Hand hand)
        {
            // The holes in the popup's masks mark the highlighted areas. Without a popup the list
            // is empty, so only the check of the palm remains.
            var holes = popUp
                ?.FindAll<Mask>()
                .Where(static mask => mask.CutsOut)
                .Select(static mask => mask.Box.CanvasRect)
                .ToList()
                ?? [];
            // A word counts as highlighted if its whole box fits into a hole, while the overlap
            // with the palm is measured on its ink.
            if (
                parts.Exists(part =>
                    part.Graphic is Label { Text.Length: > 0 } word
                    && Meets(TextBounds.Of(word), HandAt(hand))
                    && holes.Exists(hole => Holds(hole, word.Box.CanvasRect))
                )
            )
            {
                Note(hand, "covers a highlighted word");
            }

            // The hand may extend beyond the window, but its palm must be visible.
            var palm = HandAt(hand);
            if (!Stage.VisibleRect.Contains(palm.MidX, palm.MidY))
            {
                Note(hand, "is cut off");
            }

            return;
        }

        // RingsOf shrinks each ring by 14 units per side and Meets tolerates 3 more, so a bubble
        // may reach 17 units into a ring's box before it is reported.
        if (RingsOf(speaker.Graphic).Any(ring => Meets(ring, speaker.Graphic.Box.CanvasRect)))
        {
            Note(speaker.Graphic, "covers the highlighted element");
        }
    }

    /// <summary>The highlighted areas of the tutorial that contains the graphic.</summary>
    private static IEnumerable<SKRect> RingsOf(Graphic part) =>
        VisibleGraphic
            .Above(part.Object)
            .FirstOrDefault(static above => above.Get<PopUp>() != null)
            ?.FindAll<Shape>()
            .Where(static shape => shape.Object.Name == "Ring" && shape.Box.Width > 0)
            .Select(static shape => SKRect.Inflate(shape.Box.CanvasRect, -14, -14))
        ?? [];

    private static bool Meets(SKRect one, SKRect other) =>
        SKRect.Intersect(one, other) is { Width: > Tolerance, Height: > Tolerance };

    /// <summary>
    /// The area that the palm of a tutorial's pointing hand covers. The finger is too thin to hide anything.
    /// </summary>
    private static SKRect HandAt(Hand hand)
    {
        const float Breadth = 170;
        const float Finger = 70;
        var tip = hand.Box.CanvasPosition;
        // The area starts 70 units from the tip, on the side that the hand comes from. For a tip
        // at 500, 800 and a hand from below, it spans X 470 to 640 and starts at Y 870; from
        // above, it spans X 360 to 530 and ends at Y 730.
        return hand.From switch
        {
            HandSide.Below => SKRect.Create(tip.X - 30, tip.Y + Finger, Breadth, Hand.Length - Finger),
            HandSide.Above => SKRect.Create(tip.X + 30 - Breadth, tip.Y - Hand.Length, Breadth, Hand.Length - Finger),
            _ => SKRect.Create(tip.X + Finger, tip.Y - (Breadth / 2), Hand.Length - Finger, Breadth),
        };
    }

    private void Note(Component thing, string fault)
    {
        var name = thing is Graphic graphic
            ? NameOf(graphic)
            : string.Join('/', VisibleGraphic.Above(thing.Object).Reverse().Skip(1).Select(static part => part.Name));
        // Exceptions match any part of the path, and a match is neither listed nor photographed.
        if (!Array.Exists(Exceptions, exception => name.Contains(exception.Element, StringComparison.Ordinal)))
        {
            var rect = thing.Box.CanvasRect;
            var isNew = found.TryAdd(
                $"{name} {fault}",
                $"{Context}: {name} at {rect.Left:0},{rect.Top:0} to {rect.Right:0},{rect.Bottom:0} {fault}"
            );
            // The count already includes the new entry and never shrinks, so pictures are numbered
            // from 1 without clashes. Context becomes part of the file name and must be valid
            // there.
            if (isNew && Environment.GetEnvironmentVariable("LEXORA_FAULTS") is { } folder)
            {
                game.Screen.SaveScreenshot(Path.Combine(folder, $"{Context}-{found.Count}.png"));
            }
        }
    }
}
