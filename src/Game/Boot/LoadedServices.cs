namespace Vex.Services;

/// <summary>The services that have been loaded since the start of the game.</summary>
[Flags]
public enum LoadedServices
{
    None = 0,
    LocalSave = 1,
    CloudSave = 2,
    RemoteConfigs = 4,
    SkyloomInitialized = 8,
    Usercentrics = 16,
    Timer = 32,
    RemoteLevels = 64,
    SkyloomAuthenticated = 128,
    UsercentricsFailed = 256,
}
