using Lexora.LocalBackend;

namespace Lexora.Configs;

/// <summary>How the backend behaves on this machine. A developer has it otherwise in LocalBackendSettings.local.json.</summary>
public sealed class LocalBackendSettings : AbstractConfig
{
    /// <summary>Hours. No date can be reckoned with many more.</summary>
    private const int MaxHours = 100 * 365 * 24;

    /// <summary>The store that has installed the game, as the backend knows it; empty when the player did.</summary>
    public string installer = "";

    /// <summary>The machine is a developer's: the player counts as one, and links may switch what others must not.</summary>
    public bool isDeveloper;

    /// <summary>How far the backend's clock is ahead, so that days can be turned.</summary>
    public float hoursAhead;

    /// <summary>By the name of the method ("saveMyStateRawAsync"); "*" stands for all the others.</summary>
    public Dictionary<string, MethodFault> faults = [];

    public LocalBackendSettings() => _IsRemote = false;

    public static bool IsDeveloperMachine => ConfigController.Instance.GetConfig<LocalBackendSettings>().isDeveloper;

    /// <summary>The faults that would never come, since something in them is mistyped.</summary>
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

    /// <summary>What a method does wrong.</summary>
    public sealed class MethodFault
    {
        /// <summary>It fails with these: origin, domain, scope and detail.</summary>
        public int[]? codes;

        /// <summary>It never answers.</summary>
        public bool silent;

        /// <summary>Seconds until it answers.</summary>
        public float? delay;
    }
}
