using System.Numerics;

namespace Lexora.Engine;

/// <summary>An animatable property of an object.</summary>
public sealed record Channel(string Name, Func<SceneObject, Vector4> Read, Action<SceneObject, Vector4> Write)
{
    /// <summary>
    /// Whether a transition blends from the previous value. False for values that restart with each clip, such as
    /// progress.
    /// </summary>
    public bool Blends { get; init; } = true;

    public static readonly Channel Offset = new(
        "offset",
        static sceneObject => new(sceneObject.Box.Offset, 0, 0),
        static (sceneObject, value) => sceneObject.Box.Offset = new(value.X, value.Y)
    );

    /// <summary>The horizontal offset alone, for shaking.</summary>
    public static readonly Channel OffsetX = new(
        "offsetX",
        static sceneObject => new(sceneObject.Box.Offset.X, 0, 0, 0),
        static (sceneObject, value) => sceneObject.Box.Offset = sceneObject.Box.Offset with { X = value.X }
    );

    public static readonly Channel Scale = new(
        "scale",
        static sceneObject => new(sceneObject.Box.Scale, 0, 0),
        static (sceneObject, value) => sceneObject.Box.Scale = new(value.X, value.Y)
    );

    public static readonly Channel Rotation = new(
        "rotation",
        static sceneObject => new(sceneObject.Box.Rotation, 0, 0, 0),
        static (sceneObject, value) => sceneObject.Box.Rotation = value.X
    );

    public static readonly Channel Fade = new(
        "fade",
        static sceneObject => new(GroupOf(sceneObject).Alpha, 0, 0, 0),
        static (sceneObject, value) => GroupOf(sceneObject).Alpha = value.X
    );

    /// <summary>
    /// Creates a channel for a numeric property of the object's component of type T. The name must be unique for that
    /// type.
    /// </summary>
    public static Channel Of<T>(string name, Func<T, float> read, Action<T, float> write)
        where T : Component =>
        new(
            $"{typeof(T).Name}.{name}",
            sceneObject => new(read(Component<T>(sceneObject)), 0, 0, 0),
            (sceneObject, value) => write(Component<T>(sceneObject), value.X)
        );

    public bool Equals(Channel? other) => other?.Name == Name;

    public override int GetHashCode() => Name.GetHashCode();

    private static Group GroupOf(SceneObject sceneObject) => sceneObject.Group ?? sceneObject.Add(new Group());

    private static T Component<T>(SceneObject sceneObject)
        where T : Component =>
        sceneObject.Get<T>()
        ?? throw new InvalidOperationException($"'{sceneObject.Name}' has no {typeof(T).Name} to animate.");
}
