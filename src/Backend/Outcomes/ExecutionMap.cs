using System.Collections;

namespace Skyloom;

/// <summary>
/// Maps the failure reasons of a service to the errors of an operation. Reasons without an entry become unspecified
/// errors.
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
