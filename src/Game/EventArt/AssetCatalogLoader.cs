namespace Lexora.Utils;

/// <summary>A reference to an asset that is loaded on demand. The owner of the reference also releases it.</summary>
/// <param name="key">The asset's key in the catalog.</param>
/// <param name="load">Loads the asset.</param>
public sealed class CatalogReference(string key, Func<Task<object?>> load)
{
    public string RuntimeKey { get; } = key;

    public bool RuntimeKeyIsValid => RuntimeKey.Length > 0;

    /// <summary>
    /// The current or completed load operation, shared by all callers. Null if the asset isn't loaded.
    /// </summary>
    internal Task<object?>? Operation { get; set; }

    /// <summary>Returns a reference to a popup. Popups are part of the program and always available.</summary>
    public static CatalogReference To<T>()
        where T : PopUp =>
        new(typeof(T).Name, static () =>
            Task.FromResult<object?>(PopUpsManager.CachedPopUpPrefabs.First(static row => row.Class == typeof(T)))
        );

    internal Task<object?> Load() => load();
}

/// <summary>Loads assets of the catalog, each only once.</summary>
public static class AssetCatalogLoader
{
    private const string TAG = "[AssetCatalogLoader]";

    /// <exception cref="InvalidOperationException">The asset doesn't exist or has another type.</exception>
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

    /// <summary>Loads the template of a popup class.</summary>
    /// <exception cref="InvalidOperationException">The template belongs to another class.</exception>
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
