namespace Skyloom;

public enum SdkErrorKind
{
    Network = 0,
    Internal = 1,
    Input = 2,
    Execution = 3,
}

/// <summary>An error of an operation. Contains only its general kind, for example a network error.</summary>
public readonly record struct ApiError(SdkErrorKind Kind)
{
    public bool IsExecution => Kind == SdkErrorKind.Execution;

    public static ApiError From(SdkErrorReport report) =>
        new(
            report.Domain switch
            {
                SdkErrorDomain.Networking => SdkErrorKind.Network,
                SdkErrorDomain.Input => SdkErrorKind.Input,
                SdkErrorDomain.Execution => SdkErrorKind.Execution,
                _ => SdkErrorKind.Internal,
            }
        );

    public override string ToString() => Kind.ToString();
}

/// <summary>An error of an operation that the platform can refuse for specific reasons.</summary>
public readonly record struct ApiError<TExecution>(SdkErrorKind Kind, TExecution Execution)
    where TExecution : struct, Enum
{
    public bool IsExecution => Kind == SdkErrorKind.Execution;

    public static ApiError<TExecution> From(SdkErrorReport report, Func<SdkErrorScope, TExecution> mapExecution) =>
        new(
            ApiError.From(report).Kind,
            report.Domain is SdkErrorDomain.Execution(var scope) ? mapExecution(scope) : default
        );

    public override string ToString() => IsExecution ? $"Execution({Execution})" : Kind.ToString();
}
