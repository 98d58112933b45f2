namespace Lexora.Managers;

/// <content>
/// Remembers the clicks of quick players. The markers are locked while a full row of painted words is evaluated. Markers
/// and words that the player clicks meanwhile are selected and painted afterwards, in the same order.
/// </content>
public sealed partial class MarkersManager
{
    /// <summary>The clicked markers and words, in the order of the clicks.</summary>
    private readonly List<Component> earlyClicks = [];

    private readonly List<WordItem> replayedWords = [];
    private double lastReplay = double.NegativeInfinity;

    /// <summary>The last clicked word. Null after a click on a marker, because the word can then be clicked again.</summary>
    private WordItem? lastPressed;
    private double lastPress = double.NegativeInfinity;

    /// <summary>Paints the word at the pointer, now or when the markers are unlocked.</summary>
    public void OnWordPressed(PointerEvent press)
    {
        if (press.IsStray || FindWord(press.Position) is not { } word)
        {
            return;
        }

        // Don't use PressCount, which restarts when a word starts or stops moving.
        var isDoubleClick = word == lastPressed && Clock.Frame - lastPress < Pointer.DoubleClickTime;
        lastPressed = word;
        lastPress = Clock.Frame;
        if (isDoubleClick)
        {
            return;
        }

        if (!Interactable)
        {
            Remember(word);
        }
        else if (Clock.Frame - lastReplay > Pointer.DoubleClickTime || !replayedWords.Contains(word))
        {
            // A word that was painted by an earlier click a moment ago isn't cleared, because the player hasn't seen
            // its paint yet.
            word.AddPaint();
        }
    }

    /// <summary>Handles a press on a locked marker, on a moving word, or on a word while input is blocked.</summary>
    private void OnPressMissed(PointerEvent press)
    {
        if (
            LevelManager.Instance.CurrentLoadedLevel == null
            || !LevelManager.IsCurrentColorLevel()
            || Object.Stage!.Pointer.ObjectAt(press.Position) is { } touched
                && !touched.SelfAndAncestors.Any(above => above == Bar || above == WordManager.Instance.Grid.Object)
        )
        {
            return;
        }

        if (markers.Find(marker => marker.Box.Contains(press.Position)) is not { } marker)
        {
            // A click on a tile's badge asks for an explanation, which can't be shown now.
            if (!WordManager.Instance.visibleWords.Exists(word => word.HasBadgeAt(press.Position)))
            {
                OnWordPressed(press);
            }
        }
        else if (
            !Interactable
            && !press.IsStray
            && !marker.IsCompleted
            && Object.Stage!.InputModule.Accepts(marker.Object)
        )
        {
            lastPressed = null;
            earlyClicks.Add(marker);
        }
    }

    /// <summary>
    /// The word that the player most likely means. Words of found categories are ignored, even if they haven't been
    /// revealed yet.
    /// </summary>
    public WordItem? FindWord(Vector2 position) =>
        WordManager
            .Instance.visibleWords.Where(word =>
                word.DistanceTo(position) < float.PositiveInfinity
                && !word.IsRevealed
                && CellOf(word) is { IsRevealed: false }
                && Object.Stage!.InputModule.Accepts(word.Object)
            )
            .MinBy(word => word.DistanceTo(position));

    private static BoardCell? CellOf(WordItem word) =>
        WordManager.Instance.BoardModel?.TryGetCellBySequenceIndex(word.SequenceIndex, out var cell) == true
            ? cell
            : null;

    private void Remember(WordItem word)
    {
        // Clearing a word isn't necessary if it is about to lose its paint anyway.
        var isBeingCleared = word.IsPainted() && CellOf(word) is { PaintColorIndex: < 0 };

        // The player may click a word again because nothing seems to happen. Painting it twice would clear it.
        var isRepeated = earlyClicks.LastIndexOf(word) > earlyClicks.FindLastIndex(static click => click is Marker);
        if (!isBeingCleared && !isRepeated)
        {
            earlyClicks.Remove(word);
            earlyClicks.Add(word);
        }
    }

    /// <summary>Selects and paints what the player has clicked, until the next row of painted words is full.</summary>
    private void ReplayEarlyClicks()
    {
        replayedWords.Clear();
        lastReplay = Clock.Frame;
        while (Interactable && earlyClicks is [var clicked, ..])
        {
            if (!GameManager.AcceptInput)
            {
                // The level is over or there are no moves left.
                earlyClicks.Clear();
                return;
            }

            earlyClicks.RemoveAt(0);
            if (clicked is WordItem word)
            {
                if (selectedMarker is { IsCompleted: true })
                {
                    SelectNewMarker();
                }

                word.AddPaint();
                replayedWords.Add(word);
            }
            else if (clicked is Marker { IsCompleted: false, IsSelected: false } marker)
            {
                SelectMarker(marker);
            }
        }
    }
}
