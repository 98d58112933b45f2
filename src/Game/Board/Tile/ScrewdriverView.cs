namespace Lexora.Screwdriver;

/// <summary>The screwdriver on a tile. Flies to its plank when the tile's category is found.</summary>
public sealed partial class ScrewdriverView : Component
{
    private SceneObject? home;
    private Vector2 start;
    private float flight;

    private Animator Animator => field ??= Get<Animator>()!;

    public int ScrewdriverIndex { get; private set; } = -1;

    public int TargetBoardedWordIndex { get; private set; } = -1;

    public SceneObject? TargetPlank { get; private set; }

    /// <summary>
    /// A fixed point in the grid from which the flight to the plank starts, because the tile may have moved by then. If
    /// null, the flight starts at the screwdriver's current position.
    /// </summary>
    public SceneObject? TargetAnchor { get; private set; }

    /// <summary>
    /// Called once when the plank comes off, with the screwdriver's number and the index of the covered word.
    /// </summary>
    public Action<int, int>? OnUnscrew { get; private set; }

    public void SetScrewdriver(
        bool hasScrewdriver,
        int screwdriverIndex,
        int targetBoardedWordIndex,
        SceneObject? targetPlank,
        bool instant
    )
    {
        if (hasScrewdriver)
        {
            ScrewdriverIndex = screwdriverIndex;
            TargetBoardedWordIndex = targetBoardedWordIndex;
            SetTargetPlank(targetPlank);
            var shades = GetShades(screwdriverIndex);
            Object.Find(Tool)!.Get<Picture>()!.Tint = shades.Medium;
            var slot = Object.Find(Tool + "/Slot")!.Get<Picture>()!;
            slot.Tint = shades.Text;
            slot.Name = SlotOf(screwdriverIndex);
        }

        Animator.Reset(UNSCREW_TRIGGER);
        Animator.Set(INSTANT_ANIMATION_BOOL, instant);
        Animator.Set(SHOW_ANIMATION_BOOL, hasScrewdriver);
    }

    public void SetTargetPlank(SceneObject? targetPlank) => TargetPlank = targetPlank;

    public void SetTargetAnchor(SceneObject? targetAnchor) => TargetAnchor = targetAnchor;

    /// <summary>Starts the flight to the plank.</summary>
    /// <param name="directions">The direction of the plank from this tile.</param>
    public void Unscrew(IReadOnlyList<GridDirection> directions, Action<int, int> onComplete)
    {
        LeaveTile();
        foreach (var way in Directions)
        {
            Animator.Set(way.ToString(), directions.Contains(way));
        }

        Animator.Trigger(UNSCREW_TRIGGER);
        OnUnscrew = onComplete;
    }

    public void OnUnscrewAnimationEvent()
    {
        var unscrewed = OnUnscrew;
        var screwdriver = ScrewdriverIndex;
        OnUnscrew = null;
        ScrewdriverIndex = -1;
        unscrewed?.Invoke(screwdriver, TargetBoardedWordIndex);
    }

    public void UnscrewSoundAnimationEvent() => Sound("unlock_screwdriver");

    public void UnboardSoundAnimationEvent() => Sound("unscrewing_plank");

    /// <summary>Cancels the flight, hides the screwdriver and returns it to its tile.</summary>
    public void ResetToTile()
    {
        OnUnscrew = null;
        TargetPlank = null;
        TargetAnchor = null;
        Animator.Rebind();
        if (home != null)
        {
            Object.SetParent(home, keepPlace: false);
            Box.Position = Rest;
            Get<Group>()!.Order = 0;
            home = null;
        }
    }

    /// <summary>
    /// Moves the screwdriver to the layer above all tiles, so that it no longer follows its tile's animations.
    /// </summary>
    private void LeaveTile()
    {
        home ??= Object.Parent!;
        start = TargetAnchor?.Box.ToCanvas(Rest - new Vector2(0, home.Box.Height / 2)) ?? Box.CanvasPosition;
        Object.SetParent(home.Parent!);
        Get<Group>()!.Order = 1;
    }

    private void Fly(float part)
    {
        flight = part;
        if (TargetPlank is { IsDestroyed: false } plank)
        {
            Box.Position = Box.PositionAt(Vector2.Lerp(start, plank.Box.CanvasPosition, part));
        }
    }

    private static void Sound(string name)
    {
        HapticsManager.Instance.PlayLightImpact();
        AudioService.PlaySFX(name);
    }
}
