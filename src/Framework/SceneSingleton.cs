namespace Vex.DesignPatterns;

/// <summary>A component that the whole game shares: one of its kind lives, in every scene, and anybody can reach it.</summary>
public class SceneSingleton<T> : Component, IUniqueInScene
    where T : Component, new()
{
    private static readonly Lock Finding = new();
    private static T? instance;

    /// <summary>
    /// The living one, else the scene's own, else a new one that has only its defaults. Absent only while the game
    /// closes: nothing new is made then, and the last one serves to the end.
    /// </summary>
    public static T Instance
    {
        get
        {
            if (instance is { IsDestroyed: false } living)
            {
                return living;
            }

            lock (Finding)
            {
                return Find()!;
            }
        }
    }

    /// <summary>Whether one lives: this question makes none.</summary>
    public static bool Exists => instance is { IsDestroyed: false };

    /// <summary>Keeps the one instance across scenes and takes the object of any later copy away.</summary>
    protected override void OnCreated()
    {
        if (ReferenceEquals(Instance, this))
        {
            Object.StaysAcrossScenes = true;
        }
        else
        {
            // It must not hear a single event until it goes.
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

        var living = stage.FindAll<T>().ToList();
        if (living.Count > 1)
        {
            Log.Error($"[Core]: Singleton: more than one object of type {typeof(T).Name} found!");
        }

        if (living.Count > 0)
        {
            return instance = living[0];
        }

        Log.Warning($"[Core]: No scene has a {typeof(T).Name}, so one is made that has only its defaults");
        instance = new T();
        stage.Root.Add(new SceneObject(typeof(T).Name) { instance });
        instance.Object.StaysAcrossScenes = true;
        return instance;
    }
}
