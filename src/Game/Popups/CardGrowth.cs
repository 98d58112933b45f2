namespace Lexora.Popups;

/// <summary>Lets a card grow where the window has room beside it, so that its small print can be read there too.</summary>
public sealed class CardGrowth : LayoutGroup
{
    private const float Largest = 1.35f;
    private const float PartOfHeight = 0.9f;

    /// <summary>The width of most cards with what is left free beside them: a window that has no more than that is not wide.</summary>
    private const float UsualWidth = 940;
    private const float Margin = 70;

    /// <summary>Above an emblem and its rays.</summary>
    private const float Air = 24;

    public override void Arrange()
    {
        // Rows make the card as high as it is.
        Object.Get<Stack>()?.Arrange();
        var (room, size, seen) = (Object.Stage!.VisibleRect.Size, Box.Size, Box.CanvasRect);

        // Emblems stand half above their card, which may be on its way in and smaller.
        var above = Object.Children.Where(static child => child.Active).Max(child => seen.Top - child.Box.CanvasRect.Top) * size.Y / seen.Height;
        var height = Math.Max(size.Y / PartOfHeight, size.Y + (2 * (above + Air)));
        Box.Scale = new(Math.Clamp(Math.Min((room.Width - (2 * Margin)) / Math.Max(size.X, UsualWidth), room.Height / height), 1, Largest));
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Object.Stage!.Resized += Arrange;
    }

    protected override void OnDisabled() => Object.Stage!.Resized -= Arrange;
}
