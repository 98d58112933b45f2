namespace Skyloom;

/// <summary>Where an error arose. The platform library uses 0 for "no error".</summary>
public enum SdkErrorOrigin
{
    Foundation = 1,
    Native = 2,
    CrossPlatform = 3,
}

/// <summary>The whole story of a failure, from the platform library or from the client itself.</summary>
public sealed record SdkErrorReport(SdkErrorOrigin Origin, SdkErrorDomain Domain)
{
    /// <summary>The client found a fault in what it was asked to do.</summary>
    public static SdkErrorReport CrossPlatformInput() => new(SdkErrorOrigin.CrossPlatform, new SdkErrorDomain.Input());

    /// <summary>The client itself failed.</summary>
    public static SdkErrorReport CrossPlatformInternal() =>
        new(SdkErrorOrigin.CrossPlatform, new SdkErrorDomain.Internal(InternalDetail.Unspecified));

    /// <summary>The platform library failed and said no more.</summary>
    public static SdkErrorReport NativeInternal() =>
        new(SdkErrorOrigin.Native, new SdkErrorDomain.Internal(InternalDetail.Unspecified));

    /// <summary>Reads the four numbers in which the platform library reports an error; unknown ones are kept.</summary>
    public static SdkErrorReport FromCodes(int origin, int domain, int scope, int detail) =>
        new((SdkErrorOrigin)origin, SdkErrorDomain.From(domain, scope, detail));

    public override string ToString() => $"[{Origin}/{Domain}]";
}
