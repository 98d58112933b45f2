namespace Lexora.Screwdriver;

/// <summary>The planks that cover a tile. Each has the same number as the screwdriver that removes it.</summary>
public sealed class BoardsView : Component
{
    private const float SingleAngle = -9;

    private static readonly (float Height, float Angle)[] Pair = [(41, -8), (-41, 6)];

    private readonly Dictionary<int, PlankView> plankViews = [];
    private IReadOnlyList<int> currentPlankIndices = [];

    private Action? onUncovered;

    /// <summary>
    /// The numbers of all planks that the tile had at the start of the level, from top to bottom. Planks keep their
    /// position when others are removed.
    /// </summary>
    public int[] Places { get; set; } = [];

    /// <summary>
    /// Shows the listed planks and hides all others. Returns whether the number of planks has increased.
    /// </summary>
    /// <param name="init">Whether to reposition the planks, not only show or hide them.</param>
    /// <param name="updatedPlanks">The number of planks added or removed.</param>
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

    /// <summary>
    /// Runs the callback once no plank covers the tile, possibly at once. Replaces an earlier callback.
    /// </summary>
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

    /// <summary>The screw at which the screwdriver aims. Creates the plank if necessary.</summary>
    public SceneObject GetPlankTarget(int index) => Plank(index).PlankTarget;

    /// <summary>
    /// Checks again whether a plank still covers the tile. Planks that were falling when the tile was disabled have
    /// disappeared.
    /// </summary>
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
