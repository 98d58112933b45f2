namespace Lexora.Gameplay;

/// <summary>Keeps its object between the board and the foot of the window, or the banner there.</summary>
public sealed class SafePaddingBottom : Component
{
    /// <summary>How high in the free space, from its foot.</summary>
    private const float bottomOffset = 0.6f;

    public void UpdatePosition(GridController gridController)
    {
        var (window, grid) = (Object.Parent!.Box, gridController.Box);
        var bannerSize = AdsManager.BannerHeight;
        var floor = bannerSize - window.Height / 2;
        var space = window.ToLocal(new(0, grid.CanvasRect.Bottom)).Y - floor;
        var target = floor + space * bottomOffset;
        Box.Position = new(0, target);
        Log.Info(
            "[HintButton] Updated position - "
                + $"Banner offset: {bannerSize}, Available space: {space}, Target Y: {target}"
        );
    }
}
