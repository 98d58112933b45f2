using Lexora.Game.Tests.Board;

namespace Lexora.Game.Tests.LevelFlow.Markers;

/// <summary>Base class of color level tests. "1: A1 B1" means that marker 1 has painted the words A1 and B1.</summary>
public abstract class ColorLevelTest : BoardTest
{
    protected ColorLevelTest()
    {
        Stage.Root.Add(
            new SceneObject("Row below the board")
            {
                Box.At(32, 1506, 1016, 136),
                new MarkersManager(),
                HintButton.Build(),
                MarkerBar.Build(),
            }
        );
        SaveManager.IsColorLevelCompleted = true;
        SaveManager.Hints = 9;
        Record<MoveMadeEvent>(static _ => "move");
    }

    protected static MarkersManager Markers => MarkersManager.Instance;

    /// <summary>The number of the selected marker, or 0 if no marker is selected.</summary>
    protected static int Chosen => Markers.selectedMarker?.TargetColorIndex ?? 0;

    protected void LoadColorBoard(string rows, bool isResumed = false, string hidden = "")
    {
        LoadBoard(rows, hidden, isResumed: isResumed, levelType: LevelType.Color);
        BeginPlay(isResumed);
        Run(1);
    }

    protected void Choose(int marker) => Tap(Markers.markers[marker - 1].Box.CanvasPosition);

    /// <summary>Selects a marker and clicks words.</summary>
    protected void Paint(int marker, string words)
    {
        Choose(marker);
        foreach (var word in words.Split(' '))
        {
            Tap(Tile(word).Box.CanvasPosition);
        }
    }

    /// <summary>Waits until all fully painted markers have been processed.</summary>
    protected void Settle()
    {
        for (var seconds = 0; Markers.IsCompletingPaint && seconds < 30; seconds++)
        {
            Run(1);
        }

        Run(1);
    }

    protected void AskForHint()
    {
        Tap(Stage.FindAll<HintButton>().Single().Box.CanvasPosition);
        Run(1);
    }

    protected static string Painted() =>
        string.Join(
            ", ",
            Markers
                .markers.Where(static marker => marker.TotalSelectedWords > 0)
                .Select(static marker =>
                    $"{marker.TargetColorIndex}: {string.Join(' ', marker.SelectedWords.Select(static word => word.WordText))}"
                )
        );
}
