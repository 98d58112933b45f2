namespace EmberwickGames.Ads.Internal;

/// <summary>Provides the module's version.</summary>
internal sealed class PackageVersionProvider(AdModuleErrorReporter errors)
{
    private string version = "";

    /// <summary>Returns an empty string if the version can't be read. The next call tries again.</summary>
    public string GetVersion()
    {
        if (version.Length > 0)
        {
            return version;
        }

        try
        {
            if (ContentFile.Read<PackageInfo>() is { } package)
            {
                version = package.Version;
            }
            else
            {
                errors.Report("[PackageVersionProvider] PackageInfo asset is missing from Resources");
            }
        }
        catch (Exception exception)
        {
            errors.Report(
                $"[PackageVersionProvider] Failed to load PackageInfo: {exception.GetType().Name} - {exception.Message}",
                exception
            );
        }

        return version;
    }
}
