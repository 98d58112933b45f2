using Skyloom.Protocol.Functional.StateStorage.V1;

namespace Skyloom.Joybay.StateStorage;

/// <summary>A stored string with its versions.</summary>
public readonly record struct StateEntry(string Key, string Value, string AppVersion, long Version, long BulkVersion)
{
    public override string ToString() =>
        $"StateEntry({Key}, versions: [v. {Version}, a. {AppVersion}, b. {BulkVersion}], content: {Value})";
}

/// <summary>
/// The result of a save or a rollback. After a save, it contains the platform's states only if they differ from those
/// that were sent.
/// </summary>
public readonly record struct StateResolution(IReadOnlyList<State> ResolvedStates)
{
    public bool ShouldVerifyStateValidity => ResolvedStates.Count > 0;
}
