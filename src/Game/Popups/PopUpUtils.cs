namespace OrreryGames.PopUps;

public static class PopUpUtils
{
    /// <summary>Returns the first type whose name contains the value, or <see cref="PopUpType.None"/>.</summary>
    [Unused]
    public static PopUpType ToPopUpType(string value) =>
        Enum.GetValues<PopUpType>().FirstOrDefault(type => $"{type}".Contains(value), PopUpType.None);
}
