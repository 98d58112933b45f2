namespace Lexora.Utils;

/// <summary>Shows a sprite of the catalog. The picture is empty until the sprite has been loaded.</summary>
/// <param name="spriteRef">The catalog entry that contains the picture's name.</param>
public sealed class CatalogSprite(CatalogReference spriteRef, bool setNativeSize = false) : Component
{
    private readonly CatalogReference _spriteRef = spriteRef;
    private readonly bool _setNativeSize = setNativeSize;

    public Picture Image => field ??= Get<Picture>()!;

    protected override void OnEnabled()
    {
        if (Image.Name.Length == 0)
        {
            Run(LoadAsync);
        }
    }

    protected override void OnDestroyed() => AssetCatalogLoader.Release(_spriteRef);

    private async Task LoadAsync(CancellationToken ct)
    {
        Image.Name = await AssetCatalogLoader.LoadAssetAsync<string>(_spriteRef, ct);
        if (_setNativeSize && Pictures.SizeOf(Image.Name) is { } size)
        {
            Box.Size = size;
        }
    }
}
