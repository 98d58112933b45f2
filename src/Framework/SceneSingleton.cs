namespace Vex.DesignPatterns;

/// <summary>A component of which there is one instance in the whole game. It stays across scenes.</summary>
public class SceneSingleton<T> : Component, IUniqueInScene
    where T : Component, new()
{
    private static readonly Lock Finding = new();
    private static T? instance;

    /// <summary>
    /// The existing instance, or a new one with default values if the scene has none. While the game is closing, no new
    /// instance is created. The last instance is returned instead, or null if there never was one.
    /// </summary>
    /// <exception cref="InvalidOperationException">
    /// There is no instance, and another thread than the main thread can't create one, because that changes the scene.
    /// </exception>
    public static T Instance
    {
        get
        {
            if (instance is { IsDestroyed: false } existing)
            {
                return existing;
            }

            lock (Finding)
            {
                return Find()!;
            }
        }
    }

    /// <summary>Whether there is an instance. Unlike <see cref="Instance"/>, this never creates one.</summary>
    public static bool Exists => instance is { IsDestroyed: false };

    /// <summary>Keeps the first instance across scenes and destroys all later ones.</summary>
    protected override void OnCreated()
    {
        if (ReferenceEquals(Instance, this))
        {
            Object.StaysAcrossScenes = true;
        }
        else
        {
            // The object is destroyed at the end of the frame. Deactivate it, so that it receives no events until then.
            Object.Active = false;
            Object.Destroy();
        }
    }

    private static T? Find()
    {
        if (instance is { IsDestroyed: false } || Stage.Current is not { IsClosing: false } stage)
        {
            return instance;
        }

        var existing = stage.FindAll<T>().ToList();
        if (existing.Count > 1)
        {
            Log.Error($"[Core]: Singleton: more than one object of type {typeof(T).Name} found!");
        }

        if (existing.Count > 0)
        {
            return instance = existing[0];
        }

        if (!Frame.IsMainThread)
        {
            throw new InvalidOperationException(
                $"The scene has no {typeof(T).Name}, and only the main thread can create one."
            );
        }

        Log.Warning($"[Core]: The scene has no {typeof(T).Name}. Creating one with default values");
        instance = new T();
        stage.Root.Add(new SceneObject(typeof(T).Name) { instance });
        instance.Object.StaysAcrossScenes = true;
        return instance;
    }
}
