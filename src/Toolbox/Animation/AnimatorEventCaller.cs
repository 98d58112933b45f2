/*
 * Runs the registered action at the index it is given, so the order of the list matters; an index
 * outside the list only logs a warning.
 */
namespace OrreryFramework.Animation.Utils;

/// <summary>Lets animation events invoke actions registered by a view.</summary>
public sealed class AnimatorEventCaller : Component
{
    public List<Action> onAnimationEvents { get; init; } = [];

    public void Invoke(int index)
    {
        if (index < 0 || index >= onAnimationEvents.Count)
        {
            Log.Warning($"[AnimatorEventCaller] Invalid event index: {index}");
            return;
        }

        onAnimationEvents[index]();
    }
}
