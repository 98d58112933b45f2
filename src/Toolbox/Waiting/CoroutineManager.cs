namespace Vex.Extensions;

/// <summary>Runs routines that outlive the object and the scene that start them.</summary>
public static class CoroutineManager
{
    public static Routine StartCoroutine(Func<CancellationToken, Task> routine) =>
        CoroutinePlayer.Instance.Play(routine);

    public static void StopCoroutine(Routine routine) => routine.Stop();
}
