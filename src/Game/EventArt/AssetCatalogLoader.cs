namespace Lexora.Utils;

/// <summary>
/// Names a thing of the catalog that is loaded when it is needed. Whoever holds the reference also releases it.
/// </summary>
/// <param name="key">The thing's name there.</param>
/// <param name="load">Brings it, from wherever it is.</param>
public sealed class CatalogReference(string key, Func<Task<object?>> load)
{
    public string RuntimeKey { get; } = key;

    public bool RuntimeKeyIsValid => RuntimeKey.Length > 0;

    /// <summary>The load that was begun, for everybody who asks.</summary>
    internal Task<object?>? Operation { get; set; }

    /// <summary>A popup of the game, which is code and always at hand.</summary>
    public static CatalogReference To<T>()
        where T : PopUp =>
        new(typeof(T).Name, static () =>
            Task.FromResult<object?>(PopUpsManager.CachedPopUpPrefabs.First(static row => row.Class == typeof(T)))
        );

    internal Task<object?> Load() => load();
}

/// <summary>Loads things of the catalog, each once for all who ask.</summary>
public static class AssetCatalogLoader
{
    private const string TAG = "[AssetCatalogLoader]";

    /// <exception cref="InvalidOperationException">
    /// There is nothing behind the reference, or something else.
    /// </exception>
    public static async Task<T> LoadAssetAsync<T>(CatalogReference? reference, CancellationToken ct)
        where T : class
    {
        if (reference is not { RuntimeKeyIsValid: true })
        {
            throw new InvalidOperationException($"{TAG} CatalogReference for {typeof(T).Name} is unassigned.");
        }

        var operation = reference.Operation ??= reference.Load();
        await Task.WhenAny(operation).WaitAsync(ct);
        if (!operation.IsCompletedSuccessfully || operation.Result is not T asset)
        {
            throw new InvalidOperationException($"{TAG} Failed to load {typeof(T).Name} '{reference.RuntimeKey}'.");
        }

        Log.Info($"{TAG} Loaded asset {typeof(T).Name} from {reference.RuntimeKey}");
        return asset;
    }

    /// <summary>The template of a popup of this class.</summary>
    /// <exception cref="InvalidOperationException">It is none of that class.</exception>
    public static async Task<PopUpTemplate> LoadComponentAsync<T>(CatalogReference reference, CancellationToken ct)
        where T : PopUp
    {
        var template = await LoadAssetAsync<PopUpTemplate>(reference, ct);
        if (!template.Class.IsAssignableTo(typeof(T)))
        {
            throw new InvalidOperationException($"{TAG} '{template.Name}' has no {typeof(T).Name} on its root.");
        }

        Log.Info($"{TAG} Loaded component {typeof(T).Name} from {reference.RuntimeKey}");
        return template;
    }

    public static void Release(CatalogReference? reference)
    {
        if (reference?.Operation != null)
        {
            reference.Operation = null;
            Log.Info($"{TAG} Released reference {reference.RuntimeKey}");
        }
    }
}
