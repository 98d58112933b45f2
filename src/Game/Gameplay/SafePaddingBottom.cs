namespace Lexora.Gameplay;

/// <summary>Keeps its object between the board and the banner at the foot of the window.</summary>
public sealed class SafePaddingBottom : Component, IEventObserver<GridConfiguredEvent>
{
    /// <summary>How high in the free space, from its foot.</summary>
    private const float bottomOffset = 0.6f;

    private const float bannerSize = 200;

    public void OnNotify(GridConfiguredEvent configured) => UpdatePosition(configured.gridController);

    public void UpdatePosition(GridController gridController)
    {
        var (window, grid) = (Object.Parent!.Box, gridController.Box);
        var floor = bannerSize - window.Height / 2;
        var space = window.ToLocal(new(0, grid.CanvasRect.Bottom)).Y - floor;
        var target = floor + space * bottomOffset;

        // Held at this part of the height, the place stays right when the window takes another shape.
        var hold = new Vector2(0.5f, bottomOffset / 2);
        Box.Anchor = new(hold, hold, new(0.5f));
        Box.Position = new(Box.Position.X, target - (hold.Y - 0.5f) * window.Height);
        Log.Info("[HintButton] Updated position - "
            + $"Banner offset: {bannerSize}, Available space: {space}, Target Y: {target}");
    }

    protected override void OnEnabled() => EventManager.Instance.Subscribe(this);

    protected override void OnDisabled() => EventManager.Instance.Unsubscribe(this);
}
