using Lexora.LocalBackend;

namespace Lexora.Configs;

/// <summary>Settings of the local backend. Developers can override them in LocalBackendSettings.local.json.</summary>
public sealed class LocalBackendSettings : AbstractConfig
{
    /// <summary>Max clock offset in hours: 100 years.</summary>
    private const int MaxHours = 100 * 365 * 24;

    /// <summary>
    /// The store from which the game was installed, as reported to the backend. Empty if it was installed without a
    /// store.
    /// </summary>
    public string installer = "";

    /// <summary>
    /// Whether this is a developer's machine. The player then counts as a test user, and links can change debug
    /// settings.
    /// </summary>
    public bool isDeveloper;

    /// <summary>Hours by which the backend's clock is fast, to simulate other days.</summary>
    public float hoursAhead;

    /// <summary>
    /// Simulated faults by method name, for example "saveMyStateRawAsync". "*" applies to all other methods.
    /// </summary>
    public Dictionary<string, MethodFault> faults = [];

    public LocalBackendSettings() => _IsRemote = false;

    public static bool IsDeveloperMachine => ConfigController.Instance.GetConfig<LocalBackendSettings>().isDeveloper;

    /// <summary>
    /// Names of faults without any effect, because the method doesn't exist or the fault is incomplete.
    /// </summary>
    public IEnumerable<string> GetInvalidFaults(HashSet<string> methods) =>
        from fault in faults
        where
            (fault.Key != "*" && !methods.Contains(fault.Key))
            || fault.Value is not ({ codes.Length: 4 } or { silent: true } or { codes: null, delay: not null })
        select fault.Key;

    public LocalBackendOptions ToOptions() =>
        new()
        {
            IsDeveloper = isDeveloper,
            TimeOffset = TimeSpan.FromHours(Math.Clamp(hoursAhead, -MaxHours, MaxHours)),
            Faults = faults.ToDictionary(
                static fault => fault.Key,
                static fault => new LocalBackendOptions.Fault
                {
                    Codes = fault.Value.codes,
                    Silent = fault.Value.silent,
                    Delay = fault.Value.delay is { } seconds ? TimeSpan.FromSeconds(seconds) : null,
                }
            ),
        };

    /// <summary>A simulated fault of a method.</summary>
    public sealed class MethodFault
    {
        /// <summary>Error codes that the method fails with: origin, domain, scope and detail.</summary>
        public int[]? codes;

        /// <summary>Whether to simulate a backend method that never responds.</summary>
        public bool silent;

        /// <summary>Seconds until the method responds.</summary>
        public float? delay;
    }
}
