/*
 * Queues enabled components for Start and keeps those that need updates; Run empties the queue
 * first, then calls Update on all, then LateUpdate.
 */
namespace Lexora.Engine;

/// <summary>The components to start and to update, in the order in which they were enabled.</summary>
internal sealed class UpdateList
{
    private readonly List<Component> starting = [];
    private readonly List<Component> updating = [];

    public bool HasStarting => starting.Count > 0;

    public void Add(Component component)
    {
        starting.Add(component);
        if (component is IUpdated or ILateUpdated)
        {
            updating.Add(component);
        }
    }

    public void Remove(Component component)
    {
        starting.Remove(component);
        updating.Remove(component);
    }

    public void Run()
    {
        // Start may enable more components. Repeating until the queue is empty starts them before
        // the updates of this run.
        while (starting.Count > 0)
        {
            var batch = starting.ToArray();
            starting.Clear();
            foreach (var component in batch)
            {
                component.Start();
            }
        }

        // Both loops share this copy, so callbacks can change the list; a component added during
        // Update waits for the next run.
        var current = updating.ToArray();
        foreach (var component in current)
        {
            component.Update();
        }

        foreach (var component in current)
        {
            component.LateUpdate();
        }
    }
}
