namespace Lexora.Screwdriver;

/// <summary>The planks that cover a tile. Each has the number of the screwdriver that frees it.</summary>
public sealed class BoardsView : Component
{
    private const float SingleAngle = -9;

    /// <summary>A second plank always has the next number, so that one of two lies above and the other below.</summary>
    private static readonly (float Height, float Angle)[] Pair = [(41, -8), (-41, 6)];

    private readonly Dictionary<int, PlankView> plankViews = [];
    private IReadOnlyList<int> currentPlankIndices = [];

    /// <summary>How many planks the tile has had in the level. Each keeps its place when others have fallen.</summary>
    public int Places { get; set; }

    private Action? uncovered;

    /// <summary>Shows the listed planks. Answers whether there are more than before.</summary>
    /// <param name="init">Lays them out anew; otherwise they only come and go.</param>
    /// <param name="updatedPlanks">How many more or fewer there are.</param>
    public bool SetPlanks(bool isBoarded, IReadOnlyList<int> plankIndices, bool init, bool instant, out int updatedPlanks)
    {
        var former = currentPlankIndices.Count;
        updatedPlanks = Math.Abs(plankIndices.Count - former);
        currentPlankIndices = isBoarded ? [.. plankIndices] : [];
        foreach (var plank in currentPlankIndices)
        {
            Plank(plank);
        }

        var count = Math.Max(Places, currentPlankIndices.Count);
        foreach (var (number, plank) in plankViews)
        {
            var isShown = currentPlankIndices.Contains(number);
            if (init)
            {
                plank.Object.Active = isShown;
                plank.Init(number, count == 2 ? Pair[number % 2] : (0, count == 1 ? SingleAngle : 0));
            }

            plank.SetPlank(isShown, instant);
        }

        return former < plankIndices.Count;
    }

    /// <summary>Calls as soon as no plank covers the tile any more, maybe at once. Only the last request counts.</summary>
    public void WhenUncovered(Action? call)
    {
        uncovered = call;
        Uncover();
    }

    internal void Uncover()
    {
        if (!plankViews.Values.Any(static plank => plank.IsCovering))
        {
            uncovered?.Invoke();
            uncovered = null;
        }
    }

    public void Unboard(int index) => plankViews.GetValueOrDefault(index)?.Unboard();

    /// <summary>Where a screwdriver meets the plank, which may still have to appear.</summary>
    public SceneObject GetPlankTarget(int index) => Plank(index).PlankTarget;

    /// <summary>Planks that were on their way down are gone by now.</summary>
    protected override void OnEnabled() => Uncover();

    private PlankView Plank(int number)
    {
        if (!plankViews.TryGetValue(number, out var plank))
        {
            var made = PlankView.Build();
            Object.Add(made);
            plankViews[number] = plank = made.Get<PlankView>()!;
        }

        return plank;
    }
}
