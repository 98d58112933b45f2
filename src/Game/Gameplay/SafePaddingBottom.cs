namespace Lexora.Gameplay;

/// <summary>
/// Places its object in the free space below the board, above the banner ad if there is one.
/// </summary>
public sealed class SafePaddingBottom : Component
{
    /// <summary>Vertical position in the space below the board, from 0 (bottom) to 1 (top).</summary>
    private const float bottomOffset = 0.6f;

    public void UpdatePosition(GridController gridController)
    {
        var window = Object.Parent!.Box;
        var bannerSize = AdsManager.BannerHeight;
        var floor = bannerSize - (window.Height / 2);
        var space = window.ToLocal(new(0, gridController.Box.CanvasRect.Bottom)).Y - floor;
        var target = floor + (space * bottomOffset);
        Box.Position = new(0, target);
        Log.Info(
            "[HintButton] Updated position - "
                + $"Banner offset: {bannerSize}, Available space: {space}, Target Y: {target}"
        );
    }
}
