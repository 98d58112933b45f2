namespace Vex.Core.Extensions;

/// <summary>Lists in another order.</summary>
public static class ListExtension
{
    public static void Shuffle<T>(this IList<T> list)
    {
        for (var count = list.Count; count > 1; count--)
        {
            var place = Random.Shared.Next(count);
            (list[place], list[count - 1]) = (list[count - 1], list[place]);
        }
    }
}
