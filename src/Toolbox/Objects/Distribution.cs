namespace OrreryGames.Utils;

/// <summary>A random count between MinCount and MaxCount, inclusive. Count returns a new number each time.</summary>
public class Distribution<T>
{
    public T? Key;
    public int MinCount;
    public int MaxCount;

    public int Count => Random.Shared.Next(MinCount, MaxCount + 1);
}
