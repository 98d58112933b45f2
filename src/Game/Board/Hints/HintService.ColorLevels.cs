namespace Lexora.Managers;

/// <content>Hints on color levels, which paint words for the player.</content>
public sealed partial class HintService
{
    private readonly ColorLevelHintStrategy colorLevelHintStrategy = new();
    private Routine? colorLevelHints;

    /// <summary>Whether a hint is still painting words.</summary>
    public bool IsPainting => colorLevelHints is { IsRunning: true };

    private bool TryShowHintForColorLevel()
    {
        var markers = MarkersManager.Instance.markers;
        if (!colorLevelHintStrategy.TryBuildHintPlan(visibleWords, Columns, markers, out var plan, Log.Warning))
        {
            Log.Info("[WordManager-Hint] No valid color-level hint plan found");
            return false;
        }

        TryAppendSecondColorLevelHintWord(plan, markers);
        return ShowColorLevelHintsForWords(plan);
    }

    /// <summary>
    /// If a hint would paint only one word, adds a second word for another marker. That marker must not have painted
    /// any wrong words.
    /// </summary>
    private void TryAppendSecondColorLevelHintWord(ColorLevelHintStrategy.HintPlan plan, List<Marker> markers)
    {
        if (plan is not { removedWords.Count: 0, addedWords: [var only] } || Columns < 3)
        {
            return;
        }

        foreach (
            var marker in markers.Where(marker =>
                marker != only.marker
                && !marker.IsCompleted
                && marker.TotalSelectedWords > 0
                && marker.TotalSelectedWords <= Columns - 2
            )
        )
        {
            var category = marker.GetCategory();
            if (
                marker.GetWordsExceptCategory(category).Count == 0
                && visibleWords.Find(word => CanShow(word) && !word.IsPainted() && word.IsOfCategory(category))
                    is { } word
            )
            {
                plan.addedWords.Insert(0, new(word, marker));
                Log.Info(
                    $"[WordManager-Hint] Color last-tile rule: pairing last tile '{only.word.WordText}' with '{word.WordText}' "
                        + $"({category}, marker {marker.TargetColorIndex})."
                );
                return;
            }
        }
    }

    /// <summary>Starts to show the steps of a hint. Returns false if the previous hint is still being shown.</summary>
    private bool ShowColorLevelHintsForWords(ColorLevelHintStrategy.HintPlan plan)
    {
        if (IsPainting)
        {
            return false;
        }

        colorLevelHints = Routine.Start(token => PlayColorLevelHints(plan, token), coroutineHost.LevelEndToken);
        return true;
    }

    /// <summary>
    /// Shows the steps of a hint one after another. Skips steps that the player has done or made impossible in the
    /// meantime.
    /// </summary>
    private async Task PlayColorLevelHints(ColorLevelHintStrategy.HintPlan plan, CancellationToken token)
    {
        foreach (var (word, marker) in plan.removedWords)
        {
            if (marker.SelectedWords.Contains(word))
            {
                word.ShowHintColorLevel(marker, isHinted: true);
                await Frame.Delay(SequenceDelay, token);
            }
        }

        foreach (var (word, marker) in plan.addedWords)
        {
            if (marker.CanPaint && !word.IsRevealed && !marker.SelectedWords.Contains(word))
            {
                word.ShowHintColorLevel(marker, isHinted: true);
                await Frame.Delay(SequenceDelay, token);
            }
        }
    }
}
