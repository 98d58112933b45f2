/*
 * Goes through the popups and screens of the game and measures, before each frame, how long a
 * visible button or continue label ignores clicks. Watch examines the stage and passes each
 * element to Record, which keeps the time since the last accepted click and the longest such span
 * per name. At the end, the spans are compared with the limit, and the number of names shows
 * whether enough was visited.
 */
using Lexora.Game.Tests.Sight;

namespace Lexora.Game.Tests.Popups;

/// <summary>
/// Finds buttons that look ready but ignore clicks, except those on the board that shake when they are clicked while a
/// row is revealed.
/// </summary>
public sealed class ReadyButtonTests : IDisposable
{
    /// <summary>Max seconds for which a visible button may ignore clicks.</summary>
    private const double MaxTime = 0.4;

    private readonly TestFiles files = new();
    /// <summary>
    /// Game time at which an element last accepted clicks, or at which it was first seen if it has
    /// ignored them since.
    /// </summary>
    private readonly Dictionary<Component, double> ignoredSince = [];
    private readonly SortedDictionary<string, double> longest = [];

    [Fact]
    public void Every_visible_button_accepts_clicks_within_0_4_seconds()
    {
        PopUpCatalog.Prepare(files);
        using var game = new TestGame();
        // Keeps the callback that was already set and runs it after the measurement, as replacing
        // it would drop its work.
        var settle = game.Screen.BeforeFrame;
        game.Screen.BeforeFrame = () =>
        {
            Watch(game.Screen);
            settle?.Invoke();
        };
        PopUpCatalog.GoThrough(game, PopUpCatalog.States, static () => { });
        PopUpCatalog.CloseEverything(game);
        game.GoTo(ScreenType.MainMenu);
        game.CloseLobbyPopups();
        game.GoToBoard();

        var slow = longest.Where(static button => button.Value > MaxTime);
        Assert.True(
            !slow.Any(),
            string.Join('\n', slow.Select(static button => $"{button.Key}: {button.Value:0.0} s"))
        );
        // Without this check, a walk that finds hardly any buttons would pass.
        Assert.True(longest.Count > 100, $"Only {longest.Count} buttons were found");
    }

    public void Dispose()
    {
        files.Dispose();

        // Restore the default settings for other tests.
        TestGame.SetBackend(TestGame.FastBackend);
        TestGame.SetConsent(TestGame.NoConsentRequired);
    }

    private void Watch(HeadlessGame game)
    {
        var pointer = game.Stage.Pointer;
        var seen = new HashSet<Component>();
        foreach (var line in game.Stage.FindAll<TapToContinueLabel>().Where(IsVisible))
        {
            // A label handles no click itself here: it counts as ignoring them while a popup above
            // it in the tree has its input disabled.
            Record(
                line,
                line.Object.SelfAndAncestors.Any(static above => above.Get<PopUp>() is { InputEnabled: false })
            );
        }

        foreach (var button in game.Stage.FindAll<OrreryButton>().Where(IsReady))
        {
            // A button that is covered, for example by a tutorial, doesn't count.
            var touched = pointer.ObjectAt(TestGame.PositionOf(button));
            if (Pointer.HandlerOf<IPointerClick>(touched) == button.Object)
            {
                Record(button, !pointer.CanClick(button.Object));
            }
        }

        // Forgets elements that weren't recorded in this frame, so the time in which they are
        // hidden or covered doesn't count when they return.
        foreach (var hidden in ignoredSince.Keys.Except(seen).ToList())
        {
            ignoredSince.Remove(hidden);
        }

        static bool IsReady(OrreryButton button) =>
            button.Interactable
            && !(button.HasPrice && button.IsPriceLocked)
            && button.Get<BlockedPressFeedback>() == null
            && IsVisible(button);

        void Record(Component element, bool isIgnored)
        {
            seen.Add(element);
            var now = game.Time.Seconds;
            // A button first seen at 10.0 s that still ignores clicks at 10.5 s gets 0.5 s, which
            // is over the limit. Once it accepts them, its start moves to now and the span is 0.
            ignoredSince[element] = isIgnored ? ignoredSince.GetValueOrDefault(element, now) : now;
            // Leaves out the last two objects of the chain and takes the next one as the place.
            // Elements with equal names share an entry, which keeps the longest span.
            var name = $"{element.Object.SelfAndAncestors.SkipLast(2).Last().Name}, {element.Object.Name}";
            longest[name] = Math.Max(longest.GetValueOrDefault(name), now - ignoredSince[element]);
        }
    }

    /// <summary>
    /// Multiplies the alpha of the groups up the tree, where an object without a group counts as 1.
    /// Two groups with 0.9 give 0.81 and are visible, while 0.9 and 0.85 give 0.765 and are not.
    /// </summary>
    private static bool IsVisible(Component element) =>
        element.Object.SelfAndAncestors.Aggregate(1f, static (alpha, above) => alpha * (above.Get<Group>()?.Alpha ?? 1))
        > 0.8f;
}
