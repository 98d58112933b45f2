namespace OrreryGames.Utils;

/// <summary>A random count between MinCount and MaxCount, inclusive. Each read of Count returns a new one.</summary>
public class Distribution<T>
{
    public T? Key;
    public int MinCount;
    public int MaxCount;

    public int Count => Random.Shared.Next(MinCount, MaxCount + 1);
}
