namespace Vex.Extensions;

/// <summary>Owns the routines of those that don't live on a scene object of their own, or not for long.</summary>
public sealed class CoroutinePlayer : SceneSingleton<CoroutinePlayer>
{
    public Routine Play(Func<CancellationToken, Task> routine) => Run(routine);

    public void Stop(Routine routine) => routine.Stop();
}
