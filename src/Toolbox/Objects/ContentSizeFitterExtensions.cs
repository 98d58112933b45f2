namespace OrreryGames.Utils;

/// <summary>Refreshes layouts whose content has changed.</summary>
public static class ContentSizeFitterExtensions
{
    /// <summary>Arranges the children again at the end of the frame, when their sizes are final.</summary>
    public static void RefreshLayout(this LayoutGroup group) =>
        group.Run(async token =>
        {
            await Frame.End(token);
            if (group.IsActiveAndEnabled)
            {
                group.Arrange();
            }
        });
}
