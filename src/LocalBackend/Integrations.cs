using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.Integration.V1;

namespace Lexora.LocalBackend;

/// <summary>Stands in for the attribution service: writes its events to the local event log.</summary>
internal sealed class Integrations : PlatformUnit
{
    public Integrations(LocalPlatform platform, Capture capture)
        : base(platform, "joybay.Integrations") => On<TrackEventRequest>("appsFlyerTrackEventAsync", request =>
        {
            if (request.EventName.Length == 0 || request.AppsflyerId.Length == 0)
            {
                throw PlatformFailure.Input();
            }

            capture.Write("attribution", request.EventName, Value.ForString(request.MediaSource));
            return new TrackEventResponse();
        });
}
