/*
 * Turns an attribution event into a platform request and reports the result as an Outcome, using
 * the sending and error handling of PlatformUnit.
 */
using Skyloom.Joybay.Integrations;
using Skyloom.Proto;
using Skyloom.Protocol.Functional.Integration.V1;

namespace Skyloom.Joybay
{
    /// <summary>Forwards events to other services.</summary>
    public interface IIntegrationsApi
    {
        Task<Outcome<ApiError>> AppsFlyerTrackEvent(AppsFlyerTrackEvent trackEvent);
    }
}

namespace Skyloom.Joybay.Integrations
{
    public sealed class IntegrationsApi(PlatformObject integrations) : PlatformUnit(integrations), IIntegrationsApi
    {
        /// <summary>
        /// Uses Send because callers need only success or an error. ApiError.From reduces the error
        /// report to its general kind.
        /// </summary>
        public async Task<Outcome<ApiError>> AppsFlyerTrackEvent(AppsFlyerTrackEvent trackEvent) =>
            await Send(
                PlatformMethods.AppsFlyerTrackEvent,
                [new TrackEventRequest().SetFieldsFrom(trackEvent)],
                ApiError.From
            );
    }
}
