using Skyloom.Joybay;
using Skyloom.Privacy;
using Skyloom.Tallybay;

namespace Skyloom;

/// <summary>Access to all services of the backend platform.</summary>
public interface ISkyloomSdk
{
    IJoybaySdk Joybay { get; }

    ITallybaySdk Tallybay { get; }

    IInternalDevTools InternalDevTools { get; }

    /// <summary>Returns a new instance each time, with its own event handlers.</summary>
    ITransparency Transparency { get; }

    Outcome<SetLogLevelError> SetLogLevel(LogLevel level);

    /// <summary>
    /// Starts the client with the app's API key. Must be called before all other operations except
    /// <see cref="SetLogLevel"/>.
    /// </summary>
    Task<Outcome<InitializeError>> Initialize(string? apiKey);
}

/// <summary>Functions for developers.</summary>
public interface IInternalDevTools
{
    IPersonalizationDevTools Personalization { get; }

    IAccountApiDevTools Account { get; }
}
