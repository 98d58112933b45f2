namespace Skyloom;

/// <summary>The component in which an error occurred. The platform library uses 0 for "no error".</summary>
public enum SdkErrorOrigin
{
    Foundation = 1,
    Native = 2,
    CrossPlatform = 3,
}

/// <summary>Complete information about an error of the platform library or the client.</summary>
public sealed record SdkErrorReport(SdkErrorOrigin Origin, SdkErrorDomain Domain)
{
    /// <summary>The client rejected an invalid argument.</summary>
    public static SdkErrorReport CrossPlatformInput() => new(SdkErrorOrigin.CrossPlatform, new SdkErrorDomain.Input());

    /// <summary>An internal error of the client.</summary>
    public static SdkErrorReport CrossPlatformInternal() =>
        new(SdkErrorOrigin.CrossPlatform, new SdkErrorDomain.Internal(InternalDetail.Unspecified));

    /// <summary>An error of the platform library without further information.</summary>
    public static SdkErrorReport NativeInternal() =>
        new(SdkErrorOrigin.Native, new SdkErrorDomain.Internal(InternalDetail.Unspecified));

    /// <summary>Converts the four error codes of the platform library. Unknown codes are preserved.</summary>
    public static SdkErrorReport FromCodes(int origin, int domain, int scope, int detail) =>
        new((SdkErrorOrigin)origin, SdkErrorDomain.From(domain, scope, detail));

    public override string ToString() => $"[{Origin}/{Domain}]";
}
