namespace OrreryGames.Utils;

/// <summary>How many there are of something: a number between two others, both included, drawn anew each time it is read.</summary>
public class Distribution<T>
{
    public T? Key;
    public int MinCount;
    public int MaxCount;

    public int Count => Random.Shared.Next(MinCount, MaxCount + 1);
}
