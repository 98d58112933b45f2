/*
 * Shuffles in place by filling positions from the end with random picks.
 */
namespace Vex.Core.Extensions;

/// <summary>Shuffles lists.</summary>
public static class ListExtension
{
    public static void Shuffle<T>(this IList<T> list)
    {
        for (var count = list.Count; count > 1; count--)
        {
            // The pick may be the last position itself, so elements can stay put.
            var index = Random.Shared.Next(count);
            (list[index], list[count - 1]) = (list[count - 1], list[index]);
        }
    }
}
