using System.Diagnostics.CodeAnalysis;

namespace Skyloom;

/// <summary>
/// The result of an operation without a return value. A failure contains the reason instead of being thrown.
/// </summary>
public readonly record struct Outcome<TError>(bool IsOk, TError Status, SdkErrorReport? ErrorReport)
{
    public static readonly Outcome<TError> Ok = new(true, default!, null);

    public static Outcome<TError> Error(TError reason, SdkErrorReport? report) => new(false, reason, report);

    public static Outcome<TError> FromError(SdkErrorReport report, Func<SdkErrorReport, TError> map) =>
        Error(map(report), report);

    public override string ToString() => IsOk ? "Ok" : $"Failure({Status}, {ErrorReport})";
}

/// <summary>The result of an operation with a return value.</summary>
public readonly record struct Outcome<T, TError>
{
    private Outcome(bool isOk, T? value, TError status, SdkErrorReport? report)
    {
        IsOk = isOk;
        Value = value;
        Status = status;
        ErrorReport = report;
    }

    [MemberNotNullWhen(true, nameof(Value))]
    public bool IsOk { get; }

    public T? Value { get; }

    public TError Status { get; }

    public SdkErrorReport? ErrorReport { get; }

    public static Outcome<T, TError> Ok(T value) => new(true, value, default!, null);

    public static Outcome<T, TError> Error(TError reason, SdkErrorReport? report) =>
        new(false, default, reason, report);

    public static Outcome<T, TError> ErrorFrom(SdkErrorReport report, Func<SdkErrorReport, TError> map) =>
        Error(map(report), report);

    /// <summary>Returns a text for logs. Omits the content of platform messages, which can include tokens.</summary>
    public override string ToString() =>
        IsOk
            ? $"Success({(Value is IMessage message ? message.Descriptor.FullName : Value)})"
            : $"Failure({Status}, {ErrorReport})";
}
