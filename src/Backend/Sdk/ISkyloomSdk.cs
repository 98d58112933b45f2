using Skyloom.Joybay;
using Skyloom.Privacy;
using Skyloom.Tallybay;

namespace Skyloom;

/// <summary>The way to everything that the backend platform offers.</summary>
public interface ISkyloomSdk
{
    IJoybaySdk Joybay { get; }

    ITallybaySdk Tallybay { get; }

    IInternalDevTools InternalDevTools { get; }

    /// <summary>A new one each time: its handlers are its own.</summary>
    ITransparency Transparency { get; }

    Outcome<SetLogLevelError> SetLogLevel(LogLevel level);

    /// <summary>Comes before everything else, with the key of the app.</summary>
    Task<Outcome<InitializeError>> Initialize(string? apiKey);
}

/// <summary>What a developer can see and change.</summary>
public interface IInternalDevTools
{
    IPersonalizationDevTools Personalization { get; }

    IAccountApiDevTools Account { get; }
}
