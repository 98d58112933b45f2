namespace OrreryGames.PopUps;

public static class PopUpUtils
{
    /// <summary>The first type whose name has this part; <see cref="PopUpType.None"/> without one.</summary>
    public static PopUpType ToPopUpType(string value) =>
        Enum.GetValues<PopUpType>().FirstOrDefault(type => $"{type}".Contains(value), PopUpType.None);
}
