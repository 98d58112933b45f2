/*
 * Exposes the analytics service by wrapping the platform object's capture field once, on
 * construction.
 */
using Skyloom.Tallybay.Capture;

namespace Skyloom.Tallybay;

/// <summary>The platform's analytics service.</summary>
public interface ITallybaySdk
{
    ICaptureApi Capture { get; }
}

internal sealed class TallybaySdk(PlatformObject tallybay) : ITallybaySdk
{
    public ICaptureApi Capture { get; } = new CaptureApi(tallybay.Field("capture"));
}
