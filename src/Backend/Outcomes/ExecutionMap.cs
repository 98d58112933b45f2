using System.Collections;

namespace Skyloom;

/// <summary>
/// Which reasons of a unit an operation passes on, and as what. All others, and those of other units, are unspecified.
/// </summary>
public sealed class ExecutionMap<TReason, TExecution> : IEnumerable
    where TReason : struct, Enum
    where TExecution : struct, Enum
{
    private readonly Dictionary<TReason, TExecution> executions = [];

    public void Add(TReason reason, TExecution execution) => executions.Add(reason, execution);

    public ApiError<TExecution> ToError(SdkErrorReport report) =>
        ApiError<TExecution>.From(report, scope =>
            scope is SdkErrorScope.Unit<TReason>(var reason) ? executions.GetValueOrDefault(reason) : default
        );

    IEnumerator IEnumerable.GetEnumerator() => executions.GetEnumerator();
}
