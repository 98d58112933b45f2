namespace Lexora.Screwdriver;

/// <summary>The planks that cover a tile. Each has the number of the screwdriver that frees it.</summary>
public sealed class BoardsView : Component
{
    private const float SingleAngle = -9;

    private static readonly (float Height, float Angle)[] Pair = [(41, -8), (-41, 6)];

    private readonly Dictionary<int, PlankView> plankViews = [];
    private IReadOnlyList<int> currentPlankIndices = [];

    private Action? onUncovered;

    /// <summary>All planks that the tile has had in the level, from top to bottom. Each keeps its place when others have fallen.</summary>
    public int[] Places { get; set; } = [];

    /// <summary>Shows the listed planks. Answers whether there are more than before.</summary>
    /// <param name="init">Lays them out anew; otherwise they only come and go.</param>
    /// <param name="updatedPlanks">How many more or fewer there are.</param>
    public bool SetPlanks(
        bool isBoarded,
        IReadOnlyList<int> plankIndices,
        bool init,
        bool instant,
        out int updatedPlanks
    )
    {
        var previous = currentPlankIndices.Count;
        updatedPlanks = Math.Abs(plankIndices.Count - previous);
        currentPlankIndices = isBoarded ? [.. plankIndices] : [];
        foreach (var plank in currentPlankIndices)
        {
            Plank(plank);
        }

        foreach (var (number, plank) in plankViews)
        {
            var isShown = currentPlankIndices.Contains(number);
            if (init)
            {
                plank.Object.Active = isShown;
                plank.Init(number, PlaceOf(number));
            }

            plank.SetPlank(isShown, instant);
        }

        return previous < plankIndices.Count;
    }

    /// <summary>Calls as soon as no plank covers the tile any more, maybe at once. Only the last request counts.</summary>
    public void CallWhenUncovered(Action? call)
    {
        onUncovered = call;
        NotifyIfUncovered();
    }

    internal void NotifyIfUncovered()
    {
        if (!plankViews.Values.Any(static plank => plank.IsCovering))
        {
            onUncovered?.Invoke();
            onUncovered = null;
        }
    }

    public void Unboard(int index) => plankViews.GetValueOrDefault(index)?.Unboard();

    /// <summary>Where a screwdriver meets the plank, which may still have to appear.</summary>
    public SceneObject GetPlankTarget(int index) => Plank(index).PlankTarget;

    /// <summary>Planks that were on their way down are gone by now.</summary>
    protected override void OnEnabled() => NotifyIfUncovered();

    private (float Height, float Angle) PlaceOf(int number) =>
        Places.Length == Pair.Length && Array.IndexOf(Places, number) is >= 0 and var place
            ? Pair[place]
            : (0, Places.Length == 1 ? SingleAngle : 0);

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
