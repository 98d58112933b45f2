namespace Vex.Extensions;

/// <summary>Runs routines for code that has no scene object, or whose scene object doesn't exist long enough.</summary>
public sealed class CoroutinePlayer : SceneSingleton<CoroutinePlayer>
{
    public Routine Play(Func<CancellationToken, Task> routine) => Run(routine);

    public void Stop(Routine routine) => routine.Stop();
}
