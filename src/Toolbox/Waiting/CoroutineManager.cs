namespace Vex.Extensions;

/// <summary>Runs routines that continue when the calling object is destroyed or the scene changes.</summary>
public static class CoroutineManager
{
    public static Routine StartCoroutine(Func<CancellationToken, Task> routine) =>
        CoroutinePlayer.Instance.Play(routine);

    public static void StopCoroutine(Routine routine) => routine.Stop();
}
