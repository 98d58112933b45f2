using System.Collections;

namespace Lexora.Engine;

/// <summary>A named list of root objects. They are initialized, and receive events, in this order.</summary>
public sealed class Scene(string name) : IEnumerable<SceneObject>
{
    private readonly List<SceneObject> objects = [];
    private readonly HashSet<Type> uniqueTypes = [];

    public string Name { get; } = name;

    public void Add(SceneObject root)
    {
        foreach (var component in root.FindAll<IUniqueInScene>(includeInactive: true))
        {
            if (!uniqueTypes.Add(component.GetType()))
            {
                throw new InvalidOperationException($"The scene {Name} has more than one {component.GetType().Name}.");
            }
        }

        objects.Add(root);
    }

    /// <summary>Adds a component on a new root object, which is named after the component's type.</summary>
    public void Add(Component component) => Add(new SceneObject(component.GetType().Name) { component });

    public IEnumerator<SceneObject> GetEnumerator() => objects.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
