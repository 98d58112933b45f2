using Skyloom.Protocol.Functional.StateStorage.V1;

namespace Skyloom.Joybay.StateStorage;

/// <summary>A stored text, with the versions that it was stored under.</summary>
public readonly record struct StateEntry(string Key, string Value, string AppVersion, long Version, long BulkVersion)
{
    public override string ToString() =>
        $"StateEntry({Key}, versions: [v. {Version}, a. {AppVersion}, b. {BulkVersion}], content: {Value})";
}

/// <summary>What the platform made of a save. It answers with states of its own when they differ from what was sent.</summary>
public readonly record struct StateResolution(IReadOnlyList<State> ResolvedStates)
{
    public bool ShouldVerifyStateValidity => ResolvedStates.Count > 0;
}
