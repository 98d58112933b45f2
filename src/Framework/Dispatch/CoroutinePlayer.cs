namespace Vex.Extensions;

/// <summary>
/// Runs routines for code that has no scene object, or whose scene object may be destroyed before the routine ends.
/// </summary>
public sealed class CoroutinePlayer : SceneSingleton<CoroutinePlayer>
{
    public Routine Play(Func<CancellationToken, Task> routine) => Run(routine);

    public void Stop(Routine routine) => routine.Stop();
}
