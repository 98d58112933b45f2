namespace OrreryGames.Utils;

/// <summary>Layouts that follow the size of their content.</summary>
public static class ContentSizeFitterExtensions
{
    /// <summary>Places the children anew at the end of the frame, when their content has its final size.</summary>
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
